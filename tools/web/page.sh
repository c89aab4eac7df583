# Sourced by ./run --web: builds the page for browsers.
source "$(dirname "${BASH_SOURCE[0]}")/kit.sh"

# build_for_web TARGET...: "evening" is for node, and called as build/release/evening is.
build_for_web() {
    web_kit
    # CMake looks for a compiler once: another one needs a new set-up.
    grep -qs "^CMAKE_TOOLCHAIN_FILE:.*=$WEB_KIT/" build/web/CMakeCache.txt || rm -f build/web/build.ninja
    # ccache looks whether the headers of last time have changed, and those are the former kit's as long as that is there.
    CCACHE_NAMESPACE=${WEB_KIT##*/} build web "$@"
}

# build/web/page has all that a browser asks for, each file also packed ahead.
build_web() {
    local page=build/web/page file
    build_for_web zantalia
    cp -u runtime/web/page/* "$page"
    for file in "$page"/*; do
        [[ -d $file || $file == *.@(gz|symbols) || $file.gz -nt $file ]] && continue
        say "Packing ${file##*/}"
        libdeflate-gzip -12 -c "$file" >"$page/new" && mv "$page/new" "$file.gz"
    done
}

# make_page FOLDER: client and world in one page. Any web server can hand out that folder.
make_page() {
    local from=build/web/alone to=$1 new=$1/new program file
    can_write "$to" || fail "You can't write in $to"
    build_for_web alone page_data
    rm -rf "$from/plans"
    node tools/web/plans.js content "$from/plans"
    node tools/web/data.js "$from" data=/data build/web/fonts/files=/ "$from/plans=/data/content"
    program=program-$(cat "$from"/{zantalia.js,zantalia.wasm,data?.pack} | sha256sum | head -c 12)
    if [ ! -d "$to/$program" ]; then
        say "Packing"
        rm -rf "$new"
        mkdir "$new"
        cp "$from/zantalia.js" "$new"
        for file in "$from"/{zantalia.wasm,data?.pack}; do
            libdeflate-gzip -12 -c "$file" >"$new/${file##*/}.packed"
        done
        mv "$new" "$to/$program"
    fi
    cp -ru content build/web/page/letters "$to"
    cp runtime/web/page/* "$to"
    sed -Ei "s,(zantalia.js|zantalia.wasm|data0.pack)\",$program/\1\",; s,(wasm|pack)\" as,\1.packed\" as," "$to/index.html"
    # Whoever has opened an older page goes on with its program, until nobody has got that for two days.
    touch "$to/$program"
    find "$to" -maxdepth 1 -name 'program-*' -mtime +1 -exec rm -rf {} +
    say "$to is the page, $(du -sh "$to" | cut -f1): any web server can hand it out. To look at it here:" \
        "python3 -m http.server -d '$to', then http://localhost:8000"
}
