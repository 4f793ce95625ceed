/*
 * Turns canvas triangles into pixels, over the cameras' picture or over another one. AddQuad and
 * AddTriangles gather triangles into batches of one texture, blend and clip; DrawAll and DrawOver
 * fetch the filled lists from a shared source. For the screen, ShapesOf and Changes compare the
 * lists with the last pass, so that only the areas that differ are copied from the cameras'
 * picture and painted again. DrawOver has no such memory and paints its whole picture. Both end in
 * Brush, which uploads one list at a time and draws its batches in order, while a Sheet converts
 * screen pixels into the picture's own.
 */
#include "engine/render/CanvasPainter.h"

#include <epoxy/gl.h>

#include "engine/render/QualitySettings.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/Screen.h"
#include "engine/render/Shader.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/ScreenPicture.h"
#include "engine/render/gpu/ShaderPrograms.h"
#include "engine/render/gpu/TargetBuffers.h"

namespace engine {

namespace {

// Empty until SetSource is called; DrawAll and DrawOver do nothing without it.
CanvasPainter::Source source;

// Looks only at the last batch: joining an earlier one would move the new triangles below whatever
// was added in between. Textures are compared by pointer.
bool Joins(const CanvasDrawList& list, const std::shared_ptr<Texture>& texture, CanvasBatch::Blend blend,
           const std::optional<Rect>& clip) {
    if (list.batches.empty()) return false;
    const CanvasBatch& last = list.batches.back();
    return last.texture == texture && last.blend == blend && last.clip == clip;
}

// The triangles of all lists go to the GPU in these buffers, one list after the other.
class CanvasBuffers {
public:
    CanvasBuffers() {
        // The vertex array is bound first, because it records the index buffer and the attributes
        // that follow.
        GpuState::BindVertexArray(_array.Name());
        glBindBuffer(GL_ARRAY_BUFFER, _vertices.Name());
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices.Name());
        Attribute(0, 2, GL_FLOAT, offsetof(CanvasVertex, position));
        Attribute(1, 2, GL_FLOAT, offsetof(CanvasVertex, uv));
        Attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(CanvasVertex, color));
    }

    bool IsValid() const { return _array.IsValid(); }

    void Upload(const CanvasDrawList& list) const {
        GpuState::BindVertexArray(_array.Name());
        // The vertex array brings back its index buffer but not the binding of GL_ARRAY_BUFFER.
        // glBufferData then replaces the former list, so that list's draw calls must be issued by
        // now.
        glBindBuffer(GL_ARRAY_BUFFER, _vertices.Name());
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.vertices.size() * sizeof(CanvasVertex)),
                     list.vertices.data(), GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.indices.size() * sizeof(unsigned)),
                     list.indices.data(), GL_STREAM_DRAW);
    }

private:
    static void Attribute(unsigned place, int count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        // Whatever is not a float is normalised: a colour byte of 255 reaches the shader as 1.
        glVertexAttribPointer(place, count, type, type != GL_FLOAT, sizeof(CanvasVertex),
                              reinterpret_cast<const void*>(offset));
    }

    GpuObject _array{GpuKind::VertexArray};
    GpuObject _vertices{GpuKind::Buffer};
    GpuObject _indices{GpuKind::Buffer};
};

// A picture of the screen, or of a part, which may reach beyond it.
struct Sheet {
    Vector2 size;  // in its own pixels
    Rect part;     // of the screen

    // The pixels whose middle lies inside.
    PixelArea PixelsOf(const Rect& area) const {
        const Vector2 scale = size / part.Size();
        const auto edge = [](float at, float end) {
            // Pixel i has its middle at i + 0.5, so this finds the first pixel whose middle is not
            // below the edge. From 2.3 to 5.5 gives 2 and 5, the pixels 2, 3 and 4; a neighbour
            // that starts at 5.5 starts with pixel 5, without gap or overlap.
            return static_cast<int>(std::ceil(std::clamp(at, 0.0f, end) - 0.5f));
        };
        const Vector2 low = (area.Min() - part.Min()) * scale, high = (area.Max() - part.Min()) * scale;
        return {edge(low.x, size.x), edge(low.y, size.y), edge(high.x, size.x), edge(high.y, size.y)};
    }
};

Sheet WholeScreen(const TargetBuffers& picture) {
    const Vector2 size(picture.Width(), picture.Height());
    return {size, Rect::FromCorners(Vector2(0), size)};
}

