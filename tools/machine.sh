# What the game needs of a machine. It says in one sentence what is missing, and installs it where it may.

say() { printf '%s\n' "$*" >&2; }

need_dotnet() {
  export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
  has_dotnet || install dotnet-sdk-10.0 "the .NET 10 SDK"
}

# Sets $screen to what a program must be started with to find a screen.
need_window() {
  [ "$(uname)" = Linux ] || return 0
  has_library libGL.so.1 || install libgl1 "the graphics library"
  if [ -z "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ]; then
    command -v xvfb-run >/dev/null || install "xvfb xauth" "a virtual display, since this machine has no screen"
    screen="tools/virtual-screen"
  fi
}

has_dotnet() { command -v dotnet >/dev/null && dotnet --list-sdks | grep -q '^10\.'; }
# Reads all of the list: a "grep -q" that has seen enough kills the one who still writes, and that counts as "not there".
has_library() { ldconfig -p 2>/dev/null | grep "$1" >/dev/null; }

install() { # packages, what they are
  if command -v apt-get >/dev/null && [ "$(id -u)" = 0 ]; then
    say "Installing $2 ($1)."
    apt-get install -y --no-install-recommends $1 >/dev/null 2>&1 || { apt-get update >/dev/null && apt-get install -y --no-install-recommends $1 >/dev/null; }
  else
    say "Kestrum needs $2; install it with: sudo apt-get install $1"
    exit 1
  fi
}

build() { # project, the program it makes, how: publish or compile
  is_built "$2" || (
    # Two that are started at once would write the same files; the second finds everything done.
    ! command -v flock >/dev/null || flock 9
    is_built "$2" || "${3:-publish}" "$1" "$2" 9<&-
  ) 9<tools/machine.sh
}

is_built() {
  # Asking the compiler costs more than starting the game. Folders count: their time tells that a file went.
  [ -f "$1" ] && [ -z "$(find src online *.props \( -name obj -o -name bin \) -prune -o -newer "$1" -print -quit)" ]
}

is_being_written() { [ -n "$(git status --porcelain -- src online 2>/dev/null)" ]; }

# Translated for the processor ahead, for who plays.
publish() { make "$2" publish "$1" -c Release; }

# At once, for who writes. Asking for packages would take as long as all the rest.
compile() {
  local packages
  packages=$(dirname "$1")/obj/project.assets.json
  if [ -f "$packages" ] && [ -z "$(find src online *.props \( -name '*.csproj' -o -name '*.props' \) -newer "$packages" -print -quit)" ]; then
    make "$2" build "$1" -c Quick --no-restore
  else
    make "$2" build "$1" -c Quick
    touch "$packages"
  fi
}

make() { # the program, how it is made
  local log program=$1
  shift
  if ! log=$(dotnet "$@" -o "$(dirname "$program")" -v quiet --tl:off 2>&1); then
    say "$log"
    exit 1
  fi
  touch "$program"
}
