/*
 * Turns errno codes into text, preferring the table from SetTexts. The mutex guards that table,
 * and Text returns a copy, so a later exchange cannot disturb it.
 */
#include "engine/io/SystemFaults.h"

#include <mutex>
#include <system_error>

namespace engine {

namespace {
std::mutex access;
std::map<int, std::string> ownTexts;
}  // namespace

std::string SystemFaults::Text(int code) {
    const std::lock_guard lock(access);
    const auto own = ownTexts.find(code);
    return own == ownTexts.end() ? std::generic_category().message(code) : own->second;
}

void SystemFaults::SetTexts(std::map<int, std::string> texts) {
    const std::lock_guard lock(access);
    ownTexts = std::move(texts);
}

}  // namespace engine
