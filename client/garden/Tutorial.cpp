#include "client/garden/Tutorial.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/garden/TutorialDialogs.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Timer.h"

namespace zantalia::garden {

using namespace runtime;

const Tutorial::Step Tutorial::kSteps[] = {
    {"condo.hatch.tutorial1", kStyleRight, kTargetBuyNest, kObjectiveClick, true, 0, false},
    {"condo.hatch.tutorial2", kStyleRight, kTargetNestShop, kObjectiveBuy, false, 0, false},
    {"condo.hatch.tutorial3", kStyleAbove, kTargetNest, kObjectivePlace, false, 0, false},
    {"condo.hatch.tutorial4", kStyleAbove, kTargetNest, kObjectiveClick, false, 0, false},
    {"condo.hatch.tutorial5", kStyleAbove, kTargetNest, kObjectiveClick, false, 1000, false},
    {"condo.hatch.tutorial6", kStyleRight, kTargetEggShop, kObjectiveBuy, false, 0, false},
    {"condo.hatch.tutorial7", kStyleMessage, kTargetDialog, kObjectiveClick, false, 0, false},
    {"condo.hatch.tutorial8", kStyleAbove, kTargetNest, kObjectiveClick, false, 0, false},
    {"condo.hatch.tutorial9", kStyleRight, kTargetNest, kObjectiveSell, false, 1500, true},
    {"", kStyleComplete, "", "", false, 0, false}};

static constexpr double kDim = 0.3;

const Ref<Tutorial>& Tutorial::init(Container& root) { return instance_ = make<Tutorial>(root); }
Tutorial::~Tutorial() = default;

void Tutorial::registerTarget(const std::string& type, DisplayObject* target) {
    if (!instance_) return;
    instance_->targets_[type] = target;
    if (instance_->waiting_) instance_->doNextStep();
}

void Tutorial::objectiveMet(const std::string& objective, DisplayObject* target) {
    const Ref<Tutorial> keep = instance_;
    if (keep) keep->completeTutorialStep(objective, target);
}

void Tutorial::cancel() {
    const Ref<Tutorial> keep = instance_;
    if (keep) keep->stop();
}

bool Tutorial::isActive() { return instance_ && instance_->next_ > 0; }

void Tutorial::start(int price) {
    price_ = price;
    state_ = kStateStarted;
    next_ = -1;
    doNextStep();
}

void Tutorial::stop(bool fDoNotShowAgain) {
    removeLayer();
    if (const Ref<NpcDialogBig> dialog = std::exchange(dialog_, nullptr).lock()) dialog->close();
    delay_ = nullptr;
    waiting_ = false;
    next_ = -1;
    dispatchEvent(Event("close"));
    if (!fDoNotShowAgain) return;
    dispatchEvent(Event("complete"));
    state_ = kStateComplete;
}

void Tutorial::missNest() {
    if (!waiting_ || next_ != kPutDown) return;
    next_ = 0;
    doNextStep();
}

void Tutorial::completeTutorialStep(const std::string& objective, DisplayObject* target) {
    if (!target_ || target_.get() != target || objective_ != objective || next_ < 0) return;
    removeLayer();
    const Step& next = kSteps[next_];
    if (next.fCompletes) dispatchEvent(Event("complete"));
    if (next.delay == 0) return doNextStep();
    delay_ = make<Timer>(next.delay, 1, Listener(this, &Tutorial::doNextStep));
    delay_->start();
}

// --- steps ---

void Tutorial::doNextStep() {
    if (state_ == kStateComplete) return;
    delay_ = nullptr;
    if (next_ < 0) return showWelcome();
    const Step& step = kSteps[next_];
    if (step.style == kStyleComplete) return showEnd();
    if (step.style == kStyleMessage) {
        const auto box = make<DialogMessageBox>(
            LS("condo.hatch.tutorial.egg_title"), LS(step.text), DialogBase2::Dlbs{make<Dlb>(LS("condo.ok"))}, 272);
        box->listen("close", this, [this, box = box.get()] { completeTutorialStep(kObjectiveClick, box); });
        showStep(step, box);
        return box->showModal();
    }
    const auto target = targets_.find(step.target);
    waiting_ = target == targets_.end() || !target->second;
    if (!waiting_) showStep(step, Ref<DisplayObject>(target->second.get()));
}

void Tutorial::showStep(const Step& step, const Ref<DisplayObject>& target) {
    removeLayer();
    waiting_ = false;
    target_ = target;
    objective_ = step.objective;
    ++next_;
    if (step.style == kStyleMessage || !root_) return;
    // Beside a shop, which lies over all, nothing else is opened meanwhile.
    const bool fOverAll = step.fDim || step.target == kTargetNestShop || step.target == kTargetEggShop;
    zantalia::Tutorial::fTutorialInProgress = fOverAll;
    zantalia::Tutorial::fPoints = true;
    layer_ = make<Sprite>();
    layer_->setMouseEnabled(false);
    layer_->listen("escape", this, [this] { stop(); });
    if (step.fDim) {
        auto cover = layer_->addChild(make<Sprite>());
        cover->setTouchable(false);  // friends may ask something below it
        const Rect window = SpriteStage2d::window().grown(SpriteStage2d::designWidth);  // a phone may be turned
        DrawUtils::fillRect(cover->graphics(), window.x, window.y, window.width, window.height, 0, kDim);
    }
    box_ = layer_->addChild(make<TutorialBox>(LS(step.text), step.style));
    Container& under = fOverAll ? static_cast<Container&>(*stage2d()) : *root_.lock();
    under.addChild(layer_);
    if (step.fDim) liftTarget();
    EnterFrameHelper::addListener({this, &Tutorial::followTarget}, false);
    followTarget();
}

// The target lies above the dark, where it can be tapped. Its bar may take it back when it lays itself out anew.
void Tutorial::liftTarget() {
    if (!target_->parent() || target_->parent() == stage2d()) return;
    liftedFrom_ = target_->parent();
    SpriteHelper::moveToContainer(target_.get(), layer_.get());
}

void Tutorial::followTarget() {
    if (!target_ || !box_) return;
    const Ref<Tutorial> keep(this);
    if (!target_->stage()) return stop();  // it was put away: nobody could go on
    if (liftedFrom_ && target_->parent() != layer_.get()) liftTarget();
    box_->placeBeside(*target_);
}

void Tutorial::removeLayer() {
    zantalia::Tutorial::fTutorialInProgress = zantalia::Tutorial::fPoints = false;
    EnterFrameHelper::removeListener({this, &Tutorial::followTarget}, false);
    if (liftedFrom_ && target_ && target_->parent() == layer_.get()) {
        SpriteHelper::moveToContainer(target_.get(), liftedFrom_.get());
    }
    liftedFrom_ = nullptr;
    if (layer_) layer_->removeFromParent();
    layer_ = nullptr;
    box_ = nullptr;
    target_ = nullptr;
    objective_.clear();
}

// --- the guide ---

void Tutorial::openDialog(const Ref<NpcDialogBig>& dialog) {
    if (!root_) return;
    root_->addChild(dialog);
    dialog->setPosition(Point{0, 0});
    dialog_ = dialog;
}

void Tutorial::showWelcome() {
    const auto dialog = make<TutorialWelcome>(*this);
    openDialog(dialog);
    target_ = dialog;
    objective_ = kObjectiveClick;
    next_ = 0;
}

void Tutorial::showEnd() {
    state_ = kStateComplete;
    next_ = -1;
    const auto dialog = make<TutorialComplete>();
    openDialog(dialog);
    dialog->listen("removedFromStage", this, [this](Event&) { dispatchEvent(Event("close")); });
}

}  // namespace zantalia::garden
