#pragma once
#include "client/gpu/core/Listeners.h"
#include "client/gpu/core/Triggers.h"
#include "client/gpu/ui/Focusgroup.h"
#include "client/gpu/ui/SpriteX.h"
#include "client/gpu/ui/StyleTextinput.h"

namespace runtime {
class GpuStage;
class GpuTouchEvent;
class KeyboardEvent;
class TextEvent;
class TextField;
}  // namespace runtime

namespace zantalia {

class Button;
class FString;
class Label;
class LabelString;

// A box for text. While it has the focus, a text field of the native stage lies over it and follows it; people type
// there, with its selection and the soft keyboard.
class Textinput : public SpriteX, public Broadcast, public Triggering, public Focusable {
public:
    static constexpr char TEXT_CHANGED[] = "textinput_text_changed";
    static constexpr char ENTER_PRESSED[] = "textinput_text_enter";

    // -1: the size that the box's style has.
    Textinput(Autocleaner* autocleaner, Txman& txman, const Ref<const StyleTextinput>& style, double width = -1,
              double height = -1);
    ~Textinput() override;

    Listeners* listeners() override { return &listeners_; }
    Triggers* triggers() override { return &triggers_; }

private:
    Listeners listeners_{this};  // before what they number
    Triggers triggers_{this};

public:
    const int prop_stInput = listeners_.propNext();
    const int trig_enter = triggers_.trigNext();
    bool fPreventLineFeedEntry = false;

    const Ref<const StyleTextinput>& style() const { return style_; }
    const std::string& stInput() const { return stInput_; }
    void setStInput(const std::string& input);
    bool fEmpty() const { return stInput_.empty(); }
    void setStPrompt(const FString& prompt);

    // What may be typed, as in runtime::TextField. None: everything.
    const std::optional<std::string>& stRestrict() const { return stRestrict_; }
    void setStRestrict(const std::optional<std::string>& restrict);
    void restrictInteger() { setStRestrict("0-9\\-"); }
    void restrictPositiveInteger() { setStRestrict("0-9"); }
    void restrictNumber() { setStRestrict("0-9\\-."); }
    void restrictPositiveNumber() { setStRestrict("0-9."); }
    int ccharMax() const { return ccharMax_; }  // 0: any number
    void setCcharMax(int ccharMax);

    double width() const override;
    double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;

    bool fFocused() const override { return field_ != nullptr; }
    void setFFocused(bool fFocused) override;
    void onAddedToFocusgroup(Focusgroup& focusgroup) override;
    void onRemovedFromFocusgroup(Focusgroup& focusgroup) override;
    void dispose() override;

private:
    void addLabels();
    void updateLabels();

    void createField();
    void removeField();
    void placeField();
    void placeFieldNextFrame();
    double scaleToNative() const;
    void setFieldFont(double size);
    void placeCaret(const runtime::GpuTouchEvent& event);

    void onTouch(runtime::GpuTouchEvent& event);
    void onStageTouch(runtime::GpuTouchEvent& event);
    void onTextInput(runtime::TextEvent& event);
    void onFieldChange();
    void onKeyDown(runtime::KeyboardEvent& event);
    void unfocus() { setFFocused(false); }

    Ref<const StyleTextinput> style_;
    Ref<Button> buttonBox_;  // none once disposed
    Ref<Label> labelPrompt_;
    Ref<LabelString> labelInput_;
    Ref<runtime::TextField> field_;  // on the native stage, while this has the focus
    runtime::Weak<runtime::GpuStage> gpuStage_;
    std::string stInput_;
    std::optional<std::string> stRestrict_;
    int ccharMax_ = 0;
    bool fCaretPending_ = false;
    double sizeFont_ = 0;
    Ref<Focusgroup> focusgroup_;
};

}  // namespace zantalia
