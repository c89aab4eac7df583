#pragma once
#include "client/core/time/Delayer.h"
#include "client/party/PartyRequests.h"
#include "client/party/Partyinfo.h"
#include "runtime/Sprite.h"

namespace zantalia {

class SpriteModal;
class SpriteTotemPartyTrigger;
class WorldClientInterface;
class WorldEvent;

// A charm party in somebody's home, for one visit: whoever comes first lets it begin, guests meet the bouncer and agree
// to what he asks, and then wait for their charms.
class HelperTotemParty : public runtime::Shared {
public:
    static constexpr int cCharmIntro = FirstCharms::kOfEach * int(std::size(FirstCharms::kCharms));

    // The dialogs lie on that container. `cplayer` is how many players have come already.
    HelperTotemParty(runtime::Container& spriteParent, const Ref<WorldClientInterface>& wci, int cplayer);
    ~HelperTotemParty() override;

    void handleRoomLoaded(int useridOwner);
    void handleRoomExit();
    void onReturn();
    void notifyPartyEventStarted(const Ref<Partyinfo>& partyinfo);
    void onPartyGiftReceived();

private:
    void onMessage(WorldEvent& event);
    void startHostParty(const Ref<Partyinfo>& partyinfo);
    void onHosting(const Partyinfo& party, const SretvalHostParty& reply);
    void checkForBouncer();
    void onBouncer(const SretvalPartyBouncer& reply);
    void showBouncerWithFee(const SretvalPartyBouncer& reply);
    void onAgrees(int gemEntryFee, bool fPasses);
    void onAgreed(const SretvalPartyBouncer& reply, int gemEntryFee, bool fPasses);
    void showError(const FString& text);
    void waitForAnswer();
    void losePatience();
    void bounce();
    void closeDialog();
    void addPartyTriggerUI(int gemEntryFee, bool fPasses);
    void doTriggerTotemBuy();
    void showModal(const Ref<SpriteModal>& dialog);

    int useridOwner_ = 0, cplayer_;
    bool fHere_ = true, fBouncerHasBeenShown_ = false;
    Ref<runtime::Container> spriteParent_;
    Ref<WorldClientInterface> wci_;
    Ref<SpriteModal> dialog_;
    Ref<SpriteTotemPartyTrigger> spritePartyTrigger_;
    Ref<Cancellable> countdown_;
};

}  // namespace zantalia
