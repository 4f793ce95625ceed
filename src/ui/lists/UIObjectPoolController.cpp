/*
 * Keeps idle copies of templates in pools by key, so that a node given back can be handed out
 * again instead of being built anew. Dequeue takes an idle copy or makes one, and Enqueue finds
 * the way back by the key that CreateInstance wrote on the copy. The pools and the inactive home
 * node are shared by all callers. AddEntry or Join has to make a pool before its key is of use;
 * ClearEntry, or the last Leave, ends it.
 */
#include "ui/lists/UIObjectPoolController.h"

#include "engine/base/Single.h"
#include "engine/scene/Scene.h"

namespace atlas {

using engine::Node;

REGISTER_CLASS(Poolable);

UIObjectPoolController::Pools& UIObjectPoolController::ThePools() { return engine::Single<Pools>::Instance(); }

UIObjectPoolController::PoolData* UIObjectPoolController::Find(std::string_view key) {
    auto& pools = ThePools().byKey;
    const auto found = pools.find(key);
    return found == pools.end() ? nullptr : &found->second;
}

// A pool whose templates went with their scene makes room for a new one.
UIObjectPoolController::PoolData* UIObjectPoolController::FindLiving(const std::string& key) {
    PoolData* pool = Find(key);
    if (!pool) return nullptr;
    // A Ref to a destroyed node tests as false. These go before the check for emptiness, or a pool
    // without a living template would still block AddEntry.
    std::erase_if(pool->templates, [](const engine::Ref<Node>& nodeTemplate) { return !nodeTemplate; });
    if (!pool->templates.empty()) return pool;
    ClearEntry(key);
    return nullptr;
}

// Inactive, so that new copies sleep until they are placed.
Node* UIObjectPoolController::Home() {
    engine::Ref<Node>& home = ThePools().home;
    if (!home) {
        home = Node::CreateRect("UIObjectPoolController");
        home->SetActive(false);
        engine::SceneManager::KeepForever(home);
    }
    return home;
}

// --- pools ---

bool UIObjectPoolController::AddEntry(const std::string& key, Node* nodeTemplate, int prepopulate, int maxCount) {
    if (FindLiving(key)) return false;
    Join(key, nodeTemplate, prepopulate, maxCount);
    return true;
}

// Only the call that makes the pool uses prepopulate and maxCount; later ones just add their
// template. With prepopulate 5 and maxCount 3, Enqueue keeps three copies and destroys the other
// two.
void UIObjectPoolController::Join(const std::string& key, Node* nodeTemplate, int prepopulate, int maxCount) {
    if (PoolData* pool = FindLiving(key)) {
        pool->templates.emplace_back(nodeTemplate);
        return;
    }
    ThePools().byKey[key] = {.templates = {nodeTemplate}, .maxCount = maxCount};
    for (int i = 0; i < prepopulate; ++i) Enqueue(CreateInstance(key, *Find(key)));
}

void UIObjectPoolController::Leave(const std::string& key, const Node* nodeTemplate) {
    PoolData* pool = Find(key);
    if (!pool) return;
    const auto own = std::find_if(pool->templates.begin(), pool->templates.end(),
                                  [&](const auto& other) { return other.Get() == nodeTemplate; });
    // Takes out one entry, so a template that joined twice has to leave twice.
    if (own != pool->templates.end()) pool->templates.erase(own);
    if (pool->templates.empty()) ClearEntry(key);
}

void UIObjectPoolController::SetMaxCount(const std::string& key, int maxCount) {
    if (PoolData* pool = Find(key)) pool->maxCount = maxCount;
}

void UIObjectPoolController::ClearEntry(const std::string& key) {
    // Out of the map first, so that a lookup while the copies are destroyed finds no pool.
    const auto pool = ThePools().byKey.extract(key);
    if (pool.empty()) return;
    for (const engine::Ref<Poolable>& idle : pool.mapped().pool)
        if (idle) idle->GetNode()->Destroy();
}

// --- copies ---

Poolable* UIObjectPoolController::CreateInstance(const std::string& key, const PoolData& pool) {
    const auto living =
        std::find_if(pool.templates.begin(), pool.templates.end(), [](const auto& t) { return bool(t); });
    if (living == pool.templates.end()) return nullptr;
    Node* copy = Node::Copy(*living, Home());
    copy->SetActive(false);
    auto* poolable = copy->GetOrAdd<Poolable>();
    poolable->key = key;
    return poolable;
}

void UIObjectPoolController::Enqueue(Poolable* sender) {
    // Without the isPooled test a copy could wait twice, and Dequeue would give it to two holders.
    if (!sender || sender->IsDestroyed() || sender->isPooled) return;
    PoolData* pool = Find(sender->key);
    if (!pool) return;
    if (static_cast<int>(pool->pool.size()) >= pool->maxCount) return sender->GetNode()->Destroy();
    pool->pool.emplace_back(sender);
    sender->isPooled = true;
    sender->GetNode()->SetActive(false);
    sender->GetNode()->SetParent(Home(), false);
}

Poolable* UIObjectPoolController::Dequeue(const std::string& key) {
    PoolData* pool = Find(key);
    if (!pool) return nullptr;
    while (!pool->pool.empty()) {
        // A Ref of its own, since pop_front destroys the one in the queue.
        const engine::Ref<Poolable> idle = pool->pool.front();
        pool->pool.pop_front();
        if (!idle) continue;
        idle->isPooled = false;
        return idle;
    }
    // Null when none of the templates lives any more.
    return CreateInstance(key, *pool);
}

}  // namespace atlas
