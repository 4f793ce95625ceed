// A structure of the body, or a group of structures: its node in the scene, its rows in the content database, and how
// it is displayed now. Its id is the name of its node.
//
// Whoever changes how an object is displayed hands in the material setter, which then dresses the object anew.
//
// Its display is what the user has done to it. What a panel shows for itself lies over that for a while, as a
// PassingView or a PassingScene, and is only seen.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "common/Constants.h"
#include "common/ObjectIds.h"
#include "content/rows/IBaseContentUnit.h"
#include "content/rows/IsolatedRegions.h"
#include "engine/base/Maths.h"
#include "engine/rays/RayShape.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Event.h"
#include "state/ModelObjects.h"

namespace atlas {

class AbstractObjectHierarchy;
class BodyModel;
class BodySystemObject;
class IBodySystemMemberPart;
class IModelObjectMaterialSetter;
class Region;
class SkeletalPartHierarchy;
class UIState;

using MemberPartPtr = std::shared_ptr<IBodySystemMemberPart>;
// What a special display shows of the parts that are painted on a bone.
struct ShownParts {
    std::vector<engine::Color> colors;  // of these parts only; empty: of all
    // Of a bone in the middle only the left or the right half, or the opening there.
    BodyObjectPosition side = BodyObjectPosition::Unknown;

    bool operator==(const ShownParts&) const = default;
};

// How an object is displayed, as far as it changes.
struct ObjectLook {
    SelectionType type = SelectionType::Default;
    SpecialSelection display = SpecialSelection::Default;
    MemberPartPtr part;
    ShownParts shownParts;
    bool showsColor = true;
    engine::Color color = NullColor;
    float hue = 0;                                   // added to the colour, in turns
    SelectionType beneath = SelectionType::Default;  // of one hidden with all others: how it was faded before

    bool IsSelected() const { return IsSelectedType(type); }
    bool IsFaded() const { return IsFadedType(type); }
    bool IsHidden() const { return IsHiddenType(type); }
    bool HasColor() const { return !engine::Same(color, NullColor); }  // isolations do not show it
    bool IsColorized() const { return showsColor && HasColor(); }
    engine::Color FinalColor() const;  // with the hue; NullColor when it is not coloured
    bool operator==(const ObjectLook&) const = default;
};

class ModelObject : public engine::Object, public IModelObject, public std::enable_shared_from_this<ModelObject> {
public:
    using MaterialSetter = IModelObjectMaterialSetter;

    explicit ModelObject(std::string objectId, SelectionType selectionType = SelectionType::Default);
    ~ModelObject() override;
    ModelObject(const ModelObject&) = delete;
    ModelObject& operator=(const ModelObject&) = delete;

    // --- identity ---
    const std::string& ObjectId() const { return _objectId; }
    const std::string& GetNormalizedObjectId() const { return _normalizedObjectId; }  // without the mark of a copy
    int Index() const { return _index; }                                              // the order of creation
    bool IsCloned() const { return IsClonedObjectId(_objectId); }
    bool IsClonable() const;  // there is a mirrored copy
    std::string ModelObjectId() const override { return _objectId; }
    std::string GetId() const override { return _objectId; }
    BodyObjectType GetBodyObjectType() const override { return BodyObjectType::ModelObjectType; }
    virtual bool IsFinalBodyObject() const;  // a structure, no group
    std::string ToString() const;

    // --- names: users read the decorated ones ---
    std::string GetName() const override;
    std::string GetLatin() const override;
    std::string DecoratedName() const override;
    std::string DecoratedLatin() const override;
    std::string OtherNames() const override;
    std::string DecoratedLatinWithPosition() const;
    std::string GetDecoratedName() const;  // the Latin one when there is one

    // --- its place in the body ---
    virtual BodySystemObject* ParentBodySystem() const { return _parentBodySystem; }
    // Makes it a member of the system. Containers of mirrored copies do not become members.
    virtual void SetParentBodySystem(BodySystemObject& system);
    BodySystemsType GetParentSystemType() const override;
    BodySystemsType GetBodySystem() const override;  // as its hierarchy row says
    // With those in which it is shown, too.
    const std::vector<BodySystemsType>& BodySystems() const;
    ModelObject* Parent() const { return _parent; }
    void SetParent(ModelObject* parent) { _parent = parent; }
    const ModelObjectList& Children() const { return _children; }  // of a region: the bones that lie in it
    void SetChildren(ModelObjectList children) { _children = std::move(children); }
    BodyObjectPosition BodyPosition() const;
    int Level() const;
    bool IsIsolatedRegion(IsolatedRegionEnum regions) const;  // all of them

