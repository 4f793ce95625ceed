// A list of listeners that is called in the order of subscription. Listeners may add, remove, raise again, and destroy
// whoever is calling them: a raise walks over the list as it was when it began, and skips listeners whose owner died.
#pragma once

#include <algorithm>
#include <array>
#include <concepts>
#include <cstring>
#include <functional>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

struct OperationInfo;

// Names one subscription, to remove it.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::uint64_t number) : _number(number) {}
    std::uint64_t Number() const { return _number; }
    explicit operator bool() const { return _number != 0; }

private:
    std::uint64_t _number = 0;
};

namespace event_detail {
std::uint64_t NextSubscription();
// Logs the exception being handled, with the listener's owner.
void LogListenerException(const LifeHolder& owner);

// A pointer to a member function as bytes, so that a listener can be found again by its method. Of a virtual one these
// are only its place in the table of its class, so the part of the object that has this class belongs to the key.
using MethodKey = std::array<unsigned char, 3 * sizeof(void*)>;
template <class T, class Method>
MethodKey KeyOf(const T* target, Method method) {
    MethodKey key{};
    static_assert(sizeof(target) + sizeof(method) <= sizeof(key));
    std::memcpy(key.data(), &target, sizeof(target));
    std::memcpy(key.data() + sizeof(target), &method, sizeof(method));
    return key;
}
}  // namespace event_detail

template <class... Args>
class Event {
public:
    using Listener = std::function<void(Args...)>;

    Event() = default;
    // A copied event has the listeners that a scene file bound, never those of run time.
    Event(const Event& other) { *this = other; }
    Event& operator=(const Event& other) {
        if (this == &other || BoundCount() + other.BoundCount() == 0) return *this;
        Entries bound;
        if (other._entries)
            std::copy_if(other._entries->begin(), other._entries->end(), std::back_inserter(bound), &Event::IsBound);
        Change([&](Entries& entries) {
            std::erase_if(entries, &Event::IsBound);
            entries.insert(entries.begin(), bound.begin(), bound.end());
        });
        return *this;
    }
    Event(Event&&) noexcept = default;
    Event& operator=(Event&&) noexcept = default;

    // The subscription ends with its owner.
    Subscription Add(const Object* owner, Listener listener) { return Append(owner, std::move(listener), {}, false); }
    template <class T, std::derived_from<T> Owner>
    Subscription Add(Owner* owner, void (T::*method)(Args...)) {
        T* target = owner;
        return Append(
            owner, [target, method](Args... args) { (target->*method)(args...); }, event_detail::KeyOf(target, method),
            false);
    }
    template <class T, std::derived_from<T> Owner>
    Subscription Add(Owner* owner, void (T::*method)())
        requires(sizeof...(Args) > 0)
    {
        T* target = owner;
        return Append(
            owner, [target, method](Args...) { (target->*method)(); }, event_detail::KeyOf(target, method), false);
    }
    // Called at the next raise only.
    Subscription AddOnce(const Object* owner, Listener listener) {
        return Append(owner, std::move(listener), {}, true);
    }

    // Removing an absent listener does nothing; one that was added twice loses its last place.
    void Remove(Subscription subscription) {
        RemoveLast([&](const Entry& entry) { return entry.number == subscription.Number(); });
    }
    template <class T, std::derived_from<T> Owner>
    void Remove(const Owner* owner, void (T::*method)(Args...)) {
        RemoveMethod(owner, event_detail::KeyOf<T>(owner, method));
    }
    template <class T, std::derived_from<T> Owner>
    void Remove(const Owner* owner, void (T::*method)())
        requires(sizeof...(Args) > 0)
    {
        RemoveMethod(owner, event_detail::KeyOf<T>(owner, method));
    }
    void RemoveAllOf(const Object* owner) {
        Change([&](Entries& entries) {
            std::erase_if(entries, [&](const Entry& e) { return !e.bound && e.owner.Number() == owner->Number(); });
        });
    }
    // Listeners bound in a scene file stay.
    void RemoveAllListeners() {
        Change([](Entries& entries) { std::erase_if(entries, [](const Entry& e) { return !e.bound; }); });
    }

