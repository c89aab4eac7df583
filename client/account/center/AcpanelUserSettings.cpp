#include "client/account/center/AcsettingActionNameChange.h"
#include "client/account/center/AcsettingActionNameIcon.h"
#include "client/account/center/AcsettingTextCoupon.h"
#include "client/account/center/AcsettingTextEmail.h"
#include "client/account/center/DialogChangePassword.h"
#include "client/account/center/panels.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/text/CountryData.h"
#include "client/model/Pcache.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

AcpanelUserSettings::AcpanelUserSettings(Ref<SMessengerAccountCenter> messenger)
    : Acpanel(LS("account.userSet")), messenger_(std::move(messenger)), player_(Pcache::playerMe()) {
    const bool fMember = player_->isMember || player_->isPlatinum;
    const auto group = [](const char* title, const Rows& rows) { return make<Acgroup>(LS(title), rows); };
    card_ = player_->hasQuickBuy() ? group("account.ccRemove.title", removeCard()) : nullptr;
    setRgacgroup({
        group("account.security", {make<AcsettingTextEmail>(*player_)}),
        group("account.comm", people()),
        group("account.acco", self()),
        group("account.coup", {make<AcsettingTextCoupon>(messenger_)}),
        fMember ? group("account.trades.title", {trading()}) : nullptr,
        fMember && Plat::current().fShowAdsSetting() ? group("account.advert", {adverts()}) : nullptr,
        player_->getCreditCardSubscriptionOrderID() ? group("account.ccChange.title", changeCard()) : nullptr,
        player_->getHasRecurringSubscription() || player_->getHasRecurringPlatinumSubscription()
            ? group("account.remsub", cancelMembership())
            : nullptr,
        card_,
        Kworld::current().fDazmora() ? group("account.gamesettings", games()) : nullptr,
    });
}

void AcpanelUserSettings::setFoodAutoEquip(bool fAutoEquip) {
    if (food_) food_->setFValue(fAutoEquip);
}

// Only his parents may change who reaches a young player.
bool AcpanelUserSettings::fSettingLocked() const {
    return player_->whoCanChangePermissions() == Player::kParentOnlyCanChange;
}

Ref<AcsettingBoolean> AcpanelUserSettings::box(const FString& text, Player::Permission permission,
                                               const std::function<void(bool)>& then) {
    return make<AcsettingBoolean>(
        text, LS(text.key() + ".help"), player_->isOn(permission),
        AcsettingBoolean::Function(this, [this, permission, then](bool fOn) {
            tell(permission, fOn);
            if (then) then(fOn);
        }));
}

void AcpanelUserSettings::tell(Player::Permission permission, bool fOn) {
    messenger_->sendSetUserRight(permission, Setting::of(permission).valueOf(fOn));
}

AcpanelUserSettings::Rows AcpanelUserSettings::people() {
    const std::vector<AcsettingCombo::Choice> audience = {
        {int(Player::kAccessAll), LS("account.ever")},
        {int(Player::kAccessFriends), LS("account.frie")},
        {int(Player::kAccessNone), LS("account.nobo")}};
    const auto whoMay = [&](const char* description, const char* help, Player::Permission permission) {
        return make<AcsettingCombo>(
            Acsetting::Words{LS(description), LS(help)}, audience, player_->right(permission),
            AcsettingCombo::Function(this, [this, permission](const Value& chosen) {
                messenger_->sendSetUserRight(permission, int(chosen.number().value_or(0)));
            }));
    };
    auto chat = whoMay("account.cano", "account.selc", Player::kPermissionChatLevel);
    auto profile = whoMay("account.cansee", "account.whois", Player::kPermissionViewProfile);
    for (const auto& row : {chat, profile}) row->setFEnabled(!fSettingLocked());
    online_ = make<AcsettingCombo>(
        Acsetting::Words{LS("account.online"), LS("account.online.help")},
        std::vector<AcsettingCombo::Choice>{{0, LS("account.yes")}, {1, LS("account.no")}},
        player_->isFlagSet(Player::kFlagbitHideFriends) ? 1 : 0,
        AcsettingCombo::Function(this, [this](const Value& fHide) {
            constexpr std::uint32_t bit = 1u << Player::kFlagbitHideFriends;
            messenger_->sendSetFlags(fHide == 1 ? player_->flags | bit : player_->flags & ~bit);
        }));
    auto friends = box(LS("account.instant_friend"), Player::kPermissionInstantFriend);
    auto condo = whoMay("account.canv", "account.sele", Player::kPermissionEnterCondo);
    return {chat, profile, condo, online_, language(), translation(), friends};
}

