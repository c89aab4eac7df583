#include "client/gpu/assets/Txman.h"

#include <cmath>

#include "client/core/helpers/Assert.h"
#include "client/core/helpers/HelperStackTrace.h"
#include "client/diag/Debugging.h"
#include "client/gpu/assets/Armature.h"
#include "client/gpu/assets/Atlas.h"
#include "client/gpu/assets/ManifestTexture.h"
#include "runtime/Json.h"

namespace zantalia {

using namespace runtime;

static std::vector<Txman*>& liveTxmans() {
    static auto& all = *new std::vector<Txman*>;
    return all;
}

const std::vector<Txman*>& Txman::rgtxmanInUse() { return liveTxmans(); }

Txman::Txman(Autocleaner* owner) : place_(owner, this) {
    liveTxmans().push_back(this);
    if (Debugging::fEnableCallstackLocationTracking()) callerLocation_ = HelperStackTrace::getCallerLocation();
}

Txman::~Txman() { std::erase(liveTxmans(), this); }

// --- textures ---

Ref<TextureSubExtended> Txman::createRaw(const TextureMaster::Request& request, const SubTexture::Cut& cut) {
    textures_.push_back(CacheTexture::createTexture(request, cut));
    return textures_.back();
}

Ref<TextureSubExtended> Txman::create(const std::string& txname) {
    const ManifestTexture::Found found = ManifestTexture::getManifest(txname);
    const TextureEntry& entry = *found.entry;
    if (!entry.fDoNotLoadFromAtlas) {
        if (auto texture = createFromAtlas(txname)) return texture;
    }
    return createRaw(
        {.txnameDebug = txname,
         .urlDebug = entry.url,
         .url = entry.url,
         .width = entry.width,
         .height = entry.height,
         .pctTextureScale = std::min(found.manifest->pctTextureScale(), entry.pctSourceScale),
         .fFromManifest = true});
}

Ref<TextureSubExtended> Txman::createFromAtlas(const std::string& txname) {
    const ManifestTexture::Found found = ManifestTexture::getManifest(txname);
    for (const Ref<Atlas>& atlas : Atlas::all()) {
        const Subsection* part = atlas->refcount() > 0 ? atlas->getSubsection(found.txname) : nullptr;
        if (!part) continue;
        const Atlas::Page& page = atlas->pages()[part->itexture];
        const double scale = atlas->pctTextureScale();
        return createRaw(
            {.txnameDebug = txname,
             .urlDebug = found.entry->url,
             .url = page.url,
             .width = page.widthNative / scale,
             .height = page.heightNative / scale,
             .pctTextureScale = scale,
             .fFromManifest = true},
            {.region = part->rcRegion, .frame = part->rcFrame, .fRotated = part->fRotated});
    }
    return nullptr;
}

Ref<TextureSubExtended> Txman::createFromPng(const std::string& url, double width, double height,
                                             const Kloadfail& kloadfail) {
    return createRaw(
        {.txnameDebug = url,
         .urlDebug = url,
         .url = url,
         .width = width,
         .height = height,
         .pctTextureScale = 1,
         .kloadfail = kloadfail});
}

Ref<TextureSubExtended> Txman::createFromMovie(const std::string& url, double width, double height,
                                               bool fSnapToPowerOfTwo) {
    const double scale = ManifestTexture::pctTextureScaleForSkeletalOnlyDoNotUse();
    if (fSnapToPowerOfTwo && width > 0) {
        const double pixels = std::trunc(width * scale);
        const double snapped = std::exp2(std::ceil(std::log2(std::max(1.0, pixels)))) / scale;
        height *= snapped / width;
        width = snapped;
    }
    return createRaw(
        {.txnameDebug = url, .urlDebug = url, .url = url, .width = width, .height = height, .pctTextureScale = scale});
}

static Ref<ImageX> sized(Ref<ImageX> image, double width, double height) {
    if (width > 0) image->setWidth(width);
    if (height > 0) image->setHeight(height);
    return image;
}

Ref<ImageX> Txman::createImage(const std::string& txname, double width, double height) {
    return sized(make<ImageX>(create(txname)), width, height);
}

Ref<ImageX> Txman::createImageWithInsetTextureEdges(
    const std::string& txname, double insetLeft, double insetTop, double insetRight, double insetBottom, double width,
    double height) {
    const Ref<TextureSubExtended> all = create(txname);
    const Rect inner{
        insetLeft, insetTop, all->width() - insetLeft - insetRight, all->height() - insetTop - insetBottom};
    return sized(make<ImageX>(make<SubTexture>(all, SubTexture::Cut{.region = inner, .frame = {}})), width, height);
}

Ref<ImageX> Txman::createImageFromMovie(const std::string& url, double width, double height, bool fSnapToPowerOfTwo) {
    return make<ImageX>(createFromMovie(url, width, height, fSnapToPowerOfTwo));
}

Ref<Armature> Txman::buildArmature(const std::string& txname, const std::string& nameArmature) {
    const ManifestTexture& manifest = *ManifestTexture::getManifest(txname).manifest;
    const Json* skeleton = manifest.getSkeletalData(txname);
    const Json* pieces = manifest.getSkeletalTextureAtlas(txname);
    if (!skeleton || !pieces) return nullptr;
    // One texture for all figures of an animation.
    auto own = std::find_if(textures_.begin(), textures_.end(), [&](auto& t) { return t->txnameDebug() == txname; });
    const Ref<TextureSubExtended> texture = own == textures_.end() ? create(txname) : *own;
    for (const Json& armature : (*skeleton)["armatures"]) {
        if (!nameArmature.empty() && armature["name"].text() != nameArmature) continue;
        return make<Armature>(texture, armature, (*pieces)["pieces"]);
    }
    return nullptr;
}

void Txman::destroy(const Texture* texture) {
    if (!fNeeded()) return;
    auto found = std::find_if(textures_.rbegin(), textures_.rend(), [&](const auto& t) { return t == texture; });
    Assert::check(found != textures_.rend(),
                  "Cannot find texture that we are trying to destroy.  Are you passing in a SubTexture of the one that "
                  "you are trying to destroy?");
    if (found == textures_.rend()) return;
    (*found)->dispose();
    textures_.erase(std::next(found).base());
}

void Txman::destroyImage(const Weak<Txman>& txman, ImageX& image) {
    const Ref<Txman> manager = txman.lock();
    const auto texture = as<TextureSubExtended>(image.texture());
    image.dispose();
    if (manager && texture && !texture->fDisposed()) manager->destroy(texture.get());
}

bool Txman::fNeeded() const {
    Assert::check(!fDisposed_,
                  "Either the wrong Txman is being asked to dispose of this texture or this Txman has already been "
                  "disposed of.");
    return !fDisposed_;
}

// --- atlases ---

void Txman::useAtlas(const std::string& txname, bool fLazyLoad) {
    Ref<Atlas> atlas(Atlas::getByName(txname));
    Assert::check(bool(atlas), "Cannot use atlas that is not part of an already loaded manifest: " + txname);
    if (!atlas) return;
    atlas->incRefcount();
    Use& use = atlases_.emplace_back(Use{atlas, {}});
    if (fLazyLoad) return;
    const double scale = atlas->pctTextureScale();
    for (const Atlas::Page& page : atlas->pages()) {
        const std::string name = txname + "[" + std::to_string(use.pages.size()) + "]";
        use.pages.push_back(CacheTexture::createTexture(
            {.txnameDebug = name,
             .urlDebug = page.url,
             .url = page.url,
             .width = page.widthNative / scale,
             .height = page.heightNative / scale,
             .pctTextureScale = scale,
             .fFromManifest = true}));
    }
}

void Txman::releaseAtlas(const std::string& txname) {
    auto found =
        std::find_if(atlases_.begin(), atlases_.end(), [&](const Use& u) { return u.atlas->txname() == txname; });
    Assert::check(found != atlases_.end(), "Cannot find a use of atlas: " + txname);
    if (found == atlases_.end()) return;
    found->atlas->decRefcount();
    atlases_.erase(found);
}

// --- bytes ---

void Txman::loadBytes(const std::string& txname, Callback<void(const std::string&, const Bytes&)> onComplete) {
    ++cbytesLoading_;
    CacheByteArray::loadBytes(
        ManifestTexture::getManifest(txname).entry->urlPng,
        {this, [this, txname, onComplete](const Bytes& bytes) {
             --cbytesLoading_;
             if (fDisposed_) return;
             if (bytes) bytes_.emplace_back(txname, bytes);
             onComplete(txname, bytes);
         }});
}

Txman::Bytes Txman::getBytes(const std::string& txname) {
    Bytes bytes = CacheByteArray::getBytes(ManifestTexture::getManifest(txname).entry->urlPng);
    if (bytes) bytes_.emplace_back(txname, bytes);
    return bytes;
}

void Txman::releaseBytes(const Bytes& bytes) {
    auto found = std::find_if(bytes_.begin(), bytes_.end(), [&](const auto& held) { return held.second == bytes; });
    Assert::check(found != bytes_.end(),
                  "Cannot release bytes that we do not have in our storage state.  Either we didn't create these or "
                  "they have already been released");
    if (found != bytes_.end()) bytes_.erase(found);
}

void Txman::dispose() {
    Ref<Txman> keep(this);
    std::erase(liveTxmans(), this);
    place_.leave();
    fDisposed_ = true;
    for (auto texture = textures_.rbegin(); texture != textures_.rend(); ++texture) (*texture)->dispose();
    textures_.clear();
    while (!atlases_.empty()) releaseAtlas(std::string(atlases_.front().atlas->txname()));
    bytes_.clear();
    for (Wait& wait : waits_) wait.functions.clear();
}

}  // namespace zantalia
