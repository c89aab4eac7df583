#include "client/translation/DialogTranslate2.h"

#include <algorithm>

#include "client/boot/Kworld.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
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
      locale_(std::move(locale)),
      fReviewer_(isReviewer) {
    setName(TranslateUtils::kDoNotColor);
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogTranslate2::onSubmit);
    rgbutton()[0]->setName("submitTranslations");
    if (!isOffered(filter_)) filter_ = KeyFilter::kAllKeys;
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
    const auto language = makeLabel(LS("account.language." + locale_)), searchLabel = makeLabel(LS("translate.search")),
               statusLabel = makeLabel(LS("translate.status")), partLabel = makeLabel(LS("translate.component"));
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
    searchField_ = addChild(buildTextEntry(int(kFieldWidth * share), 22, false, false, FS(search_)));
    searchField_->setY(kTop);
    place(*searchField_, kBeforeLabel);
    searchField_->setName("search");
    searchField_->listen("keyDown", this, [this](KeyboardEvent& event) {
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
    statusBox_ = addBox(*statusLabel, kStatusWidth, "status");
    const char* states[] = {
        "translate.status.needed", "translate.status.review", "translate.status.accepted", "translate.status.all"};
    for (int i = 0; i <= kAll; ++i) statusBox_->addTextItem(LS(states[i]), i);
    partBox_ = addBox(*partLabel, kPartWidth, "component");
    for (int i = 0; i < int(KeyFilter::kFilters.size()); ++i) {
        if (isOffered(i)) partBox_->addTextItem(nameOf(i), i);
    }
    statusBox_->selectItemByValue(filter2_);
    partBox_->selectItemByValue(filter_);
    // The boxes tell of their first entries, too, so nobody has listened until now.
    for (const auto& box : {statusBox_, partBox_}) {
        box->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] { ask(&DialogTranslate2::onFilter); });
    }
    addCornerButtons(*this, "translate.help.list", 500, {this, [this] { onButtonClose(); }});
}

// The frames of the two worlds differ: the sister's is dark, below a higher bar.
void DialogTranslate2::buildColumns() {
    const bool fDark = Kworld::current().fDazmora();
    const auto linkColor = fDark ? std::optional(Colors::Cream) : std::nullopt;
    band_ = addChild(make<Sprite>());
    band_->setMouseEnabled(false);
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
    columnText_ = addTitle(kBoxX);
    columnTick_ = addTitle(kTickX);
    markColumn();
    const double top = columnsY() + 20;
    pane_ = addChild(make<ScrollableTabPane>(
        dxWidthInner(), int(kFootY - 6 - top),
        ScrollableTabPane::Options{.fScroll = true, .topMargin = 2, .bottomMargin = 2, .alpha = 0}));
    pane_->setPosition(xLeft(), top);
}

void DialogTranslate2::buildBottom() {
    const std::uint32_t blue = Kworld::current().fDazmora() ? Colors::Lilac : 0x0000FF;
    const std::string counts =
        LS("translate.strings", TranslationManager::getNumStrings()).toString() + "    " +
        LS("translate.translatable", TranslationManager::getNumTranslateableStrings()).toString();
    TextHelper::addDialogText(*this, FS(counts), xLeft(), kFootY, Styles::textformatDialogText);
    pageLine_ = TextHelper::addDialogText(*this, FString::Empty, xLeft(), kFootY + 22, Styles::textformatDialogText);
    const auto addLink = [&](const char* label, double x, void (DialogTranslate2::*turn)()) {
        auto link = ButtonUtils::buildHyperlink(
            LS(label), {this, [this, turn] { ask(turn); }}, Styles::textformatHyperlinkLarge,
            Styles::textformatHyperlinkLargeOver, blue, blue);
        link->setPosition(x, kFootY + 22);
        link->setVisible(false);
        link->setName(label);
        return addChild(link);
    };
    previous_ = addLink("translate.previous", 420, &DialogTranslate2::goBack);
    next_ = addLink("translate.next", 510, &DialogTranslate2::goOn);
}

void DialogTranslate2::markColumn() {
    band_->graphics().clear();
    band_->graphics().beginFill(Palette::here(Colors::LilacLight), Kworld::current().fDazmora() ? 0.2 : 1);
    band_->graphics().drawRoundRect(
        xLeft() + (fByEnglish_ ? kEnglishX : 0) - 4, columnsY() - 1, fByEnglish_ ? 300 : kEnglishX - 8, 18, 8, 8);
}

