#pragma once
#include "runtime/Utf.h"

namespace zantalia {

using runtime::appendUtf8;
using runtime::capitals;
using runtime::lowerCase;
using runtime::nextCharacter;
using runtime::upperCase;
using runtime::utf16Length;
using runtime::utf16Prefix;
using runtime::validUtf8;

}  // namespace zantalia
