#include "client/gpu/assets/Atlas.h"

#include "client/core/helpers/Assert.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/gpu/assets/ManifestTexture.h"
#include "client/gpu/assets/Qloadmgr.h"
#include "client/gpu/core/Output.h"

namespace zantalia {

using namespace runtime;

static std::vector<Ref<Atlas>>& knownAtlases() {
    static auto& atlases = *new std::vector<Ref<Atlas>>;
    return atlases;
}

void Subsection::ensureSourceScale(double pctSourceScale, double pctTextureScale) {
    const double factor = pctTextureScale / pctSourceScale;
    if (std::exchange(fScaled_, true) || factor <= 1) return;
    rcRegion.width *= factor;
    rcRegion.height *= factor;
    if (!rcFrame) return;
    rcFrame->width *= factor;
    rcFrame->height *= factor;
}

// --- reading ---

// The pages of one atlas on their way. The queue's callbacks hold it.
struct Atlas::Loading : Shared {
    std::string txname;
    std::vector<Page> pages;
    double pctTextureScale;
    std::vector<std::optional<Xml>> descriptions;  // none: not read, or broken
    std::size_t cpageLeft;
    bool fBroken = false;
    Ref<Loading> self;

    void onPage(int ipage, gpu::Qloader& qloader) {
        const LoadedFile file = qloader.asset();
        if (file.bytes && file.xml) {
            descriptions[ipage] = file.xml;
        } else if (file.bytes) {
            fBroken = true;
        }
        if (--cpageLeft > 0) return;
        Ref<Loading> keep = std::exchange(self, nullptr);
        if (!fBroken && !getByName(txname)) finish();
    }

    void finish() {
        auto atlas = make<Atlas>(txname, pages, pctTextureScale);
        knownAtlases().push_back(atlas);
        for (int i = 0; i < int(pages.size()); ++i) {
            if (descriptions[i]) atlas->readPage(*descriptions[i], i);
        }
    }
};

void Atlas::loadFromUrls(gpu::Qloadmgr& qloadmgr, const std::string& txname, std::vector<Page> pages,
                         double pctTextureScale) {
    auto loading = make<Loading>();
    loading->txname = txname;
    loading->pctTextureScale = pctTextureScale;
    loading->descriptions.resize(pages.size());
    loading->cpageLeft = pages.size();
    loading->pages = std::move(pages);
    loading->self = loading;
    for (int i = 0; i < int(loading->pages.size()); ++i) {
        qloadmgr.add(make<gpu::QloaderData>(loading->pages[i].urlDescription),
                     {loading, [loading = loading.get(), i](gpu::Qloader& qloader) { loading->onPage(i, qloader); }});
    }
}

Atlas::Atlas(std::string txname, std::vector<Page> pages, double pctTextureScale)
    : txname_(std::move(txname)), pages_(std::move(pages)), pctTextureScale_(pctTextureScale) {}

Atlas* Atlas::getByName(const std::string& txname) {
    for (const Ref<Atlas>& atlas : knownAtlases()) {
        if (atlas->txname_ == txname) return atlas.get();
    }
    return nullptr;
}

const std::vector<Ref<Atlas>>& Atlas::all() { return knownAtlases(); }

void Atlas::reset() { knownAtlases().clear(); }

// Names begin with the folders of product and language.
void Atlas::readPage(const Xml& description, int ipage) {
    const std::size_t prefix = ManifestTexture::stProduct().size() + ManifestTexture::stLanguage().size() + 2;
    for (const Xml& part : description.children("SubTexture")) {
        const std::string full = part["name"];
        const std::string name = full.size() > prefix ? full.substr(prefix) : "";
        auto box = [&](const char* x, const char* y, const char* width, const char* height) {
            return Rect{part.number(x, 0) / pctTextureScale_, part.number(y, 0) / pctTextureScale_,
                        part.number(width, 0) / pctTextureScale_, part.number(height, 0) / pctTextureScale_};
        };
        Subsection subsection;
        subsection.itexture = ipage;
        subsection.rcRegion = box("x", "y", "width", "height");
        const Rect frame = box("frameX", "frameY", "frameWidth", "frameHeight");
        if (!frame.isEmpty()) subsection.rcFrame = frame;
        subsection.fRotated = lowerCase(part["rotated"]) == "true";
        Assert::check(!subsections_.contains(name), "The same tx name is referenced twice within an Atlas: " + name);
        subsections_[name] = subsection;
    }
}

const Subsection* Atlas::getSubsection(const std::string& txname) {
    auto found = subsections_.find(txname);
    if (found == subsections_.end()) return nullptr;
    found->second.ensureSourceScale(ManifestTexture::getPctSourceScale(txname), pctTextureScale_);
    return &found->second;
}

// --- the lists of manifests ---

static const Json* atlasList(const Json& json, const std::string& product, const std::string& language,
                             const std::string& resolution) {
    for (const Json& products : json["atlases"]) {
        for (const Json& languages : products[product]) {
            for (const Json& resolutions : languages[language]) {
                if (resolutions[resolution].size() > 0) return &resolutions[resolution];
            }
        }
    }
    return nullptr;
}

void ManifestAtlas::parseAndLoadAtlasDefinitions(
    const ManifestTexture& manifest, const Json& json, const std::string& product, const std::string& language,
    const std::string& resolution, const Callback<void()>& onComplete) {
    auto qloadmgr = make<gpu::Qloadmgr>(
        5, gpu::Qloadmgr::AllComplete(onComplete, [onComplete] { Delayer::nextFrame(onComplete); }));
    bool fQueued = false;
    if (const Json* list = atlasList(json, product, language, resolution)) {
        for (const Json& entry : *list) {
            if (entry.members().empty()) break;
            const Json::Member& atlas = entry.members().front();
            const std::string name = HelperString::replaceAll(atlas.name, "\\", "/");
            if (Atlas::getByName(name) || atlas.value.size() == 0) continue;
            std::vector<Atlas::Page> pages;
            for (const Json& page : atlas.value) {
                const std::string path = page["path"].text();
                pages.push_back({manifest.buildAtlasUrl(path), manifest.urls().getUrl(Kformat::Atlas) + path + ".xml",
                                 page["width"].number(), page["height"].number()});
            }
            Atlas::loadFromUrls(*qloadmgr, name, std::move(pages), manifest.pctTextureScale());
            fQueued = true;
        }
    }
    if (!fQueued) Delayer::nextFrame(onComplete);
}

}  // namespace zantalia
