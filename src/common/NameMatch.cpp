/*
 * Turns names and typed text into simplified strings and searches one in the other. Read builds a
 * Reading, the simplified text with the range of the name behind each byte, and AllReadings
 * gathers the different ones that a name allows. Typed text gets a single reading, which is enough
 * because the name is offered in all of its own. Find tries the plain spelling first, then the
 * spoken one, and turns the hit back into a range of the name.
 */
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
        // The new bytes alone get this place: "ö" written out as "oe" adds two entries with the
        // range of one character.
        places.resize(text.size(), place);
    }
    void AddBlank(engine::TextRange place) {
        // No blank comes first or twice, so ", - " between words counts as one.
        if (!text.empty() && text.back() != ' ') Add(" ", place);
    }
};

const Abbreviation* AbbreviationAt(std::string_view name, std::size_t at) {
    const auto isHere = [&](const Abbreviation& one) {
        // The full stop belongs to the word, so "aa." is not taken for "a." and the order of the
        // table does not matter.
        return engine::EqualIgnoringCase(name.substr(at, one.word.size()), one.word);
    };
    const auto found = std::ranges::find_if(Abbreviations, isHere);
    return found == std::end(Abbreviations) ? nullptr : &*found;
}

struct Manner {
    bool isWordByWord = false;      // "N. supra-orbitalis" is "nervus supra orbitalis", else "n supraorbitalis"
    bool writesOutUmlauts = false;  // "ö" is "oe", else "o"
    Spelling spelling = Spelling::Plain;
};

bool IsUmlaut(char32_t character) {
    return std::u32string_view(U"äöüÄÖÜ").find(character) != std::u32string_view::npos;
}

bool HasUmlaut(std::string_view name) {
    for (std::size_t at = 0; at < name.size();)
        if (IsUmlaut(engine::NextCharacter(name, at))) return true;
    return false;
}

std::string LettersOf(char32_t character, const Manner& manner) {
    return engine::PlainLetters(character) + (manner.writesOutUmlauts && IsUmlaut(character) ? "e" : "");
}

bool IsAnyOf(char letter, std::string_view letters) { return letters.find(letter) != std::string_view::npos; }

// A Latin c is a k, or a z before e, i, y, ae and oe. Written-out umlauts are as short as the others.
Reading AsSpoken(const Reading& written) {
    Reading spoken;
    const std::string& text = written.text;
    const auto at = [&](std::size_t place) { return place < text.size() ? text[place] : ' '; };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char next = at(i + 1);
        // "caecum" becomes "zakum": its first c stands before ae, its second before u. A double c
        // gives both, "okzipitalis" from "occipitalis".
        const bool isSoft = IsAnyOf(next, "eiy") || (IsAnyOf(next, "ao") && at(i + 2) == 'e');
        const bool isLatinC = text[i] == 'c' && next != 'h';
        spoken.Add(std::string(1, !isLatinC ? text[i] : isSoft ? 'z' : 'k'), written.places[i]);
        if (!IsAnyOf(text[i], "aou") || next != 'e') continue;
        const engine::TextRange umlaut = written.places[++i];
        // The e is skipped, and the letter before takes over its range, or a hit that ends here
        // would leave the e out.
        spoken.places.back().length = umlaut.start + umlaut.length - spoken.places.back().start;
    }
    return spoken;
}

Reading Read(std::string_view name, const Manner& manner) {
    Reading reading;
    bool startsWord = true;
    for (std::size_t at = 0; at < name.size();) {
        const std::size_t start = at;
        // "N. ulnaris" yields "nervus", and all six letters point to the two bytes "N.". Inside a
        // word nothing is written out.
        if (const Abbreviation* found = manner.isWordByWord && startsWord ? AbbreviationAt(name, at) : nullptr) {
            at += found->word.size();
            reading.Add(found->meaning, {start, at - start});
            startsWord = false;
            continue;
        }
        const char32_t character = engine::NextCharacter(name, at);
        const engine::TextRange place{start, at - start};
        // Plain letters decide what counts as a letter; the accents are put back only afterwards.
        std::string letters = LettersOf(character, manner);
        if (!letters.empty() && manner.spelling == Spelling::WithAccents)
            letters = engine::ToLower(name.substr(start, at - start));
        startsWord = letters.empty();
        if (!letters.empty())
            reading.Add(letters, place);
        else if (manner.isWordByWord || engine::IsWhiteSpace(character))
            reading.AddBlank(place);
    }
    return manner.spelling == Spelling::Spoken ? AsSpoken(reading) : reading;
}

std::vector<Reading> AllReadings(std::string_view name, Spelling spelling) {
    std::vector<Reading> readings;
    const auto add = [&](bool isWordByWord, bool writesOutUmlauts) {
        Reading reading = Read(name, {isWordByWord, writesOutUmlauts, spelling});
        if (std::ranges::find(readings, reading.text, &Reading::text) == readings.end())
            readings.push_back(std::move(reading));
    };
    // The spoken form drops the e of umlauts itself and the accented one keeps them, so neither
    // needs a second form.
    const bool hasOtherForm = spelling == Spelling::Plain && HasUmlaut(name);
    for (const bool isWordByWord : {false, true}) {
        add(isWordByWord, false);
        if (hasOtherForm) add(isWordByWord, true);
    }
    return readings;
}

std::size_t PlaceOf(std::string_view typed, std::string_view text, bool beginsWord) {
    std::size_t place = text.find(typed);
    // Goes on past hits inside a word: "zeps" is in "bizeps" at 2, after an i, and is not taken.
    while (beginsWord && place != std::string_view::npos && place > 0 && text[place - 1] != ' ')
        place = text.find(typed, place + 1);
    return place;
}

}  // namespace

std::string Readings(std::string_view name, Spelling spelling) {
    std::vector<std::string> lines;
    for (Reading& reading : AllReadings(name, spelling)) lines.push_back(std::move(reading.text));
    return engine::Join(lines, "\n");
}

std::string Typed(std::string_view text, Spelling spelling) {
    // Counted after simplifying, in bytes: "Biz" gives nothing, "Bize" goes on to the search.
    constexpr std::size_t FewestSpoken = 4;
    std::string typed = engine::Trim(Read(text, {.spelling = spelling}).text);
    return spelling == Spelling::Spoken && typed.size() < FewestSpoken ? "" : typed;
}

std::optional<engine::TextRange> Find(std::string_view name, std::string_view text) {
    for (const Spelling spelling : {Spelling::Plain, Spelling::Spoken}) {
        const std::string typed = Typed(text, spelling);
        // An empty text would be found at 0 and leave no last byte to look up below.
        if (typed.empty()) return std::nullopt;
        for (const Reading& reading : AllReadings(name, spelling)) {
            const std::size_t found = PlaceOf(typed, reading.text, spelling == Spelling::Spoken);
            if (found == std::string::npos) continue;
            // "nervus ulnaris" in "N. ulnaris" begins at {0, 2} and ends at {9, 1}, which gives
            // start 0 and length 9 + 1 - 0 = 10.
            const engine::TextRange first = reading.places[found], last = reading.places[found + typed.size() - 1];
            return engine::TextRange{first.start, last.start + last.length - first.start};
        }
    }
    return std::nullopt;
}

}  // namespace atlas::NameMatch
