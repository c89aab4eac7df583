#include "client/roomgames/races/RacePrize.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/assets/SADLoader.h"
#include "client/boot/Interface.h"
#include "client/core/localization/LString.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Pcache.h"

namespace zantalia {

int RacePrize::myBody() {
    const Player* me = Pcache::playerMe();
    return me && me->isMale() ? 2 : 1;
}

void RacePrize::readFromMessage(const RacePrizeNews& news) {
    count_ = news.coins;
    if (news.itemid == 0) return;
    const auto lies = [&](const char* folder) { return news.url.find(folder) != news.url.npos; };
    item_ = runtime::make<Item>(news.itemid);
    item_->setNameBase(news.name);
    item_->setURL(Interface::imagePathOffset() + news.url);
    item_->setCategory(Item::kCategoryClothes);
    if (lies("i/textures/")) item_->setLocation("floo");
    if (lies("i/textures/") || lies("i/objects/")) {
        item_->setCategory(Item::kCategoryFurniture);
    } else if (lies("/emoticons/")) {
        item_->setCategory(Item::kCategoryStackable);
        item_->type_ = "emot";
    }
}

std::string RacePrize::name() const {
    return item_ ? item_->getName() : LS("prize.coins", StringUtils::formatInteger(count_)).toString();
}

Ref<runtime::DisplayObject> RacePrize::getImage(double width) const {
    if (!item_) {
        const Ref<runtime::DisplayObject> coin = ArtLibrary::create("Coin_Med");
        coin->setScale(width / coin->height());
        return coin;
    }
    const auto picture = runtime::make<SADLoader>();
    picture->setVisible(false);
    const auto fit = [picture = picture.get(), width] {
        runtime::DisplayObject& drawn = *picture->content();  // its middle may be anywhere
        const runtime::Rect box = drawn.bounds(picture);
        const double side = std::max(box.width, box.height);
        drawn.setPosition(drawn.x() - box.x + (side - box.width) / 2, drawn.y() - box.y + (side - box.height) / 2);
        picture->setScale(width / side);
        picture->setVisible(true);
    };
    picture->listen("complete", picture.get(), fit);
    picture->load(item_->getInventoryImageURL());
    return picture;
}

}  // namespace zantalia
