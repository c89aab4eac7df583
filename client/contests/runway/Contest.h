#pragma once
#include "client/core/localization/LString.h"
#include "client/model/ContestRecord.h"

namespace zantalia {

// The contest of this runway, and how long its rounds last.
class Contest {
public:
    // False for news without a contest: nothing changes.
    bool readFromMessage(const ContestNews& news);

    int getID() const { return record_.dbContestID; }  // 0 before the first message
    LString getTitle() const { return LString(record_.dbTitle); }
    int getRound() const { return record_.dbRound; }
    int getTotalEntrants() const { return record_.dbEntrants; }
    int getAlive() const { return record_.dbAlive; }
    bool isFinished() const { return record_.dbStatus == ContestRecord::kFinished; }
    bool isClothingContest() const { return record_.dbKind == ContestRecord::FASHIONTYPE; }
    bool isPhotoContest() const { return record_.dbKind == ContestRecord::PHOTOTYPE; }
    const char* getImageFilename() const { return record_.pictureFile(); }
    int getTimePerRound() const;  // seconds
    int getTimeLeftInRound() const;

private:
    ContestRecord record_;
    double endTime_ = 0;  // of the voting, on this device's clock
};

}  // namespace zantalia