    // --- its rows ---
    const std::shared_ptr<AbstractObjectContent>& Texts() const;  // never none
    void SetTexts(std::shared_ptr<AbstractObjectContent> content) { _content = std::move(content); }
    AbstractObjectHierarchy* ObjectHierarchy() const;  // null when there is none
    // A bone in the middle whose right one of two openings is chosen; all that is stored of these is about the left
    // one.
    bool ShowsRightOpening() const {
        return !IsCloned() && SpecialType() == SpecialSelection::Foramen &&
               SpecialParameters().side == BodyObjectPosition::Right;
    }
    // All structures of its master object.
    ModelObjectList GetMasterObjectModels(const BodyModel& body) const;
    // The openings that belong to a bone.
    virtual ModelObjectList GetSkeletalExternalObjects(const BodyModel& body) const;
    static ModelObjectPtr FindInExternalModelObjectForPart(const BodyModel& body, const SkeletalPartHierarchy* haystack,
                                                           const ModelObject* needle);

    // --- its node ---
    virtual engine::Node* SceneNode() const { return _sceneNode; }
    // Keeps how the node looks and stands now as its original state.
    virtual void SetSceneNode(engine::Node* node);
    const std::vector<engine::Ref<engine::Renderer>>& GetRenderers() const;
    engine::Renderer* GetRenderer() const;
    // What rays meet of it: those of all its meshes. These may lie in nodes below its own.
    engine::RayShapes Shapes() const;
    bool IsVisible() const;  // some camera sees it now
    engine::Vector3 WorldBoundsCenter() const;
    engine::Vector3 Pivot() const;  // local
    engine::Vector3 WorldPivot() const;
    void EnableCollider(bool enable);
    // By name those of its meshes that only one sex has, as what the skin has of the breasts. They come and go with the
    // sex, and the structure stays.
    const std::map<std::string, engine::Ref<engine::Node>>& MeshesOfOneSex() const { return _meshesOfOneSex; }
    // Something else is seen in the place of these.
    void CoverMeshes(std::set<std::string> names);
    bool IsMaterialModifiable() const { return _parentBodySystem != nullptr; }

    engine::Bounds OriginalBounds;  // local
    engine::Vector3 OriginalPosition{0};
    engine::Quaternion OriginalRotation{1, 0, 0, 0};
    // What it wears by itself in the current style: a material for each part of its meshes, or one for all.
    engine::MaterialList OriginalMaterial;
    engine::MaterialList ModelMaterial;  // as the model brings it, whatever the style
    engine::Ref<engine::Node> PinNode;
    bool HasPinNode() const { return static_cast<bool>(PinNode); }

    // --- its looks ---
    // What the user has made of it in the isolation or chapter that is open, or else for good. All that follows goes by
    // this one. How it is seen with all that lies over it now, body/looks/Sight.h tells.
    const ObjectLook& Look() const { return _sceneLooks.empty() ? _lastingLook : _sceneLooks.back().look; }
    // What he has made of it for good. Whatever is stored goes by this, and what outlives isolations and chapters.
    const ObjectLook& LastingLook() const { return _lastingLook; }

    // --- selected, faded, hidden ---
    SelectionType GetSelectionType() const { return Look().type; }
    SelectionType PreviousSelectionType() const { return _previousSelectionType; }
    // The target state is the interface state that the caller is about to commit.
    void SetSelectionType(MaterialSetter& setter, SelectionType type, const UIState* targetState = nullptr,
                          bool changeActiveState = true);
    SelectionType TypeBeneath() const { return Look().beneath; }  // what it becomes when the others are shown again
    void Deselect(MaterialSetter& setter, BodyModel& body);       // what was faded stays faded
    void Decorate(MaterialSetter& setter, bool changeActiveState, const UIState* targetState = nullptr);
    bool IsSelected() const { return Look().IsSelected(); }
    bool IsFaded() const { return Look().IsFaded(); }
    bool IsHiddenType() const { return Look().IsHidden(); }
    // By its type, by the region filter, or by the sex filter.
    bool IsHidden() const { return IsHiddenType() || !IsVisibleInRegion() || !IsVisibleInSex(); }
    // Raised when a change of the selection type hides it from sight, or shows it.
    engine::Event<ModelObject&> HiddenStateChanged;

    // --- with its parts ---
    SpecialSelection SpecialType() const { return Look().display; }
    const MemberPartPtr& SpecialTypePart() const { return Look().part; }
    std::shared_ptr<SkeletalPartHierarchy> SpecialTypeSkeletalHierarchyPart() const;  // null for a part of another kind
    const ShownParts& SpecialParameters() const { return Look().shownParts; }
    bool IsSkeletalSpecialType() const;
    // A bone that shows one of its openings also selects the structure of that opening.
    void SetSpecialType(MaterialSetter& setter, BodyModel& body, SpecialSelection type, MemberPartPtr part = nullptr,
                        ShownParts parameters = {});

