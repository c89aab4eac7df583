/*
 * Shows text in a clickable box and lays a native TextField over it while the input has the focus.
 * A click leads to setFFocused, which creates the field; from then on, field_ being set is what
 * focus means. Typing runs from the field through onFieldChange into setStInput, which keeps
 * stInput_, the value that outlives the field, and tells the listeners. A chain of next-frame
 * calls keeps the field over the box until removeField undoes what createField set up, be it for
 * lost focus, a touch elsewhere, removal from the stage or disposal.
 */
#include "client/gpu/ui/Textinput.h"

#include "client/core/helpers/Assert.h"
#include "client/core/time/Delayer.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/HelperDob.h"
#include "client/gpu/ui/HelperGpuInit.h"
#include "client/gpu/ui/Label.h"
#include "runtime/GpuStage.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

// Runs in the constructor's initializer list, before the body reads the style. The throw stops
// construction even if Assert::check returns.
static const Ref<const StyleTextinput>& checked(const Ref<const StyleTextinput>& style) {
    const char* fault =
        !style              ? "Must provide styleTextinput"
        : !style->styleText ? "Must provide styleTextinput.styleText"
                            : nullptr;
    if (!fault) return style;
    Assert::check(false, fault);
    throw std::invalid_argument(fault);
}

Textinput::Textinput(Autocleaner* autocleaner, Txman& txman, const Ref<const StyleTextinput>& style, double width,
                     double height)
    : SpriteX(autocleaner, txman), style_(checked(style)) {
    buttonBox_ = mkButton(style->styleButton, nullptr, width, height, {this, [this] { setFFocused(true); }});
    addChild(buttonBox_);
    addLabels();
    listen("removedFromStage", this, &Textinput::removeField);
    listen("touch", this, &Textinput::onTouch);
}

Textinput::~Textinput() = default;

void Textinput::addLabels() {
    const Ref<const StyleText>& stylePrompt = style_->styleTextPrompt ? style_->styleTextPrompt : style_->styleText;
    const double width = buttonBox_->widthContent(), height = buttonBox_->heightContent();
    // The prompt stays readable in a password input, even when it borrows the style of the text.
    labelPrompt_ = mkLabel(FString::Empty, stylePrompt->clone().fShowAsPassword(false).finish(), width, height);
    labelInput_ = mkLabelString("", style_->styleText, width, height);
    for (const Ref<DisplayObject>& label : {Ref<DisplayObject>(labelPrompt_), Ref<DisplayObject>(labelInput_)}) {
        label->setPosition(buttonBox_->marginLeft(), buttonBox_->marginTop());
        // Touches must reach the box below, whose click gives the focus.
        label->setTouchable(false);
        addChild(label);
    }
}

void Textinput::updateLabels() {
    // removeField also comes here during dispose, when the box is gone already.
    if (!buttonBox_) return;
    // An empty input shows its prompt without the focus; with it, only if the style asks for that.
    // The typed text has its own label, which hides while the field shows the same text.
    labelPrompt_->setVisible(fEmpty() && (!field_ || style_->fShowPromptWhenFocused));
    labelInput_->setVisible(!field_);
    if (!field_) labelInput_->setSt(stInput_);
}

void Textinput::setStInput(const std::string& input) {
    // When the change came from the field itself, the texts are equal and the field is left alone.
    // A value set by the program does go into an open field.
    if (field_ && field_->text() != input) field_->setText(input);
    if (input == stInput_) return;
    // A listener may drop the last reference to this, and updateLabels still runs after the
    // listeners.
    const Ref<Textinput> keep(this);
    const std::string before = std::exchange(stInput_, input);
    listeners_.fireChange(prop_stInput, before, input);
    dispatchEvent(Event(TEXT_CHANGED));
    updateLabels();
}

void Textinput::setStPrompt(const FString& prompt) {
    if (labelPrompt_) labelPrompt_->setSt(prompt);
}

void Textinput::setStRestrict(const std::optional<std::string>& restrict) {
    stRestrict_ = restrict;
    if (field_) field_->setRestrict(restrict);
}

void Textinput::setCcharMax(int ccharMax) {
    ccharMax_ = ccharMax;
    if (field_) field_->setMaxChars(ccharMax);
}

double Textinput::width() const { return buttonBox_ ? buttonBox_->width() * scaleX() : 0; }

double Textinput::height() const { return buttonBox_ ? buttonBox_->height() * scaleY() : 0; }

void Textinput::setWidth(double width) {
    // The width is meant in the parent's units, the box's in its own: 300 at a scale of 0.5 makes
    // the box 600 wide, and width() gives 300 again. A scale of 0 would divide by zero, so it
    // changes nothing.
    if (buttonBox_ && scaleX() != 0) buttonBox_->setWidth(width / scaleX());
}

