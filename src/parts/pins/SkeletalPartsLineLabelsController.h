// Puts a pin on every part of a bone, or on every attachment of a bone or muscle. One stands in the model scene and
// serves whoever asked last. The pins go when the isolation ends.
#pragma once

#include "parts/pins/LandmarkPin.h"
#include "parts/pins/LandmarkPinPool.h"
#include "state/ModelObjects.h"

namespace atlas {

class SkeletalPartsLineLabelsController : public engine::Component {
public:
    using CoverType = SkeletalPartHierarchy::CoverType;
    using OnLineLabelSelectDelegate = std::function<void(const SkeletalPartPtr&)>;

    static SkeletalPartsLineLabelsController* Instance();  // null without a model scene

    engine::Ref<engine::Node> LandmarkPinTemplate;

    // Parts get a pin when the list shows them (None: in any case). For the same object, kind and list the pins stay,
    // unless they are reloaded; only that of the chosen part of the target (without one: of the object) is then seen.
    void Render(const ModelObjectPtr& modelObject, CoverType coverType, Visibility list,
                OnLineLabelSelectDelegate onLineLabelSelect, bool reload = false,
                const ModelObjectPtr& targetModelObject = nullptr);
    void Close();
    bool IsActive() const { return _isActive; }
    const std::vector<engine::Ref<LandmarkPin>>& Pins() const { return _pins; }
    LandmarkPin* PinOf(const SkeletalPartPtr& part) const;  // null when it has none
    // Of two openings with one row, the one at which the pin points.
    PartOnSide AsPinned(const SkeletalPartPtr& part) const;

    void OnCreated() override;
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(SkeletalPartsLineLabelsController, (engine::Component), (LandmarkPinTemplate), (), ())

private:
    bool PointsToOtherOpening(const SkeletalPartPtr& chosen) const;
    void Mark(const SkeletalPartPtr& chosen);
    void AddPin(const SkeletalPartPtr& part);
    void ReturnPins();
    void ArrangeHeads();
    LandmarkPinPool<LandmarkPin>& Pool();

    bool _isActive = false;
    std::vector<engine::Ref<LandmarkPin>> _pins;
    std::vector<engine::Vector3> _feet;  // on the screen
    bool _areHeadsArranged = false;
    std::optional<LandmarkPinPool<LandmarkPin>> _pool;
    OnLineLabelSelectDelegate _onSelect;
    ModelObjectPtr _modelObject;
    CoverType _coverType = CoverType::All;
    Visibility _list = Visibility::None;
};

// The same row, also when it was read twice from the database. None is not the same as none.
inline bool IsSamePart(const SkeletalPartPtr& a, const SkeletalPartPtr& b) { return a && b && a->Equals(*b); }

}  // namespace atlas
