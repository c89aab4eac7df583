#include "runtime/FontFace.h"

namespace runtime {

bool FontFace::fetch(const std::string&) { return false; }

}  // namespace runtime
