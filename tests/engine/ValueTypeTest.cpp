/*
 * Describes a small enum, a struct and a class to the reflection layer and then works on their
 * fields by name and untyped address, as a scene loader would. Field gives the address of a member
 * and TypeOf the ValueType that knows how to treat it; the two belong together, since the address
 * itself carries no type. On this basis the tests read text into fields, assign references, and
 * copy an object with its event bindings before redirecting the copy to itself.
 */
#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "engine/fields/TypeInfo.h"
#include "engine/scene/Event.h"

using namespace engine;

namespace {

enum class Side { Left = 1, Right = 2 };
BOOST_DESCRIBE_ENUM(Side, Left, Right)

struct Inner {
    Ref<Object> target;
    std::string text;
    // The description is what lets a visit reach the target inside a list of Inner values.
    BOOST_DESCRIBE_CLASS(Inner, (), (target, text), (), ())
};

class ITapped {
public:
    virtual ~ITapped() = default;
};

// The Object part does not stand first, so addresses must be adjusted.
class Sample : public ITapped, public Object {
public:
    float speed = 1;
    int count = 0;
    bool on = false;
    // Holds 0 to 255, so the text "256" is the first that must be refused.
    std::uint8_t small = 0;
    Side side = Side::Left;
    Color tint;
    Vector3 place{0};
    Quaternion turn{1, 0, 0, 0};
    Curve curve;
    OptionalText note;
    std::vector<int> numbers;
    Ref<ITapped> tapped;
    std::vector<Inner> inners;
    Event<int, const std::string&> OnTap;

    // These two are left out of the description, so copying fields passes them by and they show
    // which object's handlers ran.
    int taps = 0;
    std::string word;
    void Tapped(int number, const std::string& text) {
        taps += number;
        word = text;
    }
    void Count() { ++taps; }
    // Its float parameter does not fit the event's number and text, so binding it must fail.
    void Other(float) {}
    int Taps() const { return taps; }

    BOOST_DESCRIBE_CLASS(Sample, (),
                         (speed, count, on, small, side, tint, place, turn, curve, note, numbers, tapped, inners, OnTap,
                          Tapped, Count, Other, Taps),
                         (), ())
};

void* Field(Sample& sample, std::string_view name) {
    // The address handed over is that of the whole Sample. A pointer to its Object part would be
    // shifted, because ITapped comes first among the bases.
    return TypeInfo::Of<Sample>().Field(name)->address(static_cast<void*>(&sample));
}
const ValueType& TypeOf(std::string_view name) { return *TypeInfo::Of<Sample>().Field(name)->type; }

}  // namespace

TEST(ValueType, ReadsWhatSceneFilesWrite) {
    Sample sample;
    const auto set = [&](std::string_view name, std::string_view text) {
        TypeOf(name).FromText(Field(sample, name), text);
    };
    set("speed", " -1.5e1 ");
    set("count", "12");
    set("on", "True");
    set("side", "Right");
    set("tint", "#FF000080");
    set("place", "1, 2 3");
    set("turn", "0 90 0");
    set("curve", "0 1; 2 3 0.5 0.5");
    set("note", "");
    set("numbers", "1; 2; 3");
    EXPECT_EQ(sample.speed, -15);
    EXPECT_EQ(sample.count, 12);
    EXPECT_TRUE(sample.on);
    EXPECT_EQ(sample.side, Side::Right);
    // The last two hex digits are the alpha, which ToHex writes when given true.
    EXPECT_EQ(sample.tint.ToHex(true), "FF000080");
    // Commas and spaces both separate the numbers, even mixed in one text.
    EXPECT_EQ(sample.place, Vector3(1, 2, 3));
    // Three numbers are read as angles in degrees; 90 about the y axis turns forward to the right.
    EXPECT_TRUE(Same(sample.turn * Forward, Right));
    // A semicolon ends a key. The first key has two numbers, and its other two become 0.
    EXPECT_EQ(sample.curve.Keys(), (std::vector<CurveKey>{{0, 1, 0, 0}, {2, 3, 0.5f, 0.5f}}));
    // Empty text makes the optional hold an empty string, which differs from holding nothing.
    EXPECT_EQ(sample.note, "");
    EXPECT_EQ(sample.numbers, (std::vector{1, 2, 3}));

    // Each pair breaks one rule: no number, a fraction or too large a number for an int, an
    // unknown word or name, too few numbers. References and events cannot be read from text.
    const std::pair<const char*, const char*> wrong[] = {
        {"speed", "fast"}, {"count", "1.5"}, {"on", "yes"},  {"small", "256"}, {"count", "3000000000"}, {"side", "Up"},
        {"tint", "red"},   {"place", "1 2"}, {"curve", "1"}, {"tapped", "x"},  {"OnTap", "x"}};
    for (const auto& [name, text] : wrong) EXPECT_THROW(set(name, text), ValueError) << name;
}

