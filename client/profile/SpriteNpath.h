#pragma once
#include "client/core/tweening/TweenerZoom.h"
#include "client/profile/SpriteProfileContent.h"

namespace zantalia {

// A page of icons: what lies below the last node of a path.
class SpriteNpath : public SpriteProfileContent {
public:
    SpriteNpath(Ref<Npath> npath, int width, int height, bool fLargeIcons = false);
    void refreshNpath();
    bool fResizeable() const override { return false; }

private:
    class Tile;
    const Ref<Npath> npath_;
    const int width_;
    const bool fLargeIcons_;
    std::vector<Ref<Tile>> tiles_;
};

}  // namespace zantalia
