// What the user has to hear once the atlas is there: what the start has put aside, and under which name.
#pragma once

namespace atlas::StartNotices {

void TellSoon();  // one after the other, when nothing else is asked

}  // namespace atlas::StartNotices
