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
    : m_proposed(std::move(proposed)), m_values(std::move(values)) {
    constexpr double kLowest = 25;
    const bool fBest = m_proposed.m_rating == TranslationInfo::kRatingBest;
    m_text = addChild(make<ColoredText>(Styles::textformatTextboxEntry, kColumn, m_values, fHtml));
    m_text->showText(getProposedText(false));
    m_text->setBox(std::max(kLowest, m_text->height() + 4));
    m_text->enableEdit(isReviewer);
    if (fBest) m_text->setBackgroundColor(0xE3F3FF);
    m_text->setName("proposal");
    m_box = addChild(make<SpriteCheckbox>(FString::Empty, fBest));
    m_box->setPosition(kColumn + 30, 2);
    m_box->setFEnabled(isReviewer);
    m_box->setName("choose");
    if (isReviewer) {
        m_box->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] { dispatchEvent(Event(CHECK_STATE_CHANGED)); });
    }
}

void ReviewTranslation::check(bool val) { m_box->setFChecked(val); }

bool ReviewTranslation::isChecked() const { return m_box->fChecked(); }

std::string ReviewTranslation::getProposedText(bool removeParameters) const {
    return removeParameters ? m_proposed.m_text : TranslateUtils::insertParameters(m_proposed.m_text, m_values);
}

std::string ReviewTranslation::getText(bool removeParameters) const {
    return removeParameters ? TranslateUtils::removeParameters(m_text->text(), m_values) : m_text->text();
}

bool ReviewTranslation::isChanged() const { return m_proposed.m_text != getText(true); }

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
      m_target(std::move(target)),
      m_text(text),
      m_key(text.key()),
      m_values(text.params()),
      m_fHtml(fHtml),
      m_fReviewer(isReviewer),
      m_locale(locale.empty() ? GlobalStringResources::getLocale() : std::move(locale)),
      m_savedText(GlobalStringResources::getString(m_key)) {
    setName(TranslateUtils::kDoNotColor);
    build(proposed);
    if (proposed.empty()) return;
    std::size_t button = 0;
    using Handler = void (DialogReview::*)();
    for (Handler handler : {&DialogReview::onPreview, &DialogReview::onSubmit, &DialogReview::onCancel}) {
        if (handler == &DialogReview::onPreview && !m_target) continue;
        rgdlb[button++]->listen(EventDlbClick::DLB_CLICK, this, handler);
    }
    for (const Ref<ReviewTranslation>& row : m_rows) {
        if (row->getProposedTranslation().m_rating == TranslationInfo::kRatingBest) show(*row);
    }
}

double DialogReview::height() const { return std::min(DialogBase2::height(), 620.0); }

void DialogReview::build(const Proposals& proposed) {
    constexpr double kHighest = 500, kSecond = kColumn + 30, kThird = kSecond + kColumn + 14;
    const std::string key = showsKeys() ? " \t" + LS("translate.key", m_key).toString() : "";
    const auto addTitle = [&](const FString& text, double x, double y) {
        return TextHelper::addDialogText(*this, text, xLeft() + x, y, Styles::textformatDialogHeading);
    };
    double y = yTop();
    y += addTitle(FS(languageLine(m_locale) + key), 0, y)->height() + 6;
    addTitle(LS("translate.column.english"), 0, y);
    if (m_fReviewer && !proposed.empty()) {
        addTitle(LS(proposed.size() == 1 ? "translate.column.accept" : "translate.column.best"), kThird, y);
    }
    y += addTitle(LS("translate.column.translated"), kSecond, y)->height() + 4;

    auto rows = make<Sprite>();
    auto english = rows->addChild(make<ColoredText>(Styles::textformatDialogText, kColumn, m_values, m_fHtml));
    english->showText(TranslationManager::getEnglishString(TranslateUtils::getKey(m_key), m_values).value_or(""),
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
    if (m_fReviewer && !proposed.empty()) {
        m_rejectBox = addChild(make<SpriteCheckbox>(LS("translate.reject"), false));
        m_rejectBox->setPosition(xLeft() + kSecond, y);
        m_rejectBox->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] {
            for (const auto& row : m_rows) row->check(false);
        });
        y += m_rejectBox->height();
    }
    resize(dxWidth, int(y - yTop()) + dyMarginTop + dyMarginBottom, false);
    addCornerButtons(*this, m_fReviewer ? "translate.help.review" : nullptr);
}

