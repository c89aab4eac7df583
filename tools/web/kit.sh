# Sourced by ./run --web: brings the compiler of the web edition, and its libraries.
source "$(dirname "${BASH_SOURCE[0]}")/../build.sh"

# Sets WEB_KIT, the folder in which they lie, for all clones on this machine. It is made once, and gets its name when it
# is whole.
web_kit() {
    get_ready tools/packages.txt tools/web/packages.txt
    local cache=${XDG_CACHE_HOME:-$HOME/.cache}/zantalia hash
    hash=$({ declare -f make_web_kit && cat tools/web/libraries/CMakeLists.txt; } | sha256sum)
    export WEB_KIT=$cache/web-${hash:0:12}
    export EMSDK_PYTHON=/usr/bin/python3  # begins for each file; some take 2 seconds for it, as pyenv's
    if [ ! -d "$WEB_KIT" ]; then
        can_write "$cache" || fail "The web edition's compiler belongs into $cache, and you can't write there." \
            "XDG_CACHE_HOME names another place for it"
        begin_turn "$cache"
        [ -d "$WEB_KIT" ] || make_web_kit "$cache/new"
        end_turn
    fi
    touch -c "$WEB_KIT"
    find "$cache" -maxdepth 1 -name 'web-*' -mtime +1 -exec rm -rf {} +  # older ones, two days after their last use
}

# make_web_kit FOLDER: what was fetched stays there until all is done, and isn't fetched again after a failure.
make_web_kit() (
    trap 'trap - EXIT; exit 130' INT  # Ctrl+C is no failure
    local new=$1 mirror package tool free
    local keys=/usr/share/keyrings/debian-archive-keyring.gpg release=trixie  # Debian 13, also on Debian 12
    local emscripten=$new/kit/usr/share/emscripten
    local packages=(binaryen emscripten libc6 libgcc-s1 libstdc++6 node-acorn)
    local sources=(box2d cairo fribidi harfbuzz libdatrie libjpeg-turbo libogg libpng1.6 libthai libunistring libvorbis
        libwebp libzip mpg123 nettle pixman pugixml sqlite3 zlib)
    mkdir -p "$new"/{lists/partial,packages,sources}
    rm -rf "$new"/{build,kit} "$new"/sources/*/  # of a build that was cut off
    free=$(($(df --output=avail -BM "$new" | tail -n 1 | tr -dc 0-9) + $(du -sm "$new" | cut -f 1)))
    [ "$free" -ge 1200 ] || fail "The web edition's compiler needs 1200 MB for a while, and later 130. In ${new%/*}" \
        "there are $free MB for it; XDG_CACHE_HOME names another place"

    # The system's apt, with lists of its own: nothing of the system changes. Nor does it know what is installed there: it
    # would look for the same versions, and those of security updates aren't in these lists.
    mirrors() { apt-get indextargets --format '$(REPO_URI)' 'Created-By: Packages' 'Component: main' "$@"; }
    # Others, too, offer packages for Debian. Who has cleared apt's lists can only go by the names.
    mirror=$({ mirrors 'Label: Debian'; mirrors --no-release-info | grep -v security | grep debian || true; } | sed -n 1p)
    [ -n "$mirror" ] || fail "apt has no mirror of Debian in its list of sources"
    printf "%s [signed-by=$keys target=%s] ${mirror%/} $release main\n" deb Packages deb-src Sources >"$new/sources.list"
    cat >"$new/apt.conf" <<EOF
Dir::Cache "$new";
Dir::State::lists "$new/lists";
Dir::State::status "/dev/null";
Dir::Etc::sourcelist "$new/sources.list";
Dir::Etc::sourceparts "-";
APT::Sandbox::User "root";
#clear APT::Update;
APT::Update::Error-Mode "any";
APT::Get::AllowUnauthenticated "false";
Acquire::AllowInsecureRepositories "false";
Acquire::http::Timeout "10";
Acquire::Retries "1";
EOF
    # fetch FOLDER WORD...: what apt-get does there
    fetch() { (cd "$new/$1" && apt-get -qq -c "$new/apt.conf" -o APT::Status-Fd=1 "${@:2}" | progress); }
    say "Fetching the compiler and the libraries of the web edition: 370 MB, once"
    fetch . update && fetch packages download "${packages[@]}" && fetch sources source "${sources[@]}" ||
        fail "Not all of it could be fetched, as apt says above. If the network failed, start again: it goes on from" \
            "there"

    say "Building the libraries of the web edition"
    trap "not_built '${new%/*}' 1200" EXIT
    mkdir -p "$new/kit/bin"
    # Of the compiler's own libraries only those for one thread: a tenth of all.
    for package in "$new"/packages/*.deb; do dpkg --fsys-tarfile "$package"; done |
        tar xiC "$new/kit" --exclude='wasm32-emscripten/'{'lto*',pic,'*-mt*','*-ww*','*san*','libwasmfs*'} \
            --exclude=./etc --exclude='./usr/share/'{doc,lintian,locale,man} --exclude=gconv \
            --exclude='./usr/share/emscripten/'{docs,media,out,system,test,'ChangeLog*'}
    # Debian 13's programs run with the C library beside them: an older system's won't do.
    cat >"$new/kit/bin/run" <<'EOF'
#!/bin/sh
kit=${0%/*}/..
exec "$kit"/usr/lib/*/ld-linux-*.so.? --library-path "$kit"/usr/lib/*-linux-gnu "$kit/usr/bin/${0##*/}" "$@"
EOF
    chmod +x "$new/kit/bin/run"
    for tool in "$new"/kit/usr/bin/wasm*; do ln -s run "$new/kit/bin/${tool##*/}"; done
    echo "BINARYEN_ROOT = __import__('tools.utils').utils.path_from_root('../../..')" >>"$emscripten/.emscripten"
    ln -s ../nodejs "$emscripten/node_modules"
    cmake -G Ninja -S tools/web/libraries -B "$new/build" -DSOURCES="$new/sources" \
        --toolchain "$emscripten/cmake/Modules/Platform/Emscripten.cmake" >/dev/null
    cmake --build "$new/build" -- ${NINJA_FLAGS:-} >&2 || exit 1
    mv "$new/kit" "$WEB_KIT"
    trap - EXIT
    rm -rf "$new"
)
