/*
 * Joins a node of the scene with its rows in the content and answers for its names, side, level,
 * related structures and meshes. Most answers are worked out at first use and kept. The hierarchy
 * row is looked up by the parent system, so SetParentBodySystem has to come before questions that
 * need the row. SetSceneNode then measures the node and collects its materials, with the meshes of
 * both sexes switched on for that time. Inherit takes looks and original placing over from a
 * previous object, and Retire lets go of the scene.
 */
#include "body/model/ModelObject.h"

#include <boost/core/demangle.hpp>

#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModel.h"
#include "body/model/BodyModelManager.h"
#include "body/model/StructureNames.h"
#include "body/model/TypeChanges.h"
#include "common/CodeUtils.h"
#include "common/LocalizationManager.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"
#include "engine/rays/MeshShape.h"
#include "engine/render/MeshRenderer.h"

namespace atlas {

using engine::LogError;
using engine::LogInfo;
using engine::Vector3;

namespace {

// Counts up with each object made, so an index isn't given out again after its object has gone. It
// is a plain int, so objects must not be made on several threads at once.
int globalIndex = 0;

// Of all its meshes, in the space of the node.
engine::Bounds BoundsWithin(const engine::Node& node, const std::vector<engine::Ref<engine::Renderer>>& renderers) {
    // Stays empty until the first mesh, so that the origin isn't drawn in: meshes from 5 to 6 and
    // from 8 to 9 give 5 to 9 and not 0 to 9.
    std::optional<engine::Bounds> all;
    for (const auto& renderer : renderers) {
        const auto* shape = dynamic_cast<const engine::MeshRenderer*>(renderer.Get());
        if (!shape || !shape->SharedMesh()) continue;
        engine::Bounds bounds = shape->SharedMesh()->LocalBounds();
        // A mesh on another node is taken through world space into the space of this node; the
        // node's own mesh is there already.
        if (const engine::Node* place = shape->GetNode(); place != &node)
            bounds = bounds.Transformed(glm::inverse(node.LocalToWorld()) * place->LocalToWorld());
        if (all)
            all->Encapsulate(bounds);
        else
            all = bounds;
    }
    return all.value_or(engine::Bounds{});
}

bool IsPin(const engine::Node& node) {
    return node.Layer() == LayerMapping::CustomPins || node.Layer() == LayerMapping::LandmarkPins;
}

// The cast isn't checked at run time, so what comes in has to be a ModelObject.
ModelObjectPtr AsModelObject(const std::shared_ptr<IModelObject>& object) {
    return std::static_pointer_cast<ModelObject>(object);
}

}  // namespace

// The normalized id is made from the member, since the argument has been moved away by then.
// _objectId must therefore be declared before it in the class.
ModelObject::ModelObject(std::string objectId, SelectionType selectionType)
    : _objectId(std::move(objectId)),
      _normalizedObjectId(atlas::GetNormalizedObjectId(_objectId)),
      _index(globalIndex++),
      _lastingLook{.type = selectionType} {
    TypeChanges::NoteNew();
    LocalizationManager::Instance().OnLanguageChanged.Add(this, &ModelObject::ForgetLocalizedNames);
    SexObjectDataManager::Instance().OnCurrentSexUpdated.Add(this, &ModelObject::OnCurrentSexUpdated);
}

ModelObject::~ModelObject() = default;

void ModelObject::Retire() {
    EndLife();
    _sceneNode = nullptr;
    // The list is emptied but counts as found, so GetRenderers returns it without a search.
    _renderers.emplace();
    _parent = nullptr;
    _parentBodySystem = nullptr;
    _meshesOfOneSex.clear();
}

// Takes over looks, materials and original placing, but not the id, the node, the rows or the
// names. SetSceneNode writes the original placing as well, so whichever of the two is called last
// decides it.
void ModelObject::Inherit(const ModelObject& previous) {
    OriginalBounds = previous.OriginalBounds;
    OriginalPosition = previous.OriginalPosition;
    OriginalRotation = previous.OriginalRotation;
    OriginalMaterial = previous.OriginalMaterial;
    ModelMaterial = previous.ModelMaterial;
    PinNode = previous.PinNode;
    _lastingLook = previous._lastingLook;
    _sceneLooks = previous._sceneLooks;
    _viewLooks = previous._viewLooks;
    _previousSelectionType = previous._previousSelectionType;
    _paint3dMaterials = previous._paint3dMaterials;
    TypeChanges::NoteNew();
}

// --- identity ---

std::string ModelObject::ToString() const {
    return engine::Format("[ModelObject: id={0} name={1}]", _objectId, GetName());
}

// Without a row, an object counts as one that has no mirrored copy.
bool ModelObject::IsClonable() const {
    const AbstractObjectHierarchy* row = ObjectHierarchy();
    return row && row->Clone;
}

bool ModelObject::IsFinalBodyObject() const { return _sceneNode && _sceneNode->Tag() == ModelTag; }

// --- names ---

std::string ModelObject::WithSide(const std::string& name, bool inLowerCase) const {
    return atlas::WithSide(*this, name, inLowerCase);
}

// The Latin names are kept, as they don't change with the language.
void ModelObject::ForgetLocalizedNames() {
    _name.reset();
    _decoratedName.reset();
}

std::string ModelObject::GetName() const {
    // The side is part of the kept text, so the position must be settled before the first call.
    if (!_name) _name = WithSide(Texts()->Name(), false);
    return *_name;
}

std::string ModelObject::DecoratedName() const {
    if (!_decoratedName) _decoratedName = NameOf(*this, NameForm::Whole);
    return *_decoratedName;
}

std::string ModelObject::GetLatin() const {
    if (!_latin) _latin = Texts()->Latin();
    return *_latin;
}

std::string ModelObject::DecoratedLatin() const {
    if (_decoratedLatin) return *_decoratedLatin;
    const std::string latin = CodeUtils::ToLowerButNumerals(GetLatin());
    // Cuts the text at the delimiter; without one, find gives npos and substr keeps the whole. The
    // detour over UTF-32 lets the first letter be raised as a whole even if it takes several bytes
    // in UTF-8.
    const std::u32string cut = engine::ToUtf32(latin.substr(0, latin.find(AbstractObjectContent::IgnoreDelimiter)));
    // An empty result is kept as well, so it isn't worked out again.
    if (cut.empty()) return *(_decoratedLatin = "");
    // Only the first letter is raised: "musculus biceps" becomes "Musculus biceps".
    _decoratedLatin =
        engine::Trim(engine::ToUpper(engine::FromUtf32(cut.substr(0, 1))) + engine::FromUtf32(cut.substr(1)));
    return *_decoratedLatin;
}

std::string ModelObject::OtherNames() const { return Texts()->OtherNames(); }

std::string ModelObject::DecoratedLatinWithPosition() const { return WithSide(DecoratedLatin(), true); }

std::string ModelObject::GetDecoratedName() const {
    const std::string latin = DecoratedLatin();
    // The Latin name comes first, and the localized one stands in when there is none.
    return latin.empty() ? DecoratedName() : latin;
}

// --- its place in the body ---

void ModelObject::SetParentBodySystem(BodySystemObject& system) {
    _parentBodySystem = &system;
    // shared_from_this() needs an object that a shared_ptr already owns, so this can't be called
    // from a constructor. A container of copies knows its system but doesn't become a member.
    if (!IsCloneContainer(_objectId)) system.AddRelatedModelObject(shared_from_this());
}

BodySystemsType ModelObject::GetParentSystemType() const {
    return _parentBodySystem ? _parentBodySystem->Type() : BodySystemsType::Unknown;
}

BodySystemsType ModelObject::GetBodySystem() const {
    // The system named in the row has precedence over the one that the object hangs below.
    if (const AbstractObjectHierarchy* row = ObjectHierarchy()) return row->GetBodySystem();
    if (GetParentSystemType() == BodySystemsType::Integumentary) return BodySystemsType::Integumentary;  // without rows
    LogError("We are trying to filter by group the " + boost::core::demangle(typeid(*this).name()) + " " + GetName() +
             " but its ObjectHierarchy is null");
    return BodySystemsType::Unknown;
}

const std::vector<BodySystemsType>& ModelObject::BodySystems() const {
    if (_bodySystems) return *_bodySystems;
    // The object's own system stays first, and repeats are dropped: a muscle with extensions for
    // Muscular and Nervous belongs to two systems, not three.
    _bodySystems = {GetBodySystem()};
    if (const auto* extensions = HierarchyWrapper::Instance().GetBodySystemExtension().Get(*this))
        for (const BodySystemExtension& extension : *extensions) {
            const BodySystemsType system = extension.SystemEnum();
            if (std::find(_bodySystems->begin(), _bodySystems->end(), system) == _bodySystems->end())
                _bodySystems->push_back(system);
        }
    return *_bodySystems;
}

const ModelObject::HierarchyData& ModelObject::GetHierarchyData() const {
    if (_hierarchyData) return *_hierarchyData;
    HierarchyData data;
    if (const AbstractObjectHierarchy* row = ObjectHierarchy()) {
        const bool hasSide =
            row->BodyPosition() == BodyObjectPosition::Left || row->BodyPosition() == BodyObjectPosition::Right;
        // For a row without a side, the default position stays.
        if (hasSide) data.position = row->BodyPosition();
        // Comes after the row's side so that it wins: a copy lies on the right even if the row
        // found for it says left.
        if (IsCloned()) data.position = BodyObjectPosition::Right;
        data.level = row->Level;
        data.isolatedRegions = row->IsolatedRegions();
    } else {
        LogInfo([&] { return "hierarchy not found for object: " + _objectId; });
        // Without a row, level and isolated regions keep their defaults, and the side is judged by
        // the other members.
        data.position = SideInScene();
    }
    return _hierarchyData.emplace(data);
}

// Without a row, the counterpart beside it tells that there are two.
BodyObjectPosition ModelObject::SideInScene() const {
    using enum BodyObjectPosition;
    // Looks among the members of the system. GetHierarchyData keeps the answer, so the
    // counterparts have to be members before the side is first asked for.
    const auto has = [&](const std::string& id) { return _parentBodySystem && _parentBodySystem->FindMember(id); };
    if (IsCloned()) return Right;
    // A structure that has a mirrored copy is the original, and that is the left one.
    if (has(GetMirroredObjectId(_objectId, true))) return Left;
    const PairedType half = atlas::GetPairedType(_objectId);
    // A name that speaks of a side isn't enough: if its other half is no member, the structure
    // counts as central.
    if (half == PairedType::NotPaired || !has(GetPairedObjectId(_objectId))) return Center;
    return half == PairedType::PairedLeft ? Left : Right;
}

BodyObjectPosition ModelObject::BodyPosition() const { return GetHierarchyData().position; }

int ModelObject::Level() const { return GetHierarchyData().level; }

bool ModelObject::IsIsolatedRegion(IsolatedRegionEnum regions) const {
    const int own = GetHierarchyData().isolatedRegions;
    LogInfo([&] { return "isolated regions: " + engine::ToText(own); });
    // All the bits asked for must be set. With 5 of its own, an object passes for 4 or 5 but not
    // for 6, where 5 & 6 leaves 4.
    return (own & static_cast<int>(regions)) == static_cast<int>(regions);
}

// --- its rows ---

const std::shared_ptr<AbstractObjectContent>& ModelObject::Texts() const {
    // The name getters dereference the result without a test, so GetContent has to supply a row
    // for each object that is asked for its name.
    if (!_content) _content = ContentWrapper::Instance().GetContent(*this);
    return _content;
}

AbstractObjectHierarchy* ModelObject::ObjectHierarchy() const {
    // An empty optional means not looked up yet, while a null pointer inside it means looked up
    // and not found.
    if (_objectHierarchy) return *_objectHierarchy;
    // Set before the early return, so a miss is kept too. A question asked before the parent
    // system is known would therefore fix the answer at null.
    _objectHierarchy = nullptr;
    if (GetBodyObjectType() != BodyObjectType::ModelObjectType) return nullptr;
    if (AbstractHierarchy* hierarchy = HierarchyWrapper::Instance().GetHierarchy(GetParentSystemType()))
        _objectHierarchy = hierarchy->GetObjectHierarchy(*this);
    return *_objectHierarchy;
}

ModelObjectList ModelObject::GetMasterObjectModels(const BodyModel& body) const {
    const std::string& master = Texts()->MasterObject;
    if (master.empty()) return {};
    const IContent* container = ContentWrapper::Instance().GetContent(GetBodySystem());
    if (!container) return {};
    ModelObjectList objects;
    for (const ContentPtr& row : container->GetMasterObjectObjects(master))
        for (const std::string& id : row->ModelObjectIds()) {
            // Ids with this mark are passed over before the lookup, so they can't cause an error
            // in the log.
            if (id.starts_with('!')) continue;
            const ModelObjectPtr object = body.Find(id);
            if (!object) {
                LogError(engine::Format("{0} does not exist in the model.", id));
                continue;
            }
            objects.push_back(object);
            if (!object->IsClonable()) continue;
            // The row names the original alone, so its copy is looked up by the suffix and follows
            // it in the list. A missing copy is no error.
            if (ModelObjectPtr copy = body.Find(id + std::string(CLONED_NAME_SUFFIX)))
                objects.push_back(std::move(copy));
        }
    return objects;
}

ModelObjectList ModelObject::GetSkeletalExternalObjects(const BodyModel& body) const {
    if (GetParentSystemType() != BodySystemsType::Skeletal) return {};
    LogInfo([&] { return "looking for external objects for: " + GetName(); });
    const SkeletalHierarchy& skeleton = HierarchyWrapper::Instance().GetSkeletalHierarchy();
    const SkeletalPartList parts = skeleton.GetPartsAndSurfaces(_normalizedObjectId);
    // A bone may well have parts of other kinds, so the error is logged only if the wider list is
    // empty too.
    if (parts.empty() && skeleton.GetAllParts(_normalizedObjectId).empty())
        LogError("didn't find parts and sources for: " + _normalizedObjectId);

    PairedType side = PairedType::NotPaired;
    // A bone with a mirrored copy has openings on its own side alone: the original asks for the
    // left ones, the copy for the right ones. Other bones ask without a side.
    if (IsClonable()) side = IsCloned() ? PairedType::PairedRight : PairedType::PairedLeft;
    ModelObjectList openings;
    for (const SkeletalPartPtr& part : parts) {
        if (part->EnumCoverType() != SkeletalPartHierarchy::CoverType::Foramen) continue;
        for (const auto& opening : part->GetExternalModelObjects(body, side))
            openings.push_back(AsModelObject(opening));
    }
    return openings;
}

// Narrows the openings of the needle's bone to those that belong to the part, then picks the one
// on the side that the needle's parameters name.
ModelObjectPtr ModelObject::FindInExternalModelObjectForPart(const BodyModel& body,
                                                             const SkeletalPartHierarchy* haystack,
                                                             const ModelObject* needle) {
    if (!haystack) LogError("Haystack is null");
    if (!needle) LogError("Needle is null");
    if (!haystack || !needle) return nullptr;
    const auto belongsToPart = [&](const ModelObjectPtr& opening) {
        if (opening->ObjectId() == haystack->NameId()) return true;
        // The part is asked for the side that the opening itself bears, so that ids of the same
        // side are compared.
        const auto ofPart = haystack->GetExternalModelObjects(body, atlas::GetPairedType(opening->ObjectId()));
        return std::any_of(ofPart.begin(), ofPart.end(),
                           [&](const auto& other) { return other->GetId() == opening->ObjectId(); });
    };
    ModelObjectList openings = needle->GetSkeletalExternalObjects(body);
    std::erase_if(openings, [&](const ModelObjectPtr& opening) { return !belongsToPart(opening); });
    // Any side but Right, central included, looks for the left opening.
    const auto wanted = needle->SpecialParameters().side == BodyObjectPosition::Right ? PairedType::PairedRight
                                                                                      : PairedType::PairedLeft;
    const auto found = std::ranges::find(
        openings, wanted, [](const ModelObjectPtr& opening) { return atlas::GetPairedType(opening->ObjectId()); });
    if (found != openings.end()) return *found;
    // If no opening is on the wanted side, the first that belongs to the part stands in; null
    // means that none belongs to it.
    return openings.empty() ? nullptr : openings.front();
}

// --- its node ---

void ModelObject::SetSceneNode(engine::Node* node) {
    _sceneNode = node;
    // The list belongs to the former node, so it must go before anything below asks for renderers.
    _renderers.reset();
    if (!node) return;
    FindMeshesOfOneSex();
    OriginalPosition = node->Position();
    OriginalRotation = node->Rotation();
    // The first request for renderers since the reset happens here, so the list is found and kept
    // while the meshes of both sexes are still on. Calling ShowMeshesOfSex earlier would let the
    // hidden ones drop out.
    OriginalBounds = BoundsWithin(*node, SharedRenderers());
    ShowMeshesOfSex();
    // A node without renderers leaves the earlier materials in place, such as those taken over by
    // Inherit.
    if (!GetRenderers().empty()) OriginalMaterial.clear();
    // Materials are strung together in the order of the renderers: two on the first and one on the
    // second give three entries.
    for (const auto& renderer : GetRenderers())
        OriginalMaterial.insert(OriginalMaterial.end(), renderer->SharedMaterials().begin(),
                                renderer->SharedMaterials().end());
    ModelMaterial = OriginalMaterial;
}

// All have to be active while the renderers are found.
void ModelObject::FindMeshesOfOneSex() {
    _meshesOfOneSex.clear();
    // Meshes of one sex are looked for below the first child, so a structure without children has
    // none to switch.
    if (_sceneNode->Tag() != ModelTag || _sceneNode->ChildCount() == 0) return;
    for (const engine::Renderer* renderer : _sceneNode->Child(0)->GetAllBelow<engine::Renderer>(true)) {
        engine::Node* mesh = renderer->GetNode();
        if (SexObjectDataManager::Instance().GetSex(atlas::GetNormalizedObjectId(mesh->Name())) == Sex::Neutral)
            continue;
        mesh->SetActive(true);
        _meshesOfOneSex.try_emplace(mesh->Name(), mesh);
    }
}

// Labels keep their places when the sex changes.
std::vector<engine::Ref<engine::Renderer>> ModelObject::SharedRenderers() const {
    std::vector<engine::Ref<engine::Renderer>> shared = GetRenderers();
    std::erase_if(shared, [&](const auto& renderer) { return _meshesOfOneSex.contains(renderer->GetNode()->Name()); });
    // If all meshes belong to one sex or the other, nothing is shared, and the bounds are taken
    // from the whole list instead.
    return shared.empty() ? GetRenderers() : shared;
}

void ModelObject::ShowMeshesOfSex() {
    // A mesh is shown if it is neither covered nor hidden by the chosen sex. Its node may be gone
    // by now, hence the test.
    for (const auto& [name, mesh] : _meshesOfOneSex)
        if (mesh)
            mesh->SetActive(!_coveredMeshes.contains(name) &&
                            SexObjectDataManager::Instance().IsVisible(atlas::GetNormalizedObjectId(name)));
}

void ModelObject::CoverMeshes(std::set<std::string> names) {
    // The new set replaces the former one, so an empty set uncovers everything. Names outside
    // _meshesOfOneSex have no effect.
    _coveredMeshes = std::move(names);
    ShowMeshesOfSex();
}

// A structure with levels of detail, or with colliders of its own, shows its first child; so does one whose meshes a
// modelling program has put into nodes below it. Pins stand below the structure, too.
const std::vector<engine::Ref<engine::Renderer>>& ModelObject::GetRenderers() const {
    if (_renderers) return *_renderers;
    // Filled before the node is tested, so an object without a node keeps an empty list until
    // SetSceneNode resets it.
    _renderers.emplace();
    if (const engine::Node* node = SceneNode()) {
        // The first child decides. If it is a pin, the structure has no separate mesh node, and
        // the renderers on the node itself count.
        const bool hasMeshChild = node->ChildCount() > 0 && !IsPin(*node->Child(0));
        const auto found =
            hasMeshChild ? node->Child(0)->GetAllBelow<engine::Renderer>() : node->GetAll<engine::Renderer>();
        _renderers->assign(found.begin(), found.end());
    }
    return *_renderers;
}

engine::Renderer* ModelObject::GetRenderer() const {
    return GetRenderers().empty() ? nullptr : GetRenderers().front().Get();
}

engine::RayShapes ModelObject::Shapes() const {
    engine::RayShapes shapes;
    // A renderer that has gone, or whose node has no ModelMesh, is left out, so this list can be
    // shorter than that of the renderers.
    for (const auto& renderer : GetRenderers())
        if (auto* shape = renderer ? renderer->GetNode()->Get<engine::ModelMesh>() : nullptr) shapes.push_back(shape);
    return shapes;
}

bool ModelObject::IsVisible() const {
    const auto& renderers = GetRenderers();
    // One visible renderer is enough for the whole structure.
    return std::any_of(renderers.begin(), renderers.end(),
                       [](const auto& renderer) { return renderer && renderer->IsVisible(); });
}

Vector3 ModelObject::WorldBoundsCenter() const {
    const engine::Node* node = SceneNode();
    // The bounds are in the node's space, so the centre follows the node as it moves. Without a
    // node, the local centre is returned as it is.
    return node ? node->PointToWorld(OriginalBounds.center) : OriginalBounds.center;
}

Vector3 ModelObject::Pivot() const {
    const AbstractObjectHierarchy* row = ObjectHierarchy();
    // A pivot from the row has to be in the node's space like the centre of the bounds, since
    // WorldPivot sends either through the same conversion.
    return row && row->Pivot ? *row->Pivot : OriginalBounds.center;
}

Vector3 ModelObject::WorldPivot() const {
    const engine::Node* node = SceneNode();
    return node ? node->PointToWorld(Pivot()) : Pivot();
}

void ModelObject::EnableCollider(bool enable) {
    for (engine::RayShape* shape : Shapes()) shape->SetEnabled(enable);
}

}  // namespace atlas
