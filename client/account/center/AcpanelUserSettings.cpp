#include "client/account/center/AccountRequests.h"
#include "client/account/center/panels.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/model/Pcache.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

AcpanelUserSettings::AcpanelUserSettings() : Acpanel(LS("account.userSet")), player_(*Pcache::playerMe()) {
    const bool fMember = player_.isMember || player_.isPlatinum;
    setRgacgroup(
        {people(), self(), coupons(),
         fMember ? make<Acgroup>(LS("account.trades.title"), std::vector<Ref<Acsetting>>{trading()}) : nullptr});
}

Ref<Acgroup> AcpanelUserSettings::people() {
    const std::vector<AcsettingCombo::Choice> audience = {
        {5, LS("account.ever")}, {3, LS("account.frie")}, {1, LS("account.nobo")}};
    const auto right = [&](const char* description, const char* help, int value, int permission) {
        return make<AcsettingCombo>(
            Acsetting::Words{LS(description), LS(help)}, audience, value,
            AcsettingCombo::Function(this, [permission](int chosen) { sendSetUserRight(permission, chosen); }));
    };
    auto chat = right("account.cano", "account.selc", player_.whoCanICommunicateWith(), Player::kPermissionChatLevel);
    auto profile =
        right("account.cansee", "account.whois", player_.whoCanViewMyProfile(), Player::kPermissionViewProfile);
    constexpr int kOnlyParents = 1;
    for (const auto& row : {chat, profile}) row->setFEnabled(player_.whoCanChangePermissions() != kOnlyParents);
    online_ = make<AcsettingCombo>(Acsetting::Words{LS("account.online"), LS("account.online.help")},
                                   std::vector<AcsettingCombo::Choice>{{0, LS("account.yes")}, {1, LS("account.no")}},
                                   player_.isStealthMode(), AcsettingCombo::Function(this, [this](int fHide) {
                                       constexpr std::uint32_t bit = 1u << Player::kFlagbitHideFriends;
                                       sendSetFlags(fHide ? player_.flags | bit : player_.flags & ~bit);
                                   }));
    auto friends = make<AcsettingBoolean>(
        LS("account.instant_friend"), LS("account.instant_friend.help"), player_.fAllowInstantFriendInvite(),
        AcsettingBoolean::Function(this,
                                   [](bool fOn) { sendSetUserRight(Player::kPermissionInstantFriend, fOn ? 5 : 1); }));
    return make<Acgroup>(LS("account.comm"),
                         std::vector<Ref<Acsetting>>{chat, profile,
                                                     right("account.canv", "account.sele", player_.whoCanEnterMyCondo(),
                                                           Player::kPermissionEnterCondo),
                                                     online_, language(), friends});
}

// A new language shows once the program starts again.
Ref<AcsettingCombo> AcpanelUserSettings::language() {
    const std::vector<std::string> locales = GlobalStringResources::availableLocales();
    if (locales.size() < 2) return nullptr;
    std::vector<AcsettingCombo::Choice> choices;
    int current = 0;
    for (const std::string& locale : locales) {
        if (locale == GlobalStringResources::getLocale()) current = int(choices.size());
        choices.push_back({int(choices.size()), LS("account.language." + locale)});
    }
    return make<AcsettingCombo>(
        Acsetting::Words{.stDescription = LS("account.language")}, choices, current,
        AcsettingCombo::Function(this, [locales](int chosen) {
            const std::string& locale = locales[std::size_t(chosen)];
            sendSetLanguage(locale);
            if (locale == GlobalStringResources::getLocale()) return;
            make<DialogMessageBox>(LS("account.language.title"), LS("account.language.text"))->showModal();
        }));
}

Ref<Acgroup> AcpanelUserSettings::self() {
    auto name = make<AcsettingAction>(LS("account.cname"), Acsetting::Words{.stHelp = LS("account.itco")},
                                      Callback<void()>(this, [] { askForNewName(); }));
    auto chat = make<AcsettingBoolean>(LS("account.alternatechat"), LS("account.alternatechat.help"),
                                       player_.fAlternateChat(), AcsettingBoolean::Function(this, [this](bool fOn) {
                                           sendSetUserRight(Player::kPermissionAlternateChat, fOn ? 1 : 2);
                                           player_.dispatchChatStyleChanged(fOn);
                                       }));
    return make<Acgroup>(LS("account.acco"), std::vector<Ref<Acsetting>>{name, chat});
}

Ref<Acgroup> AcpanelUserSettings::coupons() {
    struct Row {
        Weak<AcsettingText> text;
    };
    auto row = std::make_shared<Row>();
    const auto onAnswer = [row](ParamsReceiveUseCoupon& answer) {
        make<DialogMessageBox>(LS(answer.fAccepted ? "account.coupon_accept" : "account.coupon_deny"),
                               FS(answer.stMessage))
            ->showModal();
        if (!answer.fAccepted) return;
        if (row->text) row->text->clear();
        SystemLink::navigateTo("invalidateinventory");
    };
    auto coupon = make<AcsettingText>(Acsetting::Words{.stDescription = LS("account.hcoup")}, LS("account.ecoup"), 32,
                                      Callback<void()>(this, [this, row, onAnswer] {
                                          const std::string code = row->text ? row->text->stValue() : "";
                                          if (!code.empty())
                                              WaitBox::send(make<SreqUseCoupon>(code, false), {this, onAnswer});
                                      }));
    row->text = coupon.get();
    return make<Acgroup>(LS("account.coup"), std::vector<Ref<Acsetting>>{coupon});
}

// Refused, the tick goes back.
Ref<AcsettingBoolean> AcpanelUserSettings::trading() {
    auto box = std::make_shared<Weak<AcsettingBoolean>>();
    auto row = make<AcsettingBoolean>(LS("account.trades.allow_any"), FString(), !player_.fLimitTradesToMPA(),
                                      AcsettingBoolean::Function(this, [this, box](bool fOn) {
                                          if (fOn && !player_.isMember) {
                                              if (*box) (*box)->setFValue(false);
                                              make<DialogMessageBox>(LS("account.trades.error_resident.title"),
                                                                     LS("account.trades.error_resident.member"),
                                                                     std::nullopt, 425)
                                                  ->showModal();
                                              return;
                                          }
                                          player_.setFLimitTradesToMPA(!fOn);
                                          sendSetUserRight(Player::kPermissionLimitTradesToMPA, fOn ? 1 : 5);
                                      }));
    *box = row.get();
    return row;
}

}  // namespace zantalia
