#pragma once
#include "client/roomgames/jobs/music/IceRink.h"
#include "client/roomgames/jobs/music/SampleSet.h"

namespace runtime {
class KeyboardEvent;
}

namespace zantalia {

class Popover;

// The Starlight Lounge. One player at a time is the DJ: each key of his console plays a sound for all.
class ZirudorezIreruv : public JobRoom {
public:
    ZirudorezIreruv();
    ~ZirudorezIreruv() override;
    bool isDJ() const { return myJob(); }

protected:
    void onStart() override;
    void onLoaded() override;
    void onReturn() override;
    void onMyExit() override;
    void onEntry(int userid) override;
    void onExit(int userid) override;
    void onSlotMade(Slot& slot) override;
    void onTaken(Slot& slot, int userid) override;
    void onFreed(Slot& slot, int userid) override;
    void onControls() override;
    void onEchoMessage(int userid, const Words& words) override;
    void onMyMove(const Position& to) override;
    void onJobTimerExpire(Job& job) override;
    void onReceivedEnd() override { leave(); }
    void dress(int userid) override;
    Uniform clothesOf(const Slot& slot, int userid) const;

private:
    void tellAgain();
    void buildConsole();
    void showSets(bool fShow);
    void selectSampleSet(int set);
    void playSample(int key);
    void onKey(runtime::KeyboardEvent& event);
    void press(int key);
    void requestForDJ();
    void leave();

    std::vector<SampleSet> sampleSets_;
    int set_ = 0;
    Ref<JobSign> promptHelpWanted_;
    Ref<DisplayObject> djDrumMachine_;
    Ref<runtime::Sprite> console_, sets_, sheet_;
    Ref<Popover> setsOpen_;
    Ref<LocaleTextField> setName_;
    Ref<IceRink> iceRink_;
    bool fAtDesk_ = false, fWalksOff_ = false;
};

}  // namespace zantalia
