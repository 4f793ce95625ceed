#!/usr/bin/env bash
# The order of the house: a folder of src/ includes only what stands above it, and defines only its own classes' methods.
set -euo pipefail
order="engine common ui content state body interaction selection pages parts browsing info learning annotation bookmarks
       admin settings help menus shell"
cd "$(dirname "${BASH_SOURCE[0]}")/../src"
mapfile -t files < <(find . -mindepth 2 -name '*.h' && find . -mindepth 2 -name '*.cpp')
awk -v order="${order//$'\n'/ }" '
  function fault(what) { print "src/" substr(FILENAME, 3) ":" FNR ": " what; ++faults }
  BEGIN { for (i = split(order, names); i > 0; --i) rank[names[i]] = i }
  FNR == 1 {
    split(FILENAME, path, "/"); folder = path[2]
    if (!(folder in rank)) fault(folder "/ has no place in the order of the folders")
  }
  /^#include "/ {
    split($2, path, /["\/]/)
    if (!(path[2] in rank) || rank[path[2]] > rank[folder]) fault(folder "/ may not include " $2)
  }
  /^(class|struct) [A-Za-z0-9_]+ [^;]*$|^(class|struct) [A-Za-z0-9_]+ .*\{/ { declared[folder, $2]; if (FILENAME ~ /\.h$/) home[$2] = folder }
  FILENAME ~ /\.cpp$/ && /^[A-Za-z]/ && match($0, /^[^(={]*::~?[A-Za-z0-9_]+\(/) {
    count = split(substr($0, 1, RLENGTH), words, /[^A-Za-z0-9_]+/); class = words[count - 2]
    if ((class in home) && !((folder, class) in declared)) fault("the methods of " class " belong into " home[class] "/")
  }
  END { exit faults > 0 }' "${files[@]}"
