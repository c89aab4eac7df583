#pragma once
#include "client/roomgames/jobs/JobRoom.h"

namespace zantalia {

class Cups;
class HoverList;
class Survey;

// The café, The Moon & Kettle. One player at a time is its barista: he makes coffee, which the guests fetch and carry
// away, and hides a bean for them to find. A magazine has questions for everybody.
class DezUzev : public JobRoom, public IQuestHintDisplay {
public:
    DezUzev();
    ~DezUzev() override;

    // --- for the cups ---
    bool isUserBarista() const { return isMe(BaristaUserID()); }
    int BaristaUserID() const { return holderOf("barista"); }  // 0: nobody
    void sendStartCupGameMessage(int startingPositionOfTheBall);

    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text) override;

protected:
    void onStart() override;
    void onLoaded() override;
    void onMyExit() override;
    void onEntry(int userid) override;
    void onSlotMade(Slot& slot) override;
    void onTaken(Slot& slot, int userid) override;
    void onFreed(Slot& slot, int userid) override;
    void onControls() override;
    void onEchoMessage(int userid, const Words& words) override;
    void onMyMove(const Position& to) override;
    void onReceivedStart(const WorkStarted& news) override;
    void onJobTimerExpire(Job&) override { leaveJob(); }
    void onReceivedEnd() override;
    void dress(int userid) override;

private:
    void onClickOfBaristaSlot();
    void leaveJob();
    bool hasCoffee(int userid) const;
    void onClickCoffeMachine();
    void makeCoffee();
    void onBrewed();
    void showCup(bool fReady);
    void onCoffeeCupClick();
    void afterTakingCoffee();
    void showSteam(int clip);
    void showCupGame();
    void showSurveyMenu();
    void showSurveyScreen(int survey);
    void closeSurvey();

    Ref<JobSign> promptHelpWanted_, promptMakeCoffe_;
    Ref<runtime::Sprite> coffeeCup_, steam_, surveyButton_;
    bool fAtWork_ = false;
    bool fFetches_ = false;         // he is on his way to the cup
    bool isCoffeeBrewing_ = false;  // until the cup is taken
    bool fAwaitsCup_ = true;        // a new one, or as a newcomer
    Ref<RoomSound> espressoMachineSound_;
    Ref<Cancellable> brewing_, drinking_;
    Ref<Cups> cups_;
    Ref<runtime::Sprite> surveyMenu_;
    Ref<Survey> surveyScreen_;
};

}  // namespace zantalia
