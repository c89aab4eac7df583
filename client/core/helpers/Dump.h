#pragma once
#include <string>

#include "runtime/Json.h"

namespace zantalia {

class NamedValues;

// Values as text for log lines: not too deep, not too long, and without what names say is secret.
class Dump {
public:
    static std::string toString(const runtime::Json& value);
    static std::string toString(const NamedValues& values);
};

}  // namespace zantalia
