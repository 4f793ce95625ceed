// A list of listeners that is called in the order of subscription. Listeners may add, remove, raise again, and destroy
// whoever is calling them: a raise walks over the list as it was when it began, and skips listeners whose owner died.
#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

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

// A pointer to a member function as bytes, so that a listener can be found again by its method.
using MethodKey = std::array<unsigned char, 2 * sizeof(void*)>;
template <class Method>
MethodKey KeyOf(Method method) {
    MethodKey key{};
    static_assert(sizeof(method) <= sizeof(key));
    std::memcpy(key.data(), &method, sizeof(method));
    return key;
}
}  // namespace event_detail

template <class... Args>
class Event {
public:
    using Listener = std::function<void(Args...)>;

    Event() = default;
    // A copied event has the listeners that a scene file bound when its scene is copied, never those of run time.
    Event(const Event&) {}
    Event& operator=(const Event&) { return *this; }

    // The subscription ends with its owner.
    Subscription Add(const Object* owner, Listener listener) {
        return Append(owner, std::move(listener), {}, false);
    }
    template <class T>
    Subscription Add(T* owner, void (T::*method)(Args...)) {
        return Append(owner, [owner, method](Args... args) { (owner->*method)(args...); },
                      event_detail::KeyOf(method), false);
    }
    template <class T>
    Subscription Add(T* owner, void (T::*method)())
        requires(sizeof...(Args) > 0)
    {
        return Append(owner, [owner, method](Args...) { (owner->*method)(); }, event_detail::KeyOf(method), false);
    }
    // Called at the next raise only.
    Subscription AddOnce(const Object* owner, Listener listener) {
        return Append(owner, std::move(listener), {}, true);
    }

    // Removing an absent listener does nothing; one that was added twice loses its last place.
    void Remove(Subscription subscription) {
        RemoveLast([&](const Entry& entry) { return entry.number == subscription.Number(); });
    }
    template <class T, class Method>
    void Remove(T* owner, Method T::*method) {
        const auto key = event_detail::KeyOf(method);
        RemoveLast([&](const Entry& entry) {
            return entry.owner.Number() == static_cast<const Object*>(owner)->Number() && entry.method == key;
        });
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

    // For scene files: bound listeners run before all others.
    void Bind(const Object* owner, Listener listener) {
        Change([&](Entries& entries) {
            auto place = entries.begin();
            while (place != entries.end() && place->bound) ++place;
            entries.insert(place, Entry{event_detail::NextSubscription(), owner->GetLife(), {}, false, true,
                                        std::make_shared<Listener>(std::move(listener))});
        });
    }
    int BoundCount() const {
        int count = 0;
        if (_entries)
            for (const Entry& entry : *_entries) count += entry.bound;
        return count;
    }

    bool HasListeners() const {
        if (_entries)
            for (const Entry& entry : *_entries)
                if (entry.owner.Alive()) return true;
        return false;
    }

    void Raise(Args... args) {
        const std::shared_ptr<const Entries> entries = _entries;
        if (!entries) return;
        // Once-only listeners leave before anybody is called, so that a nested raise does not call them again.
        RemoveOnceOnly(*entries);
        for (const Entry& entry : *entries) {
            if (!entry.owner.Alive()) continue;
            try {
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
    };
    using Entries = std::vector<Entry>;

    Subscription Append(const Object* owner, Listener listener, event_detail::MethodKey method, bool once) {
        const std::uint64_t number = event_detail::NextSubscription();
        Change([&](Entries& entries) {
            std::erase_if(entries, [](const Entry& entry) { return !entry.owner.Alive(); });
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

    void RemoveOnceOnly(const Entries& raised) {
        if (std::none_of(raised.begin(), raised.end(), [](const Entry& entry) { return entry.once; })) return;
        Change([](Entries& entries) { std::erase_if(entries, [](const Entry& entry) { return entry.once; }); });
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
