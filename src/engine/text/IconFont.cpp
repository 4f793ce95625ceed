/*
 * Reads line drawings from a text file once and serves them as glyphs. A glyph's index is the
 * place of its drawing in the shared list, so any IconFont can rasterise what FindIcon returns,
 * whichever characters it maps itself. MakeShape turns text into such glyphs by looking up one
 * character after another, and Rasterize replays the drawing's steps with Cairo into a coverage
 * picture. A line that can't be read is logged and left out, while the others still load.
 */
#include "engine/text/IconFont.h"

#include <sstream>

#include <cairo.h>

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/base/Text.h"
#include "engine/io/Resources.h"

namespace engine {

namespace {

constexpr float Grid = 24;  // units of a drawing
// In units of the grid, so lines grow with the icon: 1.75 pixels at size 24, 3.5 at size 48.
constexpr float LineWidth = 1.75f;
constexpr float IconAscent = 0.86f;  // puts icons in the middle of the small letters' line

struct Step {
    char command;
    std::vector<double> numbers;
};
using Drawing = std::vector<Step>;

// How many numbers each command takes; what they mean stands at the head of the file with the icons.
int NumbersOf(char command) {
    switch (command) {
        case 'Z':
        case 'F':
            return 0;
        case 'H':
        case 'V':
        case 'W':
            return 1;
        case 'M':
        case 'L':
            return 2;
        case 'O':
            return 3;
        case 'Q':
            return 4;
        case 'B':
        case 'P':
            return 5;
        case 'C':
            return 6;
        default:
            // Caught for each line of the file, so one unknown letter costs one icon.
            throw std::runtime_error(std::string("unknown command ") + command);
    }
}

// Splits at white space. A word that begins with a letter opens a step, and the rest of it is the
// first number, so "M3 4" and "M 3 4" read the same. Counts are checked here because DrawStep
// reads its numbers without looking at how many there are.
Drawing ReadDrawing(std::istream& line) {
    Drawing drawing;
    for (std::string word; line >> word;) {
        if (std::isalpha(static_cast<unsigned char>(word[0]))) {
            drawing.push_back({word[0], {}});
            word.erase(0, 1);
        }
        if (word.empty()) continue;
        const auto number = ParseDouble(word);
        if (drawing.empty() || !number) throw std::runtime_error("\"" + word + "\" is no number");
        drawing.back().numbers.push_back(*number);
    }
    for (const Step& step : drawing) {
        const int wanted = NumbersOf(step.command);
        const int given = static_cast<int>(step.numbers.size());
        // These may go on without their letter: L with four numbers is two lines. M with four is
        // an error.
        const bool mayRepeat = wanted > 0 && std::string_view("LCQ").find(step.command) != std::string_view::npos;
        if (mayRepeat ? given == 0 || given % wanted != 0 : given != wanted)
            throw std::runtime_error(std::string("wrong count of numbers after ") + step.command);
    }
    return drawing;
}

struct Drawings {
    std::vector<Drawing> drawings;
    std::map<std::string, unsigned, std::less<>> byName;
    // Names that were already warned about.
    std::set<std::string, std::less<>> missing;
    // Made by the first call of All.
    std::shared_ptr<IconFont> all;

    Drawings() {
        const Path file = Resources::FindFile("icons/icons", {".txt"});
        if (file.empty()) return;
        std::istringstream lines(Files::ReadText(file));
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            if (IsBlank(line) || line[0] == '#') continue;
            try {
                Read(line);
            } catch (const std::exception& error) {
                LogError(file.string() + ":" + std::to_string(number) + ": " + error.what());
            }
        }
    }
    void Read(const std::string& line) {
        std::istringstream words(line);
        std::string name;
        words >> name;
        // Throws before anything is stored, so a bad line leaves list and names as they were. If a
        // name comes twice, the later drawing wins; the earlier one keeps its place, and the
        // indices stay right.
        drawings.push_back(ReadDrawing(words));
        byName[name] = static_cast<unsigned>(drawings.size() - 1);
    }
};

Drawings& GetDrawings() { return Single<Drawings>::Instance(); }

void DrawBox(cairo_t* cairo, double x, double y, double width, double height, double radius) {
    // Without a new sub-path the first arc would be joined to the point where the pen stands. The
    // arcs run clockwise from the upper right corner, and Cairo adds the straight sides between
    // them.
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, x + width - radius, y + radius, radius, -M_PI_2, 0);
    cairo_arc(cairo, x + width - radius, y + height - radius, radius, 0, M_PI_2);
    cairo_arc(cairo, x + radius, y + height - radius, radius, M_PI_2, M_PI);
    cairo_arc(cairo, x + radius, y + radius, radius, M_PI, 3 * M_PI_2);
    cairo_close_path(cairo);
}

// Cairo has only cubic curves. The same quadratic curve has its two control points two thirds of
// the way from either end to the single one: from (0, 0) by (3, 6) to (6, 0) they are (2, 4) and
// (4, 4).
void DrawCurve(cairo_t* cairo, double x1, double y1, double x, double y) {
    double x0 = 0, y0 = 0;
    cairo_get_current_point(cairo, &x0, &y0);
    cairo_curve_to(cairo, x0 + (x1 - x0) * 2 / 3, y0 + (y1 - y0) * 2 / 3, x + (x1 - x) * 2 / 3, y + (y1 - y) * 2 / 3, x,
                   y);
}

