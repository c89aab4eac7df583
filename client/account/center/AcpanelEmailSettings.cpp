#include "client/account/center/panels.h"
#include "client/model/Pcache.h"

namespace zantalia {

using namespace runtime;

namespace {

struct KNotificationSettings {
    enum Lock { None, Member, Platinum };
    int dbvalue;  // its bit is the one before
    const char* keyLabel;
    Lock lock = None;

    bool isOpenTo(const Player& player) const {
        return lock == None || player.isPlatinum || (lock == Member && player.isMember);
    }
};
constexpr KNotificationSettings
    kPersonal[] = {{3, "account.friendRequest"},   {4, "account.friendAdded"},   {7, "account.hearReceived"},
                   {9, "account.commentPosted"},   {10, "account.inboxMessage"}, {1, "account.giftemail"},
                   {13, "account.proposalMessage"}},
    kGame[] = {{8, "account.contestResult"},
               {5, "account.marketplaceSale", KNotificationSettings::Member},
               {11, "account.auctionMessage", KNotificationSettings::Platinum}};

}  // namespace

// A switch of the notification table.
class AcsettingBooleanPref : public AcsettingBoolean {
public:
    AcsettingBooleanPref(const KNotificationSettings& setting, const Player& me,
                         const Ref<SMessengerAccountCenter>& messenger)
        : AcsettingBoolean(LS(setting.keyLabel), FString(), me.getNotificationSetting(1u << (setting.dbvalue - 1)) != 0,
                           Function(messenger, [messenger = messenger.get(), id = setting.dbvalue](bool fOn) {
                               messenger->sendSetPreference(id, fOn);
                           })) {}
};

AcpanelEmailSettings::AcpanelEmailSettings(const Ref<SMessengerAccountCenter>& messenger)
    : Acpanel(LS("account.emaiSet")) {
    const auto rowsOf = [&](std::span<const KNotificationSettings> settings) {
        std::vector<Ref<Acsetting>> rows;
        for (const KNotificationSettings& one : settings) {
            const Player& me = *Pcache::playerMe();
            if (one.isOpenTo(me)) rows.push_back(make<AcsettingBooleanPref>(one, me, messenger));
        }
        return rows;
    };
    const auto fChosen = std::make_shared<bool>(false);  // what he says counts more than what comes later
    auto newsletter = make<AcsettingBoolean>(
        LS("account.newsl"), FString(), false, AcsettingBoolean::Function(this, [messenger, fChosen](bool fOn) {
            *fChosen = true;
            messenger->sendSetEmailing(fOn);
        }));
    auto game = rowsOf(kGame);
    game.push_back(newsletter);
    setRgacgroup({make<Acgroup>(LS("account.empers"), rowsOf(kPersonal)), make<Acgroup>(LS("account.emow"), game)});
    messenger->sendGetEmailing({newsletter, [newsletter = newsletter.get(), fChosen](ParamsGetEmailing* answer) {
                                    if (answer && !*fChosen) newsletter->setFValue(answer->fEmailing);
                                }});
}

}  // namespace zantalia
