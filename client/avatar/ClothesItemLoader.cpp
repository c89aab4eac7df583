#include "client/avatar/ClothesItemLoader.h"

#include <map>

#include "client/assets/ArtFile.h"
#include "client/assets/KeptFiles.h"
#include "runtime/HttpRequest.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

// As text: read, even the smallest would take 32 KB.
static std::map<std::string, std::string>& itemDescriptions() {
    static auto& descriptions = *new std::map<std::string, std::string>;
    return descriptions;
}

static std::string fileOf(const std::string& url) { return url + "/item.xml"; }

static std::vector<Xml> itemsOf(const std::string& text) {
    std::vector<Xml> items = Xml::parseList(text);
    if (items.size() == 1 && items[0].name() == "items") items = items[0].children("item");
    return items;
}

// Not half a file, nor a network's sign-in page.
static bool isDescription(const std::vector<Xml>& items) { return !items.empty() && items[0].name() == "item"; }

// What the device has from another evening serves at once. If there is a newer one, it serves from the next start on.
static void recall(const std::string& url) {
    if (itemDescriptions().contains(url)) return;
    std::string text = KeptFiles::fetch(fileOf(url)).value_or("");
    if (!isDescription(itemsOf(text))) return;
    itemDescriptions()[url] = std::move(text);
    KeptFiles::check(fileOf(url), nullptr);
}

ClothesItemLoader::ClothesItemLoader(std::string url, int itemid) : url_(std::move(url)), itemid_(itemid) {}
ClothesItemLoader::~ClothesItemLoader() = default;

void ClothesItemLoader::stop() {
    request_ = nullptr;
    package_ = nullptr;
}

void ClothesItemLoader::startLoad() {
    recall(url_);
    auto known = itemDescriptions().find(url_);
    if (known != itemDescriptions().end()) {
        return Loop::get().post([self = Weak<ClothesItemLoader>(this), text = known->second] {
            if (Ref<ClothesItemLoader> loader = self.lock()) loader->finish(itemsOf(text));
        });
    }
    if (!usePackage) return loadDescription();
    auto package = ArtFile::get(url_ + "/package.svg");  // without one, every part has its own file
    package_ = package;
    package->listen("complete", this, &ClothesItemLoader::onPackage);
    package->listen("ioError", this, &ClothesItemLoader::loadDescription);
    if (package->isReady()) package->hasFailed() ? loadDescription() : onPackage();
}

void ClothesItemLoader::onPackage() {
    clip_ = as<Container>(as<ArtFile>(package_)->create());
    loadDescription();
}

void ClothesItemLoader::loadDescription() {
    request_ = make<HttpRequest>(fileOf(url_));
    request_->setLargest(HttpRequest::kLargestText);
    request_->listen("complete", this, &ClothesItemLoader::onDescription);
    for (const char* error : {"ioError", "securityError"}) {
        request_->listen(error, this, [this] {
            if (!again_.later(request_->status(), {this, &ClothesItemLoader::loadDescription}))
                dispatchEvent(Event("ioError"));
        });
    }
    request_->start();
}

void ClothesItemLoader::onDescription() {
    std::vector<Xml> items = itemsOf(request_->text());
    if (!clip_ && isDescription(items)) {  // else the next one who wears it asks again
        itemDescriptions()[url_] = request_->text();
        KeptFiles::store(fileOf(url_), request_->reply());
    }
    finish(std::move(items));
}

void ClothesItemLoader::finish(std::vector<Xml> items) {
    items_ = std::move(items);
    dispatchEvent(Event("complete"));
}

}  // namespace zantalia