void DrawStep(cairo_t* cairo, char command, const double* n) {
    double x = 0, y = 0;
    cairo_get_current_point(cairo, &x, &y);
    constexpr double Degree = M_PI / 180;
    switch (command) {
        case 'M':
            return cairo_move_to(cairo, n[0], n[1]);
        case 'L':
            return cairo_line_to(cairo, n[0], n[1]);
        case 'H':
            return cairo_line_to(cairo, n[0], y);
        case 'V':
            return cairo_line_to(cairo, x, n[0]);
        case 'C':
            return cairo_curve_to(cairo, n[0], n[1], n[2], n[3], n[4], n[5]);
        case 'Q':
            return DrawCurve(cairo, n[0], n[1], n[2], n[3]);
        case 'Z':
            return cairo_close_path(cairo);
        case 'O':
            cairo_new_sub_path(cairo);
            cairo_arc(cairo, n[0], n[1], n[2], 0, 2 * M_PI);
            return cairo_close_path(cairo);
        case 'P':
            cairo_new_sub_path(cairo);
            // The path stays open at the end of the arc, so a following line goes on from there.
            return cairo_arc(cairo, n[0], n[1], n[2], n[3] * Degree, n[4] * Degree);
        case 'B':
            return DrawBox(cairo, n[0], n[1], n[2], n[3], n[4]);
        case 'W':
            // A stroke uses one width for the whole path, so what was drawn so far is stroked
            // before the width changes. That empties the path, and the next command has to start a
            // new one.
            cairo_stroke(cairo);
            return cairo_set_line_width(cairo, n[0]);
        default:
            // F, the one command left: fills the path so far and empties it.
            return cairo_fill(cairo);
    }
}

void Draw(cairo_t* cairo, const Drawing& drawing) {
    cairo_set_line_width(cairo, LineWidth);
    cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
    for (const Step& step : drawing) {
        // At least one, so that Z and F, which have no numbers, still run once and the loop moves
        // on.
        const auto count = static_cast<std::size_t>(std::max(NumbersOf(step.command), 1));
        for (std::size_t i = 0; i < std::max<std::size_t>(step.numbers.size(), 1); i += count)
            DrawStep(cairo, step.command, step.numbers.data() + i);
    }
    // Strokes what no W or F has used up.
    cairo_stroke(cairo);
}

}  // namespace

// Ascent and descent add up to 1, so a line of icons is as high as its size. Characters whose icon
// is missing stay out of the map and draw nothing.
IconFont::IconFont(const std::map<std::string, std::string>& icons) : Font(IconAscent, 1 - IconAscent) {
    for (const auto& [character, name] : icons)
        if (const auto glyph = FindIcon(name)) _glyphs.emplace(character, *glyph);
}

const std::shared_ptr<IconFont>& IconFont::All() {
    auto& all = GetDrawings().all;
    // An empty map is enough, since its users take their glyphs from FindIcon and not from text.
    if (!all) all = std::make_shared<IconFont>(std::map<std::string, std::string>());
    return all;
}

std::optional<ShapedGlyph> IconFont::FindIcon(std::string_view name) {
    Drawings& drawings = GetDrawings();
    const auto found = drawings.byName.find(name);
    if (found != drawings.byName.end()) return ShapedGlyph{.index = found->second, .advance = 1};
    // The insertion succeeds the first time alone, which limits the warning to one for each name.
    if (drawings.missing.emplace(name).second)
        LogWarning("There is no icon \"" + std::string(name) + "\" in assets/icons.");
    return {};
}

std::vector<std::string> IconFont::Names() {
    std::vector<std::string> names;
    for (const auto& [name, index] : GetDrawings().byName) names.push_back(name);
    return names;
}

// Makes one glyph for each UTF-8 character, in units of the font size. In a text of one, three and
// one bytes the glyphs get bytes 0, 1 and 4, and the breaks are 1 and 2: a line may end between
// any two icons. The direction doesn't matter here.
ShapedText IconFont::MakeShape(std::string_view text, bool) {
    ShapedText shaped{.characters = std::string(text)};
    for (std::size_t byte = 0; byte < text.size();) {
        std::size_t end = byte + 1;
        while (end < text.size() && !StartsCharacter(text[end])) ++end;
        const auto found = _glyphs.find(text.substr(byte, end - byte));
        ShapedGlyph glyph = found != _glyphs.end() ? found->second : ShapedGlyph{.isVisible = false};
        glyph.byte = static_cast<int>(byte);
        if (byte > 0) shaped.breaks.push_back(static_cast<int>(shaped.glyphs.size()));
        shaped.width += glyph.advance;
        shaped.glyphs.push_back(glyph);
        byte = end;
    }
    return shaped;
}

// Lines are crisp when the drawing's grid lies on whole pixels.
GlyphPicture IconFont::Rasterize(const ShapedGlyph& glyph, float pixelSize, float penShift) {
    const int size = std::max(static_cast<int>(std::lround(pixelSize)), 1);
    constexpr int Margin = 1;
    GlyphPicture picture{.width = size + 2 * Margin,
                         .height = size + 2 * Margin,
                         .left = (penShift >= 0.5f ? 1 : 0) - Margin,
                         .top = static_cast<int>(std::lround(IconAscent * pixelSize)) + Margin};
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, picture.width, picture.height);
    cairo_t* cairo = cairo_create(surface);
    cairo_translate(cairo, Margin, Margin);
    cairo_scale(cairo, static_cast<double>(size) / Grid, static_cast<double>(size) / Grid);
    Draw(cairo, GetDrawings().drawings[glyph.index]);
    cairo_destroy(cairo);
    cairo_surface_flush(surface);
    const unsigned char* pixels = cairo_image_surface_get_data(surface);
    for (int row = 0; row < picture.height; ++row) {
        // Rows of the surface may be padded, so they are copied one by one at the picture's width,
        // the top row first.
        const unsigned char* start = pixels + row * cairo_image_surface_get_stride(surface);
        picture.coverage.insert(picture.coverage.end(), start, start + picture.width);
    }
    cairo_surface_destroy(surface);
    return picture;
}

}  // namespace engine
