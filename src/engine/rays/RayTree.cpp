/*
 * Builds an Embree scene from the triangles of a mesh and casts rays against it. `Of` is the way
 * in: it returns the tree cached on the mesh or has the constructor copy the triangles, commit the
 * scene and read its bounds. `Cast` then sends one ray through that scene, where a filter drops
 * back faces unless they are wanted, and turns Embree's answer into corners and weights. All trees
 * share one device and one build counter, which several threads may reach at once.
 */
#include "engine/rays/RayTree.h"

#include <atomic>

#include <embree3/rtcore.h>

#include "engine/base/Log.h"

namespace engine {

namespace {

std::atomic<int> buildCount = 0;

// Kept until the program ends, because trees in static meshes outlive everything else. Trees are small and built by the
// thread that asks, so Embree needs no threads of its own.
RTCDevice Device() {
    // A static local is set up once even if several workers arrive together; if that throws, the
    // next call tries again.
    static const RTCDevice device = [] {
        const RTCDevice made = rtcNewDevice("threads=1");
        if (!made) throw std::runtime_error("Embree does not start on this processor.");
        rtcSetDeviceErrorFunction(
            made,
            [](void*, RTCError error, const char* message) {
                // A cancelled build is no news here: it means that `report` threw, and the caller
                // gets that exception.
                if (error != RTC_ERROR_CANCELLED) LogError(std::string("Ray casting: ") + message);
            },
            nullptr);
        return made;
    }();
    return device;
}

// Embree hands the filter the same pointer that the cast was given, so the filter can cast it back
// and read the extra field.
struct CastContext : RTCIntersectContext {
    bool isTwoSided = false;
};

// Only the sign counts, so neither vector needs unit length: ray (0, 0, 2) and normal (0, 0, 3)
// give 6, a hit from behind.
bool IsFromBehind(const RTCRay& ray, const RTCHit& hit) {
    return ray.dir_x * hit.Ng_x + ray.dir_y * hit.Ng_y + ray.dir_z * hit.Ng_z > 0;
}

// Clearing `valid` drops this one hit, and the ray goes on to what lies behind it. Reading a
// single ray and hit fits only because casts go through `rtcIntersect1`.
void PassBackFaces(const RTCFilterFunctionNArguments* arguments) {
    const bool isTwoSided = static_cast<const CastContext*>(arguments->context)->isTwoSided;
    const auto& ray = *reinterpret_cast<const RTCRay*>(arguments->ray);
    const auto& hit = *reinterpret_cast<const RTCHit*>(arguments->hit);
    if (!isTwoSided && IsFromBehind(ray, hit)) arguments->valid[0] = 0;
}

template <class Element>
void CopyInto(RTCGeometry geometry, RTCBufferType type, RTCFormat format, std::size_t elementSize,
              const std::vector<Element>& values) {
    // Counts elements of the buffer, not of the vector: 12 indices of 4 bytes, in elements of 12
    // bytes, make 4 triangles.
    void* buffer =
        rtcSetNewGeometryBuffer(geometry, type, 0, format, elementSize, values.size() * sizeof(Element) / elementSize);
    if (!buffer) throw std::bad_alloc();
    std::memcpy(buffer, values.data(), values.size() * sizeof(Element));
}

// Nothing may be thrown through Embree, so what a report throws waits until that has ended.
class Building {
public:
    Building(RTCScene scene, const std::function<void(float)>& report) : _report(report) {
        if (report) rtcSetSceneProgressMonitorFunction(scene, &Building::GoesOn, this);
    }
    const std::exception_ptr& Failure() const { return _failure; }

private:
    static bool GoesOn(void* building, double done) {
        // Binds the fields in the order of their declaration, which must therefore stay as it is.
        auto& [report, last, failure] = *static_cast<Building*>(building);
        try {
            // Embree tells the total so far and `report` gets the step: 0.25 and then 0.6 make a
            // step of 0.35.
            report(static_cast<float>(done - std::exchange(last, done)));
        } catch (...) {
            failure = std::current_exception();
        }
        return !failure;
    }

