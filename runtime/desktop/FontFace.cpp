#include "runtime/Fonts.h"

namespace runtime {

bool Fonts::fetch(const std::string&) { return false; }

}  // namespace runtime
