#include "client/translation/DialogReview.h"

#include "client/boot/Kworld.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/translation/ColoredText.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationDialogs.h"
#include "client/translation/TranslationManager.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kColumn = 300;

// --- a row ---

ReviewTranslation::ReviewTranslation(ProposedTranslation proposed, Values values, bool fHtml, bool isReviewer)
    : proposed_(std::move(proposed)), values_(std::move(values)) {
    constexpr double kLowest = 25;
    const bool fBest = proposed_.rating == TranslationInfo::kRatingBest;
    text_ = addChild(make<ColoredText>(Styles::textformatTextboxEntry, kColumn, values_, fHtml));
    text_->showText(getProposedText(false));
    text_->setBox(std::max(kLowest, text_->height() + 4));
    text_->enableEdit(isReviewer);
    if (fBest) text_->setBackgroundColor(0xE3F3FF);
    text_->setName("proposal");
    box_ = addChild(make<SpriteCheckbox>(FString::Empty, fBest));
    box_->setPosition(kColumn + 30, 2);
    box_->setFEnabled(isReviewer);
    box_->setName("choose");
    if (isReviewer) {
        box_->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] { dispatchEvent(Event(CHECK_STATE_CHANGED)); });
    }
}

void ReviewTranslation::check(bool val) { box_->setFChecked(val); }

bool ReviewTranslation::isChecked() const { return box_->fChecked(); }

std::string ReviewTranslation::getProposedText(bool removeParameters) const {
    return removeParameters ? proposed_.text : TranslateUtils::insertParameters(proposed_.text, values_);
}

std::string ReviewTranslation::getText(bool removeParameters) const {
    return removeParameters ? TranslateUtils::removeParameters(text_->text(), values_) : text_->text();
}

bool ReviewTranslation::isChanged() const { return proposed_.text != getText(true); }

// --- the dialog ---

static DialogBase2::Dlbs reviewButtons(bool fProposals, bool fTarget) {
    if (!fProposals) return {DialogBase2::createDlbClose()};
    DialogBase2::Dlbs buttons;
    if (fTarget) buttons.push_back(make<Dlb>(LS("translate.preview"), nullptr, false));
    buttons.push_back(make<Dlb>(LS("translate.submit"), nullptr, false));
    buttons.push_back(make<Dlb>(LS("dialog.button_cancel"), nullptr, false, -1, true));
    return buttons;
}

DialogReview::DialogReview(const std::string& key, const Proposals& proposed, std::string locale, bool isReviewer)
    : DialogReview(nullptr, LS(key), TranslateUtils::containsHtmlTags(GlobalStringResources::getString(key)), proposed,
                   std::move(locale), isReviewer) {}

DialogReview::DialogReview(Ref<LocaleTextField> target, const FString& text, bool fHtml, const Proposals& proposed,
                           std::string locale, bool isReviewer)
    : DialogBase2(790, 200, reviewButtons(!proposed.empty(), bool(target))),
      target_(std::move(target)),
      text_(text),
      key_(text.key()),
      values_(text.params()),
      fHtml_(fHtml),
      fReviewer_(isReviewer),
      locale_(locale.empty() ? GlobalStringResources::getLocale() : std::move(locale)),
      savedText_(GlobalStringResources::getString(key_)) {
    setName(TranslateUtils::kDoNotColor);
    build(proposed);
    if (proposed.empty()) return;
    std::size_t button = 0;
    using Handler = void (DialogReview::*)();
    for (Handler handler : {&DialogReview::onPreview, &DialogReview::onSubmit, &DialogReview::onCancel}) {
        if (handler == &DialogReview::onPreview && !target_) continue;
        rgdlb[button++]->listen(EventDlbClick::DLB_CLICK, this, handler);
    }
    for (const Ref<ReviewTranslation>& row : rows_) {
        if (row->getProposedTranslation().rating == TranslationInfo::kRatingBest) show(*row);
    }
}

