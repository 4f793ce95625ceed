// One class for each kind of field type. ValueTypeOf.h picks among them.
#pragma once

#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Curve.h"
#include "engine/base/DateTime.h"
#include "engine/base/Maths.h"
#include "engine/base/OrderedMap.h"
#include "engine/fields/Enums.h"
#include "engine/fields/TypeInfo.h"
#include "engine/scene/Object.h"

namespace engine {

// A declaration is enough here, because EventValue needs the whole class only once it is
// instantiated.
template <class... Args>
class Event;

namespace type_detail {

template <class T>
constexpr bool IsRecord = std::is_class_v<T> && boost::describe::has_describe_members<T>::value;

// The record type tells how to read a class that has no file format of its own.
std::shared_ptr<void> LoadResource(std::type_index type, std::string_view path, const TypeInfo* record = nullptr);

template <class T>
ValueIdentity IdentityOf() {
    return {typeid(T), NameOf<T>(), sizeof(T)};
}

// Copies and compares as C++ does.
template <class T, class Base>
class PlainValue : public Base {
public:
    // A type without copy assignment still compiles, but its target stays as it was.
    void Copy(void* to, const void* from) const override {
        if constexpr (std::is_copy_assignable_v<T>) Of(to) = Of(from);
    }
    // Without an == operator, a value equals only itself, by address.
    bool Equal(const void* a, const void* b) const override {
        if constexpr (std::equality_comparable<T>)
            return Of(a) == Of(b);
        else
            return a == b;
    }

protected:
    explicit PlainValue(ValueKind kind) : Base(kind, IdentityOf<T>()) {}
    // The cast neither checks nor shifts the address, so it must be that of a T, not of some base
    // class inside it.
    static T& Of(void* value) { return *static_cast<T*>(value); }
    static const T& Of(const void* value) { return *static_cast<const T*>(value); }
};

template <class T>
class OtherValue final : public PlainValue<T, ValueType> {
public:
    OtherValue() : PlainValue<T, ValueType>(ValueKind::Other) {}
};

void Parse(std::string& value, std::string_view text);
void Parse(DateTime& value, std::string_view text);
void Parse(Curve& value, std::string_view text);

// The type of the value picks the Parse overload. A new overload has to be declared above this
// class: for a std::string, argument-dependent lookup searches std and not type_detail.
template <class T, ValueKind kind>
class ParsedValue final : public PlainValue<T, ValueType> {
public:
    ParsedValue() : PlainValue<T, ValueType>(kind) {}
    void FromText(void* value, std::string_view text) const override { Parse(this->Of(value), text); }
};

[[noreturn]] void ThrowOutOfRange(const std::string& typeName);

template <class T>
class NumberValue final : public PlainValue<T, NumberType> {
public:
    // Bool has to be tested before the rest falls to Integer, because it is an integral type too.
    NumberValue()
        : PlainValue<T, NumberType>(std::is_same_v<T, bool>       ? ValueKind::Bool
                                    : std::is_floating_point_v<T> ? ValueKind::Real
                                                                  : ValueKind::Integer) {}
    std::int64_t Integer(const void* value) const override { return static_cast<std::int64_t>(this->Of(value)); }
    double Real(const void* value) const override { return static_cast<double>(this->Of(value)); }
    void SetInteger(void* value, std::int64_t number) const override {
        if constexpr (std::is_integral_v<T>) {
            // A number that does not survive the way there and back is out of range: 300 becomes
            // 44 in an unsigned 8-bit field, and 2 becomes 1 in a bool. Unsigned 64-bit numbers
            // travel as the same bits, so their largest value is -1 here and comes back whole.
            if (static_cast<std::int64_t>(static_cast<T>(number)) != number) ThrowOutOfRange(this->Name());
        }
        this->Of(value) = static_cast<T>(number);
    }
    void SetReal(void* value, double number) const override {
        if constexpr (std::is_integral_v<T>) {
            // Written as a negation so that NaN, which fails every comparison, is refused too. The
            // limit lies just below 2^63, about 9.223e18, which keeps the cast to std::int64_t
            // defined. The cast then cuts the fraction, 2.9 to 2, and SetInteger checks the
            // narrower range.
            if (!(std::abs(number) < 9.2e18)) ThrowOutOfRange(this->Name());
            SetInteger(value, static_cast<std::int64_t>(number));
        } else {
            // Infinity and NaN are let through, since float and double can hold them. A finite
            // 1e39 is refused for a float, whose largest value is about 3.4e38.
            if (std::isfinite(number) && std::abs(number) > std::numeric_limits<T>::max())
                ThrowOutOfRange(this->Name());
            this->Of(value) = static_cast<T>(number);
        }
    }
};

template <class T>
class EnumeratorValue final : public PlainValue<T, EnumeratorType> {
public:
    EnumeratorValue() : PlainValue<T, EnumeratorType>(ValueKind::Enumerator) {}
    const EnumInfo& Info() const override { return EnumInfo::Of<T>(); }
    std::int64_t Value(const void* value) const override { return static_cast<std::int64_t>(this->Of(value)); }
    void SetValue(void* value, std::int64_t number) const override {
        using Number = std::underlying_type_t<T>;
        // Only the width of the underlying type is checked, not whether an enumerator has this
        // number. With an unsigned 8-bit enum, 256 would turn into 0 and is refused, while an
        // undeclared 200 is stored.
        if (static_cast<std::int64_t>(static_cast<Number>(number)) != number) ThrowOutOfRange(this->Name());
        this->Of(value) = static_cast<T>(number);
    }
};

// Left undefined on purpose of the test in ValueTypeFor: a type counts as floats exactly when it
// has a specialisation here. The names must follow the order of the floats in memory, because
// Floats pairs them by position.
template <class T>
struct ComponentNames;
template <>
struct ComponentNames<Color> {
    static constexpr std::string_view names[] = {"r", "g", "b", "a"};
};
template <>
struct ComponentNames<Vector2> {
    static constexpr std::string_view names[] = {"x", "y"};
};
template <>
struct ComponentNames<Vector3> {
    static constexpr std::string_view names[] = {"x", "y", "z"};
};
template <>
struct ComponentNames<Vector4> {
    static constexpr std::string_view names[] = {"x", "y", "z", "w"};
};
// Shares the four names with w last. The w-first order in ParseRotation belongs to the constructor
// and plays no part here.
template <>
struct ComponentNames<Quaternion> : ComponentNames<Vector4> {};
template <>
struct ComponentNames<Rect> {
    static constexpr std::string_view names[] = {"x", "y", "width", "height"};
};

template <class T>
class FloatsValue final : public FloatsType {
public:
    FloatsValue() : FloatsType(IdentityOf<T>(), ComponentNames<T>::names) {
        // Counts the names and compares with the size of the type: a Vector3 has three names and
        // must be three floats long. Padding or a missing name stops the build; a wrong order does
        // not.
        static_assert(sizeof(T) == sizeof(ComponentNames<T>::names) / sizeof(std::string_view) * sizeof(float));
    }
    void FromText(void* value, std::string_view text) const override;
    void Copy(void* to, const void* from) const override { *static_cast<T*>(to) = *static_cast<const T*>(from); }
    bool Equal(const void* a, const void* b) const override {
        return *static_cast<const T*>(a) == *static_cast<const T*>(b);
    }
};
void ParseFloats(std::span<float> floats, std::string_view text);
void ParseColor(Color& color, std::string_view text);
void ParseRotation(Quaternion& rotation, std::string_view text);

// Colours and rotations accept several forms. The other types need exactly as many numbers as they
// have components, so a Rect takes four.
template <class T>
void FloatsValue<T>::FromText(void* value, std::string_view text) const {
    if constexpr (std::is_same_v<T, Color>)
        ParseColor(*static_cast<Color*>(value), text);
    else if constexpr (std::is_same_v<T, Quaternion>)
        ParseRotation(*static_cast<Quaternion*>(value), text);
    else
        ParseFloats(Floats(value), text);
}

template <class T>
class ResourceValue final : public PlainValue<std::shared_ptr<T>, ResourceType> {
public:
    ResourceValue() : PlainValue<std::shared_ptr<T>, ResourceType>(ValueKind::Resource) {}
    // The loader hands back an untyped pointer, and the static cast relies on its being of the
    // class asked for by typeid. The assignment happens in any case, so a failed load lets go of
    // the old resource.
    bool Load(void* value, std::string_view path) const override {
        auto& resource = this->Of(value);
        resource =
            path.empty() ? nullptr : std::static_pointer_cast<T>(LoadResource(typeid(std::remove_const_t<T>), path));
        return resource || path.empty();
    }
    // An empty text empties the value without an error, because Load answers true for it.
    void FromText(void* value, std::string_view text) const override {
        if (!Load(value, text)) throw ValueError("there is no " + NameOf<T>() + " \"" + std::string(text) + "\"");
    }
};

template <class T>
class RefValue final : public PlainValue<Ref<T>, RefType> {
public:
    RefValue() : PlainValue<Ref<T>, RefType>(ValueKind::Ref) {}
    // T may be an interface that does not derive from Object, which is why this is a dynamic cast.
    // A target of the wrong class empties the ref just as null does; only the answer tells them
    // apart.
    bool Set(void* ref, Object* target) const override {
        T* typed = dynamic_cast<T*>(target);
        this->Of(ref) = typed;
        return typed || !target;
    }
    Object* Get(const void* ref) const override {
        return const_cast<Object*>(dynamic_cast<const Object*>(this->Of(ref).Get()));
    }
};

template <class... Args>
class EventValue final : public EventType {
public:
    using E = Event<Args...>;
    EventValue() : EventType(ValueKind::Event, IdentityOf<E>()) {}
    void Copy(void* to, const void* from) const override { *static_cast<E*>(to) = *static_cast<const E*>(from); }
    bool Equal(const void*, const void*) const override { return true; }  // listeners are no part of a value
    bool Bind(void* event, Object* target, const OperationInfo& operation) const override {
        // An operation without parameters fits any event. Otherwise the types must match one for
        // one, without conversions: an event of const std::string& and int needs exactly
        // std::string and int.
        const bool takesArguments = !operation.parameters.empty();
        if (takesArguments && operation.parameters != std::vector<std::type_index>{typeid(std::decay_t<Args>)...})
            return false;
        // Gives the address of the whole object, since an operation works on the target's own
        // class and the Object part need not lie at its start.
        void* object = dynamic_cast<void*>(target);
        // Keeps only a pointer to the operation's call, so the OperationInfo must outlive the
        // binding. The arguments go over as addresses that last for this call alone; the closing
        // nullptr keeps the array from having no elements when the event has no arguments.
        const auto listener = [object, call = &operation.call](Args... args) {
            void* const arguments[] = {const_cast<void*>(static_cast<const void*>(&args))..., nullptr};
            (*call)(object, arguments);
        };
        static_cast<E*>(event)->Bind(target, listener, &operation);
        return true;
    }
    // Meant to follow Copy. Each bound operation is taken out together with its old target and
    // bound again to the object that replacement gives for it.
    void Retarget(void* event, const std::function<Object*(Object*)>& replacement) const override {
        for (const auto& [target, operation] : static_cast<E*>(event)->TakeBound())
            Bind(event, replacement(target), *operation);
    }
};

template <class T>
class RecordValue final : public RecordType {
public:
    RecordValue() : RecordType(ValueKind::Record, IdentityOf<T>()) {}
    const TypeInfo& Info() const override { return TypeInfo::Of<T>(); }
    std::pair<const TypeInfo*, const void*> Actual(const void* record) const override {
        // Only a polymorphic class lets typeid see the real class of the object. When that one is
        // not registered, the answer falls back to T and the address as given.
        if constexpr (std::is_polymorphic_v<T>) {
            const T* object = static_cast<const T*>(record);
            // The description and the address belong together: the base part that T stands for may
            // lie elsewhere than the start of the whole object.
            if (const TypeInfo* actual = TypeInfo::Find(std::type_index(typeid(*object))))
                return {actual, dynamic_cast<const void*>(object)};
        }
        return {&Info(), record};
    }
    void Copy(void* to, const void* from) const override { Info().CopyFields(to, from); }
    bool Equal(const void* a, const void* b) const override { return Info().EqualFields(a, b); }
};

// std::optional and the owning pointers, which differ only in how a content is made.
template <class Holder, class T>
class OptionalValue final : public OptionalType {
public:
    static constexpr bool isShared = std::is_same_v<Holder, std::shared_ptr<T>>;

