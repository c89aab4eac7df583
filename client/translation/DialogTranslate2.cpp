#include "client/translation/DialogTranslate2.h"

#include <algorithm>

#include "client/boot/Kworld.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/Utf.h"
#include "client/shell/social/SocialSdk.h"
#include "client/translation/TranslateEntry.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationDialogs.h"
#include "client/translation/TranslationManager.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/KeyCodes.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr int kWidth = 860, kHeight = 620;
constexpr double kFootY = 556;
constexpr double kEnglishX = 150, kBoxX = 460, kTickX = 756;

bool isOffered(int part) {
    const TranslationInfo* info = TranslationInfo::getInstance();
    if (!info) return true;
    if (part == KeyFilter::indexOf(KeyFilter::kItems)) {
        return info->canTranslateItemNames() || info->canTranslateItemDescriptions();
    }
    return part != KeyFilter::indexOf(KeyFilter::kReservedWordFilter) || info->canTranslateReservedWords();
}

// The network has its own.
FString nameOf(int part) {
    const SocialSdk* network = part == KeyFilter::indexOf(KeyFilter::kNetwork) ? SocialSdk::installed() : nullptr;
    return network ? FS(network->name()) : LS(KeyFilter::kFilters[std::size_t(part)].label);
}

}  // namespace

DialogTranslate2::DialogTranslate2(const Keys& keys, std::string locale, bool isReviewer)
    : DialogBase2(kWidth, kHeight, {make<Dlb>(LS("translate.submit"), nullptr, false), DialogBase2::createDlbClose()}),
      m_locale(std::move(locale)),
      m_fReviewer(isReviewer) {
    setName(TranslateUtils::kDoNotColor);
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogTranslate2::onSubmit);
    rgbutton()[0]->setName("submitTranslations");
    if (!isOffered(m_filter)) m_filter = KeyFilter::kAllKeys;
    buildTop();
    buildColumns();
    buildBottom();
    update(keys);
}

// --- what it shows ---

void DialogTranslate2::buildTop() {
    constexpr double kTop = 7, kLeft = 20, kGap = 5, kBeforeLabel = 14, kCornerButtons = 66;
    constexpr int kFieldWidth = 130, kStatusWidth = 150, kPartWidth = 170;
    const auto makeLabel = [&](const FString& text) {
        auto label = TextHelper::addDialogText(*this, text, 0, 0, Styles::textformatDialogHeadingWhite);
        label->setY(kTop + 11 - label->height() / 2);
        return label;
    };
    const auto language = makeLabel(LS("account.language." + m_locale)),
               searchLabel = makeLabel(LS("translate.search")), statusLabel = makeLabel(LS("translate.status")),
               partLabel = makeLabel(LS("translate.component"));
    // What the labels leave, the fields share.
    const double room = dxWidth - kLeft - kCornerButtons - 3 * (kGap + kBeforeLabel) - language->width() -
                        searchLabel->width() - statusLabel->width() - partLabel->width();
    const double share = std::min(1.0, room / (kFieldWidth + kStatusWidth + kPartWidth));
    double x = kLeft;
    const auto place = [&](DisplayObject& part, double gap) {
        part.setX(x);
        x += part.width() + gap;
    };
    place(*language, kBeforeLabel);
    place(*searchLabel, kGap);
    m_searchField = addChild(buildTextEntry(int(kFieldWidth * share), 22, false, false, FS(m_search)));
    m_searchField->setY(kTop);
    place(*m_searchField, kBeforeLabel);
    m_searchField->setName("search");
    m_searchField->listen("keyDown", this, [this](KeyboardEvent& event) {
        if (event.keyCode() == key::Enter) ask(&DialogTranslate2::onSearch);
    });
    const auto addBox = [&](DisplayObject& label, int width, const char* name) {
        place(label, kGap);
        auto box = addChild(make<SpriteCombobox>(int(width * share)));
        box->setY(kTop - 1);
        box->setName(name);
        place(*box, kBeforeLabel);
        return box;
    };
    m_statusBox = addBox(*statusLabel, kStatusWidth, "status");
    const char* states[] = {
        "translate.status.needed", "translate.status.review", "translate.status.accepted", "translate.status.all"};
    for (int i = 0; i <= kAll; ++i) m_statusBox->addTextItem(LS(states[i]), i);
    m_partBox = addBox(*partLabel, kPartWidth, "component");
    for (int i = 0; i < int(KeyFilter::kFilters.size()); ++i) {
        if (isOffered(i)) m_partBox->addTextItem(nameOf(i), i);
    }
    m_statusBox->selectItemByValue(m_filter2);
    m_partBox->selectItemByValue(m_filter);
    // They tell of their first entries, too.
    for (const auto& box : {m_statusBox, m_partBox}) {
        box->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] { ask(&DialogTranslate2::onFilter); });
    }
    addCornerButtons(*this, "translate.help.list", 500, {this, [this] { onButtonClose(); }});
}

