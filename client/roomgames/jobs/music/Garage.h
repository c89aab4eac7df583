#pragma once
#include <set>

#include "client/roomgames/jobs/JobRoom.h"
#include "client/roomgames/jobs/music/MusicInstrument.h"

namespace zantalia {

class HoverList;

// The garage, where up to four people make a band. Each takes an instrument and chooses a tune; the tunes fit together.
class Garage : public JobRoom {
public:
    Garage();
    ~Garage() override;

protected:
    void onStart() override;
    void onLoaded() override;
    void onReveal() override;
    void onReturn() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;
    void onEntry(int userid) override;
    void onSlotMade(Slot& slot) override;
    void onTaken(Slot& slot, int userid) override;
    void onFreed(Slot& slot, int userid) override;
    void forgetShift(const Slot& slot) override { had_.erase(slot.Type()); }
    void onControls() override;
    void onEchoMessage(int userid, const Words& words) override;
    void onMyMove(const Position& to) override;
    void onJobTimerExpire(Job& job) override;
    void onReceivedEnd() override { releaseSlot(); }
    void dress(int userid) override;
    std::string thingFor(int userid, const std::string& type) const override;

private:
    void tellAgain();
    const MusicInstrument* instrumentOf(int userid) const;
    bool askFor(const std::string& instrument);
    void releaseSlot();
    bool isAt(const Slot& slot) const;  // the player
    void showList(const MusicInstrument& instrument);
    void closeList();
    void choose(int tune);
    bool playOn(bool fInterrupt);
    void play(int userid, const std::string& tune);
    void stop(int userid);

    std::vector<MusicInstrument> instruments_;
    std::string lowersGuitar_;            // the movement that ends all playing
    std::map<int, std::string> playing_;  // who plays what
    std::set<std::string> had_;           // the instruments that the player has had since his last tune on another one
    bool fPlays_ = false;                 // one is in his hands
    bool fWalksOff_ = false;              // he knows where he wants to go
    std::string tune_;                    // which he has chosen
    Ref<runtime::Sprite> panel_;
    Ref<HoverList> list_;
    double firstTune_ = 0;  // all others begin with one of its bars
};

}  // namespace zantalia
