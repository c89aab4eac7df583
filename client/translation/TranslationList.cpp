// Asks how far texts are, for the colours and for the list by key, which it fills.
#include <algorithm>

#include "client/boot/Kworld.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/Utf.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/menus/SpriteTopBar.h"
#include "client/shell/Shell.h"
#include "client/translation/DialogTranslate2.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationManager.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

// --- one question at a time ---

// Nothing is asked twice.
void TranslationManager::ask(const std::string& key) {
    if (!m_asked.insert(key).second) return;
    m_toAsk.push_back({key});
}

void TranslationManager::sendStatusRequest() {
    if (m_toAsk.empty() || m_statesAsked) return;
    m_keysAsked = std::exchange(m_toAsk, {});
    const TranslationStatesWish wish{m_locale, m_keysAsked};
    m_statesAsked =
        make<SreqAsk<TranslationStates>>(MsgTag::kTagMessageGetTranslationStatus, wish)
            ->send({this, [this](SretvalOf<TranslationStates>& states) { receivedTranslationStatus(states); }});
}

void TranslationManager::receivedTranslationStatus(const TranslationStates& states) {
    for (const auto& [key] : std::exchange(m_keysAsked, {})) {
        m_asked.erase(key);
        if (!m_info->needsReview(key) && !m_info->isTranslated(key)) {
            m_info->setRating(key, TranslationInfo::kRatingNone);
        }
    }
    m_info->take(states);
    m_statesAsked = nullptr;
    if (m_colorText) {
        TranslateUtils::visitAllTextFields(stageGlobal(), [this](TextField& field) { colorTextField(field); });
    }
    if (m_dialog2 && m_dialog2->stage()) {
        if (m_hasFilterChanged) return onChangeFilter();
        m_dialog2->update(checkedKeys());
        updateTranslateByKeyDialog();
    }
    sendStatusRequest();
}

// --- the list ---

bool TranslationManager::matchesFilter(const std::string& key, int filter) {
    const TranslationInfo& info = *TranslationInfo::getInstance();
    switch (filter) {
        case DialogTranslate2::kUntranslated:
            return info.needsTranslation(key);
        case DialogTranslate2::kNeedReview:
            return info.needsReview(key);
        case DialogTranslate2::kAccepted:
            return info.isTranslated(key);
        default:
            return true;
    }
}

std::vector<std::string> TranslationManager::getKeys() const {
    std::vector<std::pair<std::string, std::string>> sorted;  // small letters first
    for (const std::string& key : m_info->getKeys()) {
        const bool fReserved = TranslationInfo::isReserved(key) && m_info->canTranslateReservedWords();
        if (fReserved || m_info->canTranslate(key)) sorted.emplace_back(lowerCase(key), key);
    }
    std::ranges::sort(sorted);
    std::vector<std::string> keys;
    for (auto& [small, key] : sorted) keys.push_back(std::move(key));
    return keys;
}

// Those whose state has come, if it is the one that is looked for.
std::vector<std::string> TranslationManager::checkedKeys() {
    std::vector<std::string> fitting, unknown;
    for (std::string& key : std::exchange(m_keysToCheck, {})) {
        const bool fKnown = m_info->hasStatus(key);
        if (fKnown && !matchesFilter(key, DialogTranslate2::getFilter2())) continue;
        (fKnown ? fitting : unknown).push_back(std::move(key));
    }
    m_keysToCheck = std::move(unknown);
    return fitting;
}

bool TranslationManager::isListComplete() const { return m_lastIndex == m_keys.size() && m_keysToCheck.empty(); }

void TranslationManager::showTranslateByKeyDialog() {
    if (m_dialog2 && m_dialog2->stage()) return;
    m_keys = getKeys();
    m_lastIndex = 0;
    m_keysToCheck.clear();
    auto dialog = make<DialogTranslate2>(updateTranslateByKeyDialog(), m_locale, m_isReviewer);
    m_dialog2 = dialog;
    dialog->listen(DialogTranslate2::UPDATE, this, &TranslationManager::onChangeFilter);
    dialog->listen(DialogTranslate2::REVIEW, this, [this](TextEvent& event) {
        m_reviewTarget = nullptr;
        request(event.text());
    });
    dialog->listen("close", this, [this] {
        m_dialog2 = nullptr;
        if (m_colorText) color(stageGlobal());
    });
    if (Shell* shell = ShellSingleton::shell()) shell->getUI().closeMenus();
    // It holds what was typed, and waits unseen below the next ones.
    dialog->listen("enterFrame", this, [dialog = dialog.get()] {
        Shell* shell = ShellSingleton::shell();
        dialog->setVisible(!shell || !shell->getUI().isMenuOpen());
    });
    const double middle = std::max(stage2d()->height() / 2, SpriteTopBar::kHeight + dialog->height() / 2);
    dialog->show(stage2d(), int(stage2d()->width() / 2), int(middle));
    dialog->update({}, false, isListComplete());
}

// Walks the keys for a moment, and hands over what it has found.
std::vector<std::string> TranslationManager::updateTranslateByKeyDialog() {
    constexpr double kLongest = 300, kPause = 100;
    const double begin = Clock::now();
    const int filter = DialogTranslate2::getFilter2();
    const bool fOverrides = Kworld::current().translateOverrides();
    std::vector<std::string> found;
    bool fLater = false;
    while (m_lastIndex < m_keys.size() && !fLater) {
        if (Clock::now() - begin > kLongest) {
            Delayer::call(kPause, {this, [this] { updateTranslateByKeyDialog(); }});
            fLater = true;
            break;
        }
        const std::string& key = m_keys[m_lastIndex++];
        if ((fOverrides && !TranslateUtils::isKeyPrefixed(key)) || !DialogTranslate2::shouldShow(key)) continue;
        if (filter != DialogTranslate2::kAll && !m_info->hasStatus(key)) {
            m_keysToCheck.push_back(key);
            ask(key);
            if (m_toAsk.size() >= kMaxKeysPerMessage) break;
        } else if (matchesFilter(key, filter)) {
            found.push_back(key);
        }
    }
    if (!fLater) sendStatusRequest();
    if (m_dialog2) m_dialog2->update(found, false, isListComplete());
    return found;
}

void TranslationManager::onChangeFilter() {
    if (m_statesAsked) {
        m_hasFilterChanged = true;
        return;
    }
    m_hasFilterChanged = false;
    m_keys = getKeys();
    m_lastIndex = 0;
    m_keysToCheck.clear();
    updateTranslateByKeyDialog();
}

}  // namespace zantalia
