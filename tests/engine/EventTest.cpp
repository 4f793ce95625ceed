/*
 * Checks what an event does when its listeners are added, removed or destroyed, even in the middle
 * of a raise. Many of the listeners append a letter or number to one shared string, which
 * TakeOrder compares and empties, so the text shows both who was called and in which sequence.
 */
#include "engine/scene/Event.h"

#include <gmock/gmock.h>

#include "support/TestWorld.h"

using namespace engine;

namespace {

std::string order;

std::string TakeOrder() { return std::exchange(order, {}); }

std::function<void()> Note(char name) {
    return [name] { order += name; };
}

struct Listener : Object {
    void Hear() { order += 'h'; }
    void HearNumber(int number) { order += std::to_string(number); }
};
struct Heir : Listener {};

}  // namespace

// The outer raise keeps to the list as it stood at its start. The nested one calls a, c and d;
// then the outer one goes on with the removed b and with c, but not with d, which gives aacdbc. If
// the owner of c has ended, c is skipped even in the running raise, which gives aacdb.
TEST(Event, ListenersMayChangeTheListAndRaiseAgain) {
    for (const bool endsOwner : {false, true}) {
        Event<> event;
        Object owner;
        auto ownerOfC = std::make_unique<Object>();
        bool first = true;
        Subscription b;
        event.Add(&owner, [&] {
            order += 'a';
            if (!std::exchange(first, false)) return;
            event.Remove(b);
            event.Add(&owner, Note('d'));
            event.Raise();
            if (endsOwner) ownerOfC.reset();
        });
        b = event.Add(&owner, Note('b'));
        event.Add(ownerOfC.get(), Note('c'));
        event.Raise();
        EXPECT_EQ(TakeOrder(), endsOwner ? "aacdb" : "aacdbc");
    }
}

TEST(Event, ListenersAreRemovedByOwnerAndMethodTheLastFirst) {
    Event<int> event;
    Heir heir;
    event.Remove(&heir, &Heir::Hear);
    event.Add(&heir, &Heir::Hear);
    event.Add(&heir, &Heir::HearNumber);
    event.Add(&heir, &Heir::Hear);
    // Takes out the later Hear, so h comes before 7; taking the first would give 7h.
    event.Remove(&heir, &Heir::Hear);
    event.Raise(7);
    EXPECT_EQ(TakeOrder(), "h7");
    event.RemoveAllOf(&heir);
    EXPECT_FALSE(event.HasListeners());
}

TEST(Event, MethodsOfTwoInterfacesAreToldApart) {
    struct First {
        virtual ~First() = default;
        virtual void HearFirst() = 0;
    };
    struct Second {
        virtual ~Second() = default;
        virtual void HearSecond() = 0;
    };
    struct Both : Object, First, Second {
        void HearFirst() override { order += '1'; }
        void HearSecond() override { order += '2'; }
    } both;
    Event<> event;
    event.Add(&both, &First::HearFirst);
    event.Add(&both, &Second::HearSecond);
    event.Remove(&both, &First::HearFirst);
    event.Raise();
    EXPECT_EQ(TakeOrder(), "2");
}

TEST(Event, AOnceOnlyListenerIsCalledOnceAlsoInANestedRaise) {
    Event<> event;
    const Object owner;
    event.AddOnce(&owner, [&] {
        order += 'a';
        // The running listener is already used up, so this raise calls b alone, and the outer one
        // must then skip b.
        event.Raise();
    });
    event.AddOnce(&owner, Note('b'));
    event.Raise();
    event.Raise();
    EXPECT_EQ(TakeOrder(), "ab");
    EXPECT_FALSE(event.HasListeners());
}

// A click destroys the cell that is clicked, and its code reads on.
TEST(Event, ALongListKeepsItsOrderAndLetsGoOfTheDead) {
    Event<> event;
    const Object lasting;
    const auto held = std::make_shared<int>();
    std::vector<int> expected, called;
    for (int i = 0; i < 2000; ++i) {
        const Object passing;
        event.Add(&passing, [held] { ADD_FAILURE(); });
        if (i % 20 != 0) continue;
        event.Add(&lasting, [&called, i] { called.push_back(i); });
        expected.push_back(i);
    }
    event.Raise();
    EXPECT_EQ(called, expected);
    // If dead listeners kept their captures, the count would be 2001: one for each of the 2000
    // passes and one for held itself.
    EXPECT_LT(held.use_count(), 300);
}

TEST_F(TestWorld, AnEventMayBeDestroyedByItsListener) {
    struct Cell : Component {
        Event<Cell&> OnClick;
    };
    Node* list = Node::Create("List");
    auto* cell = Node::Create("Cell", list)->Add<Cell>();
    const Ref<Cell> ref = cell;
    cell->OnClick.Add(list, [](Cell& clicked) {
        // The cell and its node are read again after Destroy, so their memory must last until the
        // raise has ended, although a Ref to the cell already tests false.
        clicked.GetNode()->Destroy();
        order += clicked.GetNode()->Name();
    });
    cell->OnClick.Add(list, [&](Cell&) { order += ref ? " lives" : " is gone"; });
    cell->OnClick.Raise(*cell);
    EXPECT_EQ(TakeOrder(), "Cell is gone");
    EXPECT_EQ(list->ChildCount(), 0);
}