void Textinput::setHeight(double height) {
    if (buttonBox_ && scaleY() != 0) buttonBox_->setHeight(height / scaleY());
}

// --- focus ---

void Textinput::setFFocused(bool fFocused) {
    if (fFocused == this->fFocused()) return;
    if (!fFocused) return removeField();
    const bool fOnStage = stage() && stage()->gpuStage() && stage()->gpuStage()->contains(this);
    Assert::check(fOnStage, "We do not support input focus when we are not currently on the stage.");
    if (!fOnStage || !buttonBox_) return;
    // The group hears of it before field_ is set, so fFocused() is still false at that moment.
    if (focusgroup_) focusgroup_->notifyPendingFocus(*this);
    createField();
    stage()->setFocus(field_.get());
    stage()->requestSoftKeyboard();
}

void Textinput::onAddedToFocusgroup(Focusgroup& focusgroup) {
    // Joining the same group again is fine; another group must remove this input first.
    Assert::check(!focusgroup_ || focusgroup_ == &focusgroup, "Cannot be assigned to more than one Focusgroup");
    focusgroup_ = &focusgroup;
}

void Textinput::onRemovedFromFocusgroup(Focusgroup& focusgroup) {
    Assert::check(
        focusgroup_ == &focusgroup, "How are we being removed from a group that we don't think we are part of?");
    focusgroup_ = nullptr;
}

void Textinput::onTouch(GpuTouchEvent& event) {
    // The click that creates the field is part of a touch whose event arrives here too. The flag
    // lets just the first event after createField place the caret, so later touches leave the
    // selection alone.
    if (std::exchange(fCaretPending_, false)) placeCaret(event);
}

void Textinput::onStageTouch(GpuTouchEvent& event) {
    for (const GpuTouch& touch : event.touches()) {
        // Returns at once, because unfocus takes this very listener off the stage. Touches on the
        // box or its children keep the focus.
        if (touch.phase == GpuTouch::Phase::Began && !contains(touch.target.get())) return unfocus();
    }
}

// --- the native field ---

// Between the edge of a text field and its text, in pixels.
static constexpr double kInset = 2;

double Textinput::scaleToNative() const {
    // Native pixels to one unit of this input: if a square of 100 units comes out 50 pixels high,
    // the scale is 0.5.
    return HelperDob::computeNativeStageRectangle(*this, {0, 0, 100, 100}).height / 100;
}

void Textinput::createField() {
    fCaretPending_ = true;
    const double scale = scaleToNative();
    const StyleText& text = *style_->styleText;
    field_ = make<TextField>();
    field_->setName("textinput");
    field_->setType(style_->fReadonly ? TextField::Type::Display : TextField::Type::Input);
    field_->setSelectable(true);
    field_->setWordWrap(text.ktextfit.fWordWrap);
    field_->setMultiline(style_->fMultiline);
    // The inset on both sides is added after scaling, as it is in pixels: content 300 wide at a
    // scale of 0.5 gives 150 + 4 = 154.
    field_->setSize(buttonBox_->widthContent() * scale + 2 * kInset, buttonBox_->heightContent() * scale);
    field_->setDisplayAsPassword(text.fShowAsPassword);
    field_->setRestrict(stRestrict_);
    field_->setMaxChars(ccharMax_);
    // Must come before setText, so that the text starts out in this format.
    setFieldFont(text.size * scale);
    field_->setText(stInput_);
    field_->setSelection(field_->length(), field_->length());

    field_->listen("focusOut", this, &Textinput::unfocus);
    field_->listen("textInput", this, &Textinput::onTextInput);
    field_->listen("change", this, &Textinput::onFieldChange);
    field_->listen("keyDown", this, &Textinput::onKeyDown);
    stage()->addChild(field_);
    gpuStage_ = stage()->gpuStage();
    gpuStage_->listen("touch", this, &Textinput::onStageTouch);
    placeFieldNextFrame();
    placeField();
    updateLabels();
}

void Textinput::removeField() {
    if (!field_) return;
    // Clears field_ before anything else, so that a call back into setFFocused(false) finds no
    // focus and ends there. The local reference keeps the field alive until it is off the stage.
    const Ref<TextField> field = std::exchange(field_, nullptr);
    field->removeEventListener("focusOut", {this, &Textinput::unfocus});
    field->removeEventListener("textInput", {this, &Textinput::onTextInput});
    field->removeEventListener("change", {this, &Textinput::onFieldChange});
    field->removeEventListener("keyDown", {this, &Textinput::onKeyDown});
    field->removeFromParent();
    if (gpuStage_) gpuStage_->removeEventListener("touch", {this, &Textinput::onStageTouch});
    gpuStage_ = nullptr;
    if (HelperGpuInit::instance()) HelperGpuInit::instance()->updateViewportForSoftKeyboard(std::nullopt);
    updateLabels();
}

