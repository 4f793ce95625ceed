// What somebody has entered into a form, and has not saved: nothing of it goes before they are asked.
#pragma once

#include <functional>
#include <string_view>

namespace engine {
class Object;
}

namespace atlas::UnsavedEntries {

// `where` names a form that is not seen at this moment.
void AskToDiscard(std::function<void()> discard, std::string_view where = {});
// Once for each form. A window that is closed stays open for the question while the form is held to have entries.
void AskWhenClosing(const engine::Object* form, std::function<bool()> hasEntries,
                    std::function<std::string()> where = nullptr);

}  // namespace atlas::UnsavedEntries
