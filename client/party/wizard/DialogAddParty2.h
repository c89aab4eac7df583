#pragma once
#include "client/party/PartySystemMessageHandler.h"
#include "client/party/wizard/SpritePanelEntranceFee.h"
#include "client/party/wizard/SpritePanelPartyType.h"
#include "client/party/wizard/SpritePanelPersonalize.h"
#include "client/party/wizard/SpritePanelScheduleTime.h"
#include "client/party/wizard/SpritePanelWhoCanAttend.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class Kcurrency;
class WaitBox;

// What publishing costs, in one currency or the other.
class SpritePublish : public runtime::Sprite {
public:
    using Chosen = Callback<void(const Kcurrency&)>;
    SpritePublish(int coinPublish, int gemPublish, const Chosen& chosen);
    void setFEnabled(bool fEnabled);
};

// The way to one's own party, panel by panel. Raises "change" when another panel shows, and "close" when the party is
// on the list.
class SpriteContainer : public runtime::Sprite {
public:
    SpriteContainer(Ref<PartySystemMessageHandler> msghandler, int width, int height, int coinPublish, int gemPublish);
    const SpritePanelBase& currentPanel() const { return *spritePanelCurrent_; }
    void forgetWords() const;

private:
    void show(const Ref<SpritePanelBase>& panel);
    void updateButtons();
    void enable(bool fEnabled);
    void whenValid(void (SpriteContainer::*goOn)());
    void onNext();
    void goOn();
    void leaveType();
    void onBack();
    void onPublish(const Kcurrency& kcurrency);
    bool canPay() const;
    void send();
    void onAnswer(EventManageParty& event);
    void showRefusal(Kserror status) const;
    void showNeedMoney(const FString& text) const;

    Ref<PartySystemMessageHandler> msghandler_;
    int dxWidthPanel_, dyHeightPanel_, coinPublish_, gemPublish_;
    Ref<SpriteButtonText> buttonBack_, buttonNext_;
    Ref<SpritePublish> spritePublish_;
    Ref<LocaleTextField> labelTitle_;
    Ref<runtime::Sprite> headLine_;  // below what the panel says first
    Ref<runtime::Sprite> room_;      // where panels show

    Ref<SpritePanelBase> spritePanelCurrent_;
    Ref<SpritePanelPartyType> spritePanelPartyType_;
    Ref<SpritePanelPersonalize> spritePanelPersonalize_;
    Ref<SpritePanelScheduleTime> spritePanelScheduleTime_;
    Ref<SpritePanelWhoCanAttend> spritePanelWhoCanAttend_;
    Ref<SpritePanelEntranceFee> spritePanelEntranceFee_;
    const Kparty* kpartySelected_ = nullptr;
    const Kcurrency* kcurrencyPublish_ = nullptr;
    Ref<WaitBox> waiting_;
};

// Where a player gives a party. It costs something.
class DialogAddParty2 : public DialogBase2 {
public:
    explicit DialogAddParty2(const Ref<PartySystemMessageHandler>& msghandler);

private:
    void showGuidelines() const;

    Ref<SpriteContainer> wizard_;
};

}  // namespace zantalia
