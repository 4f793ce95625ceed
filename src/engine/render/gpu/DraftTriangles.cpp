/*
 * Sorts out the triangles that cannot change a pixel and writes the indices of the rest into one
 * buffer for the graphics driver. Pick lets PickFrom test each shape on some core, with Cover for
 * what the last draft hid and Grid for what misses the pixels. It then adds up the offsets on the
 * calling thread and lets the cores copy into mapped memory. Shapes with worn colors are also
 * joined into one vertex buffer and cut into runs. These runs and buffers are shared by the whole
 * program, so DrawTogether draws what the latest Pick or DrawPoint left there.
 */
#include "engine/render/gpu/DraftTriangles.h"

#include <epoxy/gl.h>

#include "engine/base/AllCores.h"
#include "engine/render/Mesh.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/GpuState.h"

namespace engine {

namespace {

using Turned = DraftTriangles::Turned;

// In the last draft.
struct Place {
    Vector2 cell{0};
    float depth = 0;
    bool isCovered = false;
};

// A vertex of those that are drawn together.
struct JoinedVertex {
    Vector3 position, normal;
    WornVertex worn;
};

// What one shape yields. It is used again for later pictures and its indices never shrink, so
// their size says nothing: only IndexCount tells how many are meant.
struct Picked {
    std::vector<unsigned> indices;
    std::vector<int> ends;  // of the parts
    std::vector<JoinedVertex> vertices;
    std::size_t firstIndex = 0, firstVertex = 0;  // among those of all shapes

    // The ends add up over the parts, so the last one is the count. A shape therefore needs at
    // least one part.
    std::size_t IndexCount() const { return static_cast<std::size_t>(ends.back()); }
};

// Whether a shape was hidden by others in the last draft.
class Cover {
public:
    // Only the marks are cleared for a new shape. The places keep old values, which do no harm
    // because At overwrites a place before its first use. As both belong to the thread, there can
    // be only one Cover in use on it at a time.
    Cover(const Turned& turned, const DraftDepths& depths) : _turned(turned), _depths(depths) {
        _isKnown.assign(turned.mayBeCovered ? turned.shape->places.size() : 0, false);
        _places.resize(std::max(_places.size(), _isKnown.size()));
    }

    // The eight corners of the box enclose the shape, so a box that is covered spares the test of
    // every triangle.
    bool HidesAll() const {
        std::array<Place, 8> places;
        std::ranges::transform(_turned.shape->bounds.Corners(), places.begin(),
                               [this](Vector3 corner) { return PlaceOf(corner); });
        return HidesBetween(places);
    }
    // The corners are asked one by one first, since one that is seen settles the matter and its
    // answer is kept for the neighbouring triangles. Three covered corners are not enough, as
    // there may be a gap between them, so the rectangle around them is tested as well.
    bool Hides(const unsigned* corners) const {
        const Place& a = At(corners[0]);
        if (!a.isCovered) return false;
        const Place& b = At(corners[1]);
        if (!b.isCovered) return false;
        const Place& c = At(corners[2]);
        return c.isCovered && HidesBetween(std::array{a, b, c});
    }

private:
    // Few are ever asked for.
    const Place& At(unsigned number) const {
        Place& place = _places[number];
        if (_isKnown[number]) return place;
        _isKnown[number] = true;
        place = PlaceOf(_turned.shape->places[number]);
        place.isCovered = _depths.IsCovered(place.cell, place.cell, place.depth);
        return place;
    }

    template <std::size_t Count>
    bool HidesBetween(const std::array<Place, Count>& places) const {
        // Takes the nearest depth for the whole rectangle, which errs towards drawing. A single
        // corner at -Infinity makes the nearest depth -Infinity too.
        Vector2 low = places[0].cell, high = low;
        float nearest = places[0].depth;
        for (const Place& place : places) {
            low = glm::min(low, place.cell);
            high = glm::max(high, place.cell);
            nearest = std::min(nearest, place.depth);
        }
        return _depths.IsCovered(low, high, nearest);
    }

    Place PlaceOf(Vector3 position) const {
        const Vector4 at = _turned.toCells * Vector4(position, 1);
        // The cell comes from the place itself, but the depth from one moved towards the camera by
        // the margin. Both are divided by their own w, so both have to be positive.
        const Vector4 before = at - _turned.nearer;
        if (!(at.w > 0 && before.w > 0)) return {{}, -Infinity};  // beside the camera or behind it
        return {Vector2(at) / at.w, before.z / before.w};
    }

