/*
 * Sorts texts and writes and reads dates by the rules of a locale, using ICU. A Culture builds its
 * collator and two date formats once, and its copies share them. Dates pass through ICU as
 * milliseconds in GMT, so no time zone shifts their digits. Patterns, written texts and texts to
 * be read all get the same plain spaces, which lets the strict parser accept what was written.
 */
#include "engine/base/Culture.h"

#include <unicode/coll.h>
#include <unicode/smpdtfmt.h>

#include "engine/base/Text.h"

namespace engine {

namespace {

constexpr std::int64_t TicksPerMillisecond = DateTime::TicksPerSecond / 1000;

// The wall clock's digits, as if they were UTC; the formats below use no other zone.
UDate ToIcu(const DateTime& date) {
    // Ticks below a millisecond are cut off; the formats write nothing finer than seconds.
    const std::int64_t milliseconds = (date.ticks - DateTime::UnixEpoch) / TicksPerMillisecond;
    return static_cast<UDate>(milliseconds);
}

// None outside the years 1 to 9999.
std::optional<DateTime> FromIcu(UDate date) {
    // The check is made on ICU's own number, before it is turned into ticks.
    if (date < ToIcu(DateTime::Of(1, 1, 1)) || date > ToIcu(DateTime::Of(9999, 12, 31, 23, 59, 59)))
        return std::nullopt;
    return DateTime{static_cast<std::int64_t>(date) * TicksPerMillisecond + DateTime::UnixEpoch};
}

icu::UnicodeString ToIcu(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<std::int32_t>(text.size())));
}

std::string FromIcu(const icu::UnicodeString& text) {
    std::string result;
    text.toUTF8String(result);
    return result;
}

// Keyboards and older texts have only the plain space where newer formats want a narrow one.
icu::UnicodeString WithPlainSpaces(icu::UnicodeString text) {
    for (const char16_t space : {u'\u202F', u'\u00A0'})
        text.findAndReplace(icu::UnicodeString(space), icu::UnicodeString(u' '));
    return text;
}

// With all digits of the year, so that it reads back.
icu::UnicodeString WithFullYear(icu::UnicodeString pattern) {
    const std::int32_t year = pattern.indexOf(u"yy", 2, 0);
    // charAt gives a value other than 'y' past the end, so "dd.MM.yy" counts as short and becomes
    // "dd.MM.yyyy". A pattern with "yyyy" or a single "y" stays as it is.
    const bool isShort = year >= 0 && pattern.charAt(year + 2) != u'y';
    return isShort ? pattern.replace(year, 2, u"yyyy") : pattern;
}

}  // namespace

struct Culture::Icu {
    using DateFormat = std::unique_ptr<icu::SimpleDateFormat>;

    explicit Icu(const icu::Locale& locale) {
        UErrorCode error = U_ZERO_ERROR;
        collator.reset(icu::Collator::createInstance(locale, error));
        // The same error code serves both calls, and the collator is touched only if it was
        // created. With numeric order, "page 5" comes before "page 10".
        if (U_SUCCESS(error)) collator->setAttribute(UCOL_NUMERIC_COLLATION, UCOL_ON, error);  // 5 before 10
        if (U_FAILURE(error)) throw std::runtime_error(std::string("no rules for texts: ") + u_errorName(error));
        const icu::UnicodeString date = PatternOf(icu::DateFormat::createDateInstance(icu::DateFormat::kShort, locale));
        const icu::UnicodeString time =
            PatternOf(icu::DateFormat::createTimeInstance(icu::DateFormat::kMedium, locale));
        shortDate = MakeDateFormat(date, locale);
        dateAndTime = MakeDateFormat(date + u' ' + time, locale);
    }

    static icu::UnicodeString PatternOf(icu::DateFormat* made) {
        // Takes ownership before anything can throw. A null pointer also fails the cast below and
        // ends in the exception.
        const std::unique_ptr<icu::DateFormat> format(made);
        const auto* simple = dynamic_cast<const icu::SimpleDateFormat*>(made);
        if (!simple) throw std::runtime_error("no rules for dates");
        icu::UnicodeString pattern;
        return WithFullYear(WithPlainSpaces(simple->toPattern(pattern)));
    }

