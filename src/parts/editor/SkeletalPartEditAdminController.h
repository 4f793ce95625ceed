// The administrator's form for one part of a bone or one attachment. It changes the row in memory, and only in the
// fields that were edited: what it shows may be a translation, or a stand-in for what it has no choice for.
#pragma once

#include "common/LocalizationManager.h"
#include "content/rows/HierarchyIO.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"

namespace atlas {

class SkeletalPartEditAdminController : public engine::Component, public ILocalizable {
public:
    using CoverType = SkeletalPartHierarchy::CoverType;
    using Callback = std::function<void()>;
    using Saving = std::function<bool()>;

    static SkeletalPartEditAdminController* Instance();

    engine::Ref<engine::Label> title, hint;
    engine::Ref<engine::Node> normalContainer;
    engine::Ref<engine::InputField> english, latin, hierarchy, parent, comment;
    engine::Ref<engine::Toggle> visibility;  // whether the page of parts, the search and the chapter have the row
    engine::Ref<engine::Dropdown> partType;
    engine::Ref<engine::Node> ioContainer;
    engine::Ref<engine::Dropdown> ioType, muscleId;
    engine::Ref<engine::Label> description;
    engine::Ref<engine::Button> save, cancel;

    // Stays open, with all that was typed, until the row is saved or whoever has shown it hides it.
    void Show(const SkeletalPartPtr& row, Saving onSave, Callback onCancel);
    void SetShown(bool isShown) { GetNode()->SetActive(isShown); }  // with all that was typed
    bool HasEntries() const;
    std::string Title() const;
    void Hint(std::string_view key);  // in place of what a tap on the body does
    void Save();
    void Cancel();
    void Hide();

    // The list has part, surface, landmark and foramen; everything else is shown as a landmark.
    static int GetValueForTypeDropdown(CoverType type);
    static CoverType GetTypeFromDropdownValue(int value);

    void OnCreated() override;
    void Localize() override;

    BOOST_DESCRIBE_CLASS(SkeletalPartEditAdminController, (engine::Component),
                         (title, hint, normalContainer, english, latin, hierarchy, parent, comment, visibility,
                          partType, ioContainer, ioType, muscleId, description, save, cancel),
                         (), ())

private:
    void ShowPart(SkeletalPartHierarchy& part);
    void ShowAttachment(HierarchyIO& attachment);
    void Remember(std::function<bool()> isEdited, Callback write);
    // These show a value, and note how it is written once it is another.
    void Offer(engine::InputField& field, std::string_view text, std::function<void(const std::string&)> write);
    void Offer(engine::Dropdown& list, std::vector<std::string> options, int value, std::function<void(int)> write);

    SkeletalPartPtr _row;
    struct Entry {
        std::function<bool()> isEdited;
        Callback write;
    };
    std::vector<Entry> _entries;
    Saving _onSave;
    Callback _onCancel;
};

}  // namespace atlas
