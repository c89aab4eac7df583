#include "client/payment/SpriteBonusOffer.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/protocol/WebserverRequest.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

static constexpr char kBonusSet[] = "bonus_set";

namespace {

// The bonus as the web server tells it, asked for once.
struct ResidencyBonus : EventDispatcher {
    int gems = -1, days = -1;  // -1: not known yet
    Ref<HttpRequest> request;

    void ask() {
        if (request) return;
        // Whoever shows it next asks again.
        const WebserverRequest::Function failed(this, [this] { request = nullptr; });
        request = WebserverRequest::kPaymentGetProductsAndPaymentMethods.send(
            {}, {this, &ResidencyBonus::onProducts}, failed, failed);
    }
    void onProducts() {
        const Xml products = Xml::parse(std::exchange(request, nullptr)->text());
        for (const Xml& product : products.children("product")) {
            const bool fResidency = lowerCase(product.child("type").text()) == "membership" &&
                                    product.child("residencyType").integer() != kClubMembership;
            if (!fResidency) continue;
            return SpriteBonusOffer::setBonus(
                products.child("bonusGems").integer(), products.child("bonusGemDaysLeft").integer());
        }
    }
    static constexpr int kClubMembership = 2;
};

Ref<ResidencyBonus>& residencyBonus() {
    static auto& bonus = *new Ref<ResidencyBonus>(make<ResidencyBonus>());
    return bonus;
}

const PlayerReset::Entry kForgetBonus([] { residencyBonus() = make<ResidencyBonus>(); });

}  // namespace

SpriteBonusOffer::~SpriteBonusOffer() = default;

SpriteBonusOffer::SpriteBonusOffer() {
    if (residencyBonus()->gems != -1) {
        onBonus();
    } else {
        residencyBonus()->listen(kBonusSet, this, &SpriteBonusOffer::onBonus);
        residencyBonus()->ask();
    }
}

void SpriteBonusOffer::setBonus(int cgemBonus, int cdayBonus) {
    residencyBonus()->gems = cgemBonus;
    residencyBonus()->days = cdayBonus;
    residencyBonus()->dispatchEvent(Event(kBonusSet));
}

void SpriteBonusOffer::onBonus() {
    residencyBonus()->removeEventListener(kBonusSet, {this, &SpriteBonusOffer::onBonus});
    if (residencyBonus()->gems <= 0 || residencyBonus()->days <= 0) return;
    const std::string art = Interface::imagePathOffset() + "i/t/payment_choice/bonusoffers.svg";
    loader_ = make<ImageLoadHelper>(std::vector{URLHelper::urlWithVersion(art)}, nullptr,
                                    ImageLoadHelper::Complete(this, &SpriteBonusOffer::onArt));
    loader_->load();
}

void SpriteBonusOffer::onArt() {
    auto art = as<Container>(loader_->getContent(0));
    if (!art) return;
    const int days = residencyBonus()->days;
    const std::pair<const char*, FString> texts[] = {
        {"gemNumber", std::to_string(residencyBonus()->gems)},
        {"TenText", std::to_string(days / 10 % 10)},
        {"onesText", std::to_string(days % 10)},
        {"upgradeNow", LS("bonusoffer.upgrade_now")},
        {"daysLeft", LS(days == 1 ? "bonusoffer.days_left.singular" : "bonusoffer.days_left.multiple")},
    };
    for (const auto& [name, text] : texts) {
        if (auto field = dynamic_cast<TextField*>(art->childByName(name))) {
            LocaleTextField::replaceTextField(field, text);
        }
    }
    addChild(art);
}

}  // namespace zantalia
