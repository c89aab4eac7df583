#include "client/account/center/Acsetting.h"

#include "client/boot/Plat.h"
#include "client/core/text/HelperString.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/DeviceKeys.h"

namespace zantalia {

using namespace runtime;

static constexpr int kControlWidth = 116, kRowsLeft = 130, kRowsTop = 26, kRowGap = 7;
static constexpr std::uint32_t kSettingLine = 0xDCD2EC;

// Larger for fingers.
static double controlScale() { return Plat::current().scaleAccountCenterButton(); }

// Letters are larger on phones.
static int comboHeight() { return TextHelper::isOnPhone() ? 28 : -1; }

// --- rows ---

void Acsetting::setFEnabled(bool fEnabled) {
    setAlpha(fEnabled ? 1 : 0.6);
    setTouchable(fEnabled);
    setMouseChildren(fEnabled);
}

void Acsetting::addDescriptionAndHelp(const Words& words, int xDescription, int dxDescription) {
    const double middle = height() / 2;
    double x = xDescription;
    if (words.description.length()) {
        auto text = TextHelper::buildWrappedText(
            TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Violet), words.description, dxDescription);
        text->setTouchable(false);
        addChild(text)->setPosition(x, std::max(0.0, middle - text->height() / 2));
        x += std::min<double>(dxDescription, text->textWidth()) + 10;
    }
    if (!words.help.length()) return;
    auto help = addChild(SpriteHelpText::spriteButtonHelp(words.help, 340, 180));
    help->setScale(controlScale());
    help->setPosition(x, middle - help->height() / 2);
}

void Acsetting::addDescriptionAndHelp(const Words& words) {
    constexpr int gap = 14, kRowWidth = 500;
    const int x = int(width()) + gap;
    addDescriptionAndHelp(words, x, kRowWidth - x);
}

AcsettingBoolean::AcsettingBoolean(const FString& name, const FString& help, bool fValue, Function onValueChanged)
    : box_(addChild(make<SpriteCheckbox>(name, fValue, TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink)))),
      changed_(std::move(onValueChanged)) {
    box_->setScale(controlScale());
    box_->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] { changed_(box_->fChecked()); });
    addDescriptionAndHelp({.help = help}, int(box_->width()) + 8, 0);
}

Ref<SpriteButtonText> Acsetting::smallButton(const FString& name, const Btncontrol::Function& onClick) {
    auto button = make<SpriteButtonText>(Kbutton::SmallLowerCase(), name, onClick, kControlWidth);
    button->setScale(controlScale());
    return button;
}

AcsettingAction::AcsettingAction(const FString& name, const Words& words, Callback<void()> onClick)
    : onClick_(std::move(onClick)),
      button(addChild(smallButton(name, Btncontrol::Function(this, [this] { onClick_(); })))) {
    addDescriptionAndHelp(words);
}

AcsettingCombo::AcsettingCombo(const Words& words, const std::vector<Choice>& choices, const Value& valueDefault,
                               Function onValueChanged, const FString& name)
    : combo_(make<SpriteCombobox>(150, SpriteCombobox::Options{.dyBoxHeight = comboHeight()})),
      changed_(std::move(onValueChanged)) {
    for (const Choice& choice : choices) {
        if (choice.image.empty()) {
            combo_->addTextItem(choice.label, choice.value);
        } else {
            auto image = make<SpriteLoader>(20, 14, choice.image);
            image->setPosition(120, 3);
            combo_->addImageItem(choice.label, choice.value, image);
        }
    }
    combo_->selectItemByValue(valueDefault);
    combo_->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] {
        if (!fSilent_) changed_(combo_->getSelectedValue());
    });
    combo_->setScale(controlScale());
    addChild(combo_);
    addDescriptionAndHelp(words);
    if (!name.length()) return;
    auto text = TextHelper::buildDialogText(name, TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink));
    for (int i = 0; i < numChildren(); ++i) childAt(i)->setY(childAt(i)->y() + text->height() + 2);
    addChild(text);
}

void AcsettingCombo::select(const Value& value) {
    fSilent_ = true;
    combo_->selectItemByValue(value);
    fSilent_ = false;
}

static int fieldHeight() { return int(TextHelper::legible(14) * 1.2) + 8; }

AcsettingText::AcsettingText(const Options& options)
    : buttonSubmit(smallButton(LS("account.submit"), Btncontrol::Function(this, [this] { onSubmit_(); }))),
      field_(addChild(DialogBase2::buildTextEntry(210, fieldHeight(), false, false, FS(options.usual),
                                                  TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink)))),
      hint_(addChild(TextHelper::buildDialogText(
          options.emptyHint, TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Violet)))) {
    field_->setName("settingText");
    if (options.cchMax > 0) field_->setMaxChars(options.cchMax);
    if (options.fAddress) takesAddress(*field_);
    hint_->setTouchable(false);
    hint_->setPosition(6, (field_->height() - hint_->height()) / 2);
    field_->listen("focusIn", this, [this] { updateHint(true); });
    field_->listen("focusOut", this, [this] { updateHint(false); });
    updateHint(false);
    addChild(buttonSubmit)->setPosition(0, field_->height() + 10);
}

void AcsettingText::updateHint(bool fFocused) { hint_->setVisible(!fFocused && stValue().empty()); }

std::string AcsettingText::stValue() const { return HelperString::trim(field_->text()); }

void AcsettingText::setStValue(const std::string& text) {
    field_->setText(text);
    updateHint(false);
}

void AcsettingText::setFContentVisible(bool fVisible) {
    field_->setVisible(fVisible);
    buttonSubmit->setVisible(fVisible);
    hint_->setVisible(fVisible && stValue().empty());
}

// --- groups and pages ---

Acgroup::Acgroup(const FString& name, const std::vector<Ref<Acsetting>>& rows) {
    double y = kRowsTop;
    for (const Ref<Acsetting>& row : rows) {
        if (!row) continue;
        addChild(row)->setPosition(kRowsLeft, y);
        y += row->height() + kRowGap + Plat::current().dyAccountCenterSpacing();
    }
    if (numChildren() == 0) return;
    addChild(TextHelper::buildDialogText(name, TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Ink)))
        ->setPosition(18, 0);
}

void Acpanel::setRgacgroup(std::vector<Ref<Acgroup>> groups) {
    std::erase_if(groups, [](const Ref<Acgroup>& group) { return !group || group->numChildren() == 0; });
    groups_ = std::move(groups);
    removeChildren();
    auto pane = addChild(make<ScrollableTabPane>(
        kWidth + 30, kHeight,
        ScrollableTabPane::Options{.fScroll = true, .topMargin = 0, .bottomMargin = 0, .color = Colors::Paper}));
    double y = 14;
    for (const Ref<Acgroup>& group : groups_) {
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

void Acpanel::remove(const Acgroup& group) {
    std::vector<Ref<Acgroup>> rest = groups_;
    std::erase_if(rest, [&](const Ref<Acgroup>& one) { return one.get() == &group; });
    setRgacgroup(std::move(rest));
}

}  // namespace zantalia
