#include "client/party/charm/SpriteTotemPartyTrigger.h"

#include "client/assets/ArtLibrary.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/party/PartyRequests.h"
#include "client/ui/Colors.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kTextWidth = 140, kLeft = 10;

SpriteTotemPartyTrigger::SpriteTotemPartyTrigger(int useridHost, int gemGuestEntryFee, bool fUsingPartyPass)
    : useridHost_(useridHost), gemFee_(gemGuestEntryFee), fPasses_(fUsingPartyPass) {
    setName("charmParty");
    const auto art = as<Container>(addChild(ArtLibrary::create("MC_charmparty_guest")));
    for (const char* field : {"title", "text"}) {  // what stands there tells nothing about this party
        if (DisplayObject* words = art->childByName(field)) words->setVisible(false);
    }
    const auto text = [this](double size, double y) {
        auto field = addChild(TextHelper::buildCenteredLabel(
            TextHelper::setFormat(size, Klocalefont::BOLD, Colors::White), FString::Empty, kTextWidth));
        field->setPosition(kLeft, y);
        return field;
    };
    players_ = text(16, 62);
    notice_ = text(16, 92);
    alert_ = addChild(make<SpriteButtonText>(
        Kbutton::Positive(), LS("totem_party.host.alert_friends.button"),
        Btncontrol::Function(this, &SpriteTotemPartyTrigger::alertFriends), 138, 36));
    alert_->setName("alertFriends");
    alert_->setFDisableOnClick(true);
    alert_->setPosition(kLeft + 1, 160);
    MoneyMeUI::gem().listen("change", this, &SpriteTotemPartyTrigger::updateNotice);
    updateNotice();
    setCplayer(1);
}

void SpriteTotemPartyTrigger::setCplayer(int cplayer) {
    players_->setText(LS(cplayer == 1 ? "totem_party.players_singular" : "totem_party.players_multiple", cplayer));
    constexpr int kHeight = 25;
    TextHelper::shrinkToHeightByChangingFont(*players_, kHeight, 1);
}

void SpriteTotemPartyTrigger::updateNotice() {
    const bool fEnough = fPasses_ || MoneyMeUI::gem().value() >= gemFee_;
    notice_->setText(fEnough ? LS("totem_party.player_message", Props::Shell::cplayerMaximumToStartParty())
                             : LS("totem_party.guest_message.not_enough_gems"));
    constexpr int kHeight = 68;
    TextHelper::shrinkToHeightByChangingFont(*notice_, kHeight, 1);
}

void SpriteTotemPartyTrigger::alertFriends() {
    Pcache::ensurePlayer(
        {useridHost_},
        {this, [this](ParamsGetPlayerInfo* params) {
             const Player* host = params ? params->getPlayer(useridHost_) : nullptr;
             if (!host) return;
             make<SreqFriendToast>(LS("totem_party.host.alert_friends.toast", host->getName()).toString())
                 ->send({this, [](SretvalFriendToast* reply) {
                             const bool fTold = reply && reply->kserror.fSuccess();
                             inform(LS(fTold ? "totem_party.host.alert_friends.title" : "dialog.title_error"),
                                    fTold ? LS("totem_party.host.alert_friends.message")
                                          : LS(reply ? "shell.events.error.badwords" : "wait.lost"));
                         }});
         }});
}

}  // namespace zantalia
