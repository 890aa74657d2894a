# Sourced: plays scripts as a new player at a new service. It sets $speed, and wants $build and $folder.
#   begin [OPTION...]       starts the service with these options; its clock is at noon, when events have just begun
#   play NAMES [OPTION...]  plays assets/NAME.script off screen; several are joined with "+". Pictures go to $folder.
#   check                   fails after a crash report in $folder, and when its *.log files hold anything but news
tools=$(dirname "${BASH_SOURCE[0]}") speed=20
. "$tools/service.sh"

begin() {
  rm -rf "$folder/profile" "$folder/service" "$folder"/*.png "$folder"/*.log
  mkdir -p "$folder"
  start_service "$build/carrom_server" 0 --data "$folder/service" --speed $speed --clock 1800100800 "$@" \
    >/dev/null 2>>"$folder/service.log" || { cat "$folder/service.log"; return 1; }
}

play() {
  local name status=0
  for name in ${1//+/ }; do cat "$tools/../assets/$name.script"; done >"$folder/$1.script"
  "$tools/offscreen.sh" "$build/carrom" "${service[@]}" --speed $speed --script "$folder/$1.script" \
    --profile "$folder/profile" --pictures "$folder" "${@:2}" 2>>"$folder/game.log" || status=$?
  check && return $status
}

check() {
  local news='^The video was watched|^No interstitial is ready'
  local others='^(libEGL|libGL|MESA|ATTENTION)|XDG_RUNTIME_DIR|offscreen\.sh: '  # the driver, and the shell at a kill
  ! { cat "$folder"/*.log; find "$folder" -name '*Crash.txt' -print -exec cat {} +; } | grep -Ev "$news|$others" >&2
}