    const Turned& _turned;
    const DraftDepths& _depths;
    static thread_local std::vector<Place> _places;  // kept for their memory
    static thread_local std::vector<std::uint8_t> _isKnown;
};
thread_local std::vector<Place> Cover::_places;
thread_local std::vector<std::uint8_t> Cover::_isKnown;

// The next whole number; quicker than the library's, which asks for more than every processor has. From one far beyond
// all pixels it stays there.
float Up(float number) {
    // The conversion to int cuts towards zero: 2.3 becomes 2 and is raised to 3, while -2.7
    // becomes -2, which is already the next one up. Without the clamp, a number outside the range
    // of int would make the conversion undefined.
    constexpr float Far = 1e6f;
    const float near = std::clamp(number, -Far, Far);
    const auto whole = static_cast<float>(static_cast<int>(near));
    return whole < near ? whole + 1 : whole;
}

// Tells which triangles draw nothing: they face away, lie beside the picture, or between the middles of all pixels, as
// most of a body's do from afar.
class Grid {
public:
    // Turns every place once, as several triangles share it. One that is not in front of the
    // camera becomes NaN, since dividing by its w would put it somewhere misleading.
    Grid(const Turned& turned, Vector2 size) : _turned(turned), _size(size) {
        _pixels.clear();
        for (const Vector3 place : turned.shape->places) {
            const Vector4 at = turned.toPixels * Vector4(place, 1);
            _pixels.push_back(at.w > 0 ? Vector2(at) / at.w : Vector2(std::numeric_limits<float>::quiet_NaN()));
        }
    }
    bool Misses(const unsigned* corners) const {
        constexpr float Few = 3;  // pixels, across and up
        const std::array at{_pixels[corners[0]], _pixels[corners[1]], _pixels[corners[2]]};
        // NaN survives addition, so one test of the sum finds it in any of the three corners.
        if (std::isnan(at[0].x + at[1].x + at[2].x)) return false;  // it reaches behind the camera
        if (_turned.isOneSided && FacesAway(at)) return true;
        const Vector2 low = glm::min(glm::min(at[0], at[1]), at[2]) - Leeway;
        const Vector2 high = glm::max(glm::max(at[0], at[1]), at[2]) + Leeway;
        if (high.x < 0 || high.y < 0 || low.x > _size.x || low.y > _size.y) return true;
        // The middles of pixels lie at halves. With low.x at 3.6 the first one is Up(3.1) + 0.5 =
        // 4.5; if high.x is 4.3, the triangle slips between two middles and draws nothing.
        const Vector2 first = Vector2(Up(low.x - 0.5f), Up(low.y - 0.5f)) + 0.5f;
        if (first.x > high.x || first.y > high.y) return true;
        // Larger triangles almost surely meet a middle and are kept unasked. Below this limit
        // there are at most three middles each way, so nine tests at most.
        if (high.x - first.x >= Few || high.y - first.y >= Few) return false;
        for (Vector2 middle = first; middle.y <= high.y; ++middle.y)
            for (middle.x = first.x; middle.x <= high.x; ++middle.x)
                if (Covers(at, middle)) return false;
        return true;
    }

private:
    static constexpr float Leeway = 1 / 64.0f;  // places are rounded when they are drawn

    // Those of a mirrored object run the other way round.
    bool FacesAway(const std::array<Vector2, 3>& corners) const {
        // The cross product is twice the area, with a sign for the direction of turning. The
        // leeway grows with the edges as the error from rounded corners does, so a triangle seen
        // nearly edge-on is kept.
        const Vector2 ab = corners[1] - corners[0], ac = corners[2] - corners[0];
        const float turn = ab.x * ac.y - ab.y * ac.x;
        const float leeway = Leeway * (std::abs(ab.x) + std::abs(ab.y) + std::abs(ac.x) + std::abs(ac.y));
        return (_turned.isMirrored ? -turn : turn) > leeway;
    }

    // From either side.
    static bool Covers(const std::array<Vector2, 3>& corners, Vector2 middle) {
        // A middle is inside when it lies on the same side of all three edges, whichever side that
        // is. Close to an edge it counts for both. An edge without length gives 0 for side and
        // leeway and fails both comparisons, so a triangle with two equal corners covers nothing.
        bool isLeft = true, isRight = true;  // of all edges
        for (std::size_t i = 0; i < 3; ++i) {
            const Vector2 edge = corners[(i + 1) % 3] - corners[i], to = middle - corners[i];
            const float side = edge.x * to.y - edge.y * to.x;
            const float leeway = Leeway * (std::abs(edge.x) + std::abs(edge.y));
            isLeft = isLeft && side > -leeway;
            isRight = isRight && side < leeway;
        }
        return isLeft || isRight;
    }

