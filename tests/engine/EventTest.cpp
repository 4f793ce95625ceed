#include "engine/scene/Event.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Event, ListenersMayChangeTheListAndRaiseAgain) {
    Event<> event;
    Object owner;
    auto ownerOfC = std::make_unique<Object>();
    std::string order;
    bool first = true;
    Subscription b;
    const auto listener = [&](char name) { return [&order, name] { order += name; }; };
    event.Add(&owner, [&] {
        order += 'a';
        if (!std::exchange(first, false)) return;
        event.Remove(b);
        event.Add(&owner, listener('d'));
        event.Raise();
    });
    b = event.Add(&owner, listener('b'));
    event.Add(ownerOfC.get(), listener('c'));
    event.Raise();
    EXPECT_EQ(order, "aacdbc");

    order.clear();
    ownerOfC.reset();
    event.Raise();
    EXPECT_EQ(order, "ad");
}
