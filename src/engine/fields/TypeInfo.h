// What the program knows about a class at run time: its name, its fields and operations by name, and how to make one.
// A class describes itself once, inside its body:
//
//     BOOST_DESCRIBE_CLASS(Fader, (Component), (Duration, FadeOut), (), (_curve))
//
// with its bases, then public, protected and private members. Data members are fields. Member functions are operations,
// which scene files can bind to events, or, when they are const, take nothing and give a value, properties for dumps.
// Classes that files name are registered in their .cpp: REGISTER_CLASS(Fader). A class that files know by another name
// says so: `static constexpr std::string_view StoredName = "...";`.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include "engine/fields/ValueType.h"

namespace engine {

class Component;

struct FieldInfo {
    std::string_view name;
    const ValueType* type;
    void* (*address)(void* object);  // of the field in an object of the described class
};

// A value that an object tells about itself.
struct PropertyInfo {
    std::string_view name;
    const ValueType* type;
    std::function<void(const void* object, const std::function<void(const void* value)>& use)> read;
};

struct OperationInfo {
    std::string_view name;
    std::vector<std::type_index> parameters;                         // without const and reference
    std::function<void(void* object, void* const* arguments)> call;  // one pointer for each parameter
};

class TypeInfo {
public:
    template <class T>
    static const TypeInfo& Of();
    // A registered class by its name or stored name; null when there is none.
    static const TypeInfo* Find(std::string_view name);
    static const TypeInfo* Find(std::type_index index);
    static void Register(const TypeInfo& type);

    const std::string& Name() const { return _name; }
    const std::string& StoredName() const { return _storedName; }
    const std::vector<FieldInfo>& Fields() const { return _fields; }  // the base class's first
    const FieldInfo* Field(std::string_view name) const;
    const OperationInfo* Operation(std::string_view name) const;
    const std::vector<PropertyInfo>& Properties() const { return _properties; }  // the base class's first
    // A new object; null for classes that cannot be made without arguments.
    void* Create() const { return _create ? _create() : nullptr; }
    std::shared_ptr<void> CreateShared() const { return _createShared ? _createShared() : nullptr; }
    // A new component that belongs to no node yet; null for classes that are none.
    Component* CreateComponent() const { return _createComponent ? _createComponent() : nullptr; }
    const ValueType& AsValue() const { return _asValue(); }  // the class as the type of a field
    void CopyFields(void* to, const void* from) const;
    bool EqualFields(const void* a, const void* b) const;
    std::type_index Index() const { return _index; }
    // Whether this is the class of that name or has it among its described bases.
    bool Is(std::string_view className) const;
    // For components: the callbacks that the class overrides, one bit each.
    unsigned Callbacks() const { return _callbacks; }

private:
    explicit TypeInfo(std::type_index index) : _index(index) {}
    template <class T>
    static TypeInfo Make();
    template <class T, class Owner>
    void AddMembers();
    template <class Owner, class Class, class Result, class... Args>
    void AddFunction(std::string_view name, Result (Class::*method)(Args...));
    template <class Owner, class Class, class Result, class... Args>
    void AddFunction(std::string_view name, Result (Class::*method)(Args...) const);

