#include "client/translation/DialogTranslate.h"

#include "client/core/helpers/HelperString.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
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
      m_target(std::move(tf)),
      m_text(*m_target->getText()),
      m_key(m_text.key()),
      m_modelKey(TranslateUtils::getKey(m_key)),
      m_locale(std::move(locale)),
      m_values(m_text.params()),
      m_fHtml(m_target->isHtml()),
      m_savedText(GlobalStringResources::getString(m_modelKey)) {
    setName(TranslateUtils::kDoNotColor);
    const std::string english = TranslationManager::getEnglishString(m_modelKey).value_or("");
    if (TranslateUtils::isCapitalizedAll(english)) {
        m_caps = kCapsAllLetters;
    } else if (TranslateUtils::isCapitalized(english)) {
        m_caps = kCapsFirstLetter;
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
    if (m_caps != kCapsNone) m_capsBox = addBox("translate.capitals", m_autoCapEnabled);
    if (isModerator) m_approveBox = addBox("translate.approve", false);
    resize(dxWidth, int(y - yTop()) + dyMarginTop + dyMarginBottom, false);
    addDragThumb(*this);
    addCornerButtons(*this, "translate.help.translate");
}

// Both texts wrap where the target does.
double DialogTranslate::buildTexts(double y) {
    constexpr double kHighest = 240;
    const double room = dxWidth - 145, wanted = m_fHtml ? 0 : m_target->maxLengthPixels();
    const double width = wanted > 0 ? std::min(wanted, room) : room;
    const auto addLine = [&](const std::string& text) {
        auto label = TextHelper::addDialogText(*this, FS(text), xLeft(), y, Styles::textformatDialogHeading);
        y += label->height() + 2;
    };
    addLine(languageLine(m_locale));
    if (showsKeys()) addLine(LS("translate.key", m_key).toString());
    y += 6;
    addLine(LS("translate.english").toString());

    const TextFormat look = m_target->defaultTextFormat();
    const TextFormat format{.font = look.font, .size = look.size, .color = 0};
    const std::string text = TranslationManager::getEnglishString(m_modelKey, m_values).value_or("");
    auto english = addChild(make<ColoredText>(format, width, m_values, false));
    m_fHtml ? english->showHtml(text) : english->showText(text);
    const double height = english->height();
    if (height > kHighest) {
        english->setAutoSize(TextField::AutoSize::None);
        english->setHeight(kHighest);
    }
    english->setPosition(xLeft(), y);
    y += std::min(height, kHighest) + 6;

    addLine(LS("translate.yours").toString());
    const bool fSameLanguage = m_locale == GlobalStringResources::getLocale();
    m_edit = addChild(make<ColoredText>(format, width, m_values, m_fHtml));
    m_edit->showText(fSameLanguage ? GlobalStringResources::getString(m_modelKey, m_values) : text);
    const double needed = std::max(height, m_edit->height()) + 2 * (2 + look.size.value_or(12));
    m_edit->setBox(std::min(needed, kHighest), [this](const std::string& typed) { return check(typed); });
    m_edit->enableEdit(true);
    m_edit->setName("translation");
    m_edit->setPosition(xLeft(), y);
    goOnWriting();
    return y + m_edit->height();
}

// With what was left here, or in the list of all texts.
void DialogTranslate::goOnWriting() {
    const std::string what = "translation " + m_locale + " " + m_modelKey, usual = getTranslation();
    const std::string begun = Unfinished::goOn(what);
    if (!begun.empty()) m_edit->showText(TranslateUtils::insertParameters(begun, m_values));
    Unfinished::watch(*this, {this, [this, what, usual] {
                                  const std::string text = getTranslation();
                                  Unfinished::keep(what, text == usual ? "" : text);
                              }});
}

std::string DialogTranslate::getTranslation(bool removeParams) const {
    std::string text = HelperString::trim(m_edit->text());
    return removeParams ? TranslateUtils::removeParameters(std::move(text), m_values) : text;
}

std::optional<std::string> DialogTranslate::check(const std::string& typed) const {
    const std::string shown = GlobalStringResources::getString(m_key, m_values);
    const TranslationInfo* info = TranslationInfo::getInstance();
    const bool fGood =
        TranslateUtils::validateParameters(typed, m_values) &&
        (!m_fHtml || TranslateUtils::validateHtml(typed, shown)) &&
        ((info && info->canTranslateReservedWords()) || TranslateUtils::isLegalTranslation(shown, typed));
    if (!fGood) return std::nullopt;
    if (m_capsBox) m_autoCapEnabled = m_capsBox->fChecked();
    if (m_caps == kCapsNone || !m_autoCapEnabled) return typed;
    const std::string plain = TranslateUtils::removeParameters(typed, m_values);
    return TranslateUtils::insertParameters(TranslateUtils::capitalize(plain, m_caps == kCapsAllLetters), m_values);
}

void DialogTranslate::onPreview() {
    TranslateUtils::updateKey(m_modelKey, getTranslation());
    TranslateUtils::showAgain(*m_target);
    if (m_target->stage()) return placeFrame();
    m_target->listen("addedToStage", this, &DialogTranslate::placeFrame);
}

void DialogTranslate::placeFrame() {
    constexpr double kAround = 5;
    if (!m_target->parent() || !stage()) return;
    if (!m_frame) {
        m_frame = make<Sprite>();
        m_frame->setMouseEnabled(false);
    }
    const Rect box = m_target->bounds(m_target->parent());
    m_frame->graphics().clear();
    m_frame->graphics().lineStyle(3, 0xFF0000);
    m_frame->graphics().beginFill(0xFFFFFF, 0.2);
    m_frame->graphics().drawRect(box.x - kAround, box.y - kAround, box.width + 2 * kAround, box.height + 2 * kAround);
    m_frame->removeFromParent();
    m_target->parent()->addChildAt(m_frame, m_target->parent()->childIndex(m_target.get()));
}

void DialogTranslate::onSubmit() {
    const TranslationInfo* info = TranslationInfo::getInstance();
    const std::string english = TranslationManager::getEnglishString(m_key, m_values).value_or("");
    if (info && !info->canTranslateReservedWords() && !TranslateUtils::isLegalTranslation(english, m_edit->text()))
        return;
    const std::string text = getTranslation(), escaped = TranslateUtils::escapeUnicodeChars(text);
    if (TranslateUtils::isTranslationTooLong(escaped)) return;
    onPreview();
    const bool fApproved = m_approveBox && m_approveBox->fChecked();
    NewProposal proposal{
        .key = m_key,
        .locale = m_locale,
        .text = escaped,
        .maxLength = int(m_target->maxLengthPixels()),
        .actualLength = int(m_target->actualLengthPixels())};
    if (fApproved) proposal.rating = TranslationInfo::kRatingBest;
    ClientSocket::info().keep(MsgTag::kTagMessageSubmitTranslation, proposal);
    if (fApproved) TranslationManager::accept(m_key, text);
    TranslationManager::incrementSubmissionCount(m_key);
    finish();
}

void DialogTranslate::onCancel() {
    TranslateUtils::updateKey(m_key, m_savedText);
    TranslateUtils::showAgain(*m_target);
    finish();
}

void DialogTranslate::finish() {
    m_edit->showText("");
    close();
}

void DialogTranslate::close() {
    if (m_frame) m_frame->removeFromParent();
    m_target->removeEventListener("addedToStage", {this, &DialogTranslate::placeFrame});
    DialogBase2::close();
}

}  // namespace zantalia