double DialogReview::height() const { return std::min(DialogBase2::height(), 620.0); }

void DialogReview::build(const Proposals& proposed) {
    constexpr double kHighest = 500, kSecond = kColumn + 30, kThird = kSecond + kColumn + 14;
    const std::string key = showsKeys() ? " \t" + LS("translate.key", key_).toString() : "";
    const auto addTitle = [&](const FString& text, double x, double y) {
        return TextHelper::addDialogText(*this, text, xLeft() + x, y, Styles::textformatDialogHeading);
    };
    double y = yTop();
    y += addTitle(FS(languageLine(locale_) + key), 0, y)->height() + 6;
    addTitle(LS("translate.column.english"), 0, y);
    if (fReviewer_ && !proposed.empty()) {
        addTitle(LS(proposed.size() == 1 ? "translate.column.accept" : "translate.column.best"), kThird, y);
    }
    y += addTitle(LS("translate.column.translated"), kSecond, y)->height() + 4;

    auto rows = make<Sprite>();
    auto english = rows->addChild(make<ColoredText>(Styles::textformatDialogText, kColumn, values_, fHtml_));
    english->showText(TranslationManager::getEnglishString(TranslateUtils::getKey(key_), values_).value_or(""),
                      *Styles::textformatDialogText.color);
    auto right = rows->addChild(make<Sprite>());
    right->setX(kSecond);
    const double high = proposed.empty() ? buildEmptyNote(*right) : buildRows(*right, proposed);
    const double whole = std::max(high, english->height()), inner = std::min(whole, kHighest);
    auto pane = addChild(make<ScrollableTabPane>(
        dxWidthInner(), int(inner) + 2,
        ScrollableTabPane::Options{.fScroll = whole > kHighest, .topMargin = 1, .bottomMargin = 1, .alpha = 0}));
    pane->insert(rows);
    pane->updateScrollBar(int(whole));
    pane->setPosition(xLeft(), y);
    y += inner + 8;
    if (fReviewer_ && !proposed.empty()) {
        rejectBox_ = addChild(make<SpriteCheckbox>(LS("translate.reject"), false));
        rejectBox_->setPosition(xLeft() + kSecond, y);
        rejectBox_->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] {
            for (const auto& row : rows_) row->check(false);
        });
        y += rejectBox_->height();
    }
    resize(dxWidth, int(y - yTop()) + dyMarginTop + dyMarginBottom, false);
    addCornerButtons(*this, fReviewer_ ? "translate.help.review" : nullptr);
}

double DialogReview::buildRows(Container& pane, const Proposals& proposed) {
    constexpr double kGap = 8;
    double y = 0;
    for (const ProposedTranslation& proposal : proposed) {
        auto row = make<ReviewTranslation>(proposal, values_, fHtml_, fReviewer_);
        row->listen(ReviewTranslation::CHECK_STATE_CHANGED, this, [this, row = row.get()] { onChecked(*row); });
        row->setY(y);
        y += row->height() + kGap;
        rows_.push_back(pane.addChild(row));
    }
    return y;
}

double DialogReview::buildEmptyNote(Container& pane) {
    const std::uint32_t red = Kworld::current().fDazmora() ? Colors::Coral : 0xFF0000;  // on its dark dialogs
    double x = 0, height = 0;
    const auto add = [&](const Ref<DisplayObject>& part) {
        part->setX(x);
        x += part->width();
        height = std::max(height, pane.addChild(part)->height());
    };
    add(TextHelper::buildDialogText(LS("translate.none"), Styles::textformatDialogText, red));
    auto link = ButtonUtils::buildHyperlink(
        LS("translate.none.link"), {this, [this] { dispatchEvent(Event(TRANSLATE)); }},
        Styles::textformatDialogHyperlink, std::nullopt, red, red);
    link->setName("translate");
    add(link);
    add(TextHelper::buildDialogText(LS("translate.none.end"), Styles::textformatDialogText, red));
    return height;
}