// The frames of the two worlds differ: the sister's is dark, below a higher bar.
void DialogTranslate2::buildColumns() {
    const bool fDark = Kworld::current().fDazmora();
    const auto linkColor = fDark ? std::optional(Colors::Cream) : std::nullopt;
    m_band = addChild(make<Sprite>());
    m_band->setMouseEnabled(false);
    const auto addLink = [&](const char* label, double x, void (DialogTranslate2::*sort)()) {
        auto link = ButtonUtils::buildHyperlink(
            LS(label), {this, [this, sort] { ask(sort); }}, Styles::textformatHyperlinkLarge,
            Styles::textformatHyperlinkLargeOver, linkColor, linkColor);
        link->setPosition(xLeft() + x, columnsY());
        link->setName(label);
        addChild(link);
    };
    addLink("translate.column.key", 0, &DialogTranslate2::sortByKey);
    addLink("translate.column.by_english", kEnglishX, &DialogTranslate2::sortByEnglish);
    const auto addTitle = [&](double x) {
        return TextHelper::addDialogText(
            *this, FString::Empty, xLeft() + x, columnsY(),
            fDark ? Styles::textformatDialogHeadingWhite : Styles::textformatDialogHeading);
    };
    m_columnText = addTitle(kBoxX);
    m_columnTick = addTitle(kTickX);
    markColumn();
    const double top = columnsY() + 20;
    m_pane = addChild(make<ScrollableTabPane>(
        dxWidthInner(), int(kFootY - 6 - top),
        ScrollableTabPane::Options{.fScroll = true, .topMargin = 2, .bottomMargin = 2, .alpha = 0}));
    m_pane->setPosition(xLeft(), top);
}

void DialogTranslate2::buildBottom() {
    const std::uint32_t blue = Kworld::current().fDazmora() ? Colors::Lilac : 0x0000FF;
    const std::string counts =
        LS("translate.strings", TranslationManager::getNumStrings()).toString() + "    " +
        LS("translate.translatable", TranslationManager::getNumTranslateableStrings()).toString();
    TextHelper::addDialogText(*this, FS(counts), xLeft(), kFootY, Styles::textformatDialogText);
    m_pageLine = TextHelper::addDialogText(*this, FString::Empty, xLeft(), kFootY + 22, Styles::textformatDialogText);
    const auto addLink = [&](const char* label, double x, void (DialogTranslate2::*turn)()) {
        auto link = ButtonUtils::buildHyperlink(
            LS(label), {this, [this, turn] { ask(turn); }}, Styles::textformatHyperlinkLarge,
            Styles::textformatHyperlinkLargeOver, blue, blue);
        link->setPosition(x, kFootY + 22);
        link->setVisible(false);
        link->setName(label);
        return addChild(link);
    };
    m_previous = addLink("translate.previous", 420, &DialogTranslate2::goBack);
    m_next = addLink("translate.next", 510, &DialogTranslate2::goOn);
}

