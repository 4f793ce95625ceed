/*
 * Each pooler adds its own record of the copies that are out on top of the base, which registers
 * the template under a key, passes copies to and from the shared pool and calls the owner back.
 * Registering comes before dequeuing, since a pool is found by its key alone. The indexed and set
 * poolers override the virtual calls, so a copy returned through any of the base's helpers leaves
 * their record too.
 */
#include "ui/lists/Poolers.h"

namespace atlas {

REGISTER_CLASS(IntKeyedPooler);
REGISTER_CLASS(StringKeyedPooler);
REGISTER_CLASS(IndexedPooler);
REGISTER_CLASS(SetPooler);

void BasePooler::OnCreated() {
    if (autoRegister) Register();
}

void BasePooler::OnDestroyed() {
    // Copies go back while the pool is still joined; leaving comes after.
    EnqueueAll();
    if (autoClear) UnRegister();
}

void BasePooler::Register() {
    // Without a template nothing is marked as registered, so a later call can still succeed.
    if (_isRegistered || !_template) return;
    if (key.empty()) key = _template->Name();
    UIObjectPoolController::Join(key, _template, prepopulate, maxCount);
    _isRegistered = true;
}

void BasePooler::UnRegister() {
    if (std::exchange(_isRegistered, false)) UIObjectPoolController::Leave(key, _template);
}

void BasePooler::Enqueue(Poolable* item) {
    if (!item) return;
    if (willEnqueue) willEnqueue(item);
    UIObjectPoolController::Enqueue(item);
}

Poolable* BasePooler::Dequeue() {
    Poolable* item = UIObjectPoolController::Dequeue(key);
    if (item && didDequeue) didDequeue(item);
    return item;
}

// --- by index ---

Poolable* IndexedPooler::GetItem(int index) const {
    // A negative index turns into a huge unsigned one, so the single comparison below rejects both
    // ends.
    const auto place = static_cast<std::size_t>(index);
    return place < Collection.size() ? Collection[place].Get() : nullptr;
}

void IndexedPooler::EnqueueByIndex(int index) { Enqueue(GetItem(index)); }

Poolable* IndexedPooler::Dequeue() {
    Poolable* item = BasePooler::Dequeue();
    if (!item) return nullptr;
    Collection.emplace_back(item);
    if (didDequeueAtIndex) didDequeueAtIndex(item, static_cast<int>(Collection.size()) - 1);
    return item;
}

void IndexedPooler::Enqueue(Poolable* item) {
    BasePooler::Enqueue(item);
    const auto found = std::find(Collection.begin(), Collection.end(), engine::Ref<Poolable>(item));
    if (!item || found == Collection.end()) return;
    if (willEnqueueAtIndex) willEnqueueAtIndex(item, static_cast<int>(found - Collection.begin()));
    std::erase(Collection, engine::Ref<Poolable>(item));
}

void IndexedPooler::EnqueueAll() {
    const auto all = Collection;
    // From the back, so each call back gets the index the copy had all along: three copies report
    // 2, 1, 0. The loop needs its own list because Enqueue erases from Collection.
    for (std::size_t i = all.size(); i-- > 0;) Enqueue(all[i]);
    Collection.clear();
}

// --- in a set ---

Poolable* SetPooler::Dequeue() {
    Poolable* item = BasePooler::Dequeue();
    if (item) Collection.insert(item);
    return item;
}

void SetPooler::Enqueue(Poolable* item) {
    BasePooler::Enqueue(item);
    Collection.erase(item);
}

void SetPooler::EnqueueAll() {
    // The set is emptied first, so call backs already see no copies out, and the base call
    // suffices as nothing is left to erase.
    for (const engine::Ref<Poolable>& item : std::exchange(Collection, {})) BasePooler::Enqueue(item);
}

}  // namespace atlas
