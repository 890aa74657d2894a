#!/usr/bin/env bash
# Plays assets/NAME.script, or else the demo, off screen as a new player at a new service:
#   tools/demo.sh BUILD PICTURES [NAME [OPTION...]]
# Its line "# service: OPTION..." goes to the service. A logged failure or a crash report fails it.
set -euo pipefail
build=$1 folder=$2 name=${3:-demo}
. "$(dirname "$0")/scripted.sh"
begin $(sed -n 's/^# service://p' "$tools/../assets/$name.script")
play "$name" "${@:4}"
