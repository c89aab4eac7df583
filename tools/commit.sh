#!/bin/sh
# Makes a source file that names the commit it is built from: commit.sh OUTPUT. It is written only when that has changed.
archived='$Format:%h$'  # git archive puts it here
project=$(cd "$(dirname "$0")/.." && pwd -P)
# A folder without git may lie in somebody else's repository.
export GIT_CEILING_DIRECTORIES="${project%/*}"
commit=$(git -C "$project" describe --always --dirty 2>/dev/null) || commit=${archived%%\$*}
text="#include \"client/boot/Version.h\"
const char* zantalia::Version::commit() { return \"${commit:-unknown}\"; }"
[ "$text" = "$(cat "$1" 2>/dev/null)" ] || echo "$text" >"$1"
