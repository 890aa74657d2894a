#!/usr/bin/env bash
# Lets a new player for each seed press, drag and go back at random, without a window, at a service of their own:
#   tools/roam.sh BUILD MOVES SEED...
# Two play at a time, so that they can invite each other. Fails when one finds something, which is told.
set -euo pipefail
build=$1 moves=$2 speed=${SPEED:-20} noon=1800014400 failed=0
shift 2
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
. "$(dirname "$0")/service.sh"
start_service "$build/carrom_server" 0 --data "$folder/service" --speed "$speed" --clock $noon >/dev/null

roam() {
  local home=$folder/$1
  printf 'patience 120\nroam %s %s\nexpect screen MAIN_SCREEN\n' "$1" "$moves" >"$home.script"
  {
    "$build/carrom" --no-window "${service[@]}" --speed "$speed" --script "$home.script" --profile "$home" &&
      { [[ ! -s $home/GameCrash.txt ]] || ! cat "$home/GameCrash.txt"; }
  } 2>&1 | sed "s/^/seed $1: /"
}

while (($#)); do
  players=()
  for seed in "${@:1:2}"; do
    roam "$seed" &
    players+=($!)
    shift
  done
  for player in "${players[@]}"; do wait "$player" || failed=1; done
done
exit $failed
