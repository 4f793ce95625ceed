// What can be done with the value of a field without knowing its C++ type when compiling: the ground under scene files,
// JSON, the binary object format, copies of templates and the object dump. A value is handed over by its address.
//
//     const FieldInfo* field = component->Type().Field("Duration");
//     void* value = field->address(object);
//     field->type->FromText(value, "0.5");
//     if (const RefType* ref = field->type->As<RefType>()) ref->Set(value, target);
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>

namespace engine {

class EnumInfo;
class Object;
class TypeInfo;
struct OperationInfo;

enum class ValueKind {
    Bool,        // NumberType
    Integer,     // NumberType: all widths
    Real,        // NumberType: float and double
    Enumerator,  // EnumeratorType
    Text,        // std::string
    Date,        // DateTime
    Floats,      // FloatsType: colours, vectors, rotations, rects
    Curve,       // Curve
    Resource,    // ResourceType: std::shared_ptr of a class without description
    Ref,         // RefType: Ref<T>
    Event,       // EventType: Event<Args...>
    Record,      // RecordType: a described class
    Optional,    // OptionalType: std::optional, std::unique_ptr, std::shared_ptr of a described class
    List,        // ListType: std::vector and sets
    Map,         // MapType
    Other,       // nothing is known of it, but that it may be copied
};

// Says what is wrong with a text or value, without its place.
class ValueError : public std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

struct ValueIdentity {
    std::type_index index;
    std::string name;
    std::size_t size;
};

class ValueType {
public:
    virtual ~ValueType() = default;
    ValueType(const ValueType&) = delete;
    ValueType& operator=(const ValueType&) = delete;

    ValueKind Kind() const { return _kind; }
    std::type_index Index() const { return _identity.index; }
    const std::string& Name() const { return _identity.name; }  // "float", "Color"
    std::string_view StoredName() const;                        // the one that files know a record or an enum by
    std::size_t Size() const { return _identity.size; }         // in memory, in bytes
    // This type as one of the classes below; null when it is something else.
    template <class Special>
    const Special* As() const {
        return Special::Covers(_kind) ? static_cast<const Special*>(this) : nullptr;
    }

    // Reads the value as scene files write it, and throws ValueError when the text is no such value. Refs, events,
    // records and maps cannot be read from a text alone.
    //
    //     true   -1.5   EnumeratorName   #FF8800   #FF880080   1 0 0.5   2019-05-04T12:30:00   a/resource/path
    //     rotation: 0 90 0 (Euler) or x y z w     curve: time value inTangent outTangent; ...     list: a; b; c
    virtual void FromText(void* value, std::string_view text) const;
    // Described fields one by one; shared objects stay shared, and events take along what a scene file has bound.
    virtual void Copy(void* to, const void* from) const = 0;
    virtual bool Equal(const void* a, const void* b) const = 0;

protected:
    ValueType(ValueKind kind, ValueIdentity identity) : _kind(kind), _identity(std::move(identity)) {}

private:
    ValueKind _kind;
    ValueIdentity _identity;
};

template <class T>
const ValueType& ValueTypeOf();

// Calls for the value and everything that it holds itself: fields of records, contents of optionals, elements of lists.
// Shared objects and the elements of sets are left out, because they cannot be changed for this value alone.
using ValueVisitor = std::function<void(const ValueType& type, void* value)>;
void VisitValues(const ValueType& type, void* value, const ValueVisitor& visit);

class NumberType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind <= ValueKind::Real; }
    // Numbers too large for the type throw ValueError.
    virtual std::int64_t Integer(const void* value) const = 0;
    virtual void SetInteger(void* value, std::int64_t number) const = 0;
    virtual double Real(const void* value) const = 0;
    virtual void SetReal(void* value, double number) const = 0;

protected:
    using ValueType::ValueType;
};