PixelArea AreaOf(const CanvasDrawList& list, const CanvasBatch& batch, const Sheet& sheet) {
    // Without indices the corners below would stay infinite.
    if (batch.indexCount == 0) return {};
    Vector2 low(Infinity), high(-Infinity);
    for (int i = batch.firstIndex; i < batch.firstIndex + batch.indexCount; ++i) {
        const Vector2 corner = list.vertices[list.indices[static_cast<std::size_t>(i)]].position;
        low = glm::min(low, corner);
        high = glm::max(high, corner);
    }
    // The box gets a margin of one screen pixel, so that rounding at its rim loses nothing: 10 to
    // 20 becomes 9 to 21. The clip gets none, since it has to cut exactly.
    const PixelArea area = sheet.PixelsOf(Rect::FromCorners(low - 1.0f, high + 1.0f));
    return batch.clip ? area.Within(sheet.PixelsOf(*batch.clip)) : area;
}

// All but what the textures show.
Recipe ShapesOf(const std::vector<const CanvasDrawList*>& lists) {
    Recipe recipe;
    recipe.Add(QualitySettings::Values().textureLimit);
    for (const CanvasDrawList* list : lists) {
        recipe.AddValues(list->vertices);
        recipe.AddValues(list->indices);
        for (const CanvasBatch& batch : list->batches) {
            // has_value keeps a batch without a clip apart from one whose clip equals Rect(), as
            // both add the same value next.
            recipe.Add(batch.blend, batch.firstIndex, batch.indexCount, batch.clip.has_value());
            recipe.AddValue(batch.clip.value_or(Rect()));
        }
    }
    return recipe;
}

// Tells what of the screen has to be laid anew. While the canvases keep their shapes, that is only where the cameras'
// picture or a texture has changed: the panels beside a turning body stay as they are.
class Changes {
public:
    // No two areas meet.
    std::vector<PixelArea> Take(const std::vector<const CanvasDrawList*>& lists, bool keepShapes,
                                const TargetBuffers& world) {
        std::vector<PixelArea> areas;
        Add(areas, keepShapes ? world.ChangedSince(_world) : world.Area());
        _world = world.Version();
        std::size_t place = 0;
        for (const CanvasDrawList* list : lists)
            for (const CanvasBatch& batch : list->batches) {
                // Places count on through all lists, so a stored version belongs to the same batch
                // only while the shapes are kept.
                if (place == _textures.size()) _textures.push_back(0);
                const std::uint64_t version = batch.texture ? batch.texture->Version() : 0;
                // The exchange stands first, so that the version is stored even when the shapes
                // are new; otherwise the next call would compare with an outdated one.
                if (std::exchange(_textures[place++], version) != version && keepShapes)
                    Add(areas, AreaOf(*list, batch, WholeScreen(world)));
            }
        return areas;
    }

private:
    // Merges the area with one that it meets and tries again, since the larger one may meet
    // others: 5 to 25 joins 0 to 10, and the resulting 0 to 25 then joins 20 to 30. Overlapping
    // areas would blend see-through triangles twice.
    static void Add(std::vector<PixelArea>& areas, PixelArea area) {
        if (area.IsEmpty()) return;
        const auto met = std::ranges::find_if(areas, [&](const PixelArea& other) { return other.Meets(area); });
        if (met == areas.end()) return areas.push_back(area);
        area.Add(*met);
        areas.erase(met);
        Add(areas, area);
    }

    std::uint64_t _world = 0;
    std::vector<std::uint64_t> _textures;  // their versions, batch by batch
};

class Brush {
public:
    explicit Brush(const Sheet& sheet) : _sheet(sheet) {}

    // Within these areas.
    void Draw(const std::vector<const CanvasDrawList*>& lists, const std::vector<PixelArea>& areas) const {
        // Shared by all brushes from call to call, and made anew once the vertex array is no
        // longer valid.
        static std::unique_ptr<CanvasBuffers> buffers;
        if (!buffers || !buffers->IsValid()) buffers = std::make_unique<CanvasBuffers>();
        for (const CanvasDrawList* list : lists) {
            if (list->indices.empty()) continue;
            buffers->Upload(*list);
            for (const CanvasBatch& batch : list->batches) {
                const PixelArea covered = AreaOf(*list, batch, _sheet);
                for (const PixelArea& area : areas) Draw(batch, area.Within(covered));
            }
        }
        // The limit outlives the brush; that of the last batch would cut whatever is drawn next.
        GpuState::Limit({});
    }

private:
    void Draw(const CanvasBatch& batch, const PixelArea& area) const {
        if (area.IsEmpty()) return;
        Texture& texture = batch.texture ? *batch.texture : *White();
        const unsigned textureName = texture.GpuName();
        const bool isMask = batch.blend == CanvasBatch::Blend::Mask;
        // A mask is not treated as premultiplied, even if its texture says so.
        const bool isPremultiplied =
            !isMask && (batch.blend == CanvasBatch::Blend::Premultiplied || texture.IsPremultiplied());

        const unsigned program = Shader::Find("Internal/Canvas")
                                     ->Programs()
                                     .Program(isMask            ? 1
                                              : isPremultiplied ? 2
                                                                : 0);
        GpuState::UseProgram(program);
        // Maps the part to the range from -1 to 1: for 100 to 300 the scale is 0.01 and the start
        // -2, so 100 becomes -1 and 300 becomes 1.
        const Vector2 scale = 2.0f / _sheet.part.Size(), start = -1.0f - _sheet.part.Min() * scale;
        glUniform4f(glGetUniformLocation(program, "_PixelToClip"), scale.x, scale.y, start.x, start.y);
        GpuState::BindTexture(0, GL_TEXTURE_2D, textureName);
        // Premultiplied colours already contain their alpha: half transparent white, stored as
        // 0.5, would count as 0.25 with SourceAlpha. Depth is ignored, so the order of drawing
        // decides, and culling must not drop the quads, whose corners run clockwise.
        GpuState::Set({.sourceBlend = isPremultiplied ? BlendFactor::One : BlendFactor::SourceAlpha,
                       .targetBlend = BlendFactor::OneMinusSourceAlpha,
                       .depthTest = DepthTest::Always,
                       .writesDepth = false,
                       .cull = CullMode::Off});
        GpuState::Limit(area);
        // OpenGL takes the start in bytes: with four-byte indices, index 6 lies at 24.
        glDrawElements(GL_TRIANGLES, batch.indexCount, GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(static_cast<std::size_t>(batch.firstIndex) * sizeof(unsigned)));
        ++Graphics::Statistics().drawCalls;
    }

