#!/usr/bin/env bash
# The real program in a real window, twice on one data folder: what the first run left, the second shows.
set -euo pipefail
atlas=$(dirname "${BASH_SOURCE[0]}")/../build/release/bin/atlas
folder=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null || true; rm -rf "$folder"' EXIT
export SDL_AUDIODRIVER=dummy

await() {  # await WHAT COMMAND...: until the command succeeds; ten minutes are for the busiest machine
  local end=$((SECONDS + 600))
  while ((SECONDS < end)); do "${@:2}" && return; sleep 0.5; done
  echo "Waited in vain for $1." >&2
  return 1
}
logged() { grep -qF "$1" "$folder/log"; }
caused() {  # caused TEXT INPUT...: the text is in the log, at the latest after this input
  logged "$1" || { xdotool search --name '^Somavista$' windowfocus "${@:2}" && sleep 1 && logged "$1"; }
}
red_pixels() {  # in a picture of the atlas as it starts
  SDL_VIDEODRIVER=offscreen "$atlas" --data "$folder/data" --screenshot "$folder/atlas.png" 2>/dev/null
  convert "$folder/atlas.png" -sample 25% -fx 'r > 1.5 * g && r > 1.5 * b' -format '%[fx:int(mean * w * h)]' info:
}

before=$(red_pixels)  # the bones alone

Xvfb -noreset -displayfd 3 -screen 0 1400x900x24 3>"$folder/display" 2>/dev/null &
await "the display" test -s "$folder/display"
DISPLAY=:$(<"$folder/display")
export DISPLAY
SDL_VIDEODRIVER=x11 "$atlas" --data "$folder/data" --log >"$folder/log" 2>&1 &
program=$!
await "the question of the language" logged "LanguagePanel Opened"
await "the tutorial" caused "Help Menu Opened" key Escape
skip=(mousemove --window %1 640 712 sleep 0.3 click 1 sleep 1)  # once it is gone, there is only empty space
await "the muscles" caused "Clicked on Body System" "${skip[@]}" key 3
await "their first layer" caused "Select Layer" key plus
kill -TERM $program
wait $program

after=$(red_pixels)
echo "Red pixels: $before at the first start, $after after a run that showed muscles."
[ "$before" -lt 20 ] && [ "$after" -gt 100 ]
