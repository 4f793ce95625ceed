// Everything that others may refer to while it can end at any time: nodes, components, services, owners of
// subscriptions. `Ref<T>` points at such an object (or at an interface that it implements) and tests empty as soon as
// the object is destroyed, even while its memory still waits for the end of the frame.
#pragma once

#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>

namespace engine {

class Object;

// What is left of an object when it is gone: shared by the object and all refs to it. Main thread only.
struct Life {
    std::uint64_t number = 0;  // never reused
    bool alive = true;
    int holders = 0;
    const Object* object = nullptr;  // as long as it has memory
};

// Holds a Life; the last holder frees it.
class LifeHolder {
public:
    LifeHolder() = default;
    explicit LifeHolder(Life* life) : _life(life) { Take(); }
    LifeHolder(const LifeHolder& other) : _life(other._life) { Take(); }
    LifeHolder(LifeHolder&& other) noexcept : _life(std::exchange(other._life, nullptr)) {}
    LifeHolder& operator=(LifeHolder other) noexcept {
        std::swap(_life, other._life);
        return *this;
    }
    ~LifeHolder() { Drop(); }

    bool Alive() const { return _life && _life->alive; }
    std::uint64_t Number() const { return _life ? _life->number : 0; }
    Life* Get() const { return _life; }

private:
    void Take() {
        if (_life) ++_life->holders;
    }
    void Drop() {
        if (_life && --_life->holders == 0) delete _life;
    }

    Life* _life = nullptr;
};

class Object {
public:
    Object();
    // A copy is an object of its own.
    Object(const Object&) : Object() {}
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    std::uint64_t Number() const { return _life.Number(); }
    bool IsDestroyed() const { return !_life.Alive(); }
    const LifeHolder& GetLife() const { return _life; }

protected:
    // Empties all refs and ends all subscriptions of this object, long before its memory goes.
    void EndLife() { _life.Get()->alive = false; }

private:
    LifeHolder _life;
};

// T is a class derived from Object, or an interface that such a class implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : _target(target), _life(LifeOf(target)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return _life.Alive() ? _target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return _life.Alive(); }
    operator T*() const { return Get(); }

    // Refs compare by the number of their object, also when it is gone, so they stay valid keys.
    std::uint64_t Number() const { return _life.Number(); }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Number() == b.Number(); }
    friend bool operator==(const Ref& a, T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    friend bool operator<(const Ref& a, const Ref& b) { return a.Number() < b.Number(); }

private:
    static LifeHolder LifeOf(T* target) {
        if (!target) return {};
        if constexpr (std::is_base_of_v<Object, T>)
            return target->GetLife();
        else {
            const auto* object = dynamic_cast<const Object*>(target);
            return object ? object->GetLife() : LifeHolder();
        }
    }

    T* _target = nullptr;
    LifeHolder _life;
};

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& ref) const { return std::hash<std::uint64_t>()(ref.Number()); }
};
