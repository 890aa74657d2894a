# Sourced: start_service PROGRAM [OPTION...] starts a game service that ends with this shell, or as soon after as
# nobody plays there any more. Where one runs already, that one is used. Sets `service` to the game's options for it.
# It has a session of its own: others may play there while this terminal is closed or its keys are pressed.

start_service() {
  local line
  exec {said}< <(exec setsid "$@" --tied)
  read -r line <&"$said" && [[ $line =~ pages\ at\ ([^ ]+).*listens\ on\ (.*)$ ]] || return 1
  service=(--content "${BASH_REMATCH[1]}" --service "${BASH_REMATCH[2]}")
  echo "$line"
}