    const Turned& _turned;
    Vector2 _size;
    static thread_local std::vector<Vector2> _pixels;  // kept for its memory
};
thread_local std::vector<Vector2> Grid::_pixels;

// The picked corners are places up to now.
void Join(const Turned& turned, Picked& picked, std::size_t count) {
    // Gives each place that is still used a number in the order of its first use, so that vertices
    // without a triangle are not copied. Afterwards the indices count from this shape's own first
    // vertex, and Pick adds where that lies in the buffer.
    constexpr unsigned None = ~0u;
    static thread_local std::vector<unsigned> numbers;
    const DraftShape& shape = *turned.shape;
    numbers.assign(shape.places.size(), None);
    for (std::size_t i = 0; i < count; ++i) {
        const unsigned place = picked.indices[i];
        if (numbers[place] == None) {
            numbers[place] = static_cast<unsigned>(picked.vertices.size());
            picked.vertices.push_back(
                {shape.places[place], shape.normals[place], (*turned.worn)[shape.vertices[place]]});
        }
        picked.indices[i] = numbers[place];
    }
    if (!turned.toFirst) return;
    const glm::mat3 turn(*turned.toFirst);
    // Under uneven scaling, normals stay upright on their surface only with the inverse transpose:
    // where x is stretched to double, their x is halved. Their length is not restored here.
    const glm::mat3 normalTurn = glm::transpose(glm::inverse(turn));
    for (JoinedVertex& vertex : picked.vertices) {
        vertex.position = Vector3(*turned.toFirst * Vector4(vertex.position, 1));
        vertex.normal = normalTurn * vertex.normal;
    }
    // A mirroring matrix reverses the order of the corners. Swapping two of them makes the
    // triangle face the same way as those of the first shape.
    if (glm::determinant(turn) < 0)
        for (std::size_t i = 0; i < count; i += 3) std::swap(picked.indices[i], picked.indices[i + 1]);
}

void PickFrom(const Turned& turned, Vector2 size, const DraftDepths& depths, Picked& picked) {
    const DraftShape& shape = *turned.shape;
    picked.indices.resize(std::max(picked.indices.size(), shape.corners.size()));
    // With zeros here, the early return below leaves every part empty rather than with the ends of
    // an earlier picture.
    picked.ends.assign(shape.ends.size(), 0);
    picked.vertices.clear();
    const Cover cover(turned, depths);
    if (turned.mayBeCovered && cover.HidesAll()) return;
    // Made only after the test of the box, because it turns all places of the shape.
    const Grid grid(turned, size);
    int corner = 0, end = 0;
    for (std::size_t part = 0; part < shape.ends.size(); ++part) {
        for (; corner < shape.ends[part]; corner += 3) {
            const unsigned* corners = &shape.corners[static_cast<std::size_t>(corner)];
            if (grid.Misses(corners)) continue;
            if (turned.mayBeCovered && cover.Hides(corners)) continue;
            // Kept triangles close up, across the parts too: if parts end at corners 6 and 12 and
            // one triangle of the first is dropped, the new ends are 3 and 9. Worn shapes store
            // numbers of places for Join; others store the final number in their vertex buffer.
            for (int i = 0; i < 3; ++i)
                picked.indices[static_cast<std::size_t>(end++)] =
                    turned.worn ? corners[i] : turned.firstVertex + shape.vertices[corners[i]];
        }
        picked.ends[part] = end;
    }
    if (turned.worn) Join(turned, picked, static_cast<std::size_t>(end));
}

// What is written into the buffer that is bound there, as memory.
template <class T>
class Written {
public:
    // New storage without contents lets the driver keep the old one for draws that still wait.
    // There is room for at least one element, since a range of length 0 cannot be mapped.
    Written(GLenum place, std::size_t count) : _place(place) {
        const auto size = static_cast<GLsizeiptr>(std::max<std::size_t>(count, 1) * sizeof(T));
        glBufferData(_place, size, nullptr, GL_STREAM_DRAW);
        _first = static_cast<T*>(glMapBufferRange(_place, 0, size, GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_BUFFER_BIT));
    }
    // Unmaps whatever is bound at that place, so the same buffer has to stay bound there until
    // then. It must also happen before anything is drawn from it.
    ~Written() { glUnmapBuffer(_place); }
    Written(const Written&) = delete;
    Written& operator=(const Written&) = delete;
    T* First() const { return _first; }

private:
    GLenum _place;
    T* _first;
};

GpuObject buffer;

// Some of those that are drawn together. Of so few, the driver takes the vertices as they lie; of more, it looks for
// each one among those that it has had.
struct Run {
    static constexpr int Most = 1024;  // indices, but for a shape that has more