    // The name is that of the content, while the index and size are the holder's: a
    // std::optional<float> is named like a float but is not found by the index of one.
    OptionalValue() : OptionalType(ValueKind::Optional, {typeid(Holder), NameOf<T>(), sizeof(Holder)}) {}
    const ValueType& Content() const override { return ValueTypeOf<std::remove_const_t<T>>(); }
    bool IsShared() const override { return isShared; }
    const void* Get(const void* optional) const override {
        const Holder& holder = *static_cast<const Holder*>(optional);
        return holder ? &*holder : nullptr;
    }
    using OptionalType::Get;
    // Destroys the old content, so addresses that Get gave before are no longer valid. The new one
    // is value-initialised, which makes a plain number 0.
    void* Make(void* optional) const override {
        Holder& holder = *static_cast<Holder*>(optional);
        if constexpr (!std::is_default_constructible_v<T>)
            throw ValueError("a " + NameOf<T>() + " cannot be made from outside");
        else if constexpr (std::is_same_v<Holder, std::optional<T>>)
            holder.emplace();
        else
            holder = Holder(new T());
        return const_cast<void*>(Get(static_cast<const void*>(optional)));
    }
    void Clear(void* optional) const override { static_cast<Holder*>(optional)->reset(); }
    void FromText(void* value, std::string_view text) const override {
        // A shared object is read as the path of a resource, and the old one stays if there is
        // none. Other holders hand the text to their content: "0.5" gives a std::optional<float>
        // holding 0.5.
        if constexpr (isShared) {
            auto resource = std::static_pointer_cast<T>(
                LoadResource(Content().Index(), text, &TypeInfo::Of<std::remove_const_t<T>>()));
            if (!resource) throw ValueError("there is no " + NameOf<T>() + " \"" + std::string(text) + "\"");
            *static_cast<Holder*>(value) = std::move(resource);
        } else {
            // Make comes first, so a text that fails leaves a fresh content behind and not the old
            // one.
            Content().FromText(Make(value), text);
        }
    }
    // Shared holders point to the same object afterwards; the others get a content of their own,
    // filled by the content's type. There, to and from must be different holders, because Make
    // drops the content of to before from is read.
    void Copy(void* to, const void* from) const override {
        if constexpr (isShared)
            *static_cast<Holder*>(to) = *static_cast<const Holder*>(from);
        else if (const void* content = Get(from))
            Content().Copy(Make(to), content);
        else
            Clear(to);
    }
    bool Equal(const void* a, const void* b) const override {
        const void* inA = Get(a);
        const void* inB = Get(b);
        // The same address covers two empty holders and two that share an object. If just one is
        // empty, they differ.
        return inA == inB || (inA && inB && Content().Equal(inA, inB));
    }
};

template <class List>
class ListValue final : public ListType {
public:
    using T = typename List::value_type;
    // The standard sets and tsl::ordered_set have a key_type, and std::vector has none.
    static constexpr bool isSet = requires { typename List::key_type; };

