#include "client/menus/GoldenKeyTab.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/menus/ShellToolTips.h"
#include "client/model/ActionItemCache.h"
#include "client/model/GoldenKey.h"
#include "client/shell/Places.h"
#include "client/shell/ShellPlayers.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

void GoldenKeyTab::update(std::optional<Date> serverTime, const Ref<DisplayObject>& picture) {
    const GoldenKey& key = GoldenKey::getInstance();
    if (!key.isPickedUp() || !key.getItem()) return remove();
    const Ref<Place> here = Places::currentPlace();
    const bool fOpens = serverTime && key.canClaimPrize(*serverTime);
    if (ripens_) std::exchange(ripens_, nullptr)->cancel();
    if (const Date start = key.getStartDate(); serverTime && *serverTime < start) {
        ripens_ = Delayer::call(double(start - *serverTime), {this, [this, start] { update(start); }});
    }
    fUsable_ = fOpens && here && !key.getDungeon().empty() && here->getName() == key.getDungeon();
    const FString tip =
        !fOpens    ? LS("shell.goldenkey.tooltip", key.getName(), key.getTargetDate())
        : fUsable_ ? FString(LS("shell.goldenkey.tooltip3"))
        : ShellPlayers::getMe()->isMember
            ? LS("shell.goldenkey.tooltip2", key.getName())
            : LS("shell.goldenkey.tooltip4", key.getName());
    if (id_) {
        tabs_->setTipText(id_, tip);
    } else {
        item_ = make<ActionItem>(key.getItem(), 0);
        item_->setCount(ActionItem::kUnlimited);
        ActionItemCache::addActionItemToCache(item_);
        id_ = tabs_->addTab(make<ActionButton>(item_, 30), {this, &GoldenKeyTab::onTab}, nullptr, tip);
    }
    if (picture) fly(picture);
}

void GoldenKeyTab::remove() {
    if (item_) ActionItemCache::removeItemFromCache(item_->getItemID());
    item_.reset();
    if (id_) tabs_->removeTab(std::exchange(id_, 0));
}

void GoldenKeyTab::onTab() {
    if (fUsable_) return throw_->startThrow(*item_);
    ShellToolTips::tell(tabs_->getTabByID(id_));
}

void GoldenKeyTab::fly(const Ref<DisplayObject>& picture) {
    constexpr double kFlight = 600, kOnTab = 30;
    SpriteHelper::moveToContainer(picture.get(), stage2d());
    const Rect box = picture->bounds(stage2d());
    const Point from = box.center(), middle = picture->localBounds().center();
    const Point to =
        SpriteStage2d::mapCoordToGlobal(tabs_->getTabByID(id_), {ActionTab::kWidth / 2, ActionTab::kHeight / 2});
    const double scale = picture->scaleX(), last = scale * kOnTab / std::max({box.width, box.height, 1.0});
    const auto step = [=](double part) {
        const double now = scale + (last - scale) * part;
        picture->setScale(now);
        picture->setPosition(
            from.x + (to.x - from.x) * part - middle.x * now, from.y + (to.y - from.y) * part - middle.y * now);
        if (part == 1) picture->removeFromParent();
    };
    flight_ = make<ValueTween>(ValueTween::Function(this, step), ValueTween::Function(this, step), 0, 1, kFlight);
}

}  // namespace zantalia