void DialogTranslate2::markColumn() {
    m_band->graphics().clear();
    m_band->graphics().beginFill(Palette::here(Colors::LilacLight), Kworld::current().fDazmora() ? 0.2 : 1);
    m_band->graphics().drawRoundRect(
        xLeft() + (m_fByEnglish ? kEnglishX : 0) - 4, columnsY() - 1, m_fByEnglish ? 300 : kEnglishX - 8, 18, 8, 8);
}

void DialogTranslate2::showState() {
    const bool fSends = m_filter2 == kUntranslated || m_filter2 == kAll;
    const char* titles[] = {"translate.column.enter", nullptr, "translate.column.accepted", "translate.column.in_use"};
    const char* title = titles[m_filter2];
    m_columnText->setLocaleText(title ? FString(LS(title)) : FString("           "));
    m_columnTick->setLocaleText(LS(fSends ? "translate.column.submit" : "translate.column.review"));

    const std::size_t pages = (m_keys.size() + kMaxKeysPerPage - 1) / kMaxKeysPerPage;
    m_next->setVisible(std::size_t(m_page) + 1 < pages);
    m_previous->setVisible(m_start > 0);
    const std::string line = m_keys.empty() ? "" : LS("translate.page", m_page + 1, pages, m_keys.size()).toString();
    const FString news = m_sent ? LS("translate.sent", m_sent) : m_fLoading ? LS("translate.loading") : FString();
    m_pageLine->setText(line);
    if (line.empty() || news.toString().empty()) return;
    m_pageLine->setText(line + "   " + news.toString());
    m_pageLine->setTextFormat({.color = 0x555555}, utf16Length(line));
}

// --- keys ---

bool DialogTranslate2::shouldShow(const std::string& key) {
    const TranslationInfo* info = TranslationInfo::getInstance();
    const bool fReserved = m_filter == KeyFilter::indexOf(KeyFilter::kReservedWordFilter);
    if (!info || (!fReserved && !info->canTranslate(key)) || !KeyFilter::matches(m_filter, key)) return false;
    if (m_search.empty() || lowerCase(key).find(m_search) != std::string::npos) return true;
    return lowerCase(info->getEnglishString(key).value_or("")).find(m_search) != std::string::npos;
}

void DialogTranslate2::update(const Keys& keys, bool removeExisting, bool done) {
    if (!m_fUpdates) return;
    m_fDone = done;
    m_fLoading = !done || removeExisting;
    if (removeExisting) {
        clearRows();
        m_pane->scrollTo(0);
        m_waiting.clear();
    }
    if (m_waiting.empty()) m_waiting = LS("translate.waiting").toString();
    m_waiting += ".";
    for (const std::string& key : keys) {
        if (m_known.insert(key).second) m_keys.push_back(key);
    }
    fillPage();
}

void DialogTranslate2::clearKeys() {
    m_keys.clear();
    m_known.clear();
    m_start = 0;
    m_page = 0;
    m_fByEnglish = false;
    markColumn();
}

void DialogTranslate2::sortByKey() {
    std::ranges::sort(m_keys, {}, [](const std::string& key) { return std::pair(lowerCase(key), key); });
    m_fByEnglish = false;
    rebuildPage(m_start);
}

void DialogTranslate2::sortByEnglish() {
    const auto wording = [](const std::string& key) {
        const std::string text = TranslationManager::getEnglishString(key).value_or("");
        const auto first = std::ranges::find_if(text, [](char c) { return std::uint8_t(c) > 32; });
        return lowerCase(text.substr(std::size_t(first - text.begin())));
    };
    std::vector<std::pair<std::string, std::string>> sorted;
    for (std::string& key : m_keys) sorted.emplace_back(wording(key), std::move(key));
    std::ranges::sort(sorted);
    std::ranges::transform(sorted, m_keys.begin(), [](auto& entry) { return std::move(entry.second); });
    m_fByEnglish = true;
    rebuildPage(m_start);
}

