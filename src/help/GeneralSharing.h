// Sharing with other applications, for platforms that offer it. None of ours does, so these have no effect; the share
// panel hands its picture to `engine::Desktop`.
#pragma once

#include <string_view>

namespace atlas {

struct GeneralSharing {
    static void ShareFile(std::string_view /*filePath*/, std::string_view /*subject*/, std::string_view /*message*/) {}
    static void ShareScreenshot(std::string_view /*message*/, std::string_view /*imagePath*/) {}
    static void ShareText(std::string_view /*message*/) {}
};

}  // namespace atlas
