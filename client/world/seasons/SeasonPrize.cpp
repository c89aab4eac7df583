#include "client/world/seasons/SeasonPrize.h"

#include "client/core/tweening/ValueTween.h"
#include "client/diag/Output.h"
#include "client/model/Mcache.h"
#include "client/rooms/Room.h"
#include "client/world/RoomObject3D.h"

namespace zantalia {

using runtime::make;

PrizeItems itemsOf(std::initializer_list<ItemRange> ranges) {
    PrizeItems items;
    for (const ItemRange& range : ranges) {
        for (int id = range.first; id <= range.last; id += range.step) items.push_back(id);
    }
    return items;
}

const PrizeItems& commonSweets() {
    static const auto& sweets = *new PrizeItems(itemsOf(
        {{5059, 5059, 1}, {5691, 5795, 4}, {5067, 5067, 1}, {10395, 10515, 4}, {5063, 5063, 1}, {10170, 10274, 4}}));
    return sweets;
}

const PrizeItems& biggerSweets() {
    static const auto& sweets = *new PrizeItems(itemsOf(
        {{5058, 5058, 1}, {5690, 5794, 4}, {5062, 5062, 1}, {10169, 10273, 4}, {5066, 5066, 1}, {10394, 10514, 4}}));
    return sweets;
}

SeasonPrize::SeasonPrize(int itemid, const Ready& onReady) : itemid_(itemid) {
    const auto known = [this, onReady](ParamsGetItemInfo* answer) {
        if (!answer || !answer->getItem(itemid_)) {
            return Output::error("Error: bad item id? " + std::to_string(itemid_));
        }
        item_ = answer->item();
        constexpr double kPictureScale = 3.75;  // 225 of the room's units across
        picture_ = make<RoomObject3D>(Position(), kPictureScale);
        picture_->loadAssets({item_->getInventoryImageURL()});
        if (onReady) onReady();
    };
    Mcache::getItemInfo({itemid}, {this, known});
}

void SeasonPrize::riseFrom(Room& room, const Position& from) const {
    constexpr double kLength = 4000, kAppears = 500, kGrows = 1000, kGoes = 3500, kRise = 180, kSmall = 0.2;
    if (!picture_) return;
    picture_->setFilters({runtime::Filter::glow(0xFFFFFF, 1, 12, 12)});
    picture_->setAlpha(0);
    room.addItem(picture_, from);
    const double full = picture_->getScale();
    const auto rise = [picture = picture_.get(), from, full](double t) {
        picture->setPosition(Position(from.a, from.b, from.c + kRise * t / kLength));
        picture->setAlpha(std::min(t / kAppears, 1.0) * std::clamp((kLength - t) / (kLength - kGoes), 0.0, 1.0));
        picture->setScale(full * (kSmall + (1 - kSmall) * std::min(t / kGrows, 1.0)));
    };
    const auto gone = [picture = picture_.get()](double) {
        Ref<RoomObject3D> keep(picture);
        picture->destroy();
        picture->removeFromParent();
    };
    make<ValueTween>(
        ValueTween::Function(picture_.get(), rise), ValueTween::Function(picture_.get(), gone), 0, kLength, kLength)
        ->setEasing(Easing::linear);
}

}  // namespace zantalia
