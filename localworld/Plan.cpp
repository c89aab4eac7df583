#include "localworld/Plan.h"

#include <stdexcept>

#include "runtime/Files.h"

namespace localworld {

runtime::Json readPlan(const std::string& file) {
    const auto text = runtime::Files::readAnywhere(file);
    if (!text) throw std::runtime_error("There is no " + file);
    std::string error;
    runtime::Json plan = runtime::Json::parse(*text, &error);
    if (!error.empty()) throw std::runtime_error(file + ": " + error);
    return plan;
}

}  // namespace localworld
