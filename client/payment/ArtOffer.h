#pragma once
#include <map>
#include <string>

#include "runtime/Sprite.h"

namespace zantalia {

class ImageLoadHelper;
using runtime::Ref;

// A picture that offers membership, with buttons of its own; its middle is at (0, 0). The world waits behind it, so the
// general offer stands in for a picture that doesn't come.
class ArtOffer : public runtime::Sprite {
public:
    using Texts = std::map<std::string, std::string>;  // keys of texts, by the names of the picture's fields
    // The size is that of the picture's frame: inside it things reach further than one sees.
    ArtOffer(const std::string& art, runtime::Point size, Texts texts = {});

protected:
    virtual void connect(runtime::Container& art);
    void hide() { removeFromParent(); }

private:
    void onLoaded(const Ref<runtime::DisplayObject>& content);

    const runtime::Point size_;
    const Texts texts_;
    Ref<ImageLoadHelper> loader_;
};

class SohoParkUpsell : public ArtOffer {
public:
    SohoParkUpsell() : ArtOffer("upsell/park_upsell", {641, 481}) {}
};

class BeachUpsell : public ArtOffer {
public:
    BeachUpsell();
};

// For the partner's players: a tap leads to his page.
class CaddelowUpsell : public ArtOffer {
public:
    CaddelowUpsell() : ArtOffer("upsell/caddelow_upsell", {700, 544}) {}

protected:
    void connect(runtime::Container& art) override;
};

}  // namespace zantalia