void DialogReview::onChecked(ReviewTranslation& row) {
    if (!row.isChecked()) return;
    for (const Ref<ReviewTranslation>& other : rows_) {
        if (other.get() != &row) other->check(false);
    }
    if (rejectBox_) rejectBox_->setFChecked(false);
}

ReviewTranslation* DialogReview::chosen() const {
    const auto found = std::ranges::find_if(rows_, [](const auto& row) { return row->isChecked(); });
    return found == rows_.end() ? nullptr : found->get();
}

// --- what the buttons do ---

void DialogReview::show(const ReviewTranslation& row) {
    TranslateUtils::updateKey(key_, row.getText(true));
    if (target_) TranslateUtils::showAgain(*target_);
}

void DialogReview::onPreview() {
    if (const ReviewTranslation* row = chosen()) show(*row);
}

void DialogReview::onCancel() {
    TranslateUtils::updateKey(key_, savedText_);
    close();
}

static void send(const Review& review) {
    if (!review.ratings.empty()) ClientSocket::info().keep(MsgTag::kTagMessageReviewTranslations, review);
}

void DialogReview::onSubmit() {
    const Ref<DialogReview> keep(this);
    if (!fReviewer_) close();
    ReviewTranslation* row = chosen();
    if (rejectBox_ && rejectBox_->fChecked()) {
        rejectAll();
    } else if (row) {
        submitChosen(*row);
    }
    sendLaterParts();
    close();
}

void DialogReview::submitChosen(ReviewTranslation& row) {
    Review review{key_, locale_};
    const auto rate = [&](ReviewTranslation& rated, int rating) {
        rated.getProposedTranslation().rating = rating;
        review.ratings.push_back({*rated.getID(), rating});
    };
    const auto isBest = [](ReviewTranslation& other) {
        return other.getID() && other.getProposedTranslation().rating == TranslationInfo::kRatingBest;
    };
    const std::string text = row.getText(true);
    if (row.getID() && !row.isChanged()) {
        rate(row, TranslationInfo::kRatingBest);
    } else {
        if (isBest(row)) rate(row, TranslationInfo::kRatingReview);
        row.getProposedTranslation().text = text;
        submit(row.getProposedTranslation(), TranslationInfo::kRatingBest);
    }
    for (const Ref<ReviewTranslation>& other : rows_) {
        if (other.get() != &row && isBest(*other)) rate(*other, TranslationInfo::kRatingReview);
    }
    if (fReviewer_) TranslationManager::accept(key_, text);
    send(review);
    show(row);
}

void DialogReview::rejectAll() {
    Review review{key_, locale_};
    for (const Ref<ReviewTranslation>& row : rows_) {
        ProposedTranslation& proposal = row->getProposedTranslation();
        proposal.rating = TranslationInfo::kRatingRejected;
        if (proposal.id) {
            review.ratings.push_back({*proposal.id, proposal.rating});
        } else {
            submit(proposal, proposal.rating);
        }
    }
    send(review);
    TranslationManager::reject(key_);
}

void DialogReview::submit(const ProposedTranslation& proposal, int rating) {
    TranslationManager::incrementSubmissionCount(key_);
    TranslateUtils::submitTranslation(
        key_, proposal.text, rating, locale_, target_ ? int(target_->maxLengthPixels()) : 0,
        target_ ? int(target_->actualLengthPixels()) : 0);
}

// The later parts of a long text follow the first one.
void DialogReview::sendLaterParts() const {
    for (std::size_t part = 2;; ++part) {
        Review review{TranslateUtils::makePartKey(key_, int(part)), locale_};
        for (const Ref<ReviewTranslation>& row : rows_) {
            const ProposedTranslation& proposal = row->getProposedTranslation();
            if (proposal.multipartIDs.size() >= part) {
                review.ratings.push_back({proposal.multipartIDs[part - 1], proposal.rating});
            }
        }
        if (review.ratings.empty()) return;
        send(review);
    }
}

}  // namespace zantalia
