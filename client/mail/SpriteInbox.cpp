#include "client/mail/SpriteInbox.h"

#include "client/ads/FeaturedOffers.h"
#include "client/assets/ArtLibrary.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Time.h"
#include "client/model/Player.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RoundHead.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

// --- a line ---

static constexpr std::uint32_t kRowInk = Colors::Ink, kRowQuiet = Colors::Violet, kUnreadMark = Colors::Coral,
                               kEvenLetter = Colors::Paper, kOddLetter = Colors::PaperShade,
                               kSelectedLetter = Colors::Glow;

SpriteEmmHeader::SpriteEmmHeader(const Player* player, const Ref<Emm>& emm, int width, bool fOpened)
    : emm(emm), player_(const_cast<Player*>(player)), width_(width), fOpened_(fOpened) {
    setButtonMode(!fOpened);
    build();
}

void SpriteEmmHeader::updateColors(int index, bool fSelected) {
    index_ = index;
    fSelected_ = fSelected;
    build();
}

void SpriteEmmHeader::updateWidth(int width) {
    if (std::exchange(width_, width) != width) build();
}

static constexpr double kSmallLine = 12, kLargeLine = 13;

int SpriteEmmHeader::rowHeight() { return int(20 + 2 * TextHelper::legible(kSmallLine)); }

// Answers to a letter without a subject have none, either.
static bool saysNothing(const std::string& subject) {
    std::string words = HelperString::trim(subject);
    while (words.starts_with("RE:")) words = HelperString::trim(words.substr(3));
    return words.empty();
}

// By what one finds a letter in the list: without a subject, by its first words.
static std::string headingOf(const Emm& emm, const Player* player) {
    constexpr int kLetters = 40;  // more don't fit
    const std::string subject = emm.getSubject(player);
    if (!saysNothing(subject) || emm.isMarkup()) return subject;
    const std::string words = HelperString::trim(emm.getMessageBody(player));
    return std::string(utf16Prefix(HelperString::removeLinefeeds(words, 0, " "), kLetters));
}

void SpriteEmmHeader::build() {
    constexpr int kRadius = 16, kLeft = 46;
    const int height = rowHeight();
    removeChildren();
    graphics().clear();
    DrawUtils::fillRect(
        graphics(), 0, 0, width_, height,
        fSelected_   ? kSelectedLetter
        : index_ % 2 ? kOddLetter
                     : kEvenLetter);
    if (emm->fSystem) {
        if (fSelected_) DrawUtils::fillCircle(graphics(), 6 + kRadius, height / 2, kRadius, kRowQuiet);
        auto icon = addChild(ArtLibrary::create("inbox_notifications"));
        icon->setScale(2.0 * kRadius / 88);
        icon->setPosition(6, height / 2 - kRadius);
    } else {
        auto head = addChild(make<RoundHead>(kRadius));
        head->setPosition(6 + kRadius, height / 2);
        head->show(emm->urlHeadshot);
    }
    const char* font = emm->fRead || fOpened_ ? Klocalefont::NORMAL : Klocalefont::BOLD;
    const FString from = emm->fSystem ? FString(LS("profile.email.from_town")) : FS(emm->name);
    int right = width_ - 8;
    const auto addMark = [&](const char* art) {
        auto mark = addChild(ArtLibrary::create(art));
        right -= 18;
        mark->setPosition(right, 5);
    };
    if (fOpened_) {
        auto date = TextHelper::buildDialogText(
            FS(Time::formatDate(Date(emm->date))), TextHelper::setFormat(kSmallLine, Klocalefont::NORMAL, kRowQuiet));
        addChild(date)->setPosition(width_ - 10 - date->width(), 6);
        right = int(date->x()) - 6;
    }
    if (emm->fStarred) addMark("RatingStar_Filled");
    if (emm->fRepliedTo) addMark("Mail_Replied");
    const auto line = [&](const FString& text, double size, const char* face, std::uint32_t color, double y, int end) {
        auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(size, face, color));
        TextHelper::clipText(*field, end - kLeft);
        addChild(field)->setPosition(kLeft, y);
        return field;
    };
    if (fOpened_ && !emm->fSystem) {
        addChild(ButtonUtils::buildHyperlink(from, {this, [this] { dispatchEvent(Event(USER_HYPERLINK)); }},
                                             TextHelper::setFormat(kLargeLine, Klocalefont::BOLD, kRowQuiet)))
            ->setPosition(kLeft, 4);
    } else {
        line(from, kSmallLine, font, kRowQuiet, 5, right);
    }
    const std::string heading = fOpened_ ? emm->getSubject(player_.get()) : headingOf(*emm, player_.get());
    line(FS(heading), kLargeLine, font, kRowInk, 9 + TextHelper::legible(kSmallLine), width_ - 18);
    if (!emm->fRead && !fOpened_) DrawUtils::fillCircle(graphics(), width_ - 11, height - 13, 4, kUnreadMark);
}

