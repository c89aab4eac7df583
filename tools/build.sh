# Sourced by ./run, ./test and .ci/run: installs what is missing, and builds.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }

install_missing() {
    local missing=() package sudo=""
    local installed
    installed=$(dpkg-query -W -f='${db:Status-Abbrev}${Package}\n' 2>/dev/null | sed -n 's/^ii //p' || true)
    while read -r package; do
        grep -qx "$package" <<<"$installed" || missing+=("$package")
    done <tools/packages.txt
    [ ${#missing[@]} -eq 0 ] && return
    if [ "$(id -u)" -ne 0 ]; then
        sudo=$(command -v sudo || true)
        if [ -z "$sudo" ]; then
            say "These packages are missing, and only root can install them:"
            echo "apt-get install ${missing[*]}" >&2
            exit 1
        fi
    fi
    say "Installing ${#missing[@]} packages: ${missing[*]}"
    local lock=(-o DPkg::Lock::Timeout=600)
    $sudo apt-get "${lock[@]}" update -qq
    $sudo env DEBIAN_FRONTEND=noninteractive apt-get "${lock[@]}" install -qq -y --no-install-recommends "${missing[@]}" >/dev/null
}

# build PRESET TARGET...
build() {
    local preset=$1
    shift
    install_missing
    # A cache made by another checkout or compiler would be refused: start anew then.
    [ -f "build/$preset/build.ninja" ] || { say "Setting up build/$preset"; cmake --preset "$preset" >/dev/null; }
    say "Building $* ($preset)"
    cmake --build --preset "$preset" --target "$@" -- ${NINJA_FLAGS:-} >&2
}
