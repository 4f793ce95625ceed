// Chooses one of several texts from a list that opens on a click. The open list is a child named "Dropdown List",
// copied from the inactive template: a node with a scroll view, in whose content the first toggle, with a label below
// it, is the template of an item. The template's height is the most that the list takes.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Dropdown : public Selectable, public IPointerClick {
public:
    Event<int> OnValueChanged;
    int Value() const { return _value; }  // -1: none is shown
    void SetValue(int value);             // clamped
    void SetValueSilently(int value);
    const std::vector<std::string>& Options() const { return _options; }
    // Keeps the value as far as the new options allow, without an event.
    void SetOptions(std::vector<std::string> options);

    void Open();
    void Close();
    bool IsOpen() const { return bool(_list); }
    static Dropdown* Opened();  // the one whose list is open, or null

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerClick(const PointerData& data) override;

    BOOST_DESCRIBE_CLASS(Dropdown, (Selectable), (OnValueChanged, SetValue), (),
                         (_options, _value, _caption, _template))

private:
    int Allowed(int value) const;
    void ShowValue();
    void Choose(int value);
    void AddItems(Node& list);
    void Place(Node& list) const;
    void CoverScreen();

    std::vector<std::string> _options;
    int _value = 0;
    Ref<Label> _caption;
    Ref<Node> _template;

    Ref<Node> _list;
    Ref<Node> _cover;  // over everything else while the list is open
};

}  // namespace engine