// A new language shows once the program starts again.
Ref<AcsettingCombo> AcpanelUserSettings::language() {
    std::vector<AcsettingCombo::Choice> choices;
    std::string current = "en";
    for (const std::string& locale : GlobalStringResources::availableLocales()) {
        if (locale == GlobalStringResources::getLocale()) current = locale;
        choices.push_back({locale, LS("account.language." + locale), CountryData::getLanguageFlagURL(locale)});
    }
    return make<AcsettingCombo>(
        Acsetting::Words{.description = LS("account.language")}, choices, current,
        AcsettingCombo::Function(this, [this](const Value& chosen) {
            const std::string locale = chosen.text().value_or("");
            messenger_->sendSetLanguage(locale);
            if (locale == GlobalStringResources::getLocale()) return;
            inform(LS("account.language.title"), LS("account.language.text"));
        }));
}

// For those who help with the program's words.
Ref<AcsettingCombo> AcpanelUserSettings::translation() {
    const std::vector<std::string> locales = GlobalStringResources::translateLocales();
    if (locales.empty() || player_->moderator < Player::kModeratorVolunteer) return nullptr;
    std::vector<AcsettingCombo::Choice> choices = {{"", LS("account.language.none")}};
    std::string current;
    for (const std::string& locale : locales) {
        if (locale == player_->translationLocale) current = locale;
        choices.push_back({locale, LS("account.language." + locale)});
    }
    return make<AcsettingCombo>(
        Acsetting::Words{LS("account.translate"), LS("account.translate.help")}, choices, current,
        AcsettingCombo::Function(this, [this](const Value& chosen) {
            const std::string locale = chosen.text().value_or("");
            messenger_->sendSetTranslateLanguage(locale);
            player_->translationLocale = locale;
        }));
}

// The new one comes by letter.
void AcpanelUserSettings::changePassword() {
    if (!player_->getEmailVerified().empty()) return make<DialogChangePassword>(*player_)->showModal();
    inform(LS("account.password.title"), LS("account.password.noaddress"));
}

AcpanelUserSettings::Rows AcpanelUserSettings::self() {
    Ref<Acsetting> password, icon;
    if (!Kenv::current().fIsFacebookEnv()) {
        password = make<AcsettingAction>(
            LS("account.cpass"), Acsetting::Words{}, Callback<void()>(this, &AcpanelUserSettings::changePassword));
    }
    if (player_->isMember || player_->isPlatinum) icon = make<AcsettingActionNameIcon>(player_);
    auto chat = box(LS("account.alternatechat"), Player::kPermissionAlternateChat, [this](bool fOn) {
        player_->dispatchChatStyleChanged(fOn);
    });
    return {password, make<AcsettingActionNameChange>(messenger_), icon, chat};
}

// Refused, the tick goes back.
Ref<AcsettingBoolean> AcpanelUserSettings::trading() {
    auto box = std::make_shared<Weak<AcsettingBoolean>>();
    auto row = make<AcsettingBoolean>(
        LS("account.trades.allow_any"), LS("account.trades.allow_any.help"), !player_->fLimitTradesToMPA(),
        AcsettingBoolean::Function(this, [this, box](bool fOn) {
            if (fOn && !player_->isMember) {
                if (*box) (*box)->setFValue(false);
                make<DialogMessageBox>(LS("account.trades.error_resident.title"),
                                       LS("account.trades.error_resident.member"), std::nullopt, 425)
                    ->showModal();
                return;
            }
            player_->setFLimitTradesToMPA(!fOn);
            tell(Player::kPermissionLimitTradesToMPA, !fOn);
        }));
    *box = row.get();
    return row;
}

Ref<AcsettingBoolean> AcpanelUserSettings::adverts() {
    constexpr std::uint32_t kMemberAds = 2;
    return make<AcsettingBoolean>(
        LS("account.memberads"), FString(), player_->getNotificationSetting(kMemberAds) != 0,
        AcsettingBoolean::Function(this, [this](bool fOn) { messenger_->sendSetMemberAds(fOn); }));
}

}  // namespace zantalia
