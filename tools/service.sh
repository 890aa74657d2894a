# Sourced: start_service PROGRAM [OPTION...] starts a game service that ends with this shell, or as soon after as
# nobody plays there any more. Where one runs already, that one is used. Sets `service` to the game's option for it.

start_service() {
  local line
  exec {said}< <(exec "$@" --tied)
  read -r line <&"$said" && [[ $line =~ listens\ on\ (.*)$ ]] || return 1
  service=(--service "${BASH_REMATCH[1]}")
  echo "$line"
}