    const std::function<void(float)>& _report;
    double _done = 0;
    std::exception_ptr _failure;
};

}  // namespace

const RayTree& RayTree::Of(const Mesh& mesh, const std::function<void(float)>& report) {
    const auto* tree = static_cast<const RayTree*>(mesh.rayCache.get());
    if (!tree || tree->_shapeNumber != mesh.ShapeNumber()) {
        // Stored only when complete, so a `report` that throws leaves the old cache in place. A
        // rebuild lets go of the old tree, so don't keep the returned reference across a change of
        // the mesh.
        mesh.rayCache = std::shared_ptr<RayTree>(new RayTree(mesh, report));
        tree = static_cast<const RayTree*>(mesh.rayCache.get());
    }
    return *tree;
}

int RayTree::BuildCount() { return buildCount; }

RayTree::RayTree(const Mesh& mesh, const std::function<void(float)>& report)
    : _shapeNumber(mesh.ShapeNumber()), _triangles(mesh.Triangles()) {
    ++buildCount;
    _scene = rtcNewScene(Device());
    rtcSetSceneFlags(_scene, static_cast<RTCSceneFlags>(RTC_SCENE_FLAG_ROBUST | RTC_SCENE_FLAG_COMPACT));
    if (!_triangles.empty()) {
        const RTCGeometry geometry = rtcNewGeometry(Device(), RTC_GEOMETRY_TYPE_TRIANGLE);
        CopyInto(geometry, RTC_BUFFER_TYPE_VERTEX, RTC_FORMAT_FLOAT3, sizeof(Vector3), mesh.Positions());
        CopyInto(geometry, RTC_BUFFER_TYPE_INDEX, RTC_FORMAT_UINT3, 3 * sizeof(unsigned), _triangles);
        rtcSetGeometryIntersectFilterFunction(geometry, PassBackFaces);
        rtcCommitGeometry(geometry);
        rtcAttachGeometry(_scene, geometry);
        // The scene holds its own reference from here on.
        rtcReleaseGeometry(geometry);
    }
    const Building building(_scene, report);
    rtcCommitScene(_scene);
    // The monitor points at the local `building`, so it must be unhooked before that goes out of
    // scope.
    rtcSetSceneProgressMonitorFunction(_scene, nullptr, nullptr);
    if (building.Failure()) {
        // The destructor does not run when a constructor throws.
        rtcReleaseScene(_scene);
        std::rethrow_exception(building.Failure());
    }
    RTCBounds bounds;
    rtcGetSceneBounds(_scene, &bounds);
    if (!_triangles.empty())
        _bounds = Bounds::FromMinMax({bounds.lower_x, bounds.lower_y, bounds.lower_z},
                                     {bounds.upper_x, bounds.upper_y, bounds.upper_z});
}

RayTree::~RayTree() { rtcReleaseScene(_scene); }

std::optional<RayTree::Hit> RayTree::Cast(Vector3 origin, Vector3 direction, float reach, bool isTwoSided) const {
    CastContext context;
    rtcInitIntersectContext(&context);
    context.isTwoSided = isTwoSided;

    RTCRayHit cast{};
    cast.ray.org_x = origin.x, cast.ray.org_y = origin.y, cast.ray.org_z = origin.z;
    cast.ray.dir_x = direction.x, cast.ray.dir_y = direction.y, cast.ray.dir_z = direction.z;
    cast.ray.tfar = reach;
    cast.ray.mask = ~0u;
    // Embree writes this only on a hit, so the invalid number still standing afterwards means a
    // miss.
    cast.hit.geomID = RTC_INVALID_GEOMETRY_ID;
    rtcIntersect1(_scene, &context, &cast);
    if (cast.hit.geomID == RTC_INVALID_GEOMETRY_ID) return std::nullopt;

    // Triangle 5 has its corners at indices 15, 16 and 17.
    const std::size_t first = std::size_t{cast.hit.primID} * 3;
    return Hit{.distance = cast.ray.tfar,
               .triangle = static_cast<int>(cast.hit.primID),
               .corners = {_triangles[first], _triangles[first + 1], _triangles[first + 2]},
               .weights = {1 - cast.hit.u - cast.hit.v, cast.hit.u, cast.hit.v},
               .isFromBehind = IsFromBehind(cast.ray, cast.hit)};
}

}  // namespace engine
