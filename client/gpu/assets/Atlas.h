#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/core/time/Delayer.h"
#include "runtime/Geometry.h"

namespace runtime {
class Json;
class Xml;
}  // namespace runtime

namespace zantalia {

class ManifestTexture;
namespace gpu {
class Qloadmgr;
}

// Where on the pages of an atlas a texture lies, in units.
struct Subsection {
    int itexture = 0;
    runtime::Rect rcRegion;
    std::optional<runtime::Rect> rcFrame;  // of a trimmed one: the whole texture, seen from the region's corner
    bool fRotated = false;

    // Art made for a lower resolution than that of the pages is enlarged, once.
    void ensureSourceScale(double pctSourceScale, double pctTextureScale);

private:
    bool fScaled_ = false;
};

// Pictures that hold many textures each. Once its descriptions are read, an atlas stays known.
class Atlas : public runtime::Shared {
public:
    struct Page {
        std::string url, urlDescription;
        double widthNative, heightNative;  // pixels
    };

    static Atlas* getByName(const std::string& txname);
    static const std::vector<Ref<Atlas>>& all();
    static void loadFromUrls(gpu::Qloadmgr& qloadmgr, const std::string& txname, std::vector<Page> pages,
                             double pctTextureScale);
    static void reset();

    const std::string& txname() const { return txname_; }
    const std::vector<Page>& pages() const { return pages_; }
    double pctTextureScale() const { return pctTextureScale_; }
    int refcount() const { return refcount_; }
    void incRefcount() { ++refcount_; }
    void decRefcount() { --refcount_; }
    const Subsection* getSubsection(const std::string& txname);

    Atlas(std::string txname, std::vector<Page> pages, double pctTextureScale);

private:
    struct Loading;
    void readPage(const runtime::Xml& description, int ipage);

    std::string txname_;
    std::vector<Page> pages_;
    double pctTextureScale_;
    std::map<std::string, Subsection> subsections_;
    int refcount_ = 0;
};

class ManifestAtlas {
public:
    // Loads the atlases of the list for that product, language and resolution that are not known yet. The callback
    // comes on a later frame.
    static void parseAndLoadAtlasDefinitions(
        const ManifestTexture& manifest, const runtime::Json& json, const std::string& product,
        const std::string& language, const std::string& resolution, const Callback<void()>& onComplete);
};

}  // namespace zantalia
