/*
 * Asks the device for the right to write to storage and lets a routine wait for the answer.
 */
#include "shell/system/StoragePermission.h"

#include "engine/app/Device.h"

namespace atlas::StoragePermission {

namespace {
constexpr std::string_view WriteStorage = "android.permission.WRITE_EXTERNAL_STORAGE";
}

bool IsGranted() { return engine::Device::HasPermission(WriteStorage); }

engine::Routine Ask() {
    if (IsGranted()) co_return;
    // Shared by this routine and the device's callback, so the flag lives as long as either of
    // them does.
    const auto hasAnswered = std::make_shared<bool>(false);
    // Only the fact of an answer is kept; callers ask IsGranted for its content.
    engine::Device::RequestPermission(WriteStorage, [hasAnswered](bool) { *hasAnswered = true; });
    co_await engine::Seconds(0.25f);  // some systems only know the answer a little later
    co_await engine::Until([hasAnswered] { return *hasAnswered; });
}

}  // namespace atlas::StoragePermission
