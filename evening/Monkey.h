#pragma once
#include <deque>
#include <map>
#include <random>
#include <string>

#include "runtime/Geometry.h"

namespace runtime {
class DisplayObject;
class Stage;
}  // namespace runtime

// Somebody in a hurry, who opens any screen, taps, drags and types by chance, mostly on what lies in front; or he does
// what somebody else has done. He waits for nothing, and runs away in the middle: to another screen, or by signing out.
// Then he wants to go on playing: he looks for a way back, walks, speaks, and counts his coins and things. It writes
// the script of that, a few lines each time the last ones are done. The same seed does the same.
class Monkey {
public:
    // He begins with these lines, and then does so many things by chance, or as he has seen it.
    Monkey(const runtime::Stage& stage, std::string first, int steps, unsigned seed, std::deque<std::string> seen = {})
        : stage_(stage),
          first_(std::move(first)),
          steps_(steps),
          seed_(seed),
          dice_(seed),
          likes_(dice_()),
          calm_(2 << below(4)),
          seen_(std::move(seen)) {}

    // What to do next; nothing at the end.
    std::string next();
    bool wantsToGoOn() const { return fWantsToGoOn_; }

private:
    using Plan = std::deque<std::pair<std::string, std::string>>;  // verbs and words

    int below(int end) { return int(dice_() % unsigned(end)); }
    bool isThere(const std::string& name) const;
    bool isAway() const;
    bool canTap(const std::string& name) const;
    std::string nameOf(const runtime::DisplayObject& object, runtime::Point at) const;
    std::string anyTarget();
    std::string anyPoint();
    std::string anyInBoth();
    std::string anyScreen();
    std::string leave();
    std::string begin(Plan plan);
    std::string signIn();
    std::string anything();
    std::string habit();
    bool canDo(const std::string& line) const;
    std::string follow();
    std::string otherwise();
    std::string signOut();
    std::string runAway();
    std::string planned();
    std::string close();
    std::string wayBack();
    std::string travel();
    std::string walk();

    const runtime::Stage& stage_;
    std::string first_;
    int steps_;
    bool fWantsToGoOn_ = false;
    unsigned seed_;
    std::minstd_rand dice_;
    std::size_t likes_;                   // the first of the screens to which he comes back
    int calm_;                            // about so many things he does in their order
    std::map<std::string, int> pressed_;  // how often
    Plan plan_;
    std::deque<std::string> seen_;
    std::size_t at_ = 0;    // among those lines
    int looks_ = 0;         // for what doesn't come, until he leaves it out
    int waits_ = 300;       // for what comes late, beside all that he does
    int left_ = 0;          // to do, before he runs away
    int closes_ = 0;        // at most, until he can sign out
    int poor_ = 0;          // what he lacks since he has signed in
    bool fInside_ = false;  // since then
    int patience_ = 60;     // of somebody who looks for a way back
    int check_ = 0, tries_ = 0;
    bool fWasThere_ = false;  // at home, the last time he looked
    std::string closing_;     // what he tapped last to close something, and how often
    int taps_ = 0;
};
