#pragma once
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteRadio.h"

namespace zantalia {

// A row of the account centre: something to change, what it is, and perhaps a question mark that explains it.
class Acsetting : public runtime::Sprite {
public:
    struct Words {
        FString stDescription = {}, stHelp = {};
    };

    void setFEnabled(bool fEnabled);

protected:
    // Once the control is there. The words begin right of it, or at that place.
    void addDescriptionAndHelp(const Words& words, int xDescription, int dxDescription);
};

class AcsettingBoolean : public Acsetting {
public:
    using Function = runtime::Callback<void(bool)>;
    AcsettingBoolean(const FString& stName, const FString& stHelp, bool fValue, Function functionValueChanged);
    void setFValue(bool fValue) { box_->setFChecked(fValue); }

private:
    Ref<SpriteCheckbox> box_;
    Function changed_;
};

class AcsettingAction : public Acsetting {
public:
    AcsettingAction(const FString& stName, const Words& words, const runtime::Callback<void()>& functionOnClick);
};

class AcsettingCombo : public Acsetting {
public:
    struct Choice {
        int value;
        FString stLabel;
    };
    using Function = runtime::Callback<void(int)>;
    AcsettingCombo(const Words& words, const std::vector<Choice>& choices, int valueDefault,
                   Function functionValueChanged);
    // Without telling anybody.
    void select(int value);

private:
    Ref<SpriteCombobox> combo_;
    Function changed_;
    bool fSilent_ = false;
};

// Something to type, and a button that uses it.
class AcsettingText : public Acsetting {
public:
    AcsettingText(const Words& words, const FString& stEmptyHint, int cchMax,
                  const runtime::Callback<void()>& functionOnSubmit);
    std::string stValue() const;
    void clear();
    const Ref<SpriteButtonText> buttonSubmit;

private:
    void updateHint(bool fFocused);

    Ref<LocaleTextField> field_, hint_;
};

// Rows with a common heading, and a page of such groups.
class Acgroup : public runtime::Sprite {
public:
    Acgroup(const FString& stName, const std::vector<Ref<Acsetting>>& rows);
};
class Acpanel : public runtime::Sprite {
public:
    static constexpr int kWidth = 678, kHeight = 405;
    explicit Acpanel(FString stName) : stName(std::move(stName)) {}
    void setRgacgroup(const std::vector<Ref<Acgroup>>& groups);

    const FString stName;
};

}  // namespace zantalia