    // Takes the place of a null texture, so that plain colour runs through the same program as
    // pictures.
    static const std::shared_ptr<Texture>& White() {
        static const auto white =
            std::make_shared<Texture>(Image(1, 1, {255, 255, 255, 255}), TextureOptions{}, "white");
        return white;
    }

    Sheet _sheet;
};

}  // namespace

void CanvasDrawList::Clear() {
    vertices.clear();
    indices.clear();
    batches.clear();
}

void CanvasDrawList::AddQuad(const CanvasVertex (&corners)[4], const std::shared_ptr<Texture>& texture,
                             CanvasBatch::Blend blend, const std::optional<Rect>& clip) {
    AddTriangles({corners[0], corners[1], corners[2], corners[3]}, {0, 1, 2, 0, 2, 3}, texture, blend, clip);
}

void CanvasDrawList::AddTriangles(const std::vector<CanvasVertex>& points, const std::vector<unsigned>& triangles,
                                  const std::shared_ptr<Texture>& texture, CanvasBatch::Blend blend,
                                  const std::optional<Rect>& clip) {
    // The new batch starts at the present end of the indices, so it has to be pushed before they
    // grow.
    if (!Joins(*this, texture, blend, clip))
        batches.push_back({texture, blend, clip, static_cast<int>(indices.size()), 0});
    const auto first = static_cast<unsigned>(vertices.size());
    vertices.insert(vertices.end(), points.begin(), points.end());
    // The given indices count from 0 within `points`: after one quad, the second one's 0, 1, 2, 0,
    // 2, 3 become 4, 5, 6, 4, 6, 7.
    for (const unsigned index : triangles) indices.push_back(first + index);
    batches.back().indexCount += static_cast<int>(triangles.size());
}

void CanvasPainter::SetSource(Source newSource) { source = std::move(newSource); }

void CanvasPainter::DrawAll() {
    if (!source || !Graphics::IsAvailable()) return;
    const auto lists = source();
    TargetBuffers &world = ScreenPicture::World().Buffers(), &screen = ScreenPicture::Whole().Buffers();
    static Changes changes;
    Recipe shapes = ShapesOf(lists);
    const std::vector<PixelArea> areas = changes.Take(lists, screen.IsMadeFrom(shapes), world);
    // The screen's picture may stand only if it was made after the cameras' latest one.
    if (areas.empty() && screen.Version() > world.Version()) return;
    world.Finish();
    screen.Begin(1, true);
    // The cameras' picture wipes the former canvases first; see-through triangles would otherwise
    // pile up from pass to pass.
    for (const PixelArea& area : areas) screen.CopyFrom(world, area);
    Brush(WholeScreen(screen)).Draw(lists, areas);
    // Kept for IsMadeFrom in the next call, which tells whether the shapes are still the same.
    screen.SetRecipe(std::move(shapes));
    GpuContext::CollectErrors("while canvases were drawing");
}

// Leaves the versions and the recipe of DrawAll alone. A part 200 wide in a picture 400 wide shows
// the canvases at twice their size.
void CanvasPainter::DrawOver(const RenderTarget& picture, const Rect& part) {
    if (!source || !Graphics::IsAvailable()) return;
    const FrameKeeper keeper;
    TargetBuffers& buffers = picture.Buffers();
    buffers.Finish();
    buffers.Begin(1, true);
    Brush({{buffers.Width(), buffers.Height()}, part}).Draw(source(), {buffers.Area()});
    GpuContext::CollectErrors("while canvases were drawing");
}

}  // namespace engine
