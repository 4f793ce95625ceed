/*
 * Reads posters from a text file: a line without a leading blank opens a poster through ReadHead,
 * and the indented lines below it add lists to that poster through ReadList. Whatever either of
 * them throws is caught in ReadPosters and thrown again with the file and the line.
 */
#include "Poster.h"

#include "engine/base/Text.h"

namespace sample {

using engine::Trim;

namespace {

std::vector<std::string> Parts(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts = engine::Split(text, separator);
    for (std::string& part : parts) part = Trim(part);
    return parts;
}

Poster ReadHead(std::string_view line) {
    const std::vector<std::string> cells = Parts(line, "|");
    const std::vector<std::string> view = Parts(cells.at(4), " ");
    // For a last cell of "-20 5 male" the view is (-20, 5). Without a third word, view.back() is
    // the second number, and the poster is not male. Missing cells and bad numbers throw.
    return {.id = cells.at(0),
            .title = cells.at(1),
            .description = cells.at(2),
            .folder = cells.at(3),
            .view = {engine::ParseFloat(view.at(0)).value(), engine::ParseFloat(view.at(1)).value()},
            .isMale = view.back() == "male"};
}

void ReadList(Poster& poster, const std::string& line) {
    const std::string kind = line.substr(0, line.find(' '));
    for (const std::string& entry : Parts(line.substr(kind.size()), ",")) {
        // "label femur = Thigh bone, tibia" gives two labels, the second without a text; both ids
        // also go to `shown`.
        const std::vector<std::string> named = Parts(entry, "=");
        (kind == "frame" ? poster.framed : kind == "fade" ? poster.faded : poster.shown).push_back(named.front());
        if (kind == "colour" || kind == "label")
            poster.labels.push_back({named.front(), named.size() > 1 ? named.back() : "", kind == "colour"});
        else if (kind != "show" && kind != "fade" && kind != "frame")
            throw std::runtime_error("there is no such kind of list");
    }
}

}  // namespace

std::vector<Poster> ReadPosters(const engine::Path& file) {
    std::vector<Poster> posters;
    for (const std::string& line : engine::Split(engine::Files::ReadText(file), "\n")) {
        if (engine::IsBlank(line) || line.starts_with('#')) continue;
        try {
            // With no poster yet, size() - 1 wraps to the largest number and at() throws, so a
            // list before the first head is refused.
            if (line.starts_with(' '))
                ReadList(posters.at(posters.size() - 1), Trim(line));
            else
                posters.push_back(ReadHead(line));
        } catch (const std::exception& error) {
            throw std::runtime_error(engine::Format("{0}: \"{1}\": {2}", file.string(), line, error.what()));
        }
    }
    // Only after the last line is it certain that a poster has no "frame" list.
    for (Poster& poster : posters)
        if (poster.framed.empty()) poster.framed = poster.shown;
    return posters;
}

}  // namespace sample
