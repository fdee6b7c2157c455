# Sourced by ./play and ./test: installs what is missing, then configures and builds.

packages="build-essential cmake ninja-build ccache lld pkg-config libsdl2-dev libepoxy-dev libfreetype-dev
libopenal-dev libvorbis-dev nlohmann-json3-dev libzstd-dev libstb-dev libgtest-dev libbenchmark-dev
libgl1-mesa-dri fonts-dejavu-core locales"

InstallMissing() {
  local missing="" package
  for package in $packages; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing="$missing $package"
  done
  [ -z "$missing" ] && return
  local sudo=""
  if [ "$(id -u)" != 0 ]; then
    sudo=$(command -v sudo) || true
  fi
  if ! command -v apt-get >/dev/null || { [ "$(id -u)" != 0 ] && [ -z "$sudo" ]; }; then
    echo "These packages are missing, and this user cannot install them:$missing" >&2
    exit 1
  fi
  echo "Installing:$missing"
  $sudo apt-get update -qq
  $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# Build FOLDER [cmake options] -- [targets]
# With STRICT=ON warnings are errors in the game's own folder, `build`.
Build() {
  local folder=$1 strict=OFF
  [ "$folder" = build ] && strict=${STRICT:-OFF}
  shift
  local options=()
  while [ $# -gt 0 ] && [ "$1" != -- ]; do options+=("$1"); shift; done
  [ $# -gt 0 ] && shift
  if ! mkdir -p "$folder" 2>/dev/null || [ ! -w "$folder" ]; then
    echo "This user cannot write to $PWD/$folder. Copy $PWD to a folder of your own, and start it there." >&2
    exit 1
  fi
  # CMake refuses to go on in a folder that was moved or copied.
  [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null)" -ef . ] ||
    rm -rf "$folder/CMakeCache.txt" "$folder/CMakeFiles"
  cmake -G Ninja -B "$folder" -DSTRICT=$strict "${options[@]}" >/dev/null
  ninja --quiet -C "$folder" "$@"
}
