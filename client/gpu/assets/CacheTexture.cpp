/*
 * Lets textures that show the same file in the same size share one master and its pixels. A master
 * enters itself in a map of plain pointers when it is made and leaves it when it is destroyed, so
 * the map keeps nothing alive. createTexture finds the master or makes it and starts its load,
 * then hands out a texture that holds it; the pixels follow in onLoaded. The bytes of files are
 * shared in a like way, through weak pointers.
 */
#include "client/gpu/assets/CacheTexture.h"

#include <map>

#include "client/assets/ArtFile.h"
#include "client/core/helpers/Assert.h"
#include "client/core/time/Delayer.h"
#include "runtime/Clip.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

using MasterKey = std::tuple<std::string, double, double>;

// Never destroyed: textures may go at the very end of the program.
static std::map<MasterKey, TextureMaster*>& textureMasters() {
    static auto& masters = *new std::map<MasterKey, TextureMaster*>;
    return masters;
}

static gpu::Qloadmgr& textureQueue() {
    static const auto& queue = *new Ref<gpu::Qloadmgr>(make<gpu::Qloadmgr>(10));
    return *queue;
}

// --- masters ---

TextureMaster::TextureMaster(const Request& request) : request_(request) {
    // The scale and the names are not in the key: of two requests for the same url and size, the
    // first decides pctTextureScale.
    textureMasters()[{request.url, request.width, request.height}] = this;
}

TextureMaster::~TextureMaster() {
    textureMasters().erase({request_.url, request_.width, request_.height});
    if (qloader_) qloader_->cancel();
}

void TextureMaster::loadFile() {
    // Does nothing while a load is under way. onLoaded clears the flag, so that reload can fetch
    // the file again.
    if (std::exchange(fLoading_, true)) return;
    qloader_ = textureQueue().add(
        make<gpu::QloaderModule>(request_.url, true, request_.kloadfail), {this, &TextureMaster::onLoaded});
}

// A movie as it looks at first, filling the size that was asked for.
static std::shared_ptr<Pixels> drawMovie(const ArtFile& file, double width, double height) {
    Ref<DisplayObject> movie = file.create();
    if (!movie || width < 1 || height < 1) return nullptr;
    auto clip = dynamic_cast<Clip*>(movie.get());
    const Rect view = clip && clip->movie() ? clip->movie()->view() : movie->localBounds();
    if (view.isEmpty()) return nullptr;
    // Part pixels are rounded up: 100.2 by 50 gives a picture of 101 by 50.
    auto pixels = std::make_shared<Pixels>(int(std::ceil(width)), int(std::ceil(height)));
    PixelTools::draw(*pixels, *movie,
                     Matrix::scaling(width / view.width, height / view.height) * Matrix::translation(-view.x, -view.y));
    return pixels;
}

void TextureMaster::onLoaded(gpu::QloaderModule& qloader) {
    // Held here first, as letting go of qloader_ below may free the loader that has the file.
    const Ref<ArtFile> file = qloader.file();
    const bool fCame = file && file->isReady() && !file->hasFailed();
    qloader_ = nullptr;
    fLoading_ = false;
    PixelsPtr pixels;
    if (fCame) {
        const double scale = request_.pctTextureScale;
        pixels = file->pixels() ? file->pixels() : drawMovie(*file, request_.width * scale, request_.height * scale);
    }
    setPixels(pixels, request_.pctTextureScale);
}

std::size_t TextureMaster::cbyteMemorySize() const {
    if (pixels()) return pixels()->bytes();
    const double scale = request_.pctTextureScale;
    // Estimated at 4 bytes a pixel until the pixels are there: 200 by 100 units at scale 0.5 count
    // as 20000.
    return std::size_t(request_.width * scale * request_.height * scale * 4);
}

// --- the cache ---

Ref<TextureSubExtended> CacheTexture::createTexture(const TextureMaster::Request& request, const SubTexture::Cut& cut) {
    auto found = textureMasters().find({request.url, request.width, request.height});
    Ref<TextureMaster> master;
    if (found != textureMasters().end()) {
        // One that is known is not loaded again here, even if its file has failed; reload does
        // that.
        master = found->second;
    } else {
        master = make<TextureMaster>(request);
        master->loadFile();
    }
    return make<TextureSubExtended>(master, cut, request.txnameDebug, request.urlDebug);
}

std::size_t CacheTexture::cbyteTotalMemory() {
    std::size_t total = 0;
    for (const auto& [key, master] : textureMasters()) total += master->cbyteMemorySize();
    return total;
}

int CacheTexture::ctextureMaster() { return int(textureMasters().size()); }

void CacheTexture::reload() {
    for (const auto& [key, master] : textureMasters()) master->loadFile();
}

static std::map<std::string, std::weak_ptr<const std::string>>& heldBytes() {
    static auto& held = *new std::map<std::string, std::weak_ptr<const std::string>>;
    return held;
}

void CacheByteArray::loadBytes(const std::string& url, const Callback<void(const Bytes&)>& onComplete) {
    // Bytes that are still held come on the next frame, so the callback does not run inside this
    // call.
    if (Bytes bytes = heldBytes()[url].lock()) return Delayer::nextFrameWithParams(onComplete, bytes);
    gpu::Qloadmgr::qloadmgrForUrl(url).add(
        make<gpu::QloaderData>(url), {onComplete, [url, onComplete](gpu::QloaderData& qloader) {
                                          Bytes bytes;
                                          if (!qloader.bytes().empty()) {
                                              bytes = std::make_shared<const std::string>(qloader.bytes());
                                              // Entered before the callback, so that getBytes
                                              // finds them there. The entry is weak and lapses
                                              // once nobody holds the bytes.
                                              heldBytes()[url] = bytes;
                                          }
                                          onComplete(bytes);
                                      }});
}

CacheByteArray::Bytes CacheByteArray::getBytes(const std::string& url) {
    Bytes bytes = heldBytes()[url].lock();
    Assert::check(bool(bytes), "Cannot get bytes that have not been loaded");
    return bytes;
}

}  // namespace zantalia
