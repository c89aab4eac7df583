#include "client/slots/SlotMachine.h"

namespace zantalia {

void SlotMachine::completeReelSpin(const SlotMachinePlay& play) {
    rgSpinResults_.insert(rgSpinResults_.end(), play.spinResults.begin(), play.spinResults.end());
    if (rgSpinResults_.empty()) return stopReels();
    animateNextResult(false);
}

DataSpinResult SlotMachine::takeResult() {
    DataSpinResult result = std::move(rgSpinResults_.front());
    rgSpinResults_.pop_front();
    return result;
}

}  // namespace zantalia
