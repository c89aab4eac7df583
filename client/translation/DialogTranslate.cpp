#include "client/translation/DialogTranslate.h"

#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/HelperString.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/translation/ColoredText.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationDialogs.h"
#include "client/translation/TranslationManager.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"

namespace zantalia {

using namespace runtime;

static int widthFor(const FString& text) {
    constexpr int kLong = 150;
    return text.length() < kLong ? DialogTranslate::kWidth : DialogTranslate::kWidthLarge;
}

static DialogBase2::Dlbs translateButtons() {
    DialogBase2::Dlbs buttons;
    for (const char* label : {"translate.preview", "translate.submit"}) {
        buttons.push_back(make<Dlb>(LS(label), nullptr, false));
    }
    buttons.push_back(make<Dlb>(LS("dialog.button_cancel"), nullptr, false, -1, true));
    return buttons;
}

DialogTranslate::DialogTranslate(Ref<LocaleTextField> tf, std::string locale, bool isModerator)
    : DialogBase2(widthFor(*tf->getText()), 100, translateButtons()),
      target_(std::move(tf)),
      text_(*target_->getText()),
      key_(text_.key()),
      modelKey_(TranslateUtils::getKey(key_)),
      locale_(std::move(locale)),
      values_(text_.params()),
      fHtml_(target_->isHtml()),
      savedText_(GlobalStringResources::getString(modelKey_)) {
    setName(TranslateUtils::kDoNotColor);
    const std::string english = TranslationManager::getEnglishString(modelKey_).value_or("");
    if (TranslateUtils::isCapitalizedAll(english)) {
        caps_ = kCapsAllLetters;
    } else if (TranslateUtils::isCapitalized(english)) {
        caps_ = kCapsFirstLetter;
    }
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogTranslate::onPreview);
    rgdlb[1]->listen(EventDlbClick::DLB_CLICK, this, &DialogTranslate::onSubmit);
    rgdlb[2]->listen(EventDlbClick::DLB_CLICK, this, &DialogTranslate::onCancel);
    build(isModerator);
}

void DialogTranslate::build(bool isModerator) {
    constexpr int kGap = 8;
    double y = buildTexts(yTop());
    const auto addBox = [&](const char* label, bool fChecked) {
        auto box = addChild(make<SpriteCheckbox>(LS(label), fChecked));
        SpriteHelper::scaleToFit(*box, dxWidthInner(), box->height());
        box->setPosition(xLeft(), y + kGap);
        y += kGap + box->height();
        return box;
    };
    if (caps_ != kCapsNone) capsBox_ = addBox("translate.capitals", autoCapEnabled_);
    if (isModerator) approveBox_ = addBox("translate.approve", false);
    resize(dxWidth, int(y - yTop()) + dyMarginTop + dyMarginBottom, false);
    addDragThumb(*this);
    addCornerButtons(*this, "translate.help.translate");
}

// Both texts wrap where the target does.
double DialogTranslate::buildTexts(double y) {
    constexpr double kHighest = 240;
    const double room = dxWidth - 145, wanted = fHtml_ ? 0 : target_->maxLengthPixels();
    const double width = wanted > 0 ? std::min(wanted, room) : room;
    const auto addLine = [&](const std::string& text) {
        auto label = TextHelper::addDialogText(*this, FS(text), xLeft(), y, Styles::textformatDialogHeading);
        y += label->height() + 2;
    };
    addLine(languageLine(locale_));
    if (showsKeys()) addLine(LS("translate.key", key_).toString());
    y += 6;
    addLine(LS("translate.english").toString());

    const TextFormat look = target_->defaultTextFormat();
    const TextFormat format{.font = look.font, .size = look.size, .color = 0};
    const std::string text = TranslationManager::getEnglishString(modelKey_, values_).value_or("");
    auto english = addChild(make<ColoredText>(format, width, values_, false));
    fHtml_ ? english->showHtml(text) : english->showText(text);
    const double height = english->height();
    if (height > kHighest) {
        english->setAutoSize(TextField::AutoSize::None);
        english->setHeight(kHighest);
    }
    english->setPosition(xLeft(), y);
    y += std::min(height, kHighest) + 6;

    addLine(LS("translate.yours").toString());
    const bool fSameLanguage = locale_ == GlobalStringResources::getLocale();
    edit_ = addChild(make<ColoredText>(format, width, values_, fHtml_));
    edit_->showText(fSameLanguage ? GlobalStringResources::getString(modelKey_, values_) : text);
    const double needed = std::max(height, edit_->height()) + 2 * (2 + look.size.value_or(12));
    edit_->setBox(std::min(needed, kHighest), [this](const std::string& typed) { return check(typed); });
    edit_->enableEdit(true);
    edit_->setName("translation");
    edit_->setPosition(xLeft(), y);
    goOnWriting();
    return y + edit_->height();
}