    int first = 0, count = 0;
    unsigned firstVertex = 0, vertexCount = 0;
};
// In rising order of their first index, which the search in DrawTogether relies on.
std::vector<Run> runs;

class JoinedVertices {
public:
    static JoinedVertices& Instance() {
        static JoinedVertices vertices;
        if (!vertices._array.IsValid()) vertices = JoinedVertices();
        return vertices;
    }
    Written<JoinedVertex> Write(std::size_t count) const {
        glBindBuffer(GL_ARRAY_BUFFER, _buffer.Name());
        return {GL_ARRAY_BUFFER, count};
    }
    void Bind() const { GpuState::BindVertexArray(_array.Name()); }

private:
    JoinedVertices() : _array(GpuKind::VertexArray), _buffer(GpuKind::Buffer) {
        GpuState::BindVertexArray(_array.Name());
        glBindBuffer(GL_ARRAY_BUFFER, _buffer.Name());
        // The vertex array remembers this binding, so binding the array later also brings the
        // indices.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, DraftTriangles::Buffer());
        Attribute(0, 3, GL_FLOAT, offsetof(JoinedVertex, position));
        Attribute(1, 3, GL_FLOAT, offsetof(JoinedVertex, normal));
        Attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(JoinedVertex, worn.color));
        Attribute(4, 4, GL_UNSIGNED_BYTE, offsetof(JoinedVertex, worn.gloss));
        Attribute(5, 4, GL_UNSIGNED_BYTE, offsetof(JoinedVertex, worn.glow));
    }
    static void Attribute(unsigned place, int count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        // Bytes are normalized: 255 arrives in the shader as 1. Offsets and stride follow
        // JoinedVertex, so a change there has to be matched in the constructor.
        glVertexAttribPointer(place, count, type, type != GL_FLOAT, sizeof(JoinedVertex),
                              reinterpret_cast<const void*>(offset));
    }

    GpuObject _array, _buffer;
};

Written<unsigned> WriteIndices(std::size_t count) {
    // Bound at this place and not as element array, which would change the vertex array that
    // happens to be bound.
    glBindBuffer(GL_COPY_WRITE_BUFFER, DraftTriangles::Buffer());
    return {GL_COPY_WRITE_BUFFER, count};
}

}  // namespace

DraftShape::DraftShape(const Mesh& mesh, int level) : bounds(mesh.LocalBounds()) {
    constexpr unsigned None = ~0u;
    std::vector<unsigned> placeOf(mesh.Positions().size(), None);
    // Level 0 is the mesh itself; level 1 is the first entry of its coarser levels.
    for (const SubMesh& part :
         level > 0 ? mesh.Levels()[static_cast<std::size_t>(level - 1)].subMeshes : mesh.SubMeshes()) {
        for (const unsigned vertex : part.indices) {
            if (placeOf[vertex] == None) {
                placeOf[vertex] = static_cast<unsigned>(places.size());
                places.push_back(mesh.Positions()[vertex]);
                normals.push_back(mesh.Normals().empty() ? Vector3(0) : mesh.Normals()[vertex]);
                vertices.push_back(vertex);
            }
            corners.push_back(placeOf[vertex]);
        }
        // A part without triangles gets an end as well, so the parts keep their numbers.
        ends.push_back(static_cast<int>(corners.size()));
    }
}

unsigned DraftTriangles::Buffer() {
    if (!buffer.IsValid()) buffer = GpuObject(GpuKind::Buffer);
    return buffer.Name();
}

