#include "runtime/Files.h"

namespace runtime {

std::string Files::ownPlace() { return "/own"; }

std::string Files::shippedPlace() { return "/data"; }

bool Files::isShared() { return false; }

}  // namespace runtime
