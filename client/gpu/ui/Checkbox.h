#pragma once
#include "client/core/data_structures/Value.h"
#include "client/gpu/ui/ButtonText.h"

namespace zantalia {

// A value that can be shown by its name.
class HasNameUI {
public:
    virtual ~HasNameUI() = default;
    virtual FString nameUI() const = 0;
};

class BuilderStyleCheckbox;

// A button to mark, a gap and a text.
class StyleCheckbox : public Shared {
public:
    StyleCheckbox(const Ref<const StyleButton>& styleButton, const Ref<const StyleText>& styleText, double dxSpacing);

    const Ref<const StyleButton> styleButton;
    const Ref<const StyleText> styleText;
    const double dxSpacing;

    static BuilderStyleCheckbox build();
    BuilderStyleCheckbox clone() const;
};
using StyleRadio = StyleCheckbox;

class BuilderStyleCheckbox {
public:
    BuilderStyleCheckbox& styleButton(const Ref<const StyleButton>& style);
    BuilderStyleCheckbox& styleText(const Ref<const StyleText>& style);
    BuilderStyleCheckbox& dxSpacing(double spacing);
    Ref<const StyleCheckbox> finish() const;

private:
    friend class StyleCheckbox;
    Ref<const StyleButton> styleButton_;
    Ref<const StyleText> styleText_ = KstyleText::BodyMedium();
    double dxSpacing_ = 20;
};
using BuilderStyleRadio = BuilderStyleCheckbox;

// What check boxes and radio buttons have in common. The mark shows while the button is selected.
class MarkButton : public runtime::GpuSprite, public Triggering, public Disposable {
public:
    Triggers* triggers() override { return &triggers_; }

    bool fEnabled() const { return button_->fEnabled(); }
    void setFEnabled(bool fEnabled) { button_->setFEnabled(fEnabled); }
    // Without a label its text is empty and nothing changes.
    FString stLabel() const { return label_ ? label_->st() : FString(); }
    double xLabel() const { return label_ ? label_->x() : 0; }
    void dispose() override;

protected:
    MarkButton(Autocleaner* autocleaner, const Ref<const StyleCheckbox>& style, const FString& label,
               const Triggers::Function& onChanged);
    bool fMarked() const { return button_->fSelected(); }
    bool mark(bool fMarked);  // false: it was so already
    void fireChanged() { triggers_.fire(Triggers::trigFirst); }
    virtual void toggle() = 0;

private:
    Triggers triggers_{this};
    Ref<Button> button_;
    Ref<Label> label_;
    AutocleanPlace place_;
};

class Checkbox : public MarkButton {
public:
    Checkbox(Autocleaner* autocleaner, const Ref<const StyleCheckbox>& style, const FString& label = {},
             bool fChecked = false, const Triggers::Function& onCheckChanged = nullptr);
    static constexpr int trig_checkChanged = Triggers::trigFirst;

    bool fChecked() const { return fMarked(); }
    void setFChecked(bool fChecked);

protected:
    void toggle() override { setFChecked(!fChecked()); }
};

// Stands for one value of the model. Only the program clears it.
class Radio : public MarkButton {
public:
    Radio(Autocleaner* autocleaner, const Ref<const StyleRadio>& style, const Value& valueInModel,
          const FString& label = {}, const Triggers::Function& onSelectedChanged = nullptr);
    static constexpr int trig_selectedChanged = Triggers::trigFirst;

    bool fSelected() const { return fMarked(); }
    void setFSelected(bool fSelected);
    const Value& value() const { return value_; }
    void dispose() override;

protected:
    void toggle() override { setFSelected(!fSelected()); }

private:
    Value value_;
};

}  // namespace zantalia
