# Sourced by ./play and ./test: installs the packages that are missing, then build PRESET [TARGET...] builds it.

packages=$(grep -v '^#' packages.txt)
installed() { dpkg-query -W -f='${db:Status-Status} ${Package}\n' $packages 2>/dev/null | sed -n 's/^installed //p'; }
mapfile -t missing < <(grep -vxFf <(installed) <<<"$packages")
if [ ${#missing[@]} -gt 0 ]; then
  echo "Installing ${missing[*]}"
  admin=()
  if [ "$(id -u)" != 0 ]; then
    admin=(sudo)
    command -v sudo >/dev/null && sudo true || {
      echo "Only root may do that. Run this as root, and then ./${0##*/} again:"
      echo "apt-get update && apt-get install --no-install-recommends ${missing[*]}"
      exit 1
    }
  fi
  "${admin[@]}" apt-get update -qq
  "${admin[@]}" env DEBIAN_FRONTEND=noninteractive \
    apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
fi

# Tells how far the build is that it reads: in one line on a terminal, and at each tenth in a log.
show_progress() {
  local line told=-1 percent
  while read -r line; do
    [[ $line =~ ^\[([0-9]+)/([0-9]+)\]\ (Building|Linking|Generating) ]] || continue
    percent=$((100 * BASH_REMATCH[1] / BASH_REMATCH[2]))
    line="Building $1: $percent% (${BASH_REMATCH[1]} of ${BASH_REMATCH[2]})"
    if [ -t 1 ]; then
      printf '\r\e[K%s' "$line"
    elif ((percent / 10 > told)); then
      echo "$line"
    fi
    told=$((percent / 10))
  done
  if [ -t 1 ] && ((told >= 0)); then echo; fi
}

build() {
  local -
  set -o pipefail
  local preset=$1 log=build-$1.log
  shift
  : >"$log"
  # Once it is set up, the build itself sees changes of all its files but that of the presets.
  { [[ ${#missing[@]} = 0 && build/$preset/build.ninja -nt CMakePresets.json ]] ||
    cmake --preset "$preset" >>"$log" 2>&1; } &&
    NINJA_STATUS='[%f/%t] ' cmake --build --preset "$preset" ${1:+--target "$@"} 2>&1 | tee -a "$log" |
    show_progress "$preset" || {
    tail -n 60 "$log"
    echo "The build failed; $log has all of it."
    return 1
  }
  rm -f "$log"
}
