/*
 * Checks and requests Android's permission to write to storage.
 */
#include "shell/StoragePermission.h"

#include "engine/app/Device.h"

namespace atlas::StoragePermission {

namespace {
constexpr std::string_view WriteStorage = "android.permission.WRITE_EXTERNAL_STORAGE";
}

bool IsGranted() { return engine::Device::HasPermission(WriteStorage); }

engine::Routine Ask() {
    // The answer is dropped; the caller goes on after a quarter second.
    engine::Device::RequestPermission(WriteStorage, [](bool) {});
    co_await engine::Seconds(0.25f);
}

}  // namespace atlas::StoragePermission
