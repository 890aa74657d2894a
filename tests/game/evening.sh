#!/usr/bin/env bash
# One player's first evening, which ends with a kill, and the start after it: evening.sh BUILD PICTURES [OPTION...]
set -euo pipefail
build=$1 folder=$2
. "$(dirname "$0")/../../tools/scripted.sh"
begin
status=0
play demo+evening "${@:3}" || status=$?
[ $status = $((128 + 9)) ] || { echo "The evening ended with $status, and not with its kill"; exit 1; }
play morning "${@:3}"
