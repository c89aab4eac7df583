// Asks how far texts are, for the colours and for the list by key, which it fills.
#include <algorithm>

#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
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
    if (!asked_.insert(key).second) return;
    toAsk_.push_back({key});
}

void TranslationManager::sendStatusRequest() {
    if (toAsk_.empty() || statesAsked_) return;
    keysAsked_ = std::exchange(toAsk_, {});
    const TranslationStatesWish wish{locale_, keysAsked_};
    statesAsked_ =
        make<SreqAsk<TranslationStates>>(MsgTag::kTagMessageGetTranslationStatus, wish)
            ->send({this, [this](SretvalOf<TranslationStates>& states) { receivedTranslationStatus(states); }});
}

void TranslationManager::receivedTranslationStatus(const TranslationStates& states) {
    for (const auto& [key] : std::exchange(keysAsked_, {})) {
        asked_.erase(key);
        if (!info_->needsReview(key) && !info_->isTranslated(key)) {
            info_->setRating(key, TranslationInfo::kRatingNone);
        }
    }
    info_->take(states);
    statesAsked_ = nullptr;
    if (colorText_) {
        TranslateUtils::visitAllTextFields(stageGlobal(), [this](TextField& field) { colorTextField(field); });
    }
    if (dialog2_ && dialog2_->stage()) {
        if (hasFilterChanged_) return onChangeFilter();
        dialog2_->update(checkedKeys());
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
    for (const std::string& key : info_->getKeys()) {
        const bool fReserved = TranslationInfo::isReserved(key) && info_->canTranslateReservedWords();
        if (fReserved || info_->canTranslate(key)) sorted.emplace_back(lowerCase(key), key);
    }
    std::ranges::sort(sorted);
    std::vector<std::string> keys;
    for (auto& [small, key] : sorted) keys.push_back(std::move(key));
    return keys;
}

// Those whose state has come, if it is the one that is looked for.
std::vector<std::string> TranslationManager::checkedKeys() {
    std::vector<std::string> fitting, unknown;
    for (std::string& key : std::exchange(keysToCheck_, {})) {
        const bool fKnown = info_->hasStatus(key);
        if (fKnown && !matchesFilter(key, DialogTranslate2::getFilter2())) continue;
        (fKnown ? fitting : unknown).push_back(std::move(key));
    }
    keysToCheck_ = std::move(unknown);
    return fitting;
}

bool TranslationManager::isListComplete() const { return lastIndex_ == keys_.size() && keysToCheck_.empty(); }

void TranslationManager::showTranslateByKeyDialog() {
    if (dialog2_ && dialog2_->stage()) return;
    keys_ = getKeys();
    lastIndex_ = 0;
    keysToCheck_.clear();
    auto dialog = make<DialogTranslate2>(updateTranslateByKeyDialog(), locale_, isReviewer_);
    dialog2_ = dialog;
    dialog->listen(DialogTranslate2::UPDATE, this, &TranslationManager::onChangeFilter);
    dialog->listen(DialogTranslate2::REVIEW, this, [this](TextEvent& event) {
        reviewTarget_ = nullptr;
        request(event.text());
    });
    dialog->listen("close", this, [this] {
        dialog2_ = nullptr;
        if (colorText_) color(stageGlobal());
    });
    if (Shell* shell = ShellSingleton::shell()) shell->getUI().closeMenus();
    // The dialog holds what was typed, and waits unseen below the next ones.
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
    while (lastIndex_ < keys_.size() && !fLater) {
        if (Clock::now() - begin > kLongest) {
            Delayer::call(kPause, {this, [this] { updateTranslateByKeyDialog(); }});
            fLater = true;
            break;
        }
        const std::string& key = keys_[lastIndex_++];
        if ((fOverrides && !TranslateUtils::isKeyPrefixed(key)) || !DialogTranslate2::shouldShow(key)) continue;
        if (filter != DialogTranslate2::kAll && !info_->hasStatus(key)) {
            keysToCheck_.push_back(key);
            ask(key);
            if (toAsk_.size() >= kMaxKeysPerMessage) break;
        } else if (matchesFilter(key, filter)) {
            found.push_back(key);
        }
    }
    if (!fLater) sendStatusRequest();
    if (dialog2_) dialog2_->update(found, false, isListComplete());
    return found;
}

void TranslationManager::onChangeFilter() {
    if (statesAsked_) {
        hasFilterChanged_ = true;
        return;
    }
    hasFilterChanged_ = false;
    keys_ = getKeys();
    lastIndex_ = 0;
    keysToCheck_.clear();
    updateTranslateByKeyDialog();
}

}  // namespace zantalia
