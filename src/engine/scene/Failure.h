// An exception that leaves a callback, listener or routine ends nothing else: it is logged with node, class and place.
#pragma once

#include <string_view>

namespace engine {

class Object;

// For use inside a catch block. The object may be null or already destroyed, as long as it has memory.
void LogFailure(const Object* where, std::string_view callback);

}  // namespace engine
