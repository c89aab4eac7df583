#pragma once
#include <string>

#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ImageLoadHelper;

// Offers a membership. Raises "complete" once its art has come; without the art it shows nothing.
class SpriteUpsell : public runtime::Sprite {
public:
    static bool hasShown();  // in this run
    static void resetShown();

    SpriteUpsell();
    ~SpriteUpsell() override;

    // Centred on the point. With the bonus that residents get at the moment, if there is one.
    void show(runtime::Container& parent, int x, int y, bool fBonus = false);
    void showModal(bool fBonus = false);
    // Why it is offered, in the place of the first text.
    void setContext(FString text) { context_ = std::move(text); }
    void hide() { removeFromParent(); }

private:
    void onArt(const runtime::Ref<runtime::DisplayObject>& art);
    void build();
    void buildTexts(runtime::Container& art);

    FString context_;
    runtime::Point at_;
    runtime::Ref<ImageLoadHelper> loader_;
    runtime::Ref<runtime::DisplayObject> art_;
    runtime::Ref<runtime::Sprite> overlay_;
    runtime::Ref<runtime::DisplayObject> bonus_;
};

}  // namespace zantalia
