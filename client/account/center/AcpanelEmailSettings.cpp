#include "client/account/center/AccountRequests.h"
#include "client/account/center/panels.h"
#include "client/model/Pcache.h"

namespace zantalia {

using namespace runtime;

namespace {

struct KNotificationSettings {
    enum Lock { None, Member, Platinum };
    int dbvalue;  // its bit is the one before
    const char* stKeyLabel;
    Lock lock = None;

    bool isOpenTo(const Player& player) const {
        return lock == None || player.isPlatinum || (lock == Member && player.isMember);
    }
};
constexpr KNotificationSettings kPersonal[] = {{3, "account.friendRequest"},   {4, "account.friendAdded"},
                                               {7, "account.hearReceived"},    {9, "account.commentPosted"},
                                               {10, "account.inboxMessage"},   {1, "account.giftemail"},
                                               {13, "account.proposalMessage"}},
                                kGame[] = {{8, "account.contestResult"},
                                           {5, "account.marketplaceSale", KNotificationSettings::Member},
                                           {11, "account.auctionMessage", KNotificationSettings::Platinum}};

}  // namespace

AcpanelEmailSettings::AcpanelEmailSettings() : Acpanel(LS("account.emaiSet")) {
    const Player& me = *Pcache::playerMe();
    const auto rowsOf = [&](std::span<const KNotificationSettings> settings) {
        std::vector<Ref<Acsetting>> rows;
        for (const KNotificationSettings& one : settings) {
            if (!one.isOpenTo(me)) continue;
            rows.push_back(make<AcsettingBoolean>(
                LS(one.stKeyLabel), FString(), me.getNotificationSetting(1u << (one.dbvalue - 1)) != 0,
                AcsettingBoolean::Function(this, [id = one.dbvalue](bool fOn) { sendSetPreference(id, fOn); })));
        }
        return rows;
    };
    auto newsletter = make<AcsettingBoolean>(LS("account.newsl"), FString(), false,
                                             AcsettingBoolean::Function(this, [](bool fOn) { sendSetEmailing(fOn); }));
    auto game = rowsOf(kGame);
    game.push_back(newsletter);
    setRgacgroup({make<Acgroup>(LS("account.empers"), rowsOf(kPersonal)), make<Acgroup>(LS("account.emow"), game)});
    make<SreqGetEmailing>()->send(SreqGetEmailing::Function(this, [newsletter](ParamsGetEmailing* answer) {
        if (answer) newsletter->setFValue(answer->fEmailing);
    }));
}

}  // namespace zantalia