// With what was left here, or in the list of all texts.
void DialogTranslate::goOnWriting() {
    const std::string what = "translation " + locale_ + " " + modelKey_, usual = getTranslation();
    const std::string begun = Unfinished::goOn(what);
    if (!begun.empty()) edit_->showText(TranslateUtils::insertParameters(begun, values_));
    Unfinished::watch(*this, {this, [this, what, usual] {
                                  const std::string text = getTranslation();
                                  Unfinished::keep(what, text == usual ? "" : text);
                              }});
}

std::string DialogTranslate::getTranslation(bool removeParams) const {
    std::string text = HelperString::trim(edit_->text());
    return removeParams ? TranslateUtils::removeParameters(std::move(text), values_) : text;
}

std::optional<std::string> DialogTranslate::check(const std::string& typed) const {
    const std::string shown = GlobalStringResources::getString(key_, values_);
    const TranslationInfo* info = TranslationInfo::getInstance();
    const bool fGood =
        TranslateUtils::validateParameters(typed, values_) && (!fHtml_ || TranslateUtils::validateHtml(typed, shown)) &&
        ((info && info->canTranslateReservedWords()) || TranslateUtils::isLegalTranslation(shown, typed));
    if (!fGood) return std::nullopt;
    if (capsBox_) autoCapEnabled_ = capsBox_->fChecked();
    if (caps_ == kCapsNone || !autoCapEnabled_) return typed;
    const std::string plain = TranslateUtils::removeParameters(typed, values_);
    return TranslateUtils::insertParameters(TranslateUtils::capitalize(plain, caps_ == kCapsAllLetters), values_);
}

void DialogTranslate::onPreview() {
    TranslateUtils::updateKey(modelKey_, getTranslation());
    TranslateUtils::showAgain(*target_);
    if (target_->stage()) return placeFrame();
    target_->listen("addedToStage", this, &DialogTranslate::placeFrame);
}

void DialogTranslate::placeFrame() {
    constexpr double kAround = 5;
    if (!target_->parent() || !stage()) return;
    if (!frame_) {
        frame_ = make<Sprite>();
        frame_->setMouseEnabled(false);
    }
    const Rect box = target_->bounds(target_->parent());
    frame_->graphics().clear();
    frame_->graphics().lineStyle(3, 0xFF0000);
    frame_->graphics().beginFill(0xFFFFFF, 0.2);
    frame_->graphics().drawRect(box.x - kAround, box.y - kAround, box.width + 2 * kAround, box.height + 2 * kAround);
    frame_->removeFromParent();
    target_->parent()->addChildAt(frame_, target_->parent()->childIndex(target_.get()));
}

void DialogTranslate::onSubmit() {
    const TranslationInfo* info = TranslationInfo::getInstance();
    const std::string english = TranslationManager::getEnglishString(key_, values_).value_or("");
    if (info && !info->canTranslateReservedWords() && !TranslateUtils::isLegalTranslation(english, edit_->text()))
        return;
    const std::string text = getTranslation(), escaped = TranslateUtils::escapeUnicodeChars(text);
    if (TranslateUtils::isTranslationTooLong(escaped)) return;
    onPreview();
    const bool fApproved = approveBox_ && approveBox_->fChecked();
    NewProposal proposal{
        .key = key_,
        .locale = locale_,
        .text = escaped,
        .maxLength = int(target_->maxLengthPixels()),
        .actualLength = int(target_->actualLengthPixels())};
    if (fApproved) proposal.rating = TranslationInfo::kRatingBest;
    ClientSocket::info().keep(MsgTag::kTagMessageSubmitTranslation, proposal);
    if (fApproved) TranslationManager::accept(key_, text);
    TranslationManager::incrementSubmissionCount(key_);
    finish();
}

void DialogTranslate::onCancel() {
    TranslateUtils::updateKey(key_, savedText_);
    TranslateUtils::showAgain(*target_);
    finish();
}

void DialogTranslate::finish() {
    edit_->showText("");
    close();
}

void DialogTranslate::close() {
    if (frame_) frame_->removeFromParent();
    target_->removeEventListener("addedToStage", {this, &DialogTranslate::placeFrame});
    DialogBase2::close();
}

}  // namespace zantalia