class EnumeratorType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::Enumerator; }
    virtual const EnumInfo& Info() const = 0;
    virtual std::int64_t Value(const void* value) const = 0;
    virtual void SetValue(void* value, std::int64_t number) const = 0;

protected:
    using ValueType::ValueType;
};

// Floats that lie side by side, each with a name: "x", "y", "z".
class FloatsType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::Floats; }
    std::span<const std::string_view> Components() const { return _components; }
    std::span<float> Floats(void* value) const { return {static_cast<float*>(value), _components.size()}; }
    std::span<const float> Floats(const void* value) const {
        return {static_cast<const float*>(value), _components.size()};
    }

protected:
    FloatsType(ValueIdentity identity, std::span<const std::string_view> components)
        : ValueType(ValueKind::Floats, std::move(identity)), _components(components) {}

private:
    std::span<const std::string_view> _components;
};

class ResourceType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::Resource; }
    // False when there is no such resource; the value is empty then. An empty path empties it too.
    virtual bool Load(void* value, std::string_view path) const = 0;

protected:
    using ValueType::ValueType;
};

class RefType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::Ref; }
    // False when the object is no such node, component or interface; null empties the ref.
    virtual bool Set(void* ref, Object* target) const = 0;
    virtual Object* Get(const void* ref) const = 0;

protected:
    using ValueType::ValueType;
};

class EventType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::Event; }
    // Listens like a scene file does: first, and also after RemoveAllListeners. The operation is one of the target's
    // own class and takes the event's arguments or none; otherwise nothing is bound, and the answer is false.
    virtual bool Bind(void* event, Object* target, const OperationInfo& operation) const = 0;
    // For the event of a copied component: what its original's event had bound acts on these objects instead.
    virtual void Retarget(void* event, const std::function<Object*(Object* original)>& replacement) const = 0;

protected:
    using ValueType::ValueType;
};

class RecordType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::Record; }
    virtual const TypeInfo& Info() const = 0;
    // The class that the object really has, where that is a registered one, and its address as that class.
    virtual std::pair<const TypeInfo*, const void*> Actual(const void* record) const = 0;

protected:
    using ValueType::ValueType;
};

class OptionalType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::Optional; }
    virtual const ValueType& Content() const = 0;
    virtual const void* Get(const void* optional) const = 0;  // null when it is empty
    void* Get(void* optional) const { return const_cast<void*>(Get(static_cast<const void*>(optional))); }
    virtual void* Make(void* optional) const = 0;  // a new content in place of any old one
    virtual void Clear(void* optional) const = 0;
    virtual bool IsShared() const = 0;

protected:
    using ValueType::ValueType;
};

class ListType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::List; }
    virtual const ValueType& Element() const = 0;
    virtual std::size_t Size(const void* list) const = 0;
    virtual void ForEach(const void* list, const std::function<void(const void* element)>& visit) const = 0;
    virtual void Add(void* list, const std::function<void(void* element)>& fill) const = 0;
    // A new last element to be filled in place; null where elements have no place of their own, as in sets.
    virtual void* Append(void* list) const = 0;
    virtual void Clear(void* list) const = 0;
    virtual void Reserve(void* list, std::size_t size) const = 0;
    virtual bool IsSet() const = 0;  // elements must not be changed in place

protected:
    using ValueType::ValueType;
};

class MapType : public ValueType {
public:
    static constexpr bool Covers(ValueKind kind) { return kind == ValueKind::Map; }
    virtual const ValueType& Key() const = 0;
    virtual const ValueType& Value() const = 0;
    virtual std::size_t Size(const void* map) const = 0;
    virtual void ForEach(const void* map,
                         const std::function<void(const void* key, const void* value)>& visit) const = 0;
    // The value under a key, a new one when there is none yet.
    virtual void* At(void* map, const std::function<void(void* key)>& fillKey) const = 0;
    virtual void Clear(void* map) const = 0;

protected:
    using ValueType::ValueType;
};

}  // namespace engine
