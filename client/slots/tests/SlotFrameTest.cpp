#include "client/roomgames/jobs/tests/JobFixture.h"
#include "client/slots/SlotMachine.h"
#include "client/ui/MoneyMeUI.h"

namespace zantalia {
namespace {

struct SlotFrameTest : JobFixture {
    SlotMachine* machine() const {
        SlotMachine* found = nullptr;
        SpriteHelper::visitAllChildren(stage2d(), [&](DisplayObject* one) {
            if (auto* machine = dynamic_cast<SlotMachine*>(one)) found = machine;
        });
        return found;
    }
};

TEST_F(SlotFrameTest, WhatTheServerSaysOfTheMachineDuringASpinWaitsForItsEnd) {
    visit("slotmachine");
    step(5000);
    ASSERT_TRUE(machine());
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

}  // namespace
}  // namespace zantalia
