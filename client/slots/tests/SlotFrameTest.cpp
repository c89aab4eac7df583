#include "client/boot/Kworld.h"
#include "client/catalog/Tourney.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/model/PhotoCache.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/roomgames/jobs/tests/JobFixture.h"
#include "client/slots/DataSlotMachine.h"
#include "client/slots/SlotDialogs.h"
#include "client/slots/SlotMachine.h"
#include "client/slots/ThemedMachine.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/SpriteCombobox.h"
#include "runtime/Bitmap.h"
#include "runtime/TextField.h"

namespace zantalia {
namespace {

struct SlotFrameTest : JobFixture {
    ~SlotFrameTest() override {
        Kworld::reset();
        Pcache::reset();
    }
    template <class T>
    T* shown() const {
        T* found = nullptr;
        SpriteHelper::visitAllChildren(stage2d(), [&](DisplayObject* one) {
            if (auto* wanted = dynamic_cast<T*>(one)) found = wanted;
        });
        return found;
    }
    SlotMachine* machine() const { return shown<SlotMachine>(); }
    // The machine comes once it is known what he plays for.
    void sitDown() {
        visit("slotmachine");
        EXPECT_FALSE(machine());
        Pcache::ensureInit();
        Pcache::hold(make<Player>(me, "Ann"));
        step(5000);
        ASSERT_TRUE(machine());
        EXPECT_FALSE(ISlotHost::usesCoins());
    }
};

TEST_F(SlotFrameTest, WhatTheServerSaysOfTheMachineDuringASpinWaitsForItsEnd) {
    sitDown();
    MoneyMeUI::coin().setValue(1000);
    const int bet = machine()->getBet();
    machine()->onPressSpin();
    ASSERT_TRUE(machine()->isSpinning());
    const SlotMachineDetails details{.gameID = machine()->getGameID(), .betRangesText = "7,8"};
    server->person(me)->town->send(*messageWith(MsgTag::kTagMessageGetSlotMachineDetails, details));
    step(100);
    EXPECT_EQ(machine()->getBet(), bet);
    step(10000);
    EXPECT_FALSE(machine()->isSpinning());
}

// Else each blank of his line would play.
TEST_F(SlotFrameTest, WhoHasSeenTheOfferOfTokensWritesOn) {
    sitDown();
    SpriteModal::closeAll();  // the welcome
    const auto line = stage2d()->addChild(make<runtime::TextField>());
    line->setType(runtime::TextField::Type::Input);
    stage->setFocus(line.get());
    const auto offer = make<DialogJackpotTokenUpsell>(shown<ThemedMachine>()->theme(), nullptr, 1000, 20);
    offer->showModal();
    stage->keyPressed(key::Space);
    EXPECT_FALSE(machine()->isSpinning());
    offer->close();
    EXPECT_EQ(stage->focus(), line);
}

// They would be lost. Until he has said yes, his tournament goes on, too.
TEST_F(SlotFrameTest, WhoHasPaidForTokensIsAskedBeforeHeTakesAnotherMachine) {
    sitDown();
    const int game = machine()->getGameID();
    auto& machines = dynamic_cast<SpriteCombobox&>(*thing("machines"));
    const auto inMenu = make<NamedValues>();
    inMenu->set("game", DataSlotMachine::all()[1].name);
    const auto tourney = make<Tourney>();
    for (int tokens : {5, 0}) {
        machine()->setJackpotTokens(tokens);
        TourneyMan::inst().setTourneyPlaying(*tourney);
        SystemLink::navigateTo("change-slotmachine", inMenu);
        EXPECT_EQ(&TourneyMan::inst().tourneyPlaying() == tourney.get(), tokens > 0);
        machines.selectItem(1);
        step(5000);
        EXPECT_EQ(machine()->getGameID() == game, tokens > 0);
    }
}

// He is told to make room, and to save it again.
TEST_F(SlotFrameTest, APictureOfAWinWaitsWithTheCamerasWhereTheAlbumIsFull) {
    Kworld::reset();
    Kworld::set(Kworld::Dazmora);
    visit("slotmachine");
    const auto info = make<InfoMessageHandler>();
    const auto startup = make<Startup>(info.get());
    step(3000);
    Pcache::ensurePlayer({me}, nullptr, true);
    step(5000);
    server->accounts().change(
        server->person(me)->account, [](localworld::Account& account) { account.facts.set("capacity.album", 0); });
    ASSERT_TRUE(shown<ISlotHost>());
    shown<ISlotHost>()->animateChipsWon(1000000, true);
    step(5000);
    ASSERT_TRUE(thing("saveWin"));
    const std::vector<Ref<Bitmap>> before = PhotoCache::instance().pictures();
    stage->click(thing("saveWin")->bounds(nullptr).center());
    step(1000);
    const std::vector<Ref<Bitmap>> after = PhotoCache::instance().pictures();
    EXPECT_EQ(after.size(), before.size() + 1);
    PhotoCache::instance().remove(after);
}

}  // namespace
}  // namespace zantalia
