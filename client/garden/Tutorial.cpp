#include "client/garden/Tutorial.h"

#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/SpriteStage2d.h"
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

const Ref<Tutorial>& Tutorial::init(Container& root) { return m_instance = make<Tutorial>(root); }
Tutorial::~Tutorial() = default;

void Tutorial::registerTarget(const std::string& type, DisplayObject* target) {
    if (!m_instance) return;
    m_instance->m_targets[type] = target;
    if (m_instance->m_waiting) m_instance->doNextStep();
}

void Tutorial::objectiveMet(const std::string& objective, DisplayObject* target) {
    const Ref<Tutorial> keep = m_instance;
    if (keep) keep->completeTutorialStep(objective, target);
}

void Tutorial::cancel() {
    const Ref<Tutorial> keep = m_instance;
    if (keep) keep->stop();
}

bool Tutorial::isActive() { return m_instance && m_instance->m_next > 0; }

void Tutorial::start(int price) {
    m_price = price;
    m_state = kStateStarted;
    m_next = -1;
    doNextStep();
}

void Tutorial::stop(bool fDoNotShowAgain) {
    removeLayer();
    if (const Ref<NpcDialogBig> dialog = std::exchange(m_dialog, nullptr).lock()) dialog->close();
    m_delay = nullptr;
    m_waiting = false;
    m_next = -1;
    dispatchEvent(Event("close"));
    if (!fDoNotShowAgain) return;
    dispatchEvent(Event("complete"));
    m_state = kStateComplete;
}

void Tutorial::missNest() {
    if (!m_waiting || m_next != kPutDown) return;
    m_next = 0;
    doNextStep();
}

void Tutorial::completeTutorialStep(const std::string& objective, DisplayObject* target) {
    if (!m_target || m_target.get() != target || m_objective != objective || m_next < 0) return;
    removeLayer();
    const Step& next = kSteps[m_next];
    if (next.fCompletes) dispatchEvent(Event("complete"));
    if (next.delay == 0) return doNextStep();
    m_delay = make<Timer>(next.delay, 1, Listener(this, &Tutorial::doNextStep));
    m_delay->start();
}

// --- steps ---

void Tutorial::doNextStep() {
    if (m_state == kStateComplete) return;
    m_delay = nullptr;
    if (m_next < 0) return showWelcome();
    const Step& step = kSteps[m_next];
    if (step.style == kStyleComplete) return showEnd();
    if (step.style == kStyleMessage) {
        const auto box = make<DialogMessageBox>(
            LS("condo.hatch.tutorial.egg_title"), LS(step.text), DialogBase2::Dlbs{make<Dlb>(LS("condo.ok"))}, 272);
        box->listen("close", this, [this, box = box.get()] { completeTutorialStep(kObjectiveClick, box); });
        showStep(step, box);
        return box->showModal();
    }
    const auto target = m_targets.find(step.target);
    m_waiting = target == m_targets.end() || !target->second;
    if (!m_waiting) showStep(step, Ref<DisplayObject>(target->second.get()));
}

void Tutorial::showStep(const Step& step, const Ref<DisplayObject>& target) {
    removeLayer();
    m_waiting = false;
    m_target = target;
    m_objective = step.objective;
    ++m_next;
    if (step.style == kStyleMessage || !m_root) return;
    // Beside a shop, which lies over all, nothing else is opened meanwhile.
    const bool fOverAll = step.fDim || step.target == kTargetNestShop || step.target == kTargetEggShop;
    zantalia::Tutorial::fTutorialInProgress = fOverAll;
    zantalia::Tutorial::fPoints = true;
    m_layer = make<Sprite>();
    m_layer->setMouseEnabled(false);
    m_layer->listen("escape", this, [this] { stop(); });
    if (step.fDim) {
        auto cover = m_layer->addChild(make<Sprite>());
        cover->setTouchable(false);  // friends may ask something below it
        const Rect window = SpriteStage2d::window().grown(SpriteStage2d::designWidth);  // a phone may be turned
        DrawUtils::fillRect(cover->graphics(), window.x, window.y, window.width, window.height, 0, kDim);
    }
    m_box = m_layer->addChild(make<TutorialBox>(LS(step.text), step.style));
    Container& under = fOverAll ? static_cast<Container&>(*stage2d()) : *m_root.lock();
    under.addChild(m_layer);
    if (step.fDim) liftTarget();
    EnterFrameHelper::addListener({this, &Tutorial::followTarget}, false);
    followTarget();
}

// Above the dark, where it can be tapped. Its bar may take it back when it lays itself out anew.
void Tutorial::liftTarget() {
    if (!m_target->parent() || m_target->parent() == stage2d()) return;
    m_liftedFrom = m_target->parent();
    SpriteHelper::moveToContainer(m_target.get(), m_layer.get());
}

void Tutorial::followTarget() {
    if (!m_target || !m_box) return;
    const Ref<Tutorial> keep(this);
    if (!m_target->stage()) return stop();  // it was put away: nobody could go on
    if (m_liftedFrom && m_target->parent() != m_layer.get()) liftTarget();
    m_box->placeBeside(*m_target);
}

void Tutorial::removeLayer() {
    zantalia::Tutorial::fTutorialInProgress = zantalia::Tutorial::fPoints = false;
    EnterFrameHelper::removeListener({this, &Tutorial::followTarget}, false);
    if (m_liftedFrom && m_target && m_target->parent() == m_layer.get()) {
        SpriteHelper::moveToContainer(m_target.get(), m_liftedFrom.get());
    }
    m_liftedFrom = nullptr;
    if (m_layer) m_layer->removeFromParent();
    m_layer = nullptr;
    m_box = nullptr;
    m_target = nullptr;
    m_objective.clear();
}

// --- the guide ---

void Tutorial::openDialog(const Ref<NpcDialogBig>& dialog) {
    if (!m_root) return;
    m_root->addChild(dialog);
    dialog->setPosition(Point{0, 0});
    m_dialog = dialog;
}

void Tutorial::showWelcome() {
    const auto dialog = make<TutorialWelcome>(*this);
    openDialog(dialog);
    m_target = dialog;
    m_objective = kObjectiveClick;
    m_next = 0;
}

void Tutorial::showEnd() {
    m_state = kStateComplete;
    m_next = -1;
    const auto dialog = make<TutorialComplete>();
    openDialog(dialog);
    dialog->listen("removedFromStage", this, [this](Event&) { dispatchEvent(Event("close")); });
}

}  // namespace zantalia::garden