    std::type_index _index;
    std::string _name;
    std::string _storedName;
    std::vector<std::string> _lineage;  // the names of the bases and its own
    std::vector<FieldInfo> _fields;
    std::vector<OperationInfo> _operations;
    std::vector<PropertyInfo> _properties;
    const ValueType& (*_asValue)() = nullptr;
    void* (*_create)() = nullptr;
    std::shared_ptr<void> (*_createShared)() = nullptr;
    Component* (*_createComponent)() = nullptr;
    unsigned _callbacks = 0;
};

#define REGISTER_CLASS(Class)                              \
    [[maybe_unused]] static const bool registered##Class = \
        (::engine::TypeInfo::Register(::engine::TypeInfo::Of<Class>()), true)

// --- how a description becomes a TypeInfo ---

namespace type_detail {

template <class T>
constexpr std::string_view PrettyName() {
    return __PRETTY_FUNCTION__;
}

std::string ShortName(std::string_view prettyName);  // "... [T = atlas::Fader]" → "Fader"

template <class T>
std::string NameOf() {
    return std::is_same_v<T, std::string> ? "text" : ShortName(PrettyName<T>());
}

// Callers hand over the whole object; the member may belong to a base class at another address.
template <class Owner, class Class, class Method, class... Args>
OperationInfo MakeOperation(std::string_view name, Method method) {
    return {name, {std::type_index(typeid(std::decay_t<Args>))...}, [method](void* object, void* const* arguments) {
                Class* target = static_cast<Owner*>(object);
                [&]<std::size_t... I>(std::index_sequence<I...>) {
                    (target->*method)(*static_cast<std::decay_t<Args>*>(arguments[I])...);
                }(std::index_sequence_for<Args...>());
            }};
}

template <class Owner, class Class, class Result>
PropertyInfo MakeProperty(std::string_view name, Result (Class::*getter)() const) {
    return {name, &ValueTypeOf<std::decay_t<Result>>(),
            [getter](const void* object, const std::function<void(const void*)>& use) {
                const Class* source = static_cast<const Owner*>(object);
                const std::decay_t<Result>& value = (source->*getter)();
                use(&value);
            }};
}

template <class Owner, class Base, class Value, Value Base::*member>
void* FieldAddress(void* object) {
    return &(static_cast<Base*>(static_cast<Owner*>(object))->*member);
}

}  // namespace type_detail

template <class T>
const TypeInfo& TypeInfo::Of() {
    static const TypeInfo info = Make<T>();
    return info;
}

template <class T, class Owner>
void TypeInfo::AddMembers() {
    namespace bd = boost::describe;
    _lineage.push_back(type_detail::NameOf<T>());
    if constexpr (bd::has_describe_bases<T>::value)
        boost::mp11::mp_for_each<bd::describe_bases<T, bd::mod_any_access>>(
            [&](auto base) { AddMembers<typename decltype(base)::type, Owner>(); });
    if constexpr (bd::has_describe_members<T>::value) {
        boost::mp11::mp_for_each<bd::describe_members<T, bd::mod_any_access>>([&](auto member) {
            using Member = decltype(member);
            [&]<class Value, class Class>(Value Class::*) {
                _fields.push_back({member.name, &ValueTypeOf<Value>(),
                                   &type_detail::FieldAddress<Owner, Class, Value, Member::pointer>});
            }(member.pointer);
        });
        boost::mp11::mp_for_each<bd::describe_members<T, bd::mod_any_access | bd::mod_function>>(
            [&](auto member) { AddFunction<Owner>(member.name, member.pointer); });
    }
}

template <class Owner, class Class, class Result, class... Args>
void TypeInfo::AddFunction(std::string_view name, Result (Class::*method)(Args...)) {
    _operations.push_back(type_detail::MakeOperation<Owner, Class, decltype(method), Args...>(name, method));
}

template <class Owner, class Class, class Result, class... Args>
void TypeInfo::AddFunction(std::string_view name, Result (Class::*method)(Args...) const) {
    if constexpr (sizeof...(Args) == 0 && !std::is_void_v<Result>)
        _properties.push_back(type_detail::MakeProperty<Owner>(name, method));
    else
        _operations.push_back(type_detail::MakeOperation<Owner, Class, decltype(method), Args...>(name, method));
}

template <class T>
TypeInfo TypeInfo::Make() {
    TypeInfo info{std::type_index(typeid(T))};
    info._name = type_detail::NameOf<T>();
    if constexpr (requires { T::StoredName; })
        info._storedName = T::StoredName;
    else
        info._storedName = info._name;
    info._asValue = &ValueTypeOf<T>;
    info.AddMembers<T, T>();
    if constexpr (std::is_default_constructible_v<T>) {
        info._create = []() -> void* { return new T(); };
        info._createShared = []() -> std::shared_ptr<void> { return std::shared_ptr<T>(new T()); };
    }
    if constexpr (requires { T::template CallbacksOf<T>(); }) {
        info._callbacks = T::template CallbacksOf<T>();
        if constexpr (std::is_default_constructible_v<T>)
            info._createComponent = []() -> Component* { return new T(); };
    }
    return info;
}

}  // namespace engine

#include "engine/fields/ValueTypeOf.h"
