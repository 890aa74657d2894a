#!/usr/bin/env bash
# A new player's tourneys from the first entry to the prizes, and a friend who redeems their code:
#   round.sh BUILD [PICTURES [OPTION...]]
# Each visit finds the service started anew, with the same data and a later clock. Without PICTURES there is no window.
set -euo pipefail
build=$1 pictures=${2:-} options=("${@:3}")
here=$(dirname "$0")
. "$here/../../../tools/scripted.sh"
folder=$(mktemp -d)
trap 'check || exit 1; rm -rf "$folder"' EXIT
export TZ=UTC
noon=1800100800 # time_attack:8000448 starts, which is free; 225 s later pot_fast:8000449, for tokens

# visit PLAYER SECONDS_AFTER_NOON SCRIPT [CODE]
visit() {
  local game=("$build/carrom" --no-window --size 960x720) unseen='s/^picture .*//'
  [[ -z $pictures ]] || game=("$tools/offscreen.sh" "$build/carrom" --pictures "$pictures" "${options[@]}") unseen=
  sed -e "$unseen" -e "s/{code}/${4:-}/" "$here/round/$3.script" >"$folder/$3.script"
  start_service "$build/carrom_server" 0 --data "$folder/service" --clock $((noon + $2)) >/dev/null \
    2>>"$folder/service.log"
  local server=$!
  "${game[@]}" "${service[@]}" --speed $speed --script "$folder/$3.script" --profile "$folder/$1" </dev/null \
    2>>"$folder/game.log"
  kill $server
  flock "$folder/service" true # it has ended
}

visit asha 0 free
visit asha 225 paid >"$folder/told"
visit ravi 1500 friend "$(sed -n 's/^YOUR CODE - //p' "$folder/told")"
visit asha 1575 prizes
