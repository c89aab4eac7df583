#include "client/gallery/GalleryContent.h"

#include "client/boot/Interface.h"
#include "client/core/helpers/NamedValues.h"
#include "runtime/Files.h"
#include "runtime/Network.h"

namespace zantalia {

using namespace runtime;

std::string galleryContentFile(const std::string& path) { return Files::shippedFolder() + "/../content" + path; }

void serveGalleryContent() {
    static const auto* server =
        new Ref<Server>(Server::http(Reach::Here, "gallery", 80, [](const HttpQuery& query, const HttpAnswer& answer) {
            const bool fInside = query.path().find("..") == std::string::npos;
            auto file = fInside ? Files::readAnywhere(galleryContentFile(query.path())) : std::nullopt;
            answer(file ? HttpReply(200, *file, "application/octet-stream") : HttpReply(404, ""));
        }));
    (void)server;
    NamedValues paths;
    for (const char* path : {"image", "cdn"}) paths.set(path, "http://gallery/");
    Interface::init(paths);
}

}  // namespace zantalia
