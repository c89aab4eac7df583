#include "client/boot/ShippedArt.h"

#include "runtime/Files.h"
#include "runtime/Movie.h"

namespace zantalia {

runtime::Ref<runtime::Clip> shippedClip(const std::string& file) {
    std::string path = "art/" + file;
    return runtime::Movie::parse(runtime::Files::readShipped(path).value_or(""), path)->create();
}

}  // namespace zantalia