// --- the list ---

SpriteInbox::SpriteInbox(const Ref<Player>& player, int width, int height, const Ref<MessageHandlerEmail>& handler,
                         const KemmFilter& filter)
    : listboxEmm(make<SpriteListbox>(
          width, height - 26,
          ScrollableTabPane::Options{
              .fScroll = true, .topMargin = 0, .bottomMargin = 0, .color = 0, .alpha = 0.3, .roundedRadius = 6})),
      player_(player),
      handler_(handler),
      filter_(filter),
      links_(make<PageLinks>(kPerPage, kMostLettersAtOnce, kPageNumbers)),
      empty_(SpriteProfileContent::buildEmpty("Mail_Empty", LS("profile.email.message.no_email"), width)) {
    addChild(listboxEmm);
    addChild(links_)->setPosition(6, height - 20);
    empty_->setPosition(0, 60);
    handler_->listen(EventReceivedMail::RECEIVED_MAIL, this, &SpriteInbox::onMail);
    links_->listen("pageChange", this, &SpriteInbox::onPage);
    links_->listen("remove", this, &SpriteInbox::onPage);
    listboxEmm->listen(SpriteListbox::SELECTED_ITEM_CHANGED, this, &SpriteInbox::redraw);
}

Ref<Emm> SpriteInbox::emmSelected() const {
    const auto* row = static_cast<SpriteEmmHeader*>(listboxEmm->lbitemSelected.get());
    return row ? row->emm : nullptr;
}

int SpriteInbox::letterCount() const {
    const int count = listboxEmm->itemCount();
    return count && rowAt(0)->emm->fPromo ? count - 1 : count;
}

SpriteEmmHeader* SpriteInbox::rowOf(const Emm* emm) const {
    for (int i = 0; i < listboxEmm->itemCount(); ++i) {
        if (rowAt(i)->emm == emm) return rowAt(i);
    }
    return nullptr;
}

void SpriteInbox::gotoPage(int ipage) {
    if (askingFor_ == ipage) return;
    askingFor_ = page_ = ipage;
    listboxEmm->removeAllItems();
    buffer_.clear();
    empty_->removeFromParent();
    loading_ = WaitBox::open({.text = LS("profile.email.loading_messages"), .fGame = false, .fTells = false});
    handler_->requestMail(mostRows() * ipage, mostRows() + cemmExtraBufferRequestSize, filter_);
}

void SpriteInbox::lookForNew() {
    if (page_ == 0 && askingFor_ < 0) handler_->requestMail(0, kPerPage, filter_);
}

bool SpriteInbox::isKnown(const Emm& emm) const {
    const auto same = [&](const Ref<Emm>& one) { return one->emailid == emm.emailid; };
    for (int i = 0; i < listboxEmm->itemCount(); ++i) {
        if (same(rowAt(i)->emm)) return true;
    }
    return deleted_.contains(emm.emailid) || std::ranges::any_of(buffer_, same);
}

void SpriteInbox::onMail(EventReceivedMail& event) {
    if (event.msgFilter.value != filter_.value || event.fOnlyRequestNumUnread) return;
    if (askingFor_ >= 0 && event.iemmFirst != mostRows() * askingFor_) return;  // he has turned the page since
    if (loading_) std::exchange(loading_, nullptr)->end(WaitBox::End::Answered);
    const bool fPage = std::exchange(askingFor_, -1) >= 0;
    known_ = event.cemmTotal;
    if (!fPage && event.iemmFirst == 0) takeOutMissing(event);
    const int before = listboxEmm->itemCount();
    const Ref<Offer> promotion = fPage ? FeaturedOffers::getInstance().getFakeEmailPromo() : nullptr;
    if (promotion) addRow(make<Emm>(LS("offers.promotion.from"), promotion->title, promotion->body));
    if (event.rgemm.empty() && letterCount() == 0 && page_ > 0) return gotoPage(page_ - 1);
    // What comes before a known letter is new.
    const auto known = std::ranges::find_if(event.rgemm, [this](const Ref<Emm>& emm) { return isKnown(*emm); });
    if (known != event.rgemm.end()) {
        int top = listboxEmm->itemCount() - letterCount();
        for (auto emm = event.rgemm.begin(); emm != known; ++emm) insertRow(*emm, top++);
    }
    for (const Ref<Emm>& emm : event.rgemm) {
        if (isKnown(*emm)) continue;
        if (letterCount() < mostRows()) {
            addRow(emm);
        } else {
            buffer_.push_back(emm);
        }
    }
    if (listboxEmm->itemCount() > before) redraw();  // once: there can be hundreds
    updateLinks();
    showWhetherEmpty();
    if (listboxEmm->itemCount() && !listboxEmm->lbitemSelected) listboxEmm->selectItem(rowAt(0));
}