double DialogReview::buildRows(Container& pane, const Proposals& proposed) {
    constexpr double kGap = 8;
    double y = 0;
    for (const ProposedTranslation& proposal : proposed) {
        auto row = make<ReviewTranslation>(proposal, m_values, m_fHtml, m_fReviewer);
        row->listen(ReviewTranslation::CHECK_STATE_CHANGED, this, [this, row = row.get()] { onChecked(*row); });
        row->setY(y);
        y += row->height() + kGap;
        m_rows.push_back(pane.addChild(row));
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
    for (const Ref<ReviewTranslation>& other : m_rows) {
        if (other.get() != &row) other->check(false);
    }
    if (m_rejectBox) m_rejectBox->setFChecked(false);
}

ReviewTranslation* DialogReview::chosen() const {
    const auto found = std::ranges::find_if(m_rows, [](const auto& row) { return row->isChecked(); });
    return found == m_rows.end() ? nullptr : found->get();
}

// --- what the buttons do ---

void DialogReview::show(const ReviewTranslation& row) {
    TranslateUtils::updateKey(m_key, row.getText(true));
    if (m_target) TranslateUtils::showAgain(*m_target);
}

void DialogReview::onPreview() {
    if (const ReviewTranslation* row = chosen()) show(*row);
}

void DialogReview::onCancel() {
    TranslateUtils::updateKey(m_key, m_savedText);
    close();
}

static void send(const Review& review) {
    if (!review.ratings.empty()) ClientSocket::info().keep(MsgTag::kTagMessageReviewTranslations, review);
}

void DialogReview::onSubmit() {
    const Ref<DialogReview> keep(this);
    if (!m_fReviewer) close();
    ReviewTranslation* row = chosen();
    if (m_rejectBox && m_rejectBox->fChecked()) {
        rejectAll();
    } else if (row) {
        submitChosen(*row);
    }
    sendLaterParts();
    close();
}

void DialogReview::submitChosen(ReviewTranslation& row) {
    Review review{m_key, m_locale};
    const auto rate = [&](ReviewTranslation& rated, int rating) {
        rated.getProposedTranslation().m_rating = rating;
        review.ratings.push_back({*rated.getID(), rating});
    };
    const auto isBest = [](ReviewTranslation& other) {
        return other.getID() && other.getProposedTranslation().m_rating == TranslationInfo::kRatingBest;
    };
    const std::string text = row.getText(true);
    if (row.getID() && !row.isChanged()) {
        rate(row, TranslationInfo::kRatingBest);
    } else {
        if (isBest(row)) rate(row, TranslationInfo::kRatingReview);
        row.getProposedTranslation().m_text = text;
        submit(row.getProposedTranslation(), TranslationInfo::kRatingBest);
    }
    for (const Ref<ReviewTranslation>& other : m_rows) {
        if (other.get() != &row && isBest(*other)) rate(*other, TranslationInfo::kRatingReview);
    }
    if (m_fReviewer) TranslationManager::accept(m_key, text);
    send(review);
    show(row);
}

void DialogReview::rejectAll() {
    Review review{m_key, m_locale};
    for (const Ref<ReviewTranslation>& row : m_rows) {
        ProposedTranslation& proposal = row->getProposedTranslation();
        proposal.m_rating = TranslationInfo::kRatingRejected;
        if (proposal.m_id) {
            review.ratings.push_back({*proposal.m_id, proposal.m_rating});
        } else {
            submit(proposal, proposal.m_rating);
        }
    }
    send(review);
    TranslationManager::reject(m_key);
}

void DialogReview::submit(const ProposedTranslation& proposal, int rating) {
    TranslationManager::incrementSubmissionCount(m_key);
    TranslateUtils::submitTranslation(
        m_key, proposal.m_text, rating, m_locale, m_target ? int(m_target->maxLengthPixels()) : 0,
        m_target ? int(m_target->actualLengthPixels()) : 0);
}

// They follow the first one.
void DialogReview::sendLaterParts() const {
    for (std::size_t part = 2;; ++part) {
        Review review{TranslateUtils::makePartKey(m_key, int(part)), m_locale};
        for (const Ref<ReviewTranslation>& row : m_rows) {
            const ProposedTranslation& proposal = row->getProposedTranslation();
            if (proposal.m_multipartIDs.size() >= part) {
                review.ratings.push_back({proposal.m_multipartIDs[part - 1], proposal.m_rating});
            }
        }
        if (review.ratings.empty()) return;
        send(review);
    }
}

}  // namespace zantalia