// --- rows ---

void DialogTranslate2::clearRows() {
    for (const Ref<TranslateEntry>& row : m_rows) m_pane->remove(row);
    m_rows.clear();
}

void DialogTranslate2::rebuildPage(std::size_t start) {
    markColumn();
    clearRows();
    m_start = start;
    m_pane->scrollTo(0);
    fillPage();
}

void DialogTranslate2::fillPage() {
    while (m_rows.size() < kMaxKeysPerPage && m_start + m_rows.size() < m_keys.size()) {
        auto row = make<TranslateEntry>(m_keys[m_start + m_rows.size()], m_locale);
        row->listen(TranslateEntry::CHECK_STATE_CHANGED, this, [this, row = row.get()] { onTicked(*row); });
        m_pane->insert(row);
        m_rows.push_back(row);
    }
    for (const Ref<TranslateEntry>& row : m_rows) fillRow(*row);
    layoutRows();
    showState();
}

void DialogTranslate2::layoutRows() {
    constexpr double kGap = 8;
    if (m_status) m_pane->remove(std::exchange(m_status, nullptr));
    double y = 0;
    for (const Ref<TranslateEntry>& row : m_rows) {
        row->setY(y);
        y += row->height() + kGap;
    }
    if (m_rows.empty()) {
        const FString none = LS(m_page > 0 ? "translate.nomore" : "translate.nothing");
        m_status = TextHelper::buildDialogText(m_fDone ? none : FS(m_waiting), Styles::textformatDialogText);
        m_status->setPosition(8, 8);
        m_pane->insert(m_status);
    }
    constexpr int kRoomBelow = 30;  // that the pane leaves
    m_pane->updateScrollBar(std::max(int(y) - kRoomBelow, 0));
}

void DialogTranslate2::fillRow(TranslateEntry& row) const {
    constexpr std::uint32_t kBlue = 0x3366FF, kGrey = 0x707070, kFrame = 0x3F3F3F;
    if (row.isTyped()) return;
    const TranslationInfo& info = *TranslationInfo::getInstance();
    const std::string accepted = info.getAcceptedTranslation(row.getKey(), TranslateEntry::kParams);
    bool fEdit = true, fInUse = false;
    if (m_filter2 == kUntranslated) {
        row.setText(accepted.empty() ? row.getOriginal() : accepted);  // just sent
    } else if (m_filter2 == kAll) {
        const auto inUse = info.getTranslatedString(row.getKey(), TranslateEntry::kParams);
        fInUse = inUse.has_value();
        if (inUse) row.setText(*inUse);
    } else if (accepted.empty()) {
        row.setText(LS(m_filter2 == kNeedReview ? "translate.hint.all" : "translate.hint").toString(), kGrey);
        fEdit = false;
    } else {
        row.setText(accepted);
        fInUse = m_filter2 == kAccepted;
        fEdit = m_filter2 == kNeedReview;
    }
    row.setBorderColor(fInUse ? kBlue : kFrame);
    row.enableEdit(fEdit);
}

// Where proposals are judged, the tick opens them.
void DialogTranslate2::onTicked(TranslateEntry& row) {
    if (m_filter2 != kNeedReview && m_filter2 != kAccepted) return;
    row.uncheck();
    dispatchEvent(TextEvent(REVIEW, row.getKey()));
}

// --- filters ---

void DialogTranslate2::onFilter() {
    m_filter2 = int(m_statusBox->getSelectedValue().number().value_or(kUntranslated));
    m_filter = int(m_partBox->getSelectedValue().number().value_or(KeyFilter::kAllKeys));
    m_search = lowerCase(m_searchField->text());
    clearKeys();
    update({}, true);
    m_fUpdates = false;
    Delayer::call(100, {this, [this] {
                            m_fUpdates = true;
                            dispatchEvent(Event(UPDATE));
                        }});
}

