#pragma once
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteRadio.h"

namespace zantalia {

// A row of the account centre: something to change, what it is, and perhaps a question mark that explains it.
class Acsetting : public runtime::Sprite {
public:
    struct Words {
        FString description = {}, help = {};
    };

    void setFEnabled(bool fEnabled);

protected:
    // Once the control is there. The words begin right of it, or at that place.
    void addDescriptionAndHelp(const Words& words, int xDescription, int dxDescription);
    // Right of the control.
    void addDescriptionAndHelp(const Words& words);
    static Ref<SpriteButtonText> smallButton(const FString& name, const Btncontrol::Function& onClick);
};

class AcsettingBoolean : public Acsetting {
public:
    using Function = runtime::Callback<void(bool)>;
    AcsettingBoolean(const FString& name, const FString& help, bool fValue, Function onValueChanged);
    void setFValue(bool fValue) { box_->setFChecked(fValue); }

private:
    Ref<SpriteCheckbox> box_;
    Function changed_;
};

class AcsettingAction : public Acsetting {
public:
    AcsettingAction(const FString& name, const Words& words, runtime::Callback<void()> onClick = nullptr);

protected:
    runtime::Callback<void()> onClick_;
    const Ref<SpriteButtonText> button;
};

class AcsettingCombo : public Acsetting {
public:
    struct Choice {
        Value value;
        FString label;
        std::string image = {};  // its address
    };
    using Function = runtime::Callback<void(const Value&)>;
    // Above the choice stands its name, if it has one.
    AcsettingCombo(const Words& words, const std::vector<Choice>& choices, const Value& valueDefault,
                   Function onValueChanged, const FString& name = {});
    // Without telling anybody.
    void select(const Value& value);

private:
    Ref<SpriteCombobox> combo_;
    Function changed_;
    bool fSilent_ = false;
};

// Something to type, and a button that uses it.
class AcsettingText : public Acsetting {
public:
    struct Options {
        FString emptyHint = {};
        std::string usual = {};
        int cchMax = -1;
        bool fAddress = false;
    };
    explicit AcsettingText(const Options& options);

    std::string stValue() const;
    void setStValue(const std::string& text);
    // Without field and button only the words are left.
    void setFContentVisible(bool fVisible);

protected:
    runtime::Callback<void()> onSubmit_;
    const Ref<SpriteButtonText> buttonSubmit;

private:
    void updateHint(bool fFocused);

    Ref<LocaleTextField> field_, hint_;
};

// Rows with a common heading.
class Acgroup : public runtime::Sprite {
public:
    Acgroup(const FString& name, const std::vector<Ref<Acsetting>>& rows);
};

// A page of such groups.
class Acpanel : public runtime::Sprite {
public:
    static constexpr int kWidth = 678, kHeight = 405;
    explicit Acpanel(FString title) : title(std::move(title)) {}
    void setRgacgroup(std::vector<Ref<Acgroup>> groups);
    void remove(const Acgroup& group);

    const FString title;

private:
    std::vector<Ref<Acgroup>> groups_;
};

}  // namespace zantalia
