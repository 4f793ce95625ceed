// The consent to tracking that some systems make a program ask for. None of those that this one runs on does.
#pragma once

namespace atlas::AppTrackingConsentManager {

inline void Init() {}

}  // namespace atlas::AppTrackingConsentManager
