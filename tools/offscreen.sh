#!/usr/bin/env bash
# Runs a command on a display of its own that nobody sees, of 1920x1080 or of SIZE: tools/offscreen.sh COMMAND...
set -euo pipefail
coproc SCREEN { exec Xvfb -displayfd 3 -screen 0 "${SIZE:-1920x1080}x24" -nolisten tcp -noreset 3>&1 >/dev/null 2>&1; }
screen=$SCREEN_PID
trap 'kill "$screen" 2>/dev/null' EXIT
read -r -t 20 number <&"${SCREEN[0]}" || { echo "Xvfb doesn't start"; exit 1; }
DISPLAY=:$number SDL_VIDEODRIVER=x11 SDL_AUDIODRIVER=dummy "$@"
