// The promotion on the mail page: a picture, what it is about, and the way there.
#include "client/ads/FeaturedOffers.h"
#include "client/assets/HelperQload.h"
#include "client/core/web/URLHelper.h"
#include "client/protocol/WebserverRequest.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::DisplayObject;
using runtime::make;
using runtime::Sprite;

static void report(const char* action, const Offer& promotion) {
    WebserverRequest::kPromoService.send({{"action", action}, {"message_id", std::to_string(promotion.message_id)}});
}

static void addPicture(const Ref<Sprite>& panel, const std::string& url) {
    constexpr double kWidth = 150, kHeight = 100, kLeft = 12, kTop = 25;
    if (url.empty()) return;
    HelperQload::loadFile(
        url, {panel, [panel = panel.get()](const LoadedFile& file) {
                  if (!file.asset) return;
                  DisplayObject& picture = *panel->addChild(file.asset);
                  const double scale = std::min({1.0, kWidth / picture.width(), kHeight / picture.height()});
                  picture.setScale(scale);
                  picture.setPosition(kLeft + (kWidth - picture.width()) / 2, kTop + (kHeight - picture.height()) / 2);
              }});
}

static void onGetGems() {
    FeaturedOffers& offers = FeaturedOffers::getInstance();
    const Ref<Offer> promotion = offers.getEmailPromo();
    if (!promotion) return;
    report("5", *promotion);
    URLHelper::openWindow(promotion->offerUrl);
    offers.viewOffer(promotion);
}

Ref<Sprite> FeaturedOffers::getEmailOfferSprite() {
    constexpr double kWidth = 600, kHeight = 150, kTextLeft = 176, kTextWidth = 400;
    auto panel = make<Sprite>();
    const Ref<Offer> promotion = getEmailPromo();
    if (!promotion) return panel;
    panel->setName("emailOffer");
    DrawUtils::fillRoundRect(panel->graphics(), 0, 0, kWidth, kHeight, 0x1C1338, 16, 0.5);
    addPicture(panel, promotion->imageUrl);
    auto title = TextHelper::buildWrappedText(
        TextHelper::setFormat(18, Klocalefont::BOLD, 0xFFF4DF), FS(promotion->title), kTextWidth);
    auto body = TextHelper::buildWrappedText(
        TextHelper::setFormat(13, Klocalefont::NORMAL, 0xC7B6EA), FS(promotion->body), kTextWidth);
    auto button = make<SpriteButtonText>(
        Kbutton::Small(), LS("offers.promotion.go"), Btncontrol::Function(panel, [] { onGetGems(); }), 100, 30);
    panel->addChild(title)->setPosition(kTextLeft, 14);
    panel->addChild(body)->setPosition(kTextLeft, 18 + title->height());
    panel->addChild(button)->setPosition(kTextLeft, kHeight - 42);
    if (!std::exchange(promotion->displayedPromoNotified, true)) report("4", *promotion);
    return panel;
}

}  // namespace zantalia
