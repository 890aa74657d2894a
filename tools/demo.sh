#!/usr/bin/env bash
# Plays assets/NAME.script, or else the demo, off screen as a new player at a new service:
#   tools/demo.sh BUILD PICTURES [NAME [OPTION...]]
# With CLOCK set, the service begins at that many seconds since 1970.
set -euo pipefail
tools=$(dirname "$0")
build=$1 pictures=$2 speed=20
. "$tools/service.sh"
rm -rf "$pictures/profile" "$pictures/service" "$pictures"/*.png
start_service "$build/carrom_server" 0 --data "$pictures/service" --speed $speed ${CLOCK:+--clock "$CLOCK"} >/dev/null
"$tools/offscreen.sh" "$build/carrom" "${service[@]}" --speed $speed --script "$tools/../assets/${3:-demo}.script" \
  --profile "$pictures/profile" --pictures "$pictures" "${@:4}"
