#include "common/NameMatch.h"

#include <algorithm>
#include <vector>

#include "engine/base/PlainLetters.h"

namespace atlas::NameMatch {

namespace {

struct Abbreviation {
    std::string_view word, meaning;
};
constexpr Abbreviation Abbreviations[] = {
    {"a.", "arteria"},      {"aa.", "arteriae"},    {"v.", "vena"},     {"vv.", "venae"},    {"n.", "nervus"},
    {"nn.", "nervi"},       {"m.", "musculus"},     {"mm.", "musculi"}, {"gl.", "glandula"}, {"gll.", "glandulae"},
    {"lig.", "ligamentum"}, {"ligg.", "ligamenta"}, {"r.", "ramus"},    {"rr.", "rami"}};

// With the place in the name of what each byte stands for.
struct Reading {
    std::string text;
    std::vector<engine::TextRange> places;

    void Add(std::string_view letters, engine::TextRange place) {
        text += letters;
        places.resize(text.size(), place);
    }
    void AddBlank(engine::TextRange place) {
        if (!text.empty() && text.back() != ' ') Add(" ", place);
    }
};

const Abbreviation* AbbreviationAt(std::string_view name, std::size_t at) {
    const auto isHere = [&](const Abbreviation& one) {
        return engine::EqualIgnoringCase(name.substr(at, one.word.size()), one.word);
    };
    const auto found = std::ranges::find_if(Abbreviations, isHere);
    return found == std::end(Abbreviations) ? nullptr : &*found;
}

// Word by word, "N. supra-orbitalis" is "nervus supra orbitalis", else "n supraorbitalis".
Reading Read(std::string_view name, bool isWordByWord, Accents accents = Accents::Dropped) {
    Reading reading;
    bool startsWord = true;
    for (std::size_t at = 0; at < name.size();) {
        const std::size_t start = at;
        if (const Abbreviation* found = isWordByWord && startsWord ? AbbreviationAt(name, at) : nullptr) {
            at += found->word.size();
            reading.Add(found->meaning, {start, at - start});
            startsWord = false;
            continue;
        }
        const char32_t character = engine::NextCharacter(name, at);
        const engine::TextRange place{start, at - start};
        std::string letters = engine::PlainLetters(character);
        if (!letters.empty() && accents == Accents::Kept) letters = engine::ToLower(name.substr(start, at - start));
        startsWord = letters.empty();
        if (!letters.empty())
            reading.Add(letters, place);
        else if (isWordByWord || engine::IsWhiteSpace(character))
            reading.AddBlank(place);
    }
    return reading;
}

}  // namespace

std::string Readings(std::string_view name, Accents accents) {
    const std::string plain = Read(name, false, accents).text, wordByWord = Read(name, true, accents).text;
    return plain == wordByWord ? plain : plain + "\n" + wordByWord;
}

std::string Typed(std::string_view text, Accents accents) { return engine::Trim(Read(text, false, accents).text); }

std::optional<engine::TextRange> Find(std::string_view name, std::string_view text) {
    const std::string typed = Typed(text);
    if (typed.empty()) return std::nullopt;
    for (const bool isWordByWord : {false, true}) {
        const Reading reading = Read(name, isWordByWord);
        const std::size_t found = reading.text.find(typed);
        if (found == std::string::npos) continue;
        const engine::TextRange first = reading.places[found], last = reading.places[found + typed.size() - 1];
        return engine::TextRange{first.start, last.start + last.length - first.start};
    }
    return std::nullopt;
}

}  // namespace atlas::NameMatch
