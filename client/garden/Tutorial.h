#pragma once
#include <map>
#include <string>

#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace runtime {
class Timer;
}

namespace zantalia {

class NpcDialogBig;

namespace garden {

using runtime::Ref;
class TutorialBox;

// Leads a new owner once from an empty garden to his first critter. Each step points at something and waits until he
// has done something with it. What can be pointed at registers itself, and whatever is done is reported: nobody but
// this class knows the order. Raises "complete" when he has learnt it, and "close" when nothing of it shows any more.
class Tutorial : public runtime::EventDispatcher {
public:
    enum State { kStateNotStarted, kStateStarted, kStateComplete };
    enum StepNumber { kPutDown = 2, kTidyUp, kTapAgain, kHatch = 7, kSell };  // in its list, from 0
    enum Style { kStyleRight, kStyleAbove, kStyleMessage, kStyleComplete };
    static constexpr int kGuide = 96001;  // who speaks for the gardens
    static constexpr const char *kTargetBuyNest = "buyNestButton", *kTargetNestShop = "nestShop",
                                *kTargetEggShop = "eggShop", *kTargetNest = "nest", *kTargetDialog = "dialog";
    static constexpr const char *kObjectiveClick = "click", *kObjectivePlace = "place", *kObjectiveBuy = "buy",
                                *kObjectiveSell = "sell";

    // In the place of an earlier one. The guide's dialogs open in `root`.
    static const Ref<Tutorial>& init(runtime::Container& root);
    static void registerTarget(const std::string& type, runtime::DisplayObject* target);
    static void objectiveMet(const std::string& objective, runtime::DisplayObject* target);
    static void cancel();
    static bool isActive();  // from the first step to the last one

    explicit Tutorial(runtime::Container& root) : root_(&root) {}
    ~Tutorial() override;
    // With what the first nest and egg cost here.
    void start(int price);
    void stop(bool fDoNotShowAgain = false);
    void goOnWith(StepNumber next) { next_ = next; }  // once what shows now is done
    void missNest();                                  // it didn't come to hand: it is taken anew
    State getState() const { return state_; }
    int neededCoins() const { return std::max(kLeastCoins, price_); }

private:
    struct Step {
        const char* text;
        Style style;
        const char *target, *objective;
        bool fDim;
        double delay;     // before it is shown
        bool fCompletes;  // whoever comes so far has learnt it
    };
    static const Step kSteps[];
    static constexpr int kLeastCoins = 200;  // in the purse of whoever begins, also where nests and eggs cost less

    void completeTutorialStep(const std::string& objective, runtime::DisplayObject* target);
    void doNextStep();
    void showStep(const Step& step, const Ref<runtime::DisplayObject>& target);
    void showWelcome();
    void showEnd();
    void liftTarget();
    void openDialog(const Ref<NpcDialogBig>& dialog);
    void removeLayer();
    void followTarget();

    static inline Ref<Tutorial> instance_;
    const runtime::Weak<runtime::Container> root_;
    State state_ = kStateNotStarted;
    int next_ = -1;  // -1: none
    int price_ = 0;
    std::map<std::string, runtime::Weak<runtime::DisplayObject>> targets_;
    Ref<runtime::DisplayObject> target_;
    runtime::Weak<runtime::Container> liftedFrom_;
    std::string objective_;
    Ref<runtime::Sprite> layer_;
    Ref<TutorialBox> box_;
    runtime::Weak<NpcDialogBig> dialog_;  // of the guide; goes with the lesson
    bool waiting_ = false;                // for a target
    Ref<runtime::Timer> delay_;
};

}  // namespace garden
}  // namespace zantalia
