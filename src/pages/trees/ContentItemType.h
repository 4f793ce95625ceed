// The level of the content that a table lists, and what a tap on one of its rows has chosen.
#pragma once

namespace atlas {

enum class ContentItemType { Unknown = 0, MainGroup = 1, SubGroup = 2, Part = 3 };

}  // namespace atlas
