# Sourced by ./run --web and --page: builds the pages for browsers.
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
    begin_turn "$page"
    cp -u runtime/web/page/* "$page"
    for file in "$page"/*; do
        [[ -d $file || $file == *.@(gz|symbols) || $file.gz -nt $file ]] && continue
        say "Packing ${file##*/}"
        libdeflate-gzip -12 -c "$file" >"$page.new" && mv "$page.new" "$file.gz"
    done
    end_turn
}

# Some servers hand out the page of a folder without the slash behind its name, which relative addresses need.
slash='<script>/([/]|[.]html?)$/.test(location.pathname) || '
slash+='history.replaceState(null, "", location.pathname + "/" + location.search)</script>'

# make_page FOLDER: client and world in one page. Any web server can hand out that folder.
make_page() {
    local from=build/web/alone new=build/web/alone/page to=$1 program file
    umask 022  # web servers read it, too
    can_write "$to" || fail "You can't write in $to"
    get_ready tools/packages.txt tools/web/packages.txt
    node tools/web/folder.js "$to" || exit 1  # before it builds for minutes
    build_for_web alone page_data
    begin_turn "$from"
    say "Packing"
    rm -rf "$from/plans" "$new"
    node tools/web/plans.js content build/web/page/letters "$from/plans" "$new/content"
    node tools/web/data.js "$from" data=/data build/web/fonts/files=/ "$from/plans=/data/content"
    program=program-$(cat "$from"/{zantalia.js,zantalia.wasm,data*.pack} | sha256sum | head -c 12)
    mkdir "$new/$program"
    for file in "$from"/{zantalia.wasm,data*.pack}; do
        libdeflate-gzip -12 -c "$file" >"$new/$program/$(basename "${file%.*}").bin"
    done
    cp "$from/zantalia.js" "$new/$program"
    cp runtime/web/page/* "$new"
    sed -Ei "s,zantalia.js\",$program/&,; s,(zantalia|data0)\.(wasm|pack)\",$program/\1.bin\",; /^<title>/i $slash" \
        "$new/index.html"
    node tools/web/folder.js "$to" "$new" || exit 1
    end_turn
    say "$to is the page, $(du -s --si --apparent-size "$to" | cut -f1): any web server can hand it out." \
        "To look at it here: python3 -m http.server -d '$to', then http://localhost:8000"
}
