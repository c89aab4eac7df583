/*
 * Supplies the pictures on the reels: one piece per symbol and height in rows, and a blurred
 * bitmap of each on request. putPos registers a symbol's pictures, getPosAsMC lends a piece from
 * the pool, and destroyPosAsMC resets it and gives it back for the next use. getBitmap borrows a
 * piece in the same way for as long as it draws. Pieces and bitmaps are kept once made, so
 * pictures must be registered before the first request for their symbol.
 */
#include "client/slots/reels/ReelPositionMap.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/diag/Output.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

// --- a piece ---

SpriteReelPos::SpriteReelPos(const std::string& picture, const KposType& type, int numRowsTall)
    : type(type), numRowsTall(numRowsTall) {
    // Without a picture the piece stays empty and clip_ unset, so play and stop do nothing on it.
    if (picture.empty()) return;
    auto art = ArtLibrary::create(picture);
    ClipHelper::stopRecursive(art.get(), 1);
    clip_ = as<Clip>(art);
    const Plat& plat = Plat::current();
    if (clip_ && plat.Slots_fUseBitmapReelsInSlots()) {
        cached_ = addChild(BitmapClip::buildFromClip(*clip_));
        const int step = std::max(1, plat.Slots_cframeSkipBitmapReel());
        // Runs from the last frame to the first so that a removal doesn't shift the frames still
        // to be checked. With a step of 3, frames 1, 4 and 7 of 8 stay, and the rate below drops
        // from 24 to 8, which keeps the speed.
        for (int frame = cached_->totalFrames(); frame > 0; --frame) {
            if ((frame - 1) % step) cached_->removeFrameAt(frame - 1);
        }
        cached_->setFrameRate(24 / step);
        cached_->gotoAndStop(1);
    } else {
        addChild(art);
    }
    if (&type != &KposType::DoubleWild) return;
    auto times = TextHelper::buildDialogText(FS("x2"), TextHelper::setFormat(26, Klocalefont::BOLD, Colors::White));
    times->setFilters({Filter::glow(0xC0203A, 1, 5, 5, 8)});
    addChild(times)->setPosition(art->width() - times->width() - 4, art->height() - times->height());
}

// Does nothing if already playing, so repeated calls don't restart the animation. Pieces with
// fewer than two frames stay still, as do all on a platform without complex animations.
void SpriteReelPos::play() {
    if (fPlaying_ || !clip_ || clip_->totalFrames() < 2 || !Plat::current().fSupportsComplexAnimations()) return;
    fPlaying_ = true;
    if (cached_) return cached_->gotoAndPlay(1);
    ClipHelper::playRealtime(clip_.get(), 1, clip_->totalFrames(), 24, {}, nullptr, true, 2);
}

void SpriteReelPos::stop() {
    // Clears the flag and tests its former value in one step; a piece that wasn't playing is left
    // alone.
    if (!clip_ || !std::exchange(fPlaying_, false)) return;
    if (cached_) return cached_->gotoAndStop(1);
    ClipHelper::stopRealtime(clip_.get());
    ClipHelper::stopRecursive(clip_.get(), 1);
}

void SpriteReelPos::setEnabled(bool fEnabled) {
    // Dimmed colours are cut to 0.3 and raised by 40, so 200 becomes 100 and black becomes a dark
    // grey.
    setColorTransform(fEnabled ? ColorTransform{} : ColorTransform{0.3, 0.3, 0.3, 0.8, 40, 40, 40, 0});
}

// --- a kind ---

int ReelPosition::largestUpTo(int height) const {
    // Tries the tallest first and falls back to 1 without asking whether that picture exists. With
    // heights 1 and 3 on hand, a limit of 2 gives 1 and a limit of 5 gives 3.
    for (int tall = std::min(height, maxHeight()); tall > 1; --tall) {
        if (fHas(tall)) return tall;
    }
    return 1;
}

int ReelPosition::getRandomHeight(int minimum) const {
    std::vector<int> heights;
    for (int height = minimum; height <= maxHeight(); ++height) {
        if (fHas(height)) heights.push_back(height);
    }
    // With nothing of at least the minimum height, the minimum itself is returned, though it has
    // no picture.
    return heights.empty() ? minimum : Chance::oneOf(heights);
}

// --- all kinds ---

ReelPositionMap::ReelPositionMap(std::string window, double width, double height)
    : window(std::move(window)), width(width), height(height), pool_([this](const Key& key) {
          // Runs only when the pool has no free piece for the key. It holds this, so the map must
          // stay where it was built. Pictures are listed by height, the first being one row tall.
          const ReelPosition& position = getPos(KposType::fromID(key.first));
          return make<SpriteReelPos>(
              position.fHas(key.second) ? position.pictures[key.second - 1] : "", *position.type, key.second);
      }) {}

void ReelPositionMap::putPos(const KposType& type, std::vector<std::string> pictures) {
    positions_.insert_or_assign(type.id(), ReelPosition{&type, std::move(pictures)});
}

const ReelPosition& ReelPositionMap::getPos(const KposType& type) const {
    static const ReelPosition none;
    const auto found = positions_.find(type.id());
    if (found != positions_.end()) return found->second;
    Output::warn("No picture for symbol " + type.toString());
    return none;
}

// Whoever takes a piece must return it through destroyPosAsMC, or the pool will make a new one
// each time.
Ref<SpriteReelPos> ReelPositionMap::getPosAsMC(const KposType& type, int height) {
    return pool_.allocate({type.id(), height});
}

// Undoes what a user may have changed before the piece goes back: animation, dimming, visibility
// and parent. Its position stays as it was, so the next user must set it. Returning a piece twice
// makes the pool throw.
void ReelPositionMap::destroyPosAsMC(const Ref<SpriteReelPos>& piece) {
    piece->stop();
    piece->setEnabled(true);
    piece->setVisible(true);
    piece->removeFromParent();
    pool_.destroy(piece);
}

const std::shared_ptr<Pixels>& ReelPositionMap::getBitmap(const KposType& type, int height) {
    std::shared_ptr<Pixels>& pixels = bitmaps_[{type.id(), height}];
    if (pixels) return pixels;
    pixels = std::make_shared<Pixels>(int(width), int(this->height * height));
    const Ref<SpriteReelPos> piece = getPosAsMC(type, height);
    auto holder = make<Sprite>();
    holder->addChild(piece);
    // The blur is vertical only, like a spinning reel. It sits on the holder, so the piece returns
    // to the pool without a filter.
    holder->setFilters({Filter::blur(0, Kworld::current().fDazmora() ? 8 : 30)});
    PixelTools::draw(*pixels, *holder);
    pixels->touch();
    destroyPosAsMC(piece);
    return pixels;
}

}  // namespace zantalia
