#!/usr/bin/env bash
# The order of the house: a folder of src/ includes only what stands above it, and defines only its own classes' methods.
# And no panel changes the user's scene for a purpose of its own, or decides what lasts by what is merely seen.
set -euo pipefail
order="engine common ui content state body interaction selection pages parts browsing info learning annotation bookmarks
       admin settings help menus shell"
# They do it for the user, or in the passing scene of an isolation or a chapter.
displays="body/ interaction/ learning/lists/ parts/bones/ parts/attachments/ pages/trees/ContentTable info/brief/
          selection/IsolationHeader browsing/search/ browsing/systems/BodySystemRegions annotation/colour/
          annotation/labels/LabelView.cpp"
# They draw, pick, move the camera, or take down what is seen.
eyes="body/ interaction/camera/ interaction/ModelsVisibilityTracker annotation/labels/LabelViewBodyRaycaster
      bookmarks/store/BookmarkFactory bookmarks/editing/PreviewFrame"
cd "$(dirname "${BASH_SOURCE[0]}")/../src"
mapfile -t files < <(find . -mindepth 2 -name '*.h' && find . -mindepth 2 -name '*.cpp')
awk -v order="${order//$'\n'/ }" -v displays="${displays//$'\n'/ }" -v eyes="${eyes//$'\n'/ }" '
  function fault(what) { print "src/" substr(FILENAME, 3) ":" FNR ": " what; ++faults }
  BEGIN { for (i = split(order, names); i > 0; --i) rank[names[i]] = i; split(displays, places); split(eyes, seers) }
  function isIn(list,  i, count) { for (i in list) count += index(FILENAME, "./" list[i]) == 1; return count }
  FNR == 1 {
    split(FILENAME, path, "/"); folder = path[2]
    if (!(folder in rank)) fault(folder "/ has no place in the order of the folders")
  }
  /^#include "/ {
    split($2, path, /["\/]/)
    if (!(path[2] in rank) || rank[path[2]] > rank[folder]) fault(folder "/ may not include " $2)
  }
  FNR == 1 { mayDisplay = isIn(places); maySee = isIn(seers) }
  /(->|[.])Set(SelectionType|SpecialType|ColorizeEnabled|Colorized(Color|HueModifier)[A-Za-z]*)\(/ && !mayDisplay {
    fault("covers what the user has made: use a PassingView")
  }
  /(->|[.])(SeenLook|IsSeen)\(/ && !maySee { fault("goes by what is merely seen: ask what the user has done") }
  /^(class|struct) [A-Za-z0-9_]+ [^;]*$|^(class|struct) [A-Za-z0-9_]+ .*\{/ { declared[folder, $2]; if (FILENAME ~ /\.h$/) home[$2] = folder }
  FILENAME ~ /\.cpp$/ && /^[A-Za-z]/ && match($0, /^[^(={]*::~?[A-Za-z0-9_]+\(/) {
    count = split(substr($0, 1, RLENGTH), words, /[^A-Za-z0-9_]+/); class = words[count - 2]
    if ((class in home) && !((folder, class) in declared)) fault("the methods of " class " belong into " home[class] "/")
  }
  END { exit faults > 0 }' "${files[@]}"