// Offers are taken back, and their letters with them. The newest letters tell of all that are as new.
void SpriteInbox::takeOutMissing(const EventReceivedMail& event) {
    const bool fAll = event.rgemm.empty() || int(event.rgemm.size()) >= event.cemmTotal;
    const Long oldest = fAll ? Long() : event.rgemm.back()->emailid;
    const auto isMissing = [&](const Emm& emm) {
        if (emm.fPromo || emm.emailid < oldest) return false;
        return std::ranges::none_of(event.rgemm, [&](const Ref<Emm>& one) { return one->emailid == emm.emailid; });
    };
    const int before = listboxEmm->itemCount();
    for (int i = before; i-- > 0;) {
        if (isMissing(*rowAt(i)->emm)) takeOut(*rowAt(i));
    }
    std::erase_if(buffer_, [&](const Ref<Emm>& emm) { return isMissing(*emm); });
    if (listboxEmm->itemCount() < before) redraw();  // else a finger that is on a row would have missed it
}

// Whoever reads another letter goes on reading it.
void SpriteInbox::takeOut(SpriteEmmHeader& row) {
    const Ref<DisplayObject> read = listboxEmm->lbitemSelected;
    const bool fOther = read && read != &row;
    listboxEmm->removeItem(Ref<DisplayObject>(&row), !fOther);
    if (fOther) listboxEmm->selectItem(read);
}

void SpriteInbox::insertRow(const Ref<Emm>& emm, int index) {
    const int scrolled = listboxEmm->getScrollPosition();
    const auto row = make<SpriteEmmHeader>(player_.get(), emm, listboxEmm->getWidth());
    listboxEmm->insertItem(row, index);
    if (row->y() < scrolled) listboxEmm->scrollTo(scrolled + int(row->height()));  // what he looks at stays there
}

void SpriteInbox::redraw() {
    for (int i = 0; i < listboxEmm->itemCount(); ++i) {
        rowAt(i)->updateWidth(listboxEmm->getWidth());
        rowAt(i)->updateColors(i, rowAt(i) == listboxEmm->lbitemSelected);
    }
}

void SpriteInbox::updateLinks() { links_->update(!fShowingAllPages_, page_, known_); }

void SpriteInbox::onPage(PaginationEvent& event) {
    const bool fWasAll = std::exchange(fShowingAllPages_, event.isScrollMode);
    if (!fWasAll || !event.isScrollMode || event.newPageIndex != page_) gotoPage(event.newPageIndex);
}

// --- what happens to letters ---

void SpriteInbox::starEmm(const Ref<Emm>& emm, bool fStar) {
    if (!emm) return;
    handler_->starEmail(emm->emailid, fStar);
    emm->fStarred = fStar;
    redraw();
}

void SpriteInbox::deleteEmm(const Ref<Emm>& emm) {
    SpriteEmmHeader* row = emm ? rowOf(emm.get()) : nullptr;
    if (!row) return;
    handler_->deleteEmails({emm->emailid});
    deleted_.insert(emm->emailid);
    known_ = std::max(0, known_ - 1);
    takeOut(*row);
    refill();
    redraw();
    updateLinks();
    showWhetherEmpty();
}

void SpriteInbox::showWhetherEmpty() {
    const bool fEmpty = listboxEmm->itemCount() == 0 && page_ == 0 && known_ == 0 && askingFor_ < 0;
    fEmpty ? void(addChild(empty_)) : empty_->removeFromParent();
}

void SpriteInbox::refill() {
    if (!buffer_.empty()) {
        const Ref<Emm> next = buffer_.front();
        buffer_.erase(buffer_.begin());
        return addRow(next);
    }
    const int next = mostRows() * page_ + letterCount();
    if (next < known_) {
        handler_->requestMail(next, cemmExtraBufferRequestSize, filter_);
    } else if (letterCount() == 0 && page_ > 0) {
        gotoPage(page_ - 1);
    }
}

void SpriteInbox::emailRepliedTo(Long id) {
    for (int i = 0; i < listboxEmm->itemCount(); ++i) {
        if (rowAt(i)->emm->emailid == id) rowAt(i)->emm->fRepliedTo = true;
    }
    for (const Ref<Emm>& emm : buffer_) emm->fRepliedTo = emm->fRepliedTo || emm->emailid == id;
    redraw();
}

void SpriteInbox::deleteCreditCardExpirationMessages() {
    for (int i = listboxEmm->itemCount() - 1; i >= 0; --i) {
        if (i < listboxEmm->itemCount() && rowAt(i)->emm->fCreditCardExpired) deleteEmm(rowAt(i)->emm);
    }
}

}  // namespace zantalia
