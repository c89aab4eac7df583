#include "client/inventory/boxes/DialogMagicBoxOpened.h"

#include "client/core/tweening/TweenHelper.h"
#include "client/model/Item.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

DialogMagicBoxOpened::DialogMagicBoxOpened(const Ref<Item>& item, const FString& title, bool fShowReturnMessage)
    : DialogBase2(600, fShowReturnMessage ? 420 : 405, {}, title, {.fCloseX = true}), words_(make<Sprite>()) {
    layout();
    const auto caption = [&](const FString& text) {
        return TextHelper::buildDialogText(
            text, Styles::textformatMysteryItemCaption, Styles::colorStoreTitle, 1, dxWidthInner() - 10);
    };
    Layr::List lines = {caption(item->getName())};
    if (fShowReturnMessage) {
        auto message = caption(LS("profile.magic_box.dialog.message"));
        message->setScale(std::min(1.0, (dxWidthInner() - 10) / message->width()));
        lines.insert(lines.end(), {5, message});
    }
    Layr::listV(Layr::Bottom, yBottom() - 5, lines, words_.get());
    Layr::centerX(xCenter(), lines);
    words_->setAlpha(0);
    addChild(words_);
    picture_ = make<LoaderItem>(*item, LoaderItem::Function(this, &DialogMagicBoxOpened::onLoaded), nullptr, true);
}

void DialogMagicBoxOpened::onLoaded(LoaderItem& picture) {
    addChild(Ref<LoaderItem>(&picture));
    SpriteHelper::scaleToFit(picture, dxWidthInner() - 60, 250, true);
    SpriteHelper::centerUsingImageBounds(picture, xCenter(), yCenter() - 30);
    for (const Ref<DisplayObject>& shown : {Ref<DisplayObject>(&picture), Ref<DisplayObject>(words_)}) {
        make<TweenHelper>(shown, "alpha", 0, 1, 1000)->start();
    }
}

}  // namespace zantalia