    // --- coloured, painted ---
    engine::Color ColorizedColor() const { return Look().color; }
    float ColorizedHueModifier() const { return Look().hue; }
    bool IsColorized() const { return Look().IsColorized(); }
    engine::Color FinalColor() const { return Look().FinalColor(); }
    void SetColorizeEnabled(MaterialSetter& setter, bool enabled);
    void SetColorizedColor(MaterialSetter& setter, engine::Color color);
    void SetColorizedHueModifier(MaterialSetter& setter, float hueModifier);
    void SetColorizedColorAndHueModifier(MaterialSetter& setter, engine::Color color, float hueModifier);
    void ClearColorize(MaterialSetter& setter) { SetColorizedColor(setter, NullColor); }
    // Each of its meshes may have its own, or all the same.
    std::shared_ptr<engine::Material> Paint3dMaterial(std::size_t mesh = 0) const;
    const engine::MaterialList& Paint3dMaterials() const { return _paint3dMaterials; }
    bool Has3dPaint() const { return !_paint3dMaterials.empty(); }
    void SetPaint3dMaterials(MaterialSetter& setter, engine::MaterialList materials);
    void SetPaint3dMaterial(MaterialSetter& setter, std::shared_ptr<engine::Material> material);

    // --- the filters ---
    atlas::Sex GetSex() const;
    void SetParentRegion(std::shared_ptr<const Region> region);
    bool IsVisibleInRegion() const;
    bool IsVisibleInSex() const;
    void OnRegionsRefreshed();
    void OnCurrentSexUpdated();

    // --- when the body is parsed anew ---
    // Takes over what the user has done to the same structure of the old body.
    void Inherit(const ModelObject& previous);
    // The end of an object whose body is gone: it no longer touches the scene, whoever still holds it.
    void Retire();

private:
    friend class PassingScene;
    friend class PassingView;
    friend struct Sight;
    // Of a scene that stands in place of the user's.
    struct SceneLook {
        int scene;
        ObjectLook look;
    };
    // Of a view over whatever stands beneath.
    struct ViewLook {
        int view;
        ObjectLook look;
        bool isOfParts = false;  // else only the type is its own
        bool hidesMark = false;  // of the selection
    };
    const ObjectLook& SeenLook() const;
    bool IsSeen() const;
    ObjectLook& LookToChange();
    void Cover(MaterialSetter& setter, ViewLook look);
    void Uncover(MaterialSetter& setter, std::optional<int> sceneOrView = {});  // every one without it
    void Redress(MaterialSetter& setter, bool wasSeen);
    void TellWhetherSeen(bool wasSeen);

    struct HierarchyData {
        BodyObjectPosition position = BodyObjectPosition::Center;
        int level = 1;
        int isolatedRegions = 0;
    };
    const HierarchyData& GetHierarchyData() const;
    BodyObjectPosition SideInScene() const;
    void FindMeshesOfOneSex();
    std::vector<engine::Ref<engine::Renderer>> SharedRenderers() const;
    void ShowMeshesOfSex();
    void ForgetLocalizedNames();
    std::string WithSide(const std::string& name, bool inLowerCase) const;

    const std::string _objectId;
    const std::string _normalizedObjectId;
    const int _index;
    BodySystemObject* _parentBodySystem = nullptr;
    ModelObject* _parent = nullptr;
    ModelObjectList _children;
    std::vector<std::shared_ptr<const Region>> _parentRegions;

    engine::Ref<engine::Node> _sceneNode;
    mutable std::optional<std::vector<engine::Ref<engine::Renderer>>> _renderers;
    std::map<std::string, engine::Ref<engine::Node>> _meshesOfOneSex;
    std::set<std::string> _coveredMeshes;

    ObjectLook _lastingLook;
    std::vector<SceneLook> _sceneLooks;  // the newest is the last
    std::vector<ViewLook> _viewLooks;    // over all of those
    mutable ObjectLook _seenLook;        // composed anew whenever somebody looks through a view
    SelectionType _previousSelectionType = SelectionType::Default;
    engine::MaterialList _paint3dMaterials;

    // Found at their first use, and kept; the names until the language changes.
    mutable std::shared_ptr<AbstractObjectContent> _content;
    mutable std::optional<AbstractObjectHierarchy*> _objectHierarchy;
    mutable std::optional<HierarchyData> _hierarchyData;
    mutable std::optional<std::vector<BodySystemsType>> _bodySystems;
    mutable std::optional<std::string> _name, _decoratedName, _latin, _decoratedLatin;
};

}  // namespace atlas