void DialogTranslate2::showState() {
    const bool fSends = filter2_ == kUntranslated || filter2_ == kAll;
    const char* titles[] = {"translate.column.enter", nullptr, "translate.column.accepted", "translate.column.in_use"};
    const char* title = titles[filter2_];
    columnText_->setLocaleText(title ? FString(LS(title)) : FString("           "));
    columnTick_->setLocaleText(LS(fSends ? "translate.column.submit" : "translate.column.review"));

    const std::size_t pages = (keys_.size() + kMaxKeysPerPage - 1) / kMaxKeysPerPage;
    next_->setVisible(std::size_t(page_) + 1 < pages);
    previous_->setVisible(start_ > 0);
    const std::string line = keys_.empty() ? "" : LS("translate.page", page_ + 1, pages, keys_.size()).toString();
    const FString news = sent_ ? LS("translate.sent", sent_) : fLoading_ ? LS("translate.loading") : FString();
    pageLine_->setText(line);
    if (line.empty() || news.toString().empty()) return;
    pageLine_->setText(line + "   " + news.toString());
    pageLine_->setTextFormat({.color = 0x555555}, utf16Length(line));
}

// --- keys ---

bool DialogTranslate2::shouldShow(const std::string& key) {
    const TranslationInfo* info = TranslationInfo::getInstance();
    const bool fReserved = filter_ == KeyFilter::indexOf(KeyFilter::kReservedWordFilter);
    if (!info || (!fReserved && !info->canTranslate(key)) || !KeyFilter::matches(filter_, key)) return false;
    if (search_.empty() || lowerCase(key).find(search_) != std::string::npos) return true;
    return lowerCase(info->getEnglishString(key).value_or("")).find(search_) != std::string::npos;
}

void DialogTranslate2::update(const Keys& keys, bool removeExisting, bool done) {
    if (!fUpdates_) return;
    fDone_ = done;
    fLoading_ = !done || removeExisting;
    if (removeExisting) {
        clearRows();
        pane_->scrollTo(0);
        waiting_.clear();
    }
    if (waiting_.empty()) waiting_ = LS("translate.waiting").toString();
    waiting_ += ".";
    for (const std::string& key : keys) {
        if (known_.insert(key).second) keys_.push_back(key);
    }
    fillPage();
}

void DialogTranslate2::clearKeys() {
    keys_.clear();
    known_.clear();
    start_ = 0;
    page_ = 0;
    fByEnglish_ = false;
    markColumn();
}

void DialogTranslate2::sortByKey() {
    std::ranges::sort(keys_, {}, [](const std::string& key) { return std::pair(lowerCase(key), key); });
    fByEnglish_ = false;
    rebuildPage(start_);
}

void DialogTranslate2::sortByEnglish() {
    const auto wording = [](const std::string& key) {
        const std::string text = TranslationManager::getEnglishString(key).value_or("");
        const auto first = std::ranges::find_if(text, [](char c) { return std::uint8_t(c) > 32; });
        return lowerCase(text.substr(std::size_t(first - text.begin())));
    };
    std::vector<std::pair<std::string, std::string>> sorted;
    for (std::string& key : keys_) sorted.emplace_back(wording(key), std::move(key));
    std::ranges::sort(sorted);
    std::ranges::transform(sorted, keys_.begin(), [](auto& entry) { return std::move(entry.second); });
    fByEnglish_ = true;
    rebuildPage(start_);
}

// --- rows ---

void DialogTranslate2::clearRows() {
    for (const Ref<TranslateEntry>& row : rows_) pane_->remove(row);
    rows_.clear();
}

void DialogTranslate2::rebuildPage(std::size_t start) {
    markColumn();
    clearRows();
    start_ = start;
    pane_->scrollTo(0);
    fillPage();
}

void DialogTranslate2::fillPage() {
    while (rows_.size() < kMaxKeysPerPage && start_ + rows_.size() < keys_.size()) {
        auto row = make<TranslateEntry>(keys_[start_ + rows_.size()], locale_);
        row->listen(TranslateEntry::CHECK_STATE_CHANGED, this, [this, row = row.get()] { onTicked(*row); });
        pane_->insert(row);
        rows_.push_back(row);
    }
    for (const Ref<TranslateEntry>& row : rows_) fillRow(*row);
    layoutRows();
    showState();
}

void DialogTranslate2::layoutRows() {
    constexpr double kGap = 8;
    if (status_) pane_->remove(std::exchange(status_, nullptr));
    double y = 0;
    for (const Ref<TranslateEntry>& row : rows_) {
        row->setY(y);
        y += row->height() + kGap;
    }
    if (rows_.empty()) {
        const FString none = LS(page_ > 0 ? "translate.nomore" : "translate.nothing");
        status_ = TextHelper::buildDialogText(fDone_ ? none : FS(waiting_), Styles::textformatDialogText);
        status_->setPosition(8, 8);
        pane_->insert(status_);
    }
    constexpr int kRoomBelow = 30;  // that the pane leaves
    pane_->updateScrollBar(std::max(int(y) - kRoomBelow, 0));
}

