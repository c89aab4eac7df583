#!/bin/sh
# Makes a source file that names the commit it is built from: commit.sh OUTPUT. It is written only when that has changed.
commit=$(git -C "$(dirname "$0")" describe --always --dirty 2>/dev/null || echo unknown)
text="#include \"client/boot/Version.h\"
const char* zantalia::Version::commit() { return \"$commit\"; }"
[ "$text" = "$(cat "$1" 2>/dev/null)" ] || echo "$text" >"$1"
