# Sourced by ./play and ./test: installs the packages that are missing, then build PRESET [TARGET...] builds it.

missing=()
for package in $(grep -v '^#' packages.txt); do
  dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
done
if [ ${#missing[@]} -gt 0 ]; then
  echo "Installing ${missing[*]}"
  admin=()
  [ "$(id -u)" = 0 ] || admin=(sudo)
  "${admin[@]}" apt-get update -qq
  DEBIAN_FRONTEND=noninteractive "${admin[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
fi

build() {
  local preset=$1 log=build-$1.log
  shift
  cmake --preset "$preset" >"$log" 2>&1 && cmake --build --preset "$preset" ${1:+--target "$@"} >>"$log" 2>&1 || {
    tail -n 60 "$log"
    echo "The build failed; $log has all of it."
    return 1
  }
  rm -f "$log"
}