std::vector<DraftTriangles::Range> DraftTriangles::Pick(const std::vector<Turned>& shapes, Vector2 size,
                                                        const DraftDepths& depths) {
    // Shared between calls, so two picks must not run at once. Entries past the last shape are
    // left from earlier pictures and are not read.
    static std::vector<Picked> picked;  // kept for its memory
    if (picked.size() < shapes.size()) picked.resize(shapes.size());
    constexpr std::size_t CornersOfGroup = 40'000;  // fewer are picked before another core wakes up
    std::vector<std::size_t> ends;                  // of the groups
    std::size_t corners = 0;
    for (std::size_t i = 0; i < shapes.size(); ++i) {
        // Shapes of 30,000, 15,000 and 5,000 corners make two groups: the first two reach 45,000
        // together, and the last shape closes its group however small it is.
        corners += shapes[i].shape->corners.size();
        if (corners < CornersOfGroup && i + 1 < shapes.size()) continue;
        ends.push_back(i + 1);
        corners = 0;
    }
    const auto forAll = [&](const std::function<void(std::size_t)>& work) {
        OnAllCores(ends.size(), [&](std::size_t group) {
            for (std::size_t i = group > 0 ? ends[group - 1] : 0; i < ends[group]; ++i) work(i);
        });
    };
    forAll([&](std::size_t i) { PickFrom(shapes[i], size, depths, picked[i]); });

    std::vector<Range> ranges;
    runs.clear();
    std::size_t indexCount = 0, vertexCount = 0;
    for (std::size_t i = 0; i < shapes.size(); ++i) {
        int begin = 0;
        for (const int end : picked[i].ends) {
            // Parts that lost everything still get a range, with count 0, so the caller can go by
            // position.
            ranges.push_back({static_cast<int>(indexCount) + begin, end - begin});
            begin = end;
        }
        if (shapes[i].worn) {
            // After a run of 600 indices, a shape with 300 still fits, but another 200 would make
            // 1,100 and begin a new run. The first worn shape has to be marked isFirst, as there
            // is no run to look at before it. Worn shapes of one run must follow each other
            // directly, since a run is a single stretch of indices.
            if (shapes[i].isFirst || runs.back().count + begin > Run::Most)
                runs.push_back({static_cast<int>(indexCount), 0, static_cast<unsigned>(vertexCount), 0});
            runs.back().count += begin;
            runs.back().vertexCount += static_cast<unsigned>(picked[i].vertices.size());
        }
        picked[i].firstIndex = std::exchange(indexCount, indexCount + picked[i].IndexCount());
        picked[i].firstVertex = std::exchange(vertexCount, vertexCount + picked[i].vertices.size());
    }
    // Both are mapped at once, at different binding places, and unmapped on return. The cores only
    // write to memory, each shape into its own stretch, so they need neither locks nor the
    // graphics context.
    const Written<JoinedVertex> vertices = JoinedVertices::Instance().Write(vertexCount);
    const Written<unsigned> indices = WriteIndices(indexCount);
    forAll([&](std::size_t i) {
        const unsigned first = shapes[i].worn ? static_cast<unsigned>(picked[i].firstVertex) : 0;
        std::ranges::copy(picked[i].vertices, vertices.First() + picked[i].firstVertex);
        std::transform(picked[i].indices.begin(),
                       picked[i].indices.begin() + static_cast<std::ptrdiff_t>(picked[i].IndexCount()),
                       indices.First() + picked[i].firstIndex, [first](unsigned index) { return first + index; });
    });
    return ranges;
}

// Replaces the contents of both buffers and the runs, so whatever was picked before can no longer
// be drawn. The mapped memory is released at the end of each statement, in time for the draw.
void DraftTriangles::DrawPoint() {
    *JoinedVertices::Instance().Write(1).First() = {};
    std::fill_n(WriteIndices(3).First(), 3, 0u);
    runs = {{0, 3, 0, 1}};
    DrawTogether({0, 3}, 1);
}

void DraftTriangles::DrawTogether(Range triangles, int trianglesAtOnce) {
    JoinedVertices::Instance().Bind();
    int waiting = 0;
    // Looks for the first run that begins at or after the range, so the range has to start where a
    // run does, or the rest of that run is skipped.
    for (auto run = std::ranges::lower_bound(runs, triangles.first, {}, &Run::first);
         run != runs.end() && run->first < triangles.first + triangles.count; ++run) {
        // Without vertices, the last vertex number below would wrap around beneath zero.
        if (run->count == 0) continue;
        // Checked before a run is added: with 1,000 triangles at once, the flush comes when more
        // than 3,000 indices wait and another run follows.
        if (waiting > 3 * trianglesAtOnce) glFlush(), waiting = 0;
        waiting += run->count;
        glDrawRangeElements(GL_TRIANGLES, run->firstVertex, run->firstVertex + run->vertexCount - 1, run->count,
                            GL_UNSIGNED_INT,
                            reinterpret_cast<const void*>(static_cast<std::size_t>(run->first) * sizeof(unsigned)));
    }
}

}  // namespace engine
