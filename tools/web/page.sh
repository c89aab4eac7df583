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