void DialogTranslate2::onSearch() {
    m_search = lowerCase(m_searchField->text());
    clearKeys();
    update({}, true);
    dispatchEvent(Event(UPDATE));
}

// --- pages ---

bool DialogTranslate2::isAnyTicked() const {
    return std::ranges::any_of(m_rows, [](const auto& row) { return row->shouldSubmit(); });
}

// Nobody's words are lost without a question.
void DialogTranslate2::ask(void (DialogTranslate2::*then)()) {
    if (!isAnyTicked()) {
        m_sent = 0;
        return (this->*then)();
    }
    const auto submit = [this, then] {
        if (send()) (this->*then)();
    };
    const auto forget = [this, then] {
        for (const Ref<TranslateEntry>& row : m_rows) row->finish();
        (this->*then)();
    };
    auto box = make<DialogMessageBox>(LS("translate.save.title"), LS("translate.save"),
                                      Dlbs{createDlbYes({this, submit}), createDlbNo({this, forget})}, 300, true);
    box->setName(TranslateUtils::kDoNotColor);
    box->showModal();
}

void DialogTranslate2::goOn() {
    const std::size_t next = std::min(m_start + m_rows.size(), m_keys.size());
    if (next == m_keys.size()) return;
    ++m_page;
    rebuildPage(next);
}

void DialogTranslate2::goBack() {
    m_page = std::max(m_page - 1, 0);
    rebuildPage(m_start - std::min<std::size_t>(m_start, kMaxKeysPerPage));
}

// False when a word is missing that must stay: then nothing goes out.
bool DialogTranslate2::send() {
    const TranslationInfo& info = *TranslationInfo::getInstance();
    for (const Ref<TranslateEntry>& row : m_rows) {
        if (!row->shouldSubmit() || info.canTranslateReservedWords()) continue;
        if (!TranslateUtils::isLegalTranslation(row->getOriginal(), row->getText())) return false;
    }
    m_sent = 0;
    const int rating = m_fReviewer ? TranslationInfo::kRatingBest : TranslationInfo::kRatingReview;
    for (const Ref<TranslateEntry>& row : m_rows) {
        if (!row->shouldSubmit()) continue;
        const std::string text = row->getTranslation();
        TranslateUtils::submitTranslation(row->getKey(), text, rating, m_locale);
        TranslationManager::incrementSubmissionCount(row->getKey());
        TranslationManager::accept(row->getKey(), text);
        TranslateUtils::updateKey(row->getKey(), text);
        row->finish();
        ++m_sent;
    }
    return true;
}

void DialogTranslate2::onSubmit() {
    if (!send()) return;
    goOn();
    showState();  // also on the last page
}

// --- while another dialog has the word ---

void DialogTranslate2::disable() {
    if (m_screen) return;
    m_screen = addChild(make<Sprite>());
    m_screen->setName("screen");
    m_screen->graphics().beginFill(0, 0.3);
    m_screen->graphics().drawRoundRect(0, 0, dxWidth, dyHeight, 20, 20);
}

void DialogTranslate2::enable() {
    if (m_screen) std::exchange(m_screen, nullptr)->removeFromParent();
    if (m_filter2 == kNeedReview || m_filter2 == kAccepted) removeRejected();
    fillPage();
}

void DialogTranslate2::removeRejected() {
    const auto isRejected = [](const std::string& key) { return TranslationInfo::getInstance()->isRejected(key); };
    if (!std::erase_if(m_keys, isRejected)) return;
    std::erase_if(m_rows, [&](const Ref<TranslateEntry>& row) {
        if (!isRejected(row->getKey())) return false;
        m_pane->remove(row);
        return true;
    });
    if (m_start > 0 && m_start == m_keys.size()) goBack();
}

}  // namespace zantalia