TEST(ValueType, RefsTakeOnlyWhatFits) {
    Sample sample;
    Object plain;
    const auto& ref = *TypeOf("tapped").As<RefType>();
    // A plain Object is no ITapped, so Set refuses it and reports false.
    EXPECT_FALSE(ref.Set(Field(sample, "tapped"), &plain));
    EXPECT_TRUE(ref.Set(Field(sample, "tapped"), &sample));
    // The field stores the address of the ITapped part, and Get leads back to the Object part.
    // Storing the Object address unadjusted would make calls through the reference go wrong.
    EXPECT_EQ(sample.tapped.Get(), static_cast<ITapped*>(&sample));
    EXPECT_EQ(ref.Get(Field(sample, "tapped")), static_cast<Object*>(&sample));
    EXPECT_TRUE(ref.Set(Field(sample, "tapped"), nullptr));
    EXPECT_FALSE(sample.tapped);
}

TEST(ValueType, CopiesActOnTheCopy) {
    const TypeInfo& type = TypeInfo::Of<Sample>();
    Sample original;
    original.inners.push_back({&original, "x"});
    // A listener added in code must stay behind with the original; if the copy took it along,
    // raising the copy's event would fail the test.
    original.OnTap.Add(&original, [](int, const std::string&) { FAIL(); });
    const auto& event = *TypeOf("OnTap").As<EventType>();
    EXPECT_TRUE(event.Bind(&original.OnTap, &original, *type.Operation("Tapped")));
    // An operation without parameters fits as well; the event's arguments are dropped for it.
    EXPECT_TRUE(event.Bind(&original.OnTap, &original, *type.Operation("Count")));
    EXPECT_FALSE(event.Bind(&original.OnTap, &original, *type.Operation("Other")));

    Sample copy;
    type.CopyFields(&copy, &original);
    // Right after copying, the references still point at the original, which is why the fields
    // compare equal.
    EXPECT_TRUE(type.EqualFields(&copy, &original));
    // Maps the original to its copy and leaves other objects, null included, as they are.
    const auto replacement = [&](Object* object) { return object == &original ? &copy : object; };
    for (const FieldInfo& field : type.Fields())
        VisitValues(*field.type, field.address(&copy), [&](const ValueType& valueType, void* value) {
            // The visit also enters lists and structs, so the target inside inners is redirected
            // along with the fields at the top.
            if (const auto* ref = valueType.As<RefType>()) ref->Set(value, replacement(ref->Get(value)));
            if (const auto* bound = valueType.As<EventType>()) bound->Retarget(value, replacement);
        });
    EXPECT_EQ(copy.inners[0].target.Get(), &copy);
    EXPECT_EQ(copy.OnTap.BoundCount(), 2);
    copy.OnTap.Raise(5, "tap");
    // Tapped adds the 5 and Count adds 1.
    EXPECT_EQ(copy.taps, 6);
    EXPECT_EQ(copy.word, "tap");
    // Still 0, so the copy's bindings no longer call the original.
    EXPECT_EQ(original.taps, 0);
}

TEST(Enums, GoByNameAndBack) {
    EXPECT_EQ(EnumName(Side::Right), "Right");
    // A value without a name is written as its number, and a number is read back as a value.
    EXPECT_EQ(EnumName(static_cast<Side>(7)), "7");
    EXPECT_EQ(EnumFromName<Side>(" Left "), Side::Left);
    EXPECT_EQ(EnumFromName<Side>("2"), Side::Right);
    // Surrounding spaces are forgiven, a different case is not.
    EXPECT_EQ(EnumFromName<Side>("left"), std::nullopt);
    EXPECT_EQ(EnumValues<Side>(), (std::vector{Side::Left, Side::Right}));
}
