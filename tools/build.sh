# Sourced by ./run, ./test and .ci/run: installs what is missing, and builds.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export HOME=${HOME:-~}  # services and containers may begin without it; the shell then asks the system

trap 'exit 130' INT  # else a step that Ctrl+C ends is taken for one that failed

bold='' plain=''
[ ! -t 2 ] || bold=$'\033[1m' plain=$'\033[0m'
say() { echo "$bold$*$plain" >&2; }

fail() {
    say "$@"
    exit 1
}

# Shows on one line how far apt is. What apt complains of is written over it.
progress() {
    trap '' INT  # apt ends what it unpacks, and tells on
    local kind percent what last=""
    while IFS=: read -r kind _ percent what; do
        [ "$kind$percent$what" != "$last" ] || continue  # while it waits for the network, it says the same without end
        last=$kind$percent$what
        case $kind in
            dlstatus | pmstatus) [ ! -t 2 ] || printf '\033[K%3d %% %s\r' "${percent%.*}" "$what" >&2 ;;
            pmerror) say "$what" ;;
        esac
    done
    [ ! -t 2 ] || printf '\033[K' >&2
}

# install_missing [LIST...]
install_missing() {
    local lists=${*:-tools/packages.txt}
    command -v apt-get >/dev/null ||
        fail "This needs a system with apt, such as Debian 13. $lists lists what it builds with"
    local missing sudo="" options=(
        -qq -o DPkg::Lock::Timeout=600 -o APT::Status-Fd=1 -o APT::Keep-Downloaded-Packages=false)
    missing=$(dpkg-query -W -f='${db:Status-Abbrev}${Package}\n' | sed -n 's/^.i //p' | grep -hvxFf - $lists) || return 0
    say "Installing" $missing
    if [ "$(id -u)" -ne 0 ]; then
        sudo=$(command -v sudo) && sudo true || fail "Only root can do that: apt-get install \$(cat $lists)"
    fi
    $sudo env DEBIAN_FRONTEND=noninteractive dpkg --configure -a </dev/null >/dev/null 2>&1 || true  # what was cut off
    $sudo apt-get "${options[@]}" -o APT::Update::Error-Mode=any update | progress ||
        say "apt can't ask for all packages, as it says above. Is this machine online?"
    $sudo env DEBIAN_FRONTEND=noninteractive apt-get "${options[@]}" install -y --no-install-recommends $missing | progress ||
        fail "Not all of this could be installed, as apt says above. If the network failed, start again: it goes on from" \
            "there. Debian 12 and 13 have these packages"
}

# Whether files can be written in a folder, which may not be there yet.
can_write() { mkdir -p "$1" 2>/dev/null && [ -w "$1" ]; }

# get_ready [LIST...]: packages, and ccache where it can write
get_ready() {
    install_missing "$@"
    can_write "$(ccache -k cache_dir)" || export CCACHE_DISABLE=1
}

# not_built FOLDER MB: how much it takes there
not_built() {
    fail "It isn't built. Where no error stands above, memory or disk ran out: NINJA_FLAGS='-j 2' $0 needs less" \
        "memory, a build takes $2 MB, and $(df -h --output=avail "$1" | tail -n 1 | tr -d ' ') are free in $1"
}

# begin_turn FOLDER: two that build there at the same moment would write over each other's files. The second one waits
# until end_turn, or until the first is gone.
begin_turn() {
    exec {turn}<"$1"
    flock -n "$turn" || { say "Another build goes on in $1; this one waits for it"; flock "$turn"; }
}
end_turn() { exec {turn}<&-; }

# build PRESET TARGET...
build() {
    local preset=$1 folder=$PWD/build/$1 source
    shift
    get_ready
    can_write "$folder" || fail "It builds in $folder, and you can't write there"
    begin_turn "$folder"
    # What was set up under another name or in another place builds the sources from there.
    source=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
    if [ ! -f "$folder/build.ninja" ] || [ ! "$source" -ef . ]; then
        say "Setting up build/$preset"
        cmake --fresh --preset "$preset" >/dev/null
    fi
    say "Building $* ($preset)"
    cmake --build --preset "$preset" --target "$@" -- ${NINJA_FLAGS:-} >&2 || not_built "$folder" 800
    end_turn
}
