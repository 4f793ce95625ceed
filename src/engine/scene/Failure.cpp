/*
 * Turns the exception being handled into one log entry that names the callback, the component's
 * class and the reason.
 */
#include "engine/scene/Failure.h"

#include <exception>

#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {
std::string CurrentReason() {
    try {
        // Throws the current exception again to sort it by type, so this works only while a catch
        // block is active.
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "unknown reason";
    }
}
}  // namespace

void LogFailure(const Object* where, std::string_view callback) {
    const auto* component = dynamic_cast<const Component*>(where);
    // A component leads to its node; a null or any other object leaves this null.
    const auto* node = component ? component->GetNode() : dynamic_cast<const Node*>(where);
    std::string text(callback);
    if (component) text += " of " + component->Type().Name();
    LogError(text + " failed: " + CurrentReason(), node);
}

}  // namespace engine
