#!/usr/bin/env bash
# Starts the game with each link, as a new player, waits for where it leads, and sees that the main menu
# doesn't lead there again: links.sh BUILD
set -euo pipefail
build=$1
. "$(dirname "$0")/../../../tools/scripted.sh"
folder=$(mktemp -d)
trap 'check || exit 1; rm -rf "$folder"' EXIT
start_service "$build/carrom_server" 0 --data "$folder/service" --clock 1800100800 >/dev/null 2>>"$folder/service.log"

while read -r query condition; do
  printf 'patience 2000\nagree\nwait online\nwait 1\nwait %s\n' "$condition" >"$folder/script"
  [[ $condition = screen* ]] || echo 'press OK' >>"$folder/script"
  printf 'screen MAIN_SCREEN\nwait 3\nawait answered\nexpect screen MAIN_SCREEN\nexpect gone ERROR\n' >>"$folder/script"
  echo "$query"
  "$build/carrom" "${service[@]}" --no-window --speed $speed --script "$folder/script" \
    --profile "$(mktemp -d -p "$folder")" --link "http://localhost/carrom?$query" </dev/null 2>>"$folder/game.log"
done <<'END'
open_shop screen STORE_SCREEN_V2
open_online screen MULTI_PLAYER
open_offline screen LOCAL_MULTIPLAYER_SELECTION
open_single screen ONE_PLAYER_CAMPAIGN
open_leaderboard screen PROFILE_SCREEN
cash_current_events screen CASH_TOURNEY_CAMPAIGN
cash_played_events screen CASH_TOURNEY_CAMPAIGN
cash_leaderboard=time_attack:8000448 screen EVENT_LEADER_BOARD
invite_code=NOBODY shows ERROR
fb_login&open_shop screen MAIN_SCREEN
END