    static DateFormat MakeDateFormat(const icu::UnicodeString& pattern, const icu::Locale& locale) {
        UErrorCode error = U_ZERO_ERROR;
        auto format = std::make_unique<icu::SimpleDateFormat>(pattern, locale, error);
        if (U_FAILURE(error)) throw std::runtime_error(std::string("no rules for dates: ") + u_errorName(error));
        // Must match ToIcu, which passes the wall clock's digits as if they were GMT; another zone
        // would shift each hour written and read.
        format->setTimeZone(*icu::TimeZone::getGMT());
        // A strict format refuses 31 February instead of rolling it over into March.
        format->setLenient(false);
        return format;
    }

    static std::string Write(const icu::SimpleDateFormat& format, const DateTime& date) {
        icu::UnicodeString text;
        return FromIcu(WithPlainSpaces(format.format(ToIcu(date), text)));
    }

    static std::optional<DateTime> Read(const icu::SimpleDateFormat& format, const icu::UnicodeString& text) {
        icu::ParsePosition position;
        const UDate date = format.parse(text, position);
        // The whole text must be used up, so a valid date with something behind it is refused. A
        // failed parse leaves the position at 0, which would equal the length of an empty text,
        // hence the second condition.
        return position.getIndex() == text.length() && text.length() > 0 ? FromIcu(date) : std::nullopt;
    }

    std::unique_ptr<icu::Collator> collator;
    DateFormat dateAndTime;
    DateFormat shortDate;
};

namespace {

std::string DeviceCultureName() {
    const icu::Locale& locale = icu::Locale::getDefault();
    // What a system without settings reports has no rules for people.
    if (std::string_view(locale.getVariant()).find("POSIX") != std::string_view::npos) return "en-US";
    UErrorCode error = U_ZERO_ERROR;
    const auto tag = locale.toLanguageTag<std::string>(error);
    return U_SUCCESS(error) ? tag : "en-US";
}

std::optional<Culture>& SetCulture() {
    static std::optional<Culture> culture;
    return culture;
}

}  // namespace

Culture::Culture(std::string_view name) : _name(name) {
    UErrorCode error = U_ZERO_ERROR;
    const icu::Locale locale = icu::Locale::forLanguageTag(icu::StringPiece(_name), error);
    // When ICU reports an error for the tag, the root locale's rules apply, while Name still
    // returns what was given.
    _icu = std::make_shared<Icu>(U_SUCCESS(error) ? locale : icu::Locale::getRoot());
}

const Culture& Culture::Current() {
    std::optional<Culture>& culture = SetCulture();
    // The device is asked on first use only, and not at all if SetCurrent came earlier. A later
    // SetCurrent assigns to the same object, so references returned before then show the new
    // culture.
    if (!culture) culture.emplace(DeviceCultureName());
    return *culture;
}

void Culture::SetCurrent(const Culture& culture) { SetCulture() = culture; }

int Culture::Compare(std::string_view a, std::string_view b) const {
    UErrorCode error = U_ZERO_ERROR;
    const icu::StringPiece pieceA(a.data(), static_cast<std::int32_t>(a.size()));
    const icu::StringPiece pieceB(b.data(), static_cast<std::int32_t>(b.size()));
    return _icu->collator->compareUTF8(pieceA, pieceB, error);
}

std::string Culture::DateAndTime(const DateTime& date) const { return Icu::Write(*_icu->dateAndTime, date); }

std::optional<DateTime> Culture::ParseDate(std::string_view text) const {
    const icu::UnicodeString plain = WithPlainSpaces(ToIcu(Trim(text)));
    // Each format needs the whole text, so a date without a time fails here and is read by the
    // short format, as midnight.
    if (const auto date = Icu::Read(*_icu->dateAndTime, plain)) return date;
    return Icu::Read(*_icu->shortDate, plain);
}

}  // namespace engine
