#include "client/menus/ActionButton.h"

#include "client/assets/ArtLibrary.h"
#include "client/shell/ShellPlayers.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "runtime/Clip.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTileArt = 36;

ActionButton::ActionButton(Ref<ActionItem> item, double size) : item_(std::move(item)), size_(size) {
    setName(std::to_string(item_->getItemID()));
    setButtonMode(true);
    setMouseChildren(false);
    tile_ = addChild(ArtLibrary::create("ActionButton"));
    tile_->setScale(size / kTileArt);
    if (auto clip = as<Clip>(tile_)) {
        clip->gotoAndStop("up");
        listen("rollOver", this, [clip = clip.get()] { clip->gotoAndStop("over"); });
        listen("rollOut", this, [clip = clip.get()] { clip->gotoAndStop("up"); });
    }
    count_ = TextHelper::buildDialogText({}, TextHelper::setFormat(12, Klocalefont::BLACK, Colors::White));
    FilterHelper::setFiltersFor(count_, {Filter::glow(Colors::Ink, 1, 4, 4, 10)});  // it lies on the picture
    ToolTip::addTooltipToObject(this, LS(item_->getItem()->getNameBase()), ToolTip::kAlignBotCenter);
    loader_ = make<ImageLoadHelper>(std::vector{item_->getItem()->getInventoryImageURL()}, nullptr,
                                    ImageLoadHelper::Complete(this, &ActionButton::onPicture));
    loader_->load();
    updateCount();
}

void ActionButton::onPicture() {
    Ref<DisplayObject> picture = loader_->getContent(0);
    if (!picture) return;
    addChild(picture);
    SpriteHelper::scaleToFit(*picture, size_ * 0.74, size_ * 0.74);
    SpriteHelper::centerUsingImageBounds(*picture, int(size_ / 2), int(size_ / 2 - 1));
    addChild(count_);
}

bool ActionButton::isLocked(const ActionItem& item) {
    return item.getItem()->getMinimumLevel() > int(ShellPlayers::getMe()->level);
}

void ActionButton::updateCount() {
    const int count = item_->getCount();
    FString text;
    if (isLocked(*item_)) {
        text = LS("shell.miniprofile.level", item_->getItem()->getMinimumLevel());
    } else if (item_->hasFiniteQuantity()) {
        text = FS(std::to_string(std::max(0, count)));
    }
    count_->setText(text);
    count_->setPosition(size_ - count_->width(), size_ - count_->height() + 3);
    const bool fNone = !fEnabled_ || isLocked(*item_) || count <= 0;
    setAlpha(fNone ? 0.5 : 1);
    setMeant(*this, Meant::Pale, fNone);
}

void ActionButton::enable(bool fOn) {
    fEnabled_ = fOn;
    setTouchable(fOn);
    updateCount();
}

}  // namespace zantalia
