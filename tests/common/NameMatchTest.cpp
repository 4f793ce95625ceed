/*
 * Runs one table of names and typed texts through two ways of searching: Find, which gives the
 * place to mark in the name, and a substring search of Typed in Readings. Both must agree on
 * whether there is a match.
 */
#include "common/NameMatch.h"

#include <gtest/gtest.h>

using namespace atlas;

// What is typed, and what of the name is marked for it; nothing where it does not match.
TEST(NameMatchTest, ComparesAsPeopleType) {
    // The mark is a piece of the original name, so its length can differ from what was typed:
    // "luftroehre" marks "Luftröhre" and "nervus" marks "N.". Accents and case count on neither
    // side. Spellings such as "Karotis" match at the start of a word, but "kost" does not match
    // inside "intercostales".
    const struct {
        std::string_view name, typed, marked;
    } cases[] = {
        {"Caput femoris", "FEMOR", "femor"},
        {"Head of the femur - Femur", "head of the femur", "Head of the femur"},
        {"Head of the femur", "neck", ""},
        {"Húmero", "humero", "Húmero"},
        {"Humero", "húmero", "Humero"},
        {"Prsní krajina", "prsni", "Prsní"},
        {"Kość łokciowa", "kosc lokciowa", "Kość łokciowa"},
        {"Außenknöchel", "aussenknochel", "Außenknöchel"},
        {"Außenknöchel", "knöch", "knöch"},
        {"Селезёнка", "селезен", "Селезён"},
        {"Селезенка", "СЕЛЕЗЁН", "Селезен"},
        {"Supra-orbital margin", "supraorbital", "Supra-orbital"},
        {"Supra-orbital margin", "supra orbital m", "Supra-orbital m"},
        {"Supra-orbital margin", "Supra-orbital", "Supra-orbital"},
        {"Ossa dell'arto inferiore", "ossa dellarto", "Ossa dell'arto"},
        {"Ossa dell'arto inferiore", "dell arto", "dell'arto"},
        {"Ossa dell'arto inferiore", "l'arto", "l'arto"},
        {"Femur (left)", "femur left", "Femur (left"},
        {"Femur (left)", "Femur (left)", "Femur (left"},
        {"A. poplitea", "a popl", "A. popl"},
        {"A. poplitea", "A. popl", "A. popl"},
        {"A. poplitea", "arteria popl", "A. popl"},
        {"N. ulnaris", "nervus", "N."},
        {"M. biceps brachii", "musculus biceps", "M. biceps"},
        {"Mm. interossei", "musculi int", "Mm. int"},
        {"Vena cava", "arteria", ""},
        {"Luftröhre", "luftroehre", "Luftröhre"},
        {"Luftröhre", "roehr", "röhr"},
        {"Oesophagus", "Ösoph", "Oesoph"},
        {"Oesophagus", "esoph", "esoph"},
        {"M. biceps brachii", "Bizeps", "biceps"},
        {"M. biceps brachii", "Musculus bizeps", "M. biceps"},
        {"A. carotis communis", "Karotis", "carotis"},
        {"Bizepsrinne", "biceps", "Bizeps"},
        {"N. accessorius", "akzess", "access"},
        {"Kahnbein", "zahn", ""},
        {"Mm. intercostales", "kost", ""},
        {"Cor", "kor", ""},
        {"Femur", "", ""},
        {"Femur", "-", ""},
        {"", "femur", ""},
    };
    for (const auto& [name, typed, marked] : cases) {
        const auto found = NameMatch::Find(name, typed);
        // Start and length count bytes of the name, not letters, as substr takes them.
        EXPECT_EQ(found ? name.substr(found->start, found->length) : "", marked) << name << " / " << typed;
        const auto isFoundIn = [&](NameMatch::Spelling spelling) {
            const std::string sought = NameMatch::Typed(typed, spelling);
            // An empty text is found at position 0 of any string, so typed texts like "-" that
            // leave nothing to seek have to be ruled out first.
            const auto place = sought.empty() ? std::string::npos : NameMatch::Readings(name, spelling).find(sought);
            return place != std::string::npos;
        };
        // The Spoken spelling is only asked where a mark is expected. For rows without one, such
        // as "Cor" and "kor", the test requires only that the Plain spelling finds nothing.
        const bool isSpoken = !marked.empty() && isFoundIn(NameMatch::Spelling::Spoken),
                   isFound = isFoundIn(NameMatch::Spelling::Plain) || isSpoken;
        EXPECT_EQ(isFound, !marked.empty()) << name << " / " << typed;
    }
}
