#include "client/payment/card/GenericPipeline.h"

#include "client/core/web/SystemLink.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

using namespace runtime;

static constexpr double kButtonMargin = 8;

static Ref<DisplayObject> pipeButton(PipeStep* step, const char* key, const PipeStep::Function& onClick) {
    return make<SpriteButtonText>(Kbutton::Standard(), LS(key), Btncontrol::Function(step, [onClick] { onClick(); }));
}

Ref<DisplayObject> PipeStep::backButton(const Function& onClick) {
    return pipeButton(this, "paymentcenter.back_button", onClick);
}
Ref<DisplayObject> PipeStep::nextButton(const Function& onClick) {
    return pipeButton(this, "dialog.button_continue", onClick);
}

bool GenericPipeline::registerPipeline(const Ref<SpriteModal>& background, std::vector<Ref<PipeStep>> steps,
                                       std::vector<Ref<PipeVal>> validators) {
    if (steps.size() != validators.size()) return false;
    data_ = make<PipeData>(int(steps.size()));
    background_ = background;
    steps_ = std::move(steps);
    validators_ = std::move(validators);
    for (const Ref<PipeStep>& step : steps_) step->registerPipeline(*this);
    return true;
}

void GenericPipeline::startPipe() {
    background_->listen("close", this, &GenericPipeline::onClose);
    drawPipelineUI();
    lastCompleted_ = 0;
    showStep(0);
}

void GenericPipeline::drawPipelineUI() { ui_ = background_->addChild(make<Sprite>()); }

void GenericPipeline::showStep(int step) {
    activeStep().removeFromParent();
    current_ = step;
    activeStep().reset();
    activeStep().drawUI();
    background_->addChildAt(Ref<PipeStep>(&activeStep()), background_->childIndex(ui_.get()));
    refreshPipeNav();
}

void GenericPipeline::skipToStep(int step) {
    lastCompleted_ = current_;
    showStep(step);
}

// --- buttons ---

void GenericPipeline::setNext(const Ref<DisplayObject>& next, double x, double y) {
    if (next_) next_->removeFromParent();
    next_ = ui_->addChild(next);
    next_->setPosition(x - next_->width(), y - next_->height());
}

void GenericPipeline::setNextVisible(bool fVisible) {
    if (next_) next_->setVisible(fVisible);
}

void GenericPipeline::refreshPipeNav() {
    if (back_) back_->removeFromParent();
    back_ = nullptr;
    if (current_ > 0) {
        back_ = ui_->addChild(activeStep().backButton({this, &GenericPipeline::clickBack}));
        back_->setPosition(kButtonMargin, dyHeight - kButtonMargin - back_->height());
    }
    setNext(activeStep().nextButton({this, &GenericPipeline::clickNext}), dxWidth - kButtonMargin,
            dyHeight - kButtonMargin);
}

void GenericPipeline::clickNext() {
    validators_[std::size_t(current_)]->validate(
        activeStep(), {this, &GenericPipeline::onStepValidated}, {this, &GenericPipeline::onStepError});
}

void GenericPipeline::clickBack() {
    if (current_ != lastCompleted_) return showStep(lastCompleted_);
    if (current_ > 0) showStep(current_ - 1);
}

// Behind the last page nothing comes: its validator ends the form.
void GenericPipeline::onStepValidated() {
    lastCompleted_ = current_;
    if (current_ + 1 < int(steps_.size())) showStep(current_ + 1);
}

// --- messages ---

static void showPipeMessage(const FString& title, const FString& text, bool fGemLink, int dxGems) {
    std::optional<DialogBase2::Dlbs> buttons;
    if (fGemLink) {
        const auto buy = [](EventDlbClick&) { SystemLink::navigateTo("payment/buygems"); };
        buttons = {make<Dlb>(LS("paymentchoice_resident_ad_gems_main"), Dlb::Function(buy), true, dxGems),
                   make<Dlb>(LS("profile.button.close"))};
    }
    make<DialogMessageBox>(title, text, std::move(buttons), 400)->showModal();
}

void GenericPipeline::onStepError(const FString& description, bool fGemLink) {
    showPipeMessage(LS("profile.album.upload.dialog.error.title"), description, fGemLink, 110);
}

void GenericPipeline::finishPipe(const FString& header, const FString& message, bool fGemLink) {
    showPipeMessage(header, message, fGemLink, 80);
    onClose();
}

void GenericPipeline::onClose() { background_->close(); }

}  // namespace zantalia
