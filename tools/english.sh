#!/bin/sh
# Makes a source file that holds the English texts: english.sh PROPERTIES OUTPUT
{
    echo '#include <string_view>'
    echo 'namespace zantalia {'
    echo 'extern const std::string_view englishTexts;'
    printf 'const std::string_view englishTexts = R"=====('
    # A literal has a largest length, so a new one begins every 100 lines.
    awk 'NR % 100 == 0 { printf "%s\n)=====\" R\"=====(", $0; next } { print }' "$1"
    echo ')=====";'
    echo '}'
} > "$2"
