// Interface nodes that come and go often are used again. For each key there is a pool: idle copies of a template, which
// wait, inactive, below one node that survives all scenes.
#pragma once

#include <deque>
#include <limits>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace atlas {

// On every copy of a pool.
class Poolable : public engine::Component {
public:
    std::string key;        // of its pool
    bool isPooled = false;  // while it waits there

    BOOST_DESCRIBE_CLASS(Poolable, (engine::Component), (), (), ())
};

class UIObjectPoolController {
public:
    static constexpr int Unlimited = std::numeric_limits<int>::max();

    // False when there is a pool of this key already, which keeps its template and settings.
    static bool AddEntry(const std::string& key, engine::Node* nodeTemplate, int prepopulate = 0,
                         int maxCount = Unlimited);
    // The most idle copies that the pool keeps; those that it has stay.
    static void SetMaxCount(const std::string& key, int maxCount);
    // Destroys the idle copies and forgets the pool. Copies that are out stay.
    static void ClearEntry(const std::string& key);

    // Poolers share the pools: the first one makes it, the last one that leaves clears it. Copies are made of the first
    // template that still lives.
    static void Join(const std::string& key, engine::Node* nodeTemplate, int prepopulate, int maxCount);
    static void Leave(const std::string& key, const engine::Node* nodeTemplate);

    static void Enqueue(Poolable* sender);
    // The copy that has waited longest, or a new one; inactive. Null when there is no such pool.
    static Poolable* Dequeue(const std::string& key);

private:
    struct PoolData {
        std::vector<engine::Ref<engine::Node>> templates;  // one for each user
        int maxCount = Unlimited;
        std::deque<engine::Ref<Poolable>> pool;
    };
    struct Pools {
        std::map<std::string, PoolData, std::less<>> byKey;
        engine::Ref<engine::Node> home;
    };
    static Pools& ThePools();
    static PoolData* Find(std::string_view key);
    static PoolData* FindLiving(const std::string& key);
    static engine::Node* Home();
    static Poolable* CreateInstance(const std::string& key, const PoolData& pool);
};

}  // namespace atlas