    // For scene files, which bind operations through EventType: bound listeners run before all others.
    void Bind(Object* target, Listener listener, const OperationInfo* operation = nullptr) {
        Change([&](Entries& entries) {
            const auto place = std::find_if_not(entries.begin(), entries.end(), &Event::IsBound);
            entries.insert(place, Entry{event_detail::NextSubscription(),
                                        target->GetLife(),
                                        {},
                                        false,
                                        true,
                                        std::make_shared<Listener>(std::move(listener)),
                                        target,
                                        operation});
        });
    }
    int BoundCount() const {
        return _entries ? static_cast<int>(std::count_if(_entries->begin(), _entries->end(), &Event::IsBound)) : 0;
    }
    // Removes the bound operations whose targets live, so that they can be bound to other objects.
    std::vector<std::pair<Object*, const OperationInfo*>> TakeBound() {
        std::vector<std::pair<Object*, const OperationInfo*>> taken;
        if (BoundCount() == 0) return taken;
        Change([&](Entries& entries) {
            for (const Entry& entry : entries)
                if (entry.operation && entry.owner.Alive()) taken.emplace_back(entry.target, entry.operation);
            std::erase_if(entries, [](const Entry& entry) { return entry.operation != nullptr; });
        });
        return taken;
    }

    bool HasListeners() const { return _entries && std::any_of(_entries->begin(), _entries->end(), &Event::IsLiving); }

    void Raise(Args... args) {
        const std::shared_ptr<const Entries> entries = _entries;
        if (!entries) return;
        for (const Entry& entry : *entries) {
            if (!IsLiving(entry)) continue;
            try {
                if (entry.once)
                    std::exchange(*entry.listener, nullptr)(args...);  // a nested raise finds it gone
                else
                    (*entry.listener)(args...);
            } catch (...) {
                event_detail::LogListenerException(entry.owner);
            }
        }
    }
    void operator()(Args... args) { Raise(args...); }

private:
    struct Entry {
        std::uint64_t number;
        LifeHolder owner;
        event_detail::MethodKey method;
        bool once;
        bool bound;
        std::shared_ptr<Listener> listener;
        Object* target = nullptr;  // of a bound operation
        const OperationInfo* operation = nullptr;
    };
    using Entries = std::vector<Entry>;

    static bool IsBound(const Entry& entry) { return entry.bound; }
    static bool IsLiving(const Entry& entry) { return entry.owner.Alive() && *entry.listener; }

    // A long list is searched only when it is full, and then gets as much room again: adding stays cheap.
    static void DropDead(Entries& entries) {
        constexpr std::size_t Long = 32;
        const bool isLong = entries.size() >= Long;
        if (isLong && entries.size() < entries.capacity()) return;
        std::erase_if(entries, std::not_fn(&Event::IsLiving));
        if (isLong) entries.reserve(2 * entries.size());
    }

    Subscription Append(const Object* owner, Listener listener, event_detail::MethodKey method, bool once) {
        const std::uint64_t number = event_detail::NextSubscription();
        Change([&](Entries& entries) {
            DropDead(entries);
            entries.push_back(
                {number, owner->GetLife(), method, once, false, std::make_shared<Listener>(std::move(listener))});
        });
        return Subscription(number);
    }

    template <class Match>
    void RemoveLast(Match match) {
        Change([&](Entries& entries) {
            for (std::size_t i = entries.size(); i-- > 0;) {
                if (entries[i].bound || !match(entries[i])) continue;
                entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(i));
                return;
            }
        });
    }

    void RemoveMethod(const Object* owner, const event_detail::MethodKey& method) {
        RemoveLast(
            [&](const Entry& entry) { return entry.owner.Number() == owner->Number() && entry.method == method; });
    }

    // A raise that is under way keeps the list it began with; without one the list is changed in place.
    template <class Changer>
    void Change(Changer change) {
        if (!_entries)
            _entries = std::make_shared<Entries>();
        else if (_entries.use_count() > 1)
            _entries = std::make_shared<Entries>(*_entries);
        change(*_entries);
    }

    std::shared_ptr<Entries> _entries;
};

}  // namespace engine
