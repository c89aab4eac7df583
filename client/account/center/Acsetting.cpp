#include "client/account/center/Acsetting.h"

#include "client/boot/Plat.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kControlWidth = 116, kRowsLeft = 130, kRowsTop = 26;
static constexpr std::uint32_t kSettingInk = 0x1C1338, kSettingQuiet = 0x6C52AE, kSettingLine = 0xDCD2EC;

// --- rows ---

void Acsetting::setFEnabled(bool fEnabled) {
    setAlpha(fEnabled ? 1 : 0.6);
    setTouchable(fEnabled);
    setMouseChildren(fEnabled);
}

void Acsetting::addDescriptionAndHelp(const Words& words, int xDescription, int dxDescription) {
    const double middle = height() / 2;
    double x = xDescription;
    if (words.stDescription.length()) {
        auto text = make<LocaleTextField>();
        text->setDefaultTextFormat(TextHelper::setFormat(13, "FFF_LT55", kSettingQuiet));
        text->setMultiline(true);
        text->setWordWrap(true);
        text->setWidth(dxDescription);
        text->setText(words.stDescription);
        text->setHeight(text->textHeight() + 4);
        text->setTouchable(false);
        addChild(text)->setPosition(x, std::max(0.0, middle - text->height() / 2));
        x += std::min<double>(dxDescription, text->textWidth()) + 10;
    }
    if (!words.stHelp.length()) return;
    auto help = addChild(SpriteHelpText::spriteButtonHelp(words.stHelp, 340, 180));
    help->setPosition(x, middle - help->height() / 2);
}

AcsettingBoolean::AcsettingBoolean(const FString& stName, const FString& stHelp, bool fValue,
                                   Function functionValueChanged)
    : box_(addChild(make<SpriteCheckbox>(stName, fValue, TextHelper::setFormat(14, "FFF_LT55", kSettingInk)))),
      changed_(std::move(functionValueChanged)) {
    box_->addEventListener(SpriteCheckbox::CHECK_STATE_CHANGED, {this, [this] { changed_(box_->fChecked()); }});
    addDescriptionAndHelp({.stHelp = stHelp}, int(box_->width()) + 8, 0);
}

AcsettingAction::AcsettingAction(const FString& stName, const Words& words, const Callback<void()>& functionOnClick) {
    auto button = addChild(make<SpriteButtonText>(Kbutton::SmallLowerCase(), stName,
                                                  Btncontrol::Function(this, [functionOnClick] { functionOnClick(); }),
                                                  kControlWidth));
    addDescriptionAndHelp(words, int(button->width()) + 14, 260);
}

AcsettingCombo::AcsettingCombo(const Words& words, const std::vector<Choice>& choices, int valueDefault,
                               Function functionValueChanged)
    : combo_(make<SpriteCombobox>(150)), changed_(std::move(functionValueChanged)) {
    for (const Choice& choice : choices) combo_->addTextItem(choice.stLabel, choice.value);
    combo_->selectItemByValue(valueDefault);
    combo_->addEventListener(SpriteCombobox::SELECTED_ITEM_CHANGED,
                             {this, [this] {
                                  if (fSilent_) return;
                                  changed_(int(combo_->getSelectedValue().number().value_or(0)));
                              }});
    addChild(combo_);
    addDescriptionAndHelp(words, 164, 260);
}

void AcsettingCombo::select(int value) {
    fSilent_ = true;
    combo_->selectItemByValue(value);
    fSilent_ = false;
}

AcsettingText::AcsettingText(const Words& words, const FString& stEmptyHint, int cchMax,
                             const Callback<void()>& functionOnSubmit)
    : buttonSubmit(make<SpriteButtonText>(Kbutton::SmallLowerCase(), LS("account.submit"),
                                          Btncontrol::Function(this, [functionOnSubmit] { functionOnSubmit(); }),
                                          kControlWidth)),
      field_(addChild(DialogBase2::buildTextEntry(210, 24, false, false, std::nullopt,
                                                  TextHelper::setFormat(14, "FFF_LT55", kSettingInk)))),
      hint_(addChild(TextHelper::buildDialogText(stEmptyHint, TextHelper::setFormat(14, "FFF_LT55", kSettingQuiet)))) {
    field_->setName("settingText");
    if (cchMax > 0) field_->setMaxChars(cchMax);
    hint_->setTouchable(false);
    hint_->setPosition(6, 3);
    field_->addEventListener("focusIn", {this, [this] { updateHint(true); }});
    field_->addEventListener("focusOut", {this, [this] { updateHint(false); }});
    addDescriptionAndHelp(words, 224, 280);
    addChild(buttonSubmit)->setPosition(0, 32);
}

void AcsettingText::updateHint(bool fFocused) {
    hint_->setVisible(!fFocused && stValue().empty());
}

std::string AcsettingText::stValue() const {
    return field_->text();
}

void AcsettingText::clear() {
    field_->setText("");
    updateHint(false);
}

// --- groups and pages ---

Acgroup::Acgroup(const FString& stName, const std::vector<Ref<Acsetting>>& rows) {
    addChild(TextHelper::buildDialogText(stName, TextHelper::setFormat(16, "FFF_LT65Bold", kSettingInk)))
        ->setPosition(18, 0);
    double y = kRowsTop;
    for (const Ref<Acsetting>& row : rows) {
        if (!row) continue;
        addChild(row)->setPosition(kRowsLeft, y);
        y += row->height() + 10;
    }
}

void Acpanel::setRgacgroup(const std::vector<Ref<Acgroup>>& groups) {
    removeChildren();
    auto pane = addChild(make<ScrollableTabPane>(
        kWidth + 30, kHeight,
        ScrollableTabPane::Options{.fScroll = true, .topMargin = 0, .bottomMargin = 0, .color = 0xFFF8EA}));
    double y = 14;
    for (const Ref<Acgroup>& group : groups) {
        if (!group) continue;
        if (y > 14) {
            auto line = make<Sprite>();
            DrawUtils::fillRect(line->graphics(), 0, 0, kWidth - 30, 1.5, kSettingLine);
            line->setPosition(18, y);
            pane->insert(line);
            y += 14;
        }
        group->setY(y);
        pane->insert(group);
        y += group->height() + 14;
    }
    pane->updateScrollBar(int(y) + 20);
}

}  // namespace zantalia