void Textinput::setFieldFont(double size) {
    sizeFont_ = size;
    // The style wants a factor, not a size: 20 pixels for a style size of 40 is 0.5. The default
    // format serves text set later, the other one the text already in the field.
    const TextFormat format = style_->styleText->buildNativeTextformat(size / style_->styleText->size);
    field_->setDefaultTextFormat(format);
    field_->setTextFormat(format);
}

void Textinput::placeFieldNextFrame() {
    Delayer::nextFrame({this, [this] {
                            // The chain ends here in the first frame that finds the field gone.
                            if (!field_) return;
                            placeFieldNextFrame();
                            placeField();
                        }});
}

// The box may move, grow and turn up elsewhere at any time.
void Textinput::placeField() {
    const Rect content{labelInput_->x(), labelInput_->y(), buttonBox_->widthContent(), buttonBox_->heightContent()};
    Rect rc = HelperDob::computeNativeStageRectangle(*this, content);
    const bool fCentered = style_->styleText->kalignY == Kalign::Center;
    // Moves the field out by the inset so that its text, not its edge, meets the content.
    // Centered, with rc.y 100, a height of 60 and text 20 high, top is 98 + 30 - 10 = 118, so the
    // text fills 120 to 140 around the middle at 130. Otherwise the inset is added back after
    // rounding, and the field starts at the content's top.
    double top = rc.y - kInset;
    if (fCentered) top += rc.height / 2 - field_->textHeight() / 2;
    field_->setPosition(std::trunc(rc.x) - kInset, std::trunc(top) + (fCentered ? 0 : kInset));
    if (HelperGpuInit::instance()) HelperGpuInit::instance()->updateViewportForSoftKeyboard(rc);
    const double size = style_->styleText->size * scaleToNative();
    // Scale changes reach the font here; comparing first spares setting the formats in every
    // frame.
    if (size != sizeFont_) setFieldFont(size);
}

// Where the tap was that brought the field.
void Textinput::placeCaret(const GpuTouchEvent& event) {
    const GpuTouch* touch = event.touch(this, GpuTouch::Phase::Ended);
    if (!touch || !field_) return;
    const Point at = field_->globalToLocal(HelperDob::globalToNativeStage(touch->at));
    // The upper inset belongs to no letter, so a tap there counts as one on the first line. The
    // same goes for the left inset when looking for the line.
    int caret = field_->charAtPoint({at.x, std::max(at.y, 2.0)});
    if (caret < 0) {
        const int line = field_->lineAtPoint({std::max(at.x, 2.0), at.y});
        if (line < 0) return;
        const TextField::LineMetrics metrics = field_->lineMetrics(line);
        if (at.x <= metrics.x) {
            caret = field_->lineOffset(line);
        } else if (at.x >= metrics.width) {
            const bool fLast = line == field_->numLines() - 1;
            caret = field_->lineOffset(line) + field_->lineLength(line) - (fLast ? 0 : 1);
        }
    }
    // If nothing was found, the caret stays at the end, where createField put it.
    if (caret >= 0) field_->setSelection(caret, caret);
}

void Textinput::onTextInput(TextEvent& event) {
    // Stops a line feed typed by itself; one inside longer text passes and is replaced in
    // onFieldChange.
    if (fPreventLineFeedEntry && (event.text() == "\r" || event.text() == "\n")) event.preventDefault();
}

void Textinput::onFieldChange() {
    std::string text = field_->text();
    if (fPreventLineFeedEntry) {
        // Swaps character for character, so the length stays the same: "a\r\nb" gets two blanks.
        std::replace_if(text.begin(), text.end(), [](char c) { return c == '\n' || c == '\r'; }, ' ');
        if (text != field_->text()) field_->setText(text);
    }
    setStInput(text);
}

void Textinput::onKeyDown(KeyboardEvent& event) {
    // A listener of ENTER_PRESSED may release this input, and triggers_ is still needed after it.
    const Ref<Textinput> keep(this);
    if (event.keyCode() == key::Enter) {
        dispatchEvent(Event(ENTER_PRESSED));
        triggers_.fire(trig_enter);
    } else if (event.keyCode() == key::Tab && focusgroup_) {
        event.preventDefault();
        focusgroup_->focusNext();
    }
}

void Textinput::dispose() {
    const Ref<Shared> keep(this);
    SpriteX::dispose();
    listeners_.dispose();
    triggers_.dispose();
    // Comes before removeField, whose call of updateLabels then stops early, and makes width() and
    // height() return 0.
    buttonBox_ = nullptr;
    // The local reference holds the group while remove() leads to onRemovedFromFocusgroup, which
    // clears focusgroup_.
    if (const Ref<Focusgroup> group = focusgroup_) group->remove(*this);
    removeField();
}

}  // namespace zantalia
