#pragma once
#include <array>
#include <set>

#include "client/core/time/Delayer.h"
#include "client/ui/SimpleTextButton2.h"
#include "runtime/Timer.h"
#include "runtime/Xml.h"

namespace zantalia {

class DezUzev;

// Three small cups and a bean. The barista hides it, the cups change places, the others guess. Every program plays the
// same game: the server's start tells the cup and the list of moves.
class Cups : public runtime::Sprite {
public:
    Cups(DezUzev& parent, const runtime::Xml& gameMoves);
    ~Cups() override { disposeCups(); }

    // What the server says somebody tapped: the cup at that place, from 1. A game begins with the number of its moves,
    // a guess has -1.
    void cupClicked(int cupIndex, int gameId, int clickedUser);
    void disposeCups();
    bool isGameCompleted() const { return beanUnderCup_ == 0; }

private:
    void onClickCup(int cup);
    void hideBean(int cup, int gameId, int userid);
    void guess(int place, int userid);
    void lift(int cup);
    void lower();
    void shuffle();
    void onStep();
    void openGuessing();
    void onUserDelay();
    void decideWinLoose();
    void reset();
    int placeOf(int cup) const;
    void after(double milliseconds, void (Cups::*action)());
    void enableHandCursor(bool fEnable);
    void takeTheirPlaces();

    DezUzev& parent_;
    const runtime::Xml xmlList_;
    std::array<Ref<SimpleTextButton2>, 4> cupSequence_;  // from 1, as they were made
    std::array<int, 4> cups_ = {0, 1, 2, 3};             // which of them stands at each place
    int beanUnderCup_ = 0;
    int lifted_ = 0;
    Ref<DisplayObject> kBean_;
    bool cupClickAllowed_ = true, firstClick_ = true;
    std::set<int> cupClickedUSers_;  // who is right
    int participatedUses_ = 0;
    struct Step {
        int cup;
        runtime::Point to;
    };
    std::vector<std::array<Step, 2>> steps_;  // still to come, the last one first
    std::vector<std::pair<int, int>> moves_;
    Ref<runtime::Timer> stepTimer_;
    Ref<Cancellable> next_, lowering_, patience_;
};

}  // namespace zantalia
