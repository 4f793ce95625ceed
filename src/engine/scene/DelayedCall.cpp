/*
 * Holds functions until their time has come, each in a record shared by the waiting list and the
 * handle from Start. RunDue drops records that were cancelled or have lost their owner, and makes
 * the due calls by time, equal times in order of starting.
 */
#include "engine/scene/DelayedCall.h"

#include "engine/app/Clock.h"
#include "engine/scene/Failure.h"

namespace engine {

struct DelayedCall::Record {
    Ref<const Object> owner;
    double due = 0;
    std::int64_t madeInFrame = 0;
    std::function<void()> call;  // empty once made or cancelled

    bool IsWaiting() const { return owner && call; }
    // Even a delay of 0 waits for the next frame.
    bool IsDue() const { return Clock::FrameNumber() > madeInFrame && Clock::HasReached(due); }
};

namespace {
std::vector<std::shared_ptr<DelayedCall::Record>> waiting;

void Make(DelayedCall::Record& record) {
    // Asked again, since a call made just before may have cancelled this one or destroyed its
    // owner.
    if (!record.IsWaiting()) return;
    const Object* owner = record.owner.Get();
    // Taken out first, so a call that cancels itself does not destroy the function while it runs.
    const std::function<void()> call = std::exchange(record.call, nullptr);
    try {
        call();
    } catch (...) {
        LogFailure(owner, "A delayed call");
    }
}
}  // namespace

DelayedCall DelayedCall::Start(const Object* owner, float seconds, std::function<void()> call) {
    DelayedCall delayed;
    delayed._record =
        std::make_shared<Record>(Record{owner, Clock::PreciseTime() + seconds, Clock::FrameNumber(), std::move(call)});
    waiting.push_back(delayed._record);
    return delayed;
}

void DelayedCall::Cancel() {
    if (_record) _record->call = nullptr;
}

bool DelayedCall::IsWaiting() const { return _record && _record->IsWaiting(); }

void DelayedCall::RunDue() {
    std::vector<std::shared_ptr<Record>> due, later;
    for (const std::shared_ptr<Record>& record : std::exchange(waiting, {}))
        if (record->IsWaiting()) (record->IsDue() ? due : later).push_back(record);
    waiting.insert(waiting.begin(), later.begin(), later.end());

    std::stable_sort(due.begin(), due.end(), [](const auto& a, const auto& b) { return a->due < b->due; });
    for (const std::shared_ptr<Record>& record : due) Make(*record);
}

void DelayedCall::CancelEverything() { waiting.clear(); }

}  // namespace engine
