// Poolers take copies of a template from the pool of their key, know which ones they have out, and give them back. They
// differ in how they know them: by a key of the owner's, by index, or not at all.
#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "ui/lists/UIObjectPoolController.h"

namespace atlas {

class BasePooler : public engine::Component {
public:
    std::function<void(Poolable*)> willEnqueue;
    std::function<void(Poolable*)> didDequeue;

    // Without a key, the pool is named after the template's node: equal names share a pool.
    std::string key;
    int prepopulate = 0;
    int maxCount = UIObjectPoolController::Unlimited;
    bool autoRegister = false;  // when it is created
    bool autoClear = true;      // leaves the pool when it is destroyed

    void SetTemplate(engine::Node* nodeTemplate) { _template = nodeTemplate; }
    bool isRegistered() const { return _isRegistered; }
    void Register();
    void UnRegister();

    virtual void Enqueue(Poolable* item);
    void EnqueueObject(engine::Node* node) { Enqueue(node->Get<Poolable>()); }
    void EnqueueScript(engine::Component* component) { EnqueueObject(component->GetNode()); }
    // Inactive; null, without any call back, when there is no pool of the key.
    virtual Poolable* Dequeue();
    template <class T>
    T* DequeueScript() {
        return ScriptOf<T>(Dequeue());
    }
    virtual void EnqueueAll() = 0;

    void OnCreated() override;
    void OnDestroyed() override;
    void OnQuitting() override { EnqueueAll(); }

    BOOST_DESCRIBE_CLASS(BasePooler, (engine::Component), (key, prepopulate, maxCount, autoRegister, autoClear), (),
                         (_template))

protected:
    template <class T>
    static T* ScriptOf(const Poolable* item) {
        return item ? item->GetNode()->template Get<T>() : nullptr;
    }

private:
    engine::Ref<engine::Node> _template;
    bool _isRegistered = false;
};

// One copy for each key.
template <class T>
class KeyedPooler : public BasePooler {
public:
    std::function<void(Poolable*, T)> willEnqueueForKey;
    std::function<void(Poolable*, T)> didDequeueForKey;
    std::map<T, engine::Ref<Poolable>> Collection;

    bool HasKey(const T& itemKey) const { return GetItem(itemKey) != nullptr; }
    Poolable* GetItem(const T& itemKey) const {
        const auto found = Collection.find(itemKey);
        return found == Collection.end() ? nullptr : found->second.Get();
    }
    template <class Script>
    Script* GetScript(const T& itemKey) const {
        return ScriptOf<Script>(GetItem(itemKey));
    }

    // The copy that the key has already, or another one.
    Poolable* DequeueByKey(const T& itemKey) {
        if (Poolable* bound = GetItem(itemKey)) return bound;
        Poolable* item = Dequeue();
        if (!item) return nullptr;
        Collection[itemKey] = item;
        if (didDequeueForKey) didDequeueForKey(item, itemKey);
        return item;
    }
    void EnqueueByKey(const T& itemKey) {
        Poolable* item = GetItem(itemKey);
        if (item && willEnqueueForKey) willEnqueueForKey(item, itemKey);
        Collection.erase(itemKey);
        if (item) Enqueue(item);
    }
    void EnqueueAll() override {
        std::vector<T> keys;
        for (const auto& [itemKey, item] : Collection) keys.push_back(itemKey);
        for (const T& itemKey : keys) EnqueueByKey(itemKey);
    }
};

class IntKeyedPooler : public KeyedPooler<int> {
public:
    BOOST_DESCRIBE_CLASS(IntKeyedPooler, (BasePooler), (), (), ())
};

class StringKeyedPooler : public KeyedPooler<std::string> {
public:
    BOOST_DESCRIBE_CLASS(StringKeyedPooler, (BasePooler), (), (), ())
};

// In the order in which they were taken; those behind one that goes back move up.
class IndexedPooler : public BasePooler {
public:
    std::function<void(Poolable*, int)> willEnqueueAtIndex;  // when the copy is back in the pool
    std::function<void(Poolable*, int)> didDequeueAtIndex;
    std::vector<engine::Ref<Poolable>> Collection;

    Poolable* GetItem(int index) const;  // null outside the list
    template <class Script>
    Script* GetScript(int index) const {
        return ScriptOf<Script>(GetItem(index));
    }
    void EnqueueByIndex(int index);

    void Enqueue(Poolable* item) override;
    Poolable* Dequeue() override;
    void EnqueueAll() override;

    BOOST_DESCRIBE_CLASS(IndexedPooler, (BasePooler), (), (), ())
};

class SetPooler : public BasePooler {
public:
    std::set<engine::Ref<Poolable>> Collection;

    void Enqueue(Poolable* item) override;
    Poolable* Dequeue() override;
    void EnqueueAll() override;

    BOOST_DESCRIBE_CLASS(SetPooler, (BasePooler), (), (), ())
};

}  // namespace atlas
