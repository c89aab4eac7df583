// What TranslateUtils does to texts on the screen.
#include <map>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/Utf.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationInfo.h"
#include "runtime/StateButton.h"

namespace zantalia {

using namespace runtime;

static void mark(TextField& field, std::size_t at, std::size_t length, std::uint32_t color) {
    const std::string_view text = field.text();
    const int begin = utf16Length(text.substr(0, at));
    field.setTextFormat({.color = color}, begin, begin + utf16Length(text.substr(at, length)));
}

void TranslateUtils::resetTextColor(TextField& field) {
    if (!field.text().empty()) field.setTextFormat({.color = 0});
}

// Where "{0,word}" or "{0,word,more}" stands first. Its length is 0 when it doesn't.
static std::string_view formOf(std::string_view text, std::size_t index, bool fMore) {
    const std::string begin = "{" + std::to_string(index) + ",";
    for (std::size_t at = 0; (at = text.find(begin, at)) != text.npos; ++at) {
        const std::string_view inner = text.substr(at + begin.size(), text.find('}', at) - at - begin.size());
        const std::size_t word =
            std::ranges::find_if(inner, [](char c) { return !std::isalnum(std::uint8_t(c)) && c != '_'; }) -
            inner.begin();
        const bool fWord = word == inner.size(), fLonger = !fWord && inner[word] == ',' && word + 1 < inner.size();
        const bool fClosed = at + begin.size() + inner.size() < text.size();
        if (word > 0 && fClosed && (fMore ? fLonger : fWord)) return text.substr(at, begin.size() + inner.size() + 1);
    }
    return {};
}

void TranslateUtils::colorParameters(TextField& field, const Values& values, std::size_t start) {
    const std::string text = field.text();
    const std::vector<std::size_t> places = placesOf(text, values, start);
    for (std::size_t i = 0; i < values.size(); ++i) {
        if (places[i] != text.npos && !values[i].empty()) mark(field, places[i], values[i].size(), kColorParameter);
        for (bool fMore : {false, true}) {
            const std::string_view form = formOf(text, i, fMore);
            if (!form.empty()) mark(field, form.data() - text.data(), form.size(), kColorParameter);
        }
    }
}

void TranslateUtils::colorHtml(TextField& field, std::size_t start) {
    const std::string text = field.text();
    for (std::size_t at = start; (at = text.find('<', at)) != text.npos; ++at) {
        const std::size_t end = text.find('>', at);
        if (end == text.npos) return;
        if (end == at + 1) continue;
        mark(field, at, end + 1 - at, kColorHtml);
        at = end;
    }
}

void TranslateUtils::colorReservedWords(TextField& field) {
    const TranslationInfo* info = TranslationInfo::getInstance();
    const std::string text = field.text();
    if (!info || text.empty()) return;
    for (const std::string& word : info->getReservedWords()) {
        for (std::size_t at = 0; (at = text.find(word, at)) != text.npos; at += word.size()) {
            const char next = at + word.size() < text.size() ? text[at + word.size()] : ' ';
            const bool fLonger = (next >= 0 && std::isalnum(next)) || next == '_';
            const bool fException = at > 0 && text[at - 1] == TranslationInfo::kExceptionMark;
            if (!fLonger && !fException) mark(field, at, word.size(), kColorReserved);
        }
    }
}

bool TranslateUtils::isPassedBy(const DisplayObject& object) {
    return object.name().find(kDoNotColor) != std::string::npos;
}

void TranslateUtils::visitAllTextFields(DisplayObject* object, const std::function<void(TextField&)>& visit) {
    if (!object || isPassedBy(*object)) return;
    if (auto* field = dynamic_cast<TextField*>(object)) return visit(*field);
    if (const auto* container = dynamic_cast<const Container*>(object)) {
        const std::vector<Ref<DisplayObject>> children = container->children();
        for (auto child = children.rbegin(); child != children.rend(); ++child) visitAllTextFields(child->get(), visit);
    } else if (const auto* button = dynamic_cast<const StateButton*>(object)) {
        for (const Ref<DisplayObject>& look : {button->upState(), button->overState(), button->downState()}) {
            visitAllTextFields(look.get(), visit);
        }
    }
}

void TranslateUtils::showAgain(LocaleTextField& field) {
    const FString shown = *field.getText();
    field.isHtml() ? field.setLocaleHtmlText(shown) : field.setLocaleText(shown);
}

// What the player has put in the place of the texts.
static std::map<std::string, std::string>& textsBefore() {
    static auto& texts = *new std::map<std::string, std::string>;
    return texts;
}

void TranslateUtils::showAllAgain(const std::function<bool(const std::string& key)>& isChanged) {
    visitAllTextFields(stage2d(), [&](TextField& field) {
        auto* shown = dynamic_cast<LocaleTextField*>(&field);
        if (shown && shown->isLocalized() && isChanged(getKey(shown->getText()->key()))) showAgain(*shown);
    });
}

void TranslateUtils::forgetUpdates() {
    const auto before = std::exchange(textsBefore(), {});
    for (const auto& [key, text] : before) GlobalStringResources::bundleGlobal()->update(key, text);
    if (!before.empty()) showAllAgain([&](const std::string& key) { return before.contains(key); });
}

// Where the world has its own words for a text, it is those that show.
void TranslateUtils::updateKey(const std::string& textKey, const std::string& text) {
    const std::string key = getKey(textKey);
    textsBefore().try_emplace(key, GlobalStringResources::getString(key));
    GlobalStringResources::bundleGlobal()->update(key, text);
    if (TranslationInfo* info = TranslationInfo::getInstance()) info->updateTranslation(key, text);
    showAllAgain([&](const std::string& shown) { return shown == key; });
}

}  // namespace zantalia
