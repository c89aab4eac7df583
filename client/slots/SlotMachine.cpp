#include "client/slots/SlotMachine.h"

namespace zantalia {

void SlotMachine::completeReelSpin(const SlotMachinePlay& play) {
    spinResults_.insert(spinResults_.end(), play.spinResults.begin(), play.spinResults.end());
    if (spinResults_.empty()) return stopReels();
    animateNextResult(false);
}

FString SlotMachine::moneyName(bool fTournament) {
    return LS(fTournament              ? "slotmachine.label.credits"
              : ISlotHost::usesCoins() ? "slotmachine.label.coins"
                                       : "slotmachine.label.chips");
}

DataSpinResult SlotMachine::takeResult() {
    DataSpinResult result = std::move(spinResults_.front());
    spinResults_.pop_front();
    return result;
}

}  // namespace zantalia