void DialogTranslate2::fillRow(TranslateEntry& row) const {
    constexpr std::uint32_t kBlue = 0x3366FF, kGrey = 0x707070, kFrame = 0x3F3F3F;
    if (row.isTyped()) return;
    const TranslationInfo& info = *TranslationInfo::getInstance();
    const std::string accepted = info.getAcceptedTranslation(row.getKey(), TranslateEntry::kParams);
    bool fEdit = true, fInUse = false;
    if (filter2_ == kUntranslated) {
        row.setText(accepted.empty() ? row.getOriginal() : accepted);  // just sent
    } else if (filter2_ == kAll) {
        const auto inUse = info.getTranslatedString(row.getKey(), TranslateEntry::kParams);
        fInUse = inUse.has_value();
        if (inUse) row.setText(*inUse);
    } else if (accepted.empty()) {
        row.setText(LS(filter2_ == kNeedReview ? "translate.hint.all" : "translate.hint").toString(), kGrey);
        fEdit = false;
    } else {
        row.setText(accepted);
        fInUse = filter2_ == kAccepted;
        fEdit = filter2_ == kNeedReview;
    }
    row.setBorderColor(fInUse ? kBlue : kFrame);
    row.enableEdit(fEdit);
}

// Where proposals are judged, the tick opens them.
void DialogTranslate2::onTicked(TranslateEntry& row) {
    if (filter2_ != kNeedReview && filter2_ != kAccepted) return;
    row.uncheck();
    dispatchEvent(TextEvent(REVIEW, row.getKey()));
}

// --- filters ---

void DialogTranslate2::onFilter() {
    filter2_ = int(statusBox_->getSelectedValue().number().value_or(kUntranslated));
    filter_ = int(partBox_->getSelectedValue().number().value_or(KeyFilter::kAllKeys));
    search_ = lowerCase(searchField_->text());
    clearKeys();
    update({}, true);
    fUpdates_ = false;
    Delayer::call(100, {this, [this] {
                            fUpdates_ = true;
                            dispatchEvent(Event(UPDATE));
                        }});
}

void DialogTranslate2::onSearch() {
    search_ = lowerCase(searchField_->text());
    clearKeys();
    update({}, true);
    dispatchEvent(Event(UPDATE));
}

// --- pages ---

bool DialogTranslate2::isAnyTicked() const {
    return std::ranges::any_of(rows_, [](const auto& row) { return row->shouldSubmit(); });
}

// Nobody's words are lost without a question.
void DialogTranslate2::ask(void (DialogTranslate2::*then)()) {
    if (!isAnyTicked()) {
        sent_ = 0;
        return (this->*then)();
    }
    const auto submit = [this, then] {
        if (send()) (this->*then)();
    };
    const auto forget = [this, then] {
        for (const Ref<TranslateEntry>& row : rows_) row->finish();
        (this->*then)();
    };
    auto box = make<DialogMessageBox>(LS("translate.save.title"), LS("translate.save"),
                                      Dlbs{createDlbYes({this, submit}), createDlbNo({this, forget})}, 300, true);
    box->setName(TranslateUtils::kDoNotColor);
    box->showModal();
}

void DialogTranslate2::goOn() {
    const std::size_t next = std::min(start_ + rows_.size(), keys_.size());
    if (next == keys_.size()) return;
    ++page_;
    rebuildPage(next);
}

void DialogTranslate2::goBack() {
    page_ = std::max(page_ - 1, 0);
    rebuildPage(start_ - std::min<std::size_t>(start_, kMaxKeysPerPage));
}

// False when a word is missing that must stay: then nothing goes out.
bool DialogTranslate2::send() {
    const TranslationInfo& info = *TranslationInfo::getInstance();
    for (const Ref<TranslateEntry>& row : rows_) {
        if (!row->shouldSubmit() || info.canTranslateReservedWords()) continue;
        if (!TranslateUtils::isLegalTranslation(row->getOriginal(), row->getText())) return false;
    }
    sent_ = 0;
    const int rating = fReviewer_ ? TranslationInfo::kRatingBest : TranslationInfo::kRatingReview;
    for (const Ref<TranslateEntry>& row : rows_) {
        if (!row->shouldSubmit()) continue;
        const std::string text = row->getTranslation();
        TranslateUtils::submitTranslation(row->getKey(), text, rating, locale_);
        TranslationManager::incrementSubmissionCount(row->getKey());
        TranslationManager::accept(row->getKey(), text);
        TranslateUtils::updateKey(row->getKey(), text);
        row->finish();
        ++sent_;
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
    if (screen_) return;
    screen_ = addChild(make<Sprite>());
    screen_->setName("screen");
    screen_->graphics().beginFill(0, 0.3);
    screen_->graphics().drawRoundRect(0, 0, dxWidth, dyHeight, 20, 20);
}

void DialogTranslate2::enable() {
    if (screen_) std::exchange(screen_, nullptr)->removeFromParent();
    if (filter2_ == kNeedReview || filter2_ == kAccepted) removeRejected();
    fillPage();
}

void DialogTranslate2::removeRejected() {
    const auto isRejected = [](const std::string& key) { return TranslationInfo::getInstance()->isRejected(key); };
    if (!std::erase_if(keys_, isRejected)) return;
    std::erase_if(rows_, [&](const Ref<TranslateEntry>& row) {
        if (!isRejected(row->getKey())) return false;
        pane_->remove(row);
        return true;
    });
    if (start_ > 0 && start_ == keys_.size()) goBack();
}

}  // namespace zantalia
