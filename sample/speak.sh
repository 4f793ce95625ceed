#!/usr/bin/env bash
# speak.sh ATLAS: the names of the bones, spoken by the Latin voice of espeak-ng, as ATLAS/sound/skeletal/ID.wav.
# Nothing to do while the names stay the same.
set -euo pipefail
folder=$1/sound/skeletal
# "Costa III" is read "costa tertia", "Os metacarpi III" "os metacarpi tertium".
names=$(awk -F'\t' '
  BEGIN {
    split("I II III IV V VI VII VIII IX X XI XII", numerals, " ")
    split("prim secund terti quart quint sext septim octav non decim undecim duodecim", stems, " ")
    for (i in numerals) stem[numerals[i]] = stems[i]
  }
  $2 == "skeletal" {
    sub(/^Discus intervertebralis .*/, "Discus intervertebralis", $4)  # which one, nobody says aloud
    last = $4
    sub(/.* /, "", last)
    if (last in stem) sub(/[IVX]+$/, stem[last] ($4 ~ /^Os / ? "um" : "a"), $4)
    print $1 "\t" $4
  }' "$(dirname "${BASH_SOURCE[0]}")/tables/structures.tsv")
[ -f "$folder/spoken.tsv" ] && [ "$(<"$folder/spoken.tsv")" = "$names" ] && exit 0

mkdir -p "$folder"
while IFS=$'\t' read -r id latin; do
  espeak-ng -v la -s 130 -w "$folder/$id.wav" --stdin <<<"$latin"
done <<<"$names"
echo "$names" >"$folder/spoken.tsv"
