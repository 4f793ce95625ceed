#!/usr/bin/env bash
# blank.sh FOLDER: makes a content folder without a body, to be filled as docs/content.md tells. It takes from the
# sample what every atlas needs: the tables, the words of the interface, and the looks of selected and faded structures.
set -euo pipefail
sample=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)/build/sample
refuse() { echo "$1" >&2; exit 1; }

[ $# = 1 ] || refuse "Name the folder to make: $0 FOLDER"
[ ! -e "$1" ] || refuse "$1 is there already."
[ -f "$sample/db/somavista.sqlite" ] || refuse "There is no sample to take from. \"./atlas run\" makes it."
command -v sqlite3 >/dev/null || refuse "sqlite3 is missing. \"./atlas run\" installs it."
folder=$(realpath -m -- "$1")
mkdir -p "$folder/Models" "$folder/db"

cd "$sample"
cp -r Colors Quality "$folder"
cp --parents -t "$folder" db/somavista.sqlite ./*/*/folder.texture ./*/Materials/{selected,colorize,fade}*.material

cd "$folder"
tables=$(sqlite3 db/somavista.sqlite "SELECT name FROM sqlite_master WHERE type = 'table'")
{
  for table in $tables; do
    [[ $table = Languages || $table = LocalizationData ]] || echo "DELETE FROM \"$table\";"
  done
  # The sample's words would take the place of the new rows' own, or the search would find these by them.
  for words in english latin other description general clinical; do
    echo "DELETE FROM LocalizationData WHERE Key GLOB '*_[0-9]*_$words';"
  done
  echo "VACUUM;"
} | sqlite3 -bail db/somavista.sqlite
