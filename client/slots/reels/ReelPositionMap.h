#pragma once
#include "client/core/helpers/BitmapClip.h"
#include "client/slots/KposType.h"
#include "client/slots/reels/RecyclemapObject.h"

namespace zantalia {

// A symbol on a reel that stands: still, glad, or grey while others are shown.
class SpriteReelPos : public runtime::Sprite {
public:
    SpriteReelPos(const std::string& picture, const KposType& type, int numRowsTall);

    void play();
    void stop();
    void setEnabled(bool fEnabled);

    const KposType& type;
    const int numRowsTall;

private:
    Ref<runtime::Clip> clip_;
    Ref<BitmapClip> cached_;  // in its place, where a developer asked for it
    bool fPlaying_ = false;
};

// A kind of symbol on one machine. It may have pictures that are several rows tall.
struct ReelPosition {
    const KposType* type = &KposType::Any;
    std::vector<std::string> pictures;  // by height; "" where there is none

    bool fHas(int height) const { return height <= int(pictures.size()) && !pictures[height - 1].empty(); }
    int maxHeight() const { return std::max(1, int(pictures.size())); }
    int largestUpTo(int height) const;
    int getRandomHeight(int minimum = 1) const;
};

// The symbols of one machine, and the pieces that its reels use again and again.
class ReelPositionMap : public runtime::Shared {
public:
    static constexpr int kRows = 3;  // of a reel that show
    // `window` is the picture behind a reel.
    ReelPositionMap(std::string window, double width, double height);

    void putPos(const KposType& type, std::vector<std::string> pictures);
    // What was never put has no picture: its field stays empty.
    const ReelPosition& getPos(const KposType& type) const;

    Ref<SpriteReelPos> getPosAsMC(const KposType& type, int height);
    void destroyPosAsMC(const Ref<SpriteReelPos>& piece);
    // The symbol as it flies by.
    const std::shared_ptr<runtime::Pixels>& getBitmap(const KposType& type, int height);

    const std::string window;
    const double width, height;  // of a symbol

private:
    using Key = std::pair<int, int>;  // kind and height
    std::map<int, ReelPosition> positions_;
    RecyclemapObject<Key, SpriteReelPos> pool_;
    std::map<Key, std::shared_ptr<runtime::Pixels>> bitmaps_;
};

}  // namespace zantalia
