#pragma once
#include "client/contests/ContestRecord.h"
#include "client/core/localization/LString.h"

namespace zantalia {

// The contest of this runway, and how long its rounds last.
class Contest {
public:
    // False for a message without a contest: nothing changes.
    bool readFromMessage(const Message& message);

    int getID() const { return record_.id; }  // 0 before the first message
    LString getTitle() const { return LString(record_.title); }
    int getRound() const { return record_.round; }
    int getTotalEntrants() const { return record_.entrants; }
    int getAlive() const { return record_.alive; }
    bool isFinished() const { return record_.status == ContestRecord::kFinished; }
    bool isClothingContest() const { return record_.kind == ContestRecord::kFashion; }
    bool isPhotoContest() const { return record_.kind == ContestRecord::kPhoto; }
    const char* getImageFilename() const { return record_.pictureFile(); }
    int getTimePerRound() const;  // seconds
    int getTimeLeftInRound() const;

private:
    ContestRecord record_;
    double endTime_ = 0;  // of the voting, on this device's clock
};

}  // namespace zantalia
