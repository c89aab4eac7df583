#pragma once
#include <vector>

#include "client/core/localization/LString.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

class GenericPipeline;

// What the steps of a form share; each form has its own class.
struct PipeData : runtime::Shared {
    explicit PipeData(int steps) : steps(steps) {}
    const int steps;
};

// One page of a form.
class PipeStep : public runtime::Sprite {
public:
    using Function = runtime::Callback<void()>;

    void registerPipeline(GenericPipeline& pipeline) { pipeline_ = &pipeline; }
    virtual void reset() {}
    virtual void drawUI() = 0;  // each time it is shown
    virtual Ref<runtime::DisplayObject> backButton(const Function& onClick);
    virtual Ref<runtime::DisplayObject> nextButton(const Function& onClick);
    virtual Ref<runtime::DisplayObject> submitButton(const Function& onClick) { return nextButton(onClick); }

protected:
    GenericPipeline* pipeline() const { return pipeline_; }

private:
    GenericPipeline* pipeline_ = nullptr;
};

// Says whether what was entered on a page will do: at once or later.
class PipeVal : public runtime::EventDispatcher {
public:
    using Good = runtime::Callback<void()>;
    using Bad = runtime::Callback<void(const FString& description, bool fGemLink)>;

    virtual void validate(PipeStep& step, const Good& good, const Bad& bad) = 0;
};

// A form of several pages, one after the other, in a modal layer. No page comes before the one before it is good.
class GenericPipeline : public runtime::EventDispatcher {
public:
    // False when not every step has its validator.
    bool registerPipeline(const Ref<SpriteModal>& background, std::vector<Ref<PipeStep>> steps,
                          std::vector<Ref<PipeVal>> validators);
    // Ends the form with a message, and perhaps the way to more gems.
    void finishPipe(const FString& header, const FString& message, bool fGemLink = false);
    void skipToStep(int step);
    void showNext() { setNextVisible(true); }
    void hideNext() { setNextVisible(false); }
    const Ref<PipeData>& getPipeData() const { return data_; }
    int currentStep() const { return current_; }

protected:
    void startPipe();
    virtual void drawPipelineUI();
    virtual void refreshPipeNav();
    void clickBack();
    void clickNext();
    void onStepValidated();
    virtual void onStepError(const FString& description, bool fGemLink);
    virtual void onClose();

    PipeStep& activeStep() const { return *steps_[std::size_t(current_)]; }
    const Ref<SpriteModal>& background() const { return background_; }
    void setNext(const Ref<runtime::DisplayObject>& next, double x, double y);

    int dxWidth = 300, dyHeight = 300;

private:
    void showStep(int step);
    void setNextVisible(bool fVisible);

    Ref<SpriteModal> background_;
    Ref<runtime::Sprite> ui_;  // holds the buttons
    std::vector<Ref<PipeStep>> steps_;
    std::vector<Ref<PipeVal>> validators_;
    Ref<PipeData> data_;
    int current_ = 0, lastCompleted_ = 0;
    Ref<runtime::DisplayObject> next_, back_;
};

}  // namespace zantalia
