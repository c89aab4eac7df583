#include "client/core/helpers/ListFile.h"

#include "client/diag/Output.h"
#include "runtime/Files.h"

namespace zantalia {

runtime::Json readListFile(const std::string& file) {
    const auto text = runtime::Files::readAnywhere(file);
    std::string error;
    runtime::Json list = runtime::Json::parse(text.value_or(""), &error);
    // Which step of the program needed it first says nothing of the slip.
    if (!error.empty()) Output::error(text ? file + ": " + error : "There is no " + file, false, false, false);
    return list;
}

}  // namespace zantalia
