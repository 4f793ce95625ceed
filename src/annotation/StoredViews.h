// The views of a slide in files. Those from elsewhere, and older ones, may only hold how the last window has shown it.
#pragma once

#include "annotation/SlideViews.h"

namespace atlas::StoredViews {

// `known` is what the fields tell that every reader knows, and whose labels and pictures have come from this file.
SlideViews Of(const Bookmark& bookmark, const SlideView& known);
// The same as files hold them.
std::vector<Bookmark::StoredView> In(const Bookmark& bookmark);
void Store(const SlideViews& views, Bookmark& bookmark);

}  // namespace atlas::StoredViews
