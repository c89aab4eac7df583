// Colours that tell how far the texts of the screen are translated.
#include <algorithm>

#include "client/core/helpers/stageGlobal.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/translation/DialogTranslate2.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationManager.h"
#include "runtime/Shape.h"

namespace zantalia {

using namespace runtime;

void TranslationManager::onColorItem(ContextMenuEvent&) {
    colorText_ = !colorText_;
    LocaleTextField::isColoredForTranslation_ = colorText_;
    updateCaptions();
    if (colorText_) {
        color(stageGlobal());
        stageGlobal()->addEventListener("added", {this, &TranslationManager::onAdded}, true);
        EnterFrameHelper::addListener({this, &TranslationManager::onEnterFrame});
    } else {
        uncolor(stageGlobal());
        EnterFrameHelper::removeListener({this, &TranslationManager::onEnterFrame});
    }
}

void TranslationManager::color(DisplayObject* object) {
    if (dialog2_ && dialog2_->stage()) return;
    TranslateUtils::visitAllTextFields(object, [this](TextField& field) { colorTextField(field); });
    sendStatusRequest();
}

// A text that has changed keeps what it had before the first change: only the rest has colours of its own now.
void TranslationManager::saveColors(const TextField& field) {
    OwnColors& own = savedTextColors_[&field];
    if (own.text == field.text() && !own.colors.empty()) return;
    const auto differs = std::ranges::mismatch(own.text, field.text()).in1;
    const int same = utf16Length(std::string_view(own.text.begin(), differs));
    own.colors.resize(std::size_t(std::min(same, int(own.colors.size()))));
    for (int i = int(own.colors.size()); i < field.length(); ++i) {
        own.colors.push_back(field.textFormat(i, i + 1).color.value_or(0));
    }
    own.text = field.text();
}

void TranslationManager::uncolor(DisplayObject* object) {
    TranslateUtils::visitAllTextFields(object, [this](TextField& field) {
        if (!savedTextColors_.find(&field)) return;
        saveColors(field);
        const std::vector<std::uint32_t> colors = savedTextColors_.find(&field)->colors;
        savedTextColors_.erase(&field);
        for (std::size_t begin = 0, end; begin < colors.size(); begin = end) {
            const auto other = [&](std::uint32_t color) { return color != colors[begin]; };
            end = std::size_t(std::find_if(colors.begin() + long(begin), colors.end(), other) - colors.begin());
            field.setTextFormat({.color = colors[begin]}, int(begin), int(end));
        }
    });
}

void TranslationManager::colorTextField(TextField& field) {
    const bool fOuter = std::exchange(fColoring_, true);
    auto* shown = dynamic_cast<LocaleTextField*>(&field);
    if (shown) shown->listen("change", this, &TranslationManager::onTextChanged);
    const bool fMay = canTranslateTextField(&field);
    const std::string key = fMay ? TranslateUtils::getKey(shown->getText()->key()) : "";
    if (fMay && !info_->hasStatus(key)) ask(key);
    const std::optional<std::uint32_t> color =
        !fMay                      ? kColorNoTranslate
        : info_->isTranslated(key) ? kColorTranslated
        : info_->needsReview(key)  ? kColorReview
        : info_->needsTranslation(key)
            ? kColorTranslate
            : std::optional<std::uint32_t>();
    saveColors(field);
    if (color && !field.text().empty()) {
        field.setTextFormat({.color = *color});
        TranslateUtils::colorReservedWords(field);
    }
    fColoring_ = fOuter;
}

void TranslationManager::colorAfterDialog(LocaleTextField* field) {
    if (!colorText_ || !field) return;
    color(stageGlobal());
    color(field);
}

static bool isInsidePassedBy(const DisplayObject* object) {
    for (; object; object = object->parent()) {
        if (TranslateUtils::isPassedBy(*object)) return true;
    }
    return false;
}

void TranslationManager::onAdded(Event& event) {
    const Ref<DisplayObject> object = event.targetAs<DisplayObject>();
    if (!object || dynamic_cast<Shape*>(object.get())) return;
    const auto isFlat = [](const DisplayObject& dob) { return dob.scaleX() == 0 || dob.scaleY() == 0; };
    if (isFlat(*object)) {  // it is about to grow
        if (!colorText_) return;
        const auto again = [this, isFlat, object = Weak<DisplayObject>(object)] {
            if (object && colorText_ && !isFlat(*object)) color(object.get());
        };
        Delayer::call(500, {this, again});
        return;
    }
    if (isInsidePassedBy(object.get())) return;
    auto* shown = dynamic_cast<LocaleTextField*>(object.get());
    if (shown && shown->isLocalized() && info_->isTranslated(TranslateUtils::getKey(shown->getText()->key()))) {
        TranslateUtils::showAgain(*shown);
    }
    colorText_ ? color(object.get()) : uncolor(object.get());
}

void TranslationManager::onTextChanged(Event& event) {
    if (!fColoring_) textFieldsToColor_.emplace_back(event.targetAs<TextField>());
}

void TranslationManager::onEnterFrame() {
    if (textFieldsToColor_.empty()) return;
    for (const Weak<TextField>& field : std::exchange(textFieldsToColor_, {})) {
        if (const Ref<TextField> changed = field.lock()) colorTextField(*changed);
    }
    sendStatusRequest();
}

}  // namespace zantalia
