#pragma once
#include "client/core/localization/LString.h"
#include "client/model/ContestRecord.h"

namespace zantalia {

// The contest of this runway, and how long its rounds last.
class Contest {
public:
    // False for news without a contest: nothing changes.
    bool readFromMessage(const ContestNews& news);

    int getID() const { return m_record.dbContestID; }  // 0 before the first message
    LString getTitle() const { return LString(m_record.dbTitle); }
    int getRound() const { return m_record.dbRound; }
    int getTotalEntrants() const { return m_record.dbEntrants; }
    int getAlive() const { return m_record.dbAlive; }
    bool isFinished() const { return m_record.dbStatus == ContestRecord::kFinished; }
    bool isClothingContest() const { return m_record.dbKind == ContestRecord::FASHIONTYPE; }
    bool isPhotoContest() const { return m_record.dbKind == ContestRecord::PHOTOTYPE; }
    const char* getImageFilename() const { return m_record.pictureFile(); }
    int getTimePerRound() const;  // seconds
    int getTimeLeftInRound() const;

private:
    ContestRecord m_record;
    double m_endTime = 0;  // of the voting, on this device's clock
};

}  // namespace zantalia
