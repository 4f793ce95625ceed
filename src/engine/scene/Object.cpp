/*
 * Numbers objects from 1 upwards and ends their lives on destruction.
 */
#include "engine/scene/Object.h"

namespace engine {

namespace {
std::uint64_t lastNumber = 0;
}

Object::Object() : _life(new Life{.number = ++lastNumber, .object = this}) {}

Object::~Object() {
    EndLife();
    _life.Get()->object = nullptr;
}

}  // namespace engine
