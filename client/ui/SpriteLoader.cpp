/*
 * Shows a placeholder in a box of fixed size until an asset has loaded, then puts the picture in
 * its place. The constructor queues the first load, which ends in onLoaded or onError; an error
 * may start one more load from the alternative address. The options, including the queue, are
 * needed until a load succeeds and are dropped then.
 */
#include "client/ui/SpriteLoader.h"

#include "client/core/helpers/BitmapClip.h"
#include "client/diag/Output.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

SpriteLoader::SpriteLoader(int width, int height, const std::string& url, Options options)
    : dxWidth_(width), dyHeight_(height), options_(std::move(options)) {
    // Invisible, it still gives the box its size and takes the pointer.
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, height, Colors::White, 8, options_.fOutline ? 0.3 : 0);
    placeholder_ = options_.dobDefault;
    if (!placeholder_) {
        const KspriteLoading* kind = options_.kspriteLoading ? options_.kspriteLoading : &KspriteLoading::Wave;
        placeholder_ = kind->create(options_.colorLoading);
        // Shrinks before centring, because the centre depends on the scaled size. A placeholder
        // supplied by the caller is neither scaled nor moved.
        SpriteHelper::shrinkToFit(*placeholder_, width - 2, height - 2);
        SpriteHelper::centerUsingImageBounds(*placeholder_, width / 2, height / 2);
    }
    addChild(placeholder_);
    if (!options_.qloadmgr) options_.qloadmgr = make<Qloadmgr>(1);
    load(url);
}

// Usable only until onLoaded clears options_, which takes the queue with it.
void SpriteLoader::load(const std::string& url) {
    options_.qloadmgr->add(
        make<QloaderAsset>(url), {this, &SpriteLoader::onLoaded}, nullptr, {this, &SpriteLoader::onError});
}

void SpriteLoader::onError() {
    // Taking the address out of the options means it is tried once; a further failure finds none,
    // sets fMissing_ and leaves the placeholder standing.
    const std::string url = std::exchange(options_.urlAlternative, "");
    fMissing_ = url.empty();
    if (!fMissing_) load(url);
}

void SpriteLoader::onLoaded(QloaderAsset& qloader) {
    loader_ = qloader.loader();
    dynamic_cast<Clip*>(loader_->content()) && options_.fBitmapClip ? showBitmapClip() : showPicture();
    removeChild(placeholder_);
    placeholder_ = nullptr;
    // The drawn box gave the sprite its size; from now on the picture does.
    graphics().clear();
    options_.onLoaded(*loader_);
    // Comes last, since the display choices and the callback are read from here; clearing also
    // lets go of whatever they hold.
    options_ = {};
}

void SpriteLoader::showBitmapClip() {
    // The cast relies on onLoaded having checked the content's type. The converted clip is shown
    // and loader_ itself is not added.
    Ref<BitmapClip> clip = BitmapClip::buildFromClip(static_cast<Clip&>(*loader_->content()));
    if (options_.fScaleToFit) SpriteHelper::scaleToFit(*clip, dxWidth_, dyHeight_, true);
    Output::trace("BITMAP TOTAL FRAMES: " + std::to_string(clip->totalFrames()));
    if (options_.fCenter) SpriteHelper::centerUsingImageBounds(*clip, dxWidth_ / 2, dyHeight_ / 2);
    addChild(clip);
}

void SpriteLoader::showPicture() {
    if (options_.fScaleToFit) SpriteHelper::scaleToFit(*loader_, dxWidth_, dyHeight_);
    if (options_.fCenter) SpriteHelper::centerUsingImageBounds(*loader_, dxWidth_ / 2, dyHeight_ / 2);
    // Index 0 puts the picture beneath any children already present.
    addChildAt(loader_, 0);
}

}  // namespace zantalia
