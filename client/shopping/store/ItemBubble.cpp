#include "client/shopping/store/ItemBubble.h"

#include <cmath>

#include "client/assets/HelperQload.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/web/URLHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/InputEvents.h"
#include "runtime/LastTap.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

// --- the thing ---

SpriteItemInBubble::SpriteItemInBubble(const Ref<Item>& item, int size) : item_(item), size_(size) {
    setTouchable(false);
    show(item->isFurniture() ? item->getStorePreviewImageURL() : item->getInventoryImageURL());
    if (item->isEnchantment()) EnterFrameHelper::addListener({this, &SpriteItemInBubble::sway}, false);
    if (!ItemBubble::itemSupportsRotation(*item) || !item->isFurniture()) return;
    HelperQload::loadFile(
        URLHelper::urlWithVersion(item->getBaseURL() + "/item.xml"), {this, &SpriteItemInBubble::onDescription});
}

SpriteItemInBubble::~SpriteItemInBubble() {
    EnterFrameHelper::removeListener({this, &SpriteItemInBubble::sway}, false);
}

void SpriteItemInBubble::onDescription(const LoadedFile& file) {
    for (const Xml& view : file.xml.child("part").children("view")) sides_.push_back(view["source"]);
}

void SpriteItemInBubble::turn(int by) {
    if (sides_.empty()) return;
    const int count = int(sides_.size());
    side_ = (side_ + by + count) % count;
    show(URLHelper::urlWithVersion(item_->getBaseURL() + "/" + sides_[std::size_t(side_)]));
}

void SpriteItemInBubble::show(const std::string& url) {
    if (picture_) picture_->removeFromParent();
    picture_ = addChild(make<SpriteLoader>(size_, size_, url));
    picture_->setPosition(-size_ / 2, -size_ / 2);
}

void SpriteItemInBubble::sway() {
    constexpr double kSlowly = 900, kDegrees = 5, kRise = 6;
    const double phase = Clock::now() / kSlowly;
    setRotation(std::sin(phase) * kDegrees);
    picture_->setY(-size_ / 2 + std::sin(phase * 2) * kRise);
}

// --- the bubble ---

ItemBubble::ItemBubble(Point center, int size) : center_(center), size_(size) {
    listen("addedToStage", this, [this] { setListening(true); });
    listen("removedFromStage", this, [this] { setListening(false); });
}

void ItemBubble::setListening(bool fListen) {
    if (!stage2d()) return;
    const Listener key(this, &ItemBubble::onKey);
    stage2d()->removeEventListener("keyDown", key);
    if (fListen) stage2d()->addEventListener("keyDown", key);
}

void ItemBubble::onKey(KeyboardEvent& event) {
    const int by = event.keyCode() == key::Left ? -1 : event.keyCode() == key::Right ? 1 : 0;
    if (by && visible() && !dynamic_cast<TextField*>(event.target())) rotate(by);
}

void ItemBubble::setArrows(const Ref<DisplayObject>& left, const Ref<DisplayObject>& right) {
    arrows_ = {left, right};
    showArrows();
}

void ItemBubble::showArrows() {
    for (const Ref<DisplayObject>& arrow : arrows_) {
        arrow->setVisible(shown_ && itemSupportsRotation(shown_->item()));
    }
}

void ItemBubble::setNote(const FString& words) {
    note_ = addChild(
        TextHelper::buildCenteredLabel(TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream), words, size_));
    note_->setPosition(center_.x - size_ / 2, center_.y - note_->height() / 2);
}

void ItemBubble::showItem(const Ref<Item>& item) {
    if (shown_ && &shown_->item() == item.get()) return;
    if (shown_) shown_->removeFromParent();
    if (note_) std::exchange(note_, nullptr)->removeFromParent();
    shown_ = addChild(make<SpriteItemInBubble>(item, size_));
    shown_->setPosition(center_.x, center_.y);
    setVisible(true);
    showArrows();
}

void ItemBubble::rotate(int by) {
    if (shown_) shown_->turn(by);
}

bool ItemBubble::itemSupportsRotation(const Item& item) {
    const std::string& place = item.getLocation();
    return !item.isEnchantment() && place != "them" && place != "floo" && place != "wall" && place != "wind";
}

Ref<SpriteButton> makeSpinButton(const std::string& side, Btncontrol::Function onClick) {
    const std::string art = "Spin_" + side;
    auto button = make<SpriteButton>(make<Kbutton>(art + "_Up", art + "_Over", art + "_Down"), std::move(onClick));
    button->setName("spin" + side);
    countEachTap(*button);
    return button;
}

}  // namespace zantalia
