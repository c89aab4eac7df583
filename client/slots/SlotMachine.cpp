#include "client/slots/SlotMachine.h"

namespace zantalia {

void SlotMachine::completeReelSpin(const SlotMachinePlay& play) {
    rgSpinResults_.insert(rgSpinResults_.end(), play.spinResults.begin(), play.spinResults.end());
    if (rgSpinResults_.empty()) return stopReels();
    animateNextResult(false);
}

FString SlotMachine::moneyName(bool fTournament) {
    return LS(fTournament              ? "slotmachine.label.credits"
              : ISlotHost::usesCoins() ? "slotmachine.label.coins"
                                       : "slotmachine.label.chips");
}

DataSpinResult SlotMachine::takeResult() {
    DataSpinResult result = std::move(rgSpinResults_.front());
    rgSpinResults_.pop_front();
    return result;
}

}  // namespace zantalia