    ListValue() : ListType(ValueKind::List, {typeid(List), "list of " + NameOf<T>(), sizeof(List)}) {}
    const ValueType& Element() const override { return ValueTypeOf<T>(); }
    bool IsSet() const override { return isSet; }
    std::size_t Size(const void* list) const override { return Of(list).size(); }
    // Use an element's address only during its visit: std::vector<bool> stores bits, so the loop
    // hands out a temporary bool.
    void ForEach(const void* list, const std::function<void(const void*)>& visit) const override {
        for (const T& element : Of(list)) visit(&element);
    }
    // The element is filled before it goes in, because a set places it by its value and must not
    // have it changed later. If fill throws, the list stays as it was; a set drops an element that
    // it already has.
    void Add(void* list, const std::function<void(void*)>& fill) const override {
        if constexpr (!std::is_default_constructible_v<T>) {
            throw ValueError("a " + NameOf<T>() + " cannot be made from outside");
        } else {
            T element{};
            fill(&element);
            if constexpr (isSet)
                Of(list).insert(std::move(element));
            else
                Of(list).push_back(std::move(element));
        }
    }
    // The address holds only until the vector grows again. Vectors of bool have no bool in memory
    // to point to, so they answer null and need Add.
    void* Append(void* list) const override {
        if constexpr (isSet || std::is_same_v<T, bool>)
            return nullptr;
        else if constexpr (!std::is_default_constructible_v<T>)
            throw ValueError("a " + NameOf<T>() + " cannot be made from outside");
        else
            return &Of(list).emplace_back();
    }
    void Clear(void* list) const override { Of(list).clear(); }
    void Reserve(void* list, std::size_t size) const override {
        // Some sets, such as std::set, cannot reserve, so the call is compiled only where it
        // exists.
        if constexpr (requires(List& l) { l.reserve(size); }) Of(list).reserve(size);
    }
    void FromText(void* value, std::string_view text) const override;
    void Copy(void* to, const void* from) const override {
        // Trivially copyable elements can go over by plain assignment. Others are copied through
        // their own type, so that a std::unique_ptr gets a new content and a record goes by its
        // fields.
        if constexpr (std::is_trivially_copyable_v<T>) {
            Of(to) = Of(from);
            return;
        }
        // Without this, clearing the target would also empty the source before it is read.
        if (to == from) return;
        Clear(to);
        ForEach(from, [&](const void* original) { Add(to, [&](void* copy) { Element().Copy(copy, original); }); });
    }
    bool Equal(const void* a, const void* b) const override {
        // Unordered sets with the same elements may run through them in different orders, so
        // comparing place by place would not do.
        if constexpr (isSet) return Of(a) == Of(b);
        if (Size(a) != Size(b)) return false;
        // Needs no check against the end, because both sizes are known to be equal by now.
        auto other = Of(b).begin();
        for (const T& element : Of(a)) {
            const T& otherElement = *other++;
            if (!Element().Equal(&element, &otherElement)) return false;
        }
        return true;
    }

private:
    static List& Of(void* list) { return *static_cast<List*>(list); }
    static const List& Of(const void* list) { return *static_cast<const List*>(list); }
};
void ParseList(const ListType& type, void* list, std::string_view text);

template <class List>
void ListValue<List>::FromText(void* value, std::string_view text) const {
    ParseList(*this, value, text);
}

// Copy and Equal come from PlainValue and use the map's own operators, not the types of its keys
// and values as lists do.
template <class Map>
class MapValue final : public PlainValue<Map, MapType> {
public:
    using K = typename Map::key_type;
    using V = typename Map::mapped_type;

    MapValue() : PlainValue<Map, MapType>(ValueKind::Map) {}
    const ValueType& Key() const override { return ValueTypeOf<K>(); }
    const ValueType& Value() const override { return ValueTypeOf<V>(); }
    std::size_t Size(const void* map) const override { return this->Of(map).size(); }
    void ForEach(const void* map, const std::function<void(const void*, const void*)>& visit) const override {
        for (const auto& [key, value] : this->Of(map)) visit(&key, &value);
    }
    // The key is filled on its own first, since a key inside the map must not change. An existing
    // value is kept and its address returned; a missing one is added value-initialised.
    void* At(void* map, const std::function<void(void*)>& fillKey) const override {
        K key{};
        fillKey(&key);
        return &this->Of(map)[std::move(key)];
    }
    void Clear(void* map) const override { this->Of(map).clear(); }
};

}  // namespace type_detail

}  // namespace engine
