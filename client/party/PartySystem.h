#pragma once
#include "client/boot/Component.h"
#include "client/party/Partyinfo.h"
#include "client/shell/ShellModules.h"
#include "client/ui/SpriteListboxLazy.h"
#include "client/ui/StaysTrue.h"
#include "runtime/Timer.h"

namespace zantalia {

class EventManageParty;
class LazyimgDobParty;
class PartySystemMessageHandler;
class SpriteCombobox;
class WaitBox;

// The screen of events: who gives a party, where and when. Raises "close" when the player goes to one.
class PartySystem : public runtime::Sprite, public IComponent, public MenuModule {
public:
    static constexpr int WIDTH = 975, HEIGHT = 530, PADDING = 6;

    bool initComponent() override;
    // "wedding" and "party_set" begin a party.
    void gotoMenu(const std::string& submenu) override;
    void refreshPartyList();

private:
    void lookAgain();
    void buildHeader();
    void buildSplash();
    void buildCreateButton();
    void buildHelp();
    void buildFilter();
    void onFilter(bool fCharmPartiesOnly);
    std::string registerName() const;
    void onAccepted();
    void createParty();
    void onPartyinfo(const Partyinfo::List& rgpartyinfo, int gemPartyPassPlayer);
    void showSought();
    void followClock();
    void layoutList();
    Ref<LazyimgDobParty> rowOf(const Ref<Partyinfo>& party, bool fLast, bool fDisable);
    Ref<LazyimgDobParty> introRow();
    void onCalledOff(EventManageParty& event);
    void showPartyPasses();

    bool fCharmPartiesOnly_ = false, fAccepted_ = false;
    Partyinfo::List rgpartyinfo_;
    int gemPartyPassPlayer_ = 0;
    Ref<PartySystemMessageHandler> handler_;
    Ref<runtime::DisplayObject> loading_, terrace_, passes_;
    Ref<SpriteListboxLazy> list_;
    Ref<SpriteCombobox> filter_;  // in the sister world
    Ref<runtime::Timer> clock_;
    Ref<WaitBox> callingOff_;
    Long sought_;  // the party that the player has just published, or heard of
    Ref<runtime::Sprite> header_, splash_;
    StaysTrue true_{*this, {this, &PartySystem::lookAgain}};
};

}  // namespace zantalia
