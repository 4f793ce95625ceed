/*
 * Exercises the text helpers, cultures, dates, the log and the random generator by comparing
 * results with literal expectations. Text outside ASCII is spelled as UTF-8 bytes, and literals
 * are split where a hex escape would otherwise swallow the letter after it. The offset from UTC,
 * the log's switches and the random seed are static state that outlives a test. The tests that
 * touch the offset and the log therefore set them back at their end, and the random test seeds
 * before it draws.
 */
#include "engine/base/Text.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Culture.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

using namespace engine;
using testing::ElementsAre;

TEST(Text, ChangesCaseWithoutCulture) {
    // The accented E (U+00C9) and the capital sigma change within their two bytes. The sigma
    // becomes the ordinary small one, not the form for word ends.
    EXPECT_EQ(ToLower("OS \xC3\x89 \xCE\xA3"), "os \xC3\xA9 \xCF\x83");
    // The sharp s has no single capital in the simple case mapping, so it stays as it is instead
    // of becoming SS.
    EXPECT_EQ(ToUpper("stra\xC3\x9F"
                      "e"),
              "STRA\xC3\x9F"
              "E");
    // A space, a bracket or a hyphen starts a new word, an apostrophe does not, so "addison's"
    // keeps its small s. The rest of a word is lowered, which turns ATLAS into Atlas and McDonald
    // into Mcdonald.
    const std::pair<const char*, const char*> titles[] = {{"m. biceps brachii", "M. Biceps Brachii"},
                                                          {"ATLAS (c1) and Axis", "ATLAS (C1) And Axis"},
                                                          {"l5-s1", "L5-S1"},
                                                          {"addison's line", "Addison's Line"},
                                                          {"\xC3\xA9nergie McDonald", "\xC3\x89nergie Mcdonald"}};
    for (const auto& [text, title] : titles) EXPECT_EQ(ToTitleCase(text), title);
}

TEST(Text, FindsIgnoringCase) {
    const std::string text =
        "Os \xC8\xBA"
        "ATALUS";  // its lower case takes one byte more
    const auto found = FindIgnoringCase(text,
                                        "\xE2\xB1\xA5"
                                        "at");
    ASSERT_TRUE(found);
    // Start and length count bytes of the searched text, not of the needle: the match starts at 3
    // and is 4 bytes long, though the needle has 5. Taking the needle's length would cut out one
    // byte too many.
    EXPECT_EQ(text.substr(found->start, found->length),
              "\xC8\xBA"
              "AT");
    // The search begins at byte 1, past the "Os" at 0.
    EXPECT_EQ(FindIgnoringCase(text, "os", 1), std::nullopt);
    // The match tried at 0 fails at its second letter, so the search has to go back to 1 rather
    // than continue after the failure.
    EXPECT_EQ(FindIgnoringCase("aab", "AB")->start, 1u);
    EXPECT_TRUE(ContainsIgnoringCase("abc", ""));
    EXPECT_FALSE(ContainsIgnoringCase("ab", "abc"));
    EXPECT_TRUE(EqualIgnoringCase("Os Talus", "OS TALUS"));
    EXPECT_LT(CompareIgnoringCase("a", "B"), 0);
    EXPECT_TRUE(IsLetter(U'\u017E') && IsLetter(U'\u4E00') && !IsLetter(U'1'));
}

TEST(Text, CutsAndJoins) {
    // The no-break space is two bytes in UTF-8, and both must go together. The space between a and
    // b stays.
    EXPECT_EQ(Trim(" \t\xC2\xA0"
                   "a b\n"),
              "a b");
    EXPECT_EQ(Trim("__a_", '_'), "a");
    EXPECT_EQ(Trim("__", '_'), "");
    // Three separators give four parts, empty ones included; passing false drops the empty ones.
    EXPECT_THAT(Split("a,,b,", ","), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(Split("a,,b,", ",", false), ElementsAre("a", "b"));
    // Empty text still gives one empty part, so the list is not empty.
    EXPECT_THAT(Split("", ","), ElementsAre(""));
    // Inserted text is not searched again, or replacing X by XX would find no end.
    EXPECT_EQ(Replace("aXbX", "X", "XX"), "aXXbXX");
    const std::string music =
        "a\xF0\x9D\x84\x9E"
        "b";  // the clef takes two units
    // One unit for a, two for the clef and one for b make 4, while the UTF-8 text has 6 bytes.
    EXPECT_EQ(Utf16Length(music), 4u);
    // A byte that cannot be UTF-8 becomes U+FFFD, three bytes long, and its neighbours survive.
    EXPECT_EQ(FromUtf32(ToUtf32("a\xFF"
                                "b")),
              "a\xEF\xBF\xBD"
              "b");
    EXPECT_FALSE(IsValidUtf8("a\xFF"));
}

TEST(Text, ReadsAndWritesNumbersOfFiles) {
    EXPECT_EQ(ParseFloat(" -1.5E+2 "), -150);
    EXPECT_EQ(ParseFloat("+.5"), 0.5f);
    EXPECT_EQ(ParseInt(" 007 "), 7);
    // The whole text must be a number with a decimal point. Forms that the C library's parsers
    // would accept, such as nan, inf and 0x10, are refused too.
    for (const char* wrong : {"", " ", "-", "+-1", "1,5", "1.5x", "nan", "inf", "1 2", "0x10"})
        EXPECT_EQ(ParseDouble(wrong), std::nullopt) << wrong;
    // 3000000000 lies beyond the 2147483647 an int can hold and gives no value rather than a
    // wrapped one.
    for (const char* wrong : {"1.5", "3000000000", "-3000000000"}) EXPECT_EQ(ParseInt(wrong), std::nullopt) << wrong;
    // Written text must read back as the very same float, from tiny values to nearly the largest.
    for (const float value : {0.1f, 1e-20f, 16777216.0f, -3.4e38f, 100000.0f})
        EXPECT_EQ(ParseFloat(ToText(value)), value);
    EXPECT_EQ(ToText(0.1f), "0.1");
    EXPECT_EQ(ToText(100000.0), "100000");
    // The value rounds to zero, and the minus sign goes with it.
    EXPECT_EQ(ToFixed(-0.000001, 5), "0.00000");
    EXPECT_EQ(ToFixed(1234.567, 1), "1234.6");
}

TEST(Text, Formats) {
    // The "{1}" that arrives inside an argument is not taken for a placeholder.
    EXPECT_EQ(Format("{0}-{1}-{0}", "a{1}", true), "a{1}-True-a{1}");
    // 171 is 10 * 16 + 11, hence AB; X4 fills up to four digits with zeros.
    EXPECT_EQ(Format("{0:F5} {1:X} {1:X4} {2}", 1.5f, 171, 0.1f), "1.50000 AB 00AB 0.1");
    EXPECT_EQ(Format("{0:X}", -1), "FFFFFFFF");
    // Doubled braces give one brace. An index without an argument, a name and a lone brace stay as
    // written.
    EXPECT_EQ(Format("{{{0}}} {1} {x} {", 7), "{7} {1} {x} {");
    EXPECT_EQ(Format("[{0}]", OptionalText()), "[]");
}

TEST(Culture, WritesAndReadsAsPeopleDo) {
    const Culture czech("cs-CZ");
    const Culture american("en-US");
    EXPECT_LT(czech.Compare("hrad", "chata"), 0);  // "ch" is a letter of its own after "h"
    EXPECT_GT(american.Compare("hrad", "chata"), 0);
    // Plain byte order would put B (66) before a (97).
    EXPECT_LT(american.Compare("a", "B"), 0);
    const DateTime date = DateTime::Of(2019, 5, 4, 15, 30, 7);
    EXPECT_EQ(american.DateAndTime(date), "5/4/2019 3:30:07 PM");
    for (const char* name :
         {"en-US", "en-GB", "cs-CZ", "es-ES", "sk-SK", "it-IT", "pl-PL", "de-DE", "ru-RU", "hu-HU", "xx-unknown"}) {
        const Culture culture(name);
        // Day 4 and month 5 could both be months, so a culture that wrote one order and read the
        // other would come back with 5 April and fail.
        EXPECT_EQ(culture.ParseDate(culture.DateAndTime(date)), date) << culture.DateAndTime(date);
    }
    EXPECT_EQ(american.ParseDate("5/4/2019"), DateTime::Of(2019, 5, 4));
    EXPECT_EQ(american.ParseDate("yesterday"), std::nullopt);
    EXPECT_EQ(american.ParseDate(""), std::nullopt);
}

TEST(DateTime, KnowsFileTimesAndZones) {
    const DateTime date = DateTime::Of(2019, 5, 4, 12, 30, 0, DateTimeKind::Utc);
    // File times count steps of 100 nanoseconds since the start of 1601 in UTC.
    EXPECT_EQ(date.ToFileTimeUtc(), 132014466000000000);
    // The offset is in minutes: 120 turns 12:30 into 14:30 without changing the moment itself.
    DateTime::SetUtcOffset(120);
    EXPECT_EQ(date.ToLocal().Hour(), 14);
    EXPECT_EQ(date.ToLocal().ToFileTimeUtc(), date.ToFileTimeUtc());
    DateTime::SetUtcOffset({});
    EXPECT_EQ(date.ToIso(), "2019-05-04T12:30:00Z");
    // 14:30 at two hours ahead of UTC is 12:30 there, and the half second is kept.
    EXPECT_EQ(DateTime::FromIso("2019-05-04T14:30:00.5+02:00")->ToIso(), "2019-05-04T12:30:00.5Z");
    EXPECT_EQ(DateTime::FromIso("2019-05-04"), DateTime::Of(2019, 5, 4));
    for (const char* wrong : {"", "2019-02-30", "2019-05-04T25:00", "2019-05-04x", "19-05-04"})
        EXPECT_EQ(DateTime::FromIso(wrong), std::nullopt);
}

TEST(Log, SilentLevelsBuildNoText) {
    Log::StartRecording();
    Log::SetEnabled(false);
    // Logging is disabled here, yet the recording gets the entry, so the text is built.
    LogWarning([] { return "seen by tests"; });
    EXPECT_EQ(Log::Recorded().back().text, "seen by tests");
    EXPECT_EQ(Log::Recorded().back().level, LogLevel::Warning);
    // Forcing outranks SetEnabled(false), and lifting the force brings the disabled state back.
    Log::ForceEnabled(true);
    EXPECT_TRUE(Log::Enabled());
    Log::ForceEnabled(false);
    EXPECT_FALSE(Log::Enabled());
    Log::StopRecording();
    // With recording stopped and logging off the builder must not run; if it did, its exception
    // would fail the test.
    LogInfo([]() -> std::string { throw std::logic_error("built for nobody"); });
    Log::SetEnabled(true);
}

TEST(Random, StaysInItsRange) {
    Random::Seed(5);
    const std::string guid = Random::Guid();
    EXPECT_THAT(guid, testing::MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));
    std::set<int> seen;
    // The upper bound is excluded, so the draws are -1, 0 and 1. The fixed seed makes the 200
    // draws repeatable.
    for (int i = 0; i < 200; ++i) seen.insert(Random::Int(-1, 2));
    EXPECT_EQ(seen, (std::set{-1, 0, 1}));
    EXPECT_EQ(Random::Float(3, 3), 3);
    // Spaces, braces and capitals are accepted, and the result comes back in the plain lower-case
    // form.
    EXPECT_EQ(ParseGuid(" {" + ToUpper(guid) + "} "), guid);
    EXPECT_EQ(ParseGuid(Replace(guid, "-", "")), guid);
    // One character too many, one too few, a letter that is no hex digit, and a hyphen in a
    // digit's place.
    for (const std::string& wrong :
         {std::string(), guid + "0", guid.substr(1), "g" + guid.substr(1), "-" + guid.substr(1)})
        EXPECT_EQ(ParseGuid(wrong), std::nullopt) << wrong;
    Random::Seed(5);
    EXPECT_EQ(Random::Guid(), guid);
}
