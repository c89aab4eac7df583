#pragma once
#include <set>

#include "client/mail/MessageHandlerEmail.h"
#include "client/ui/PageLinks.h"
#include "client/ui/SpriteListbox.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class WaitBox;

// Raised inside the mail page: letters that remind of the card have done their work.
struct EventUpdateCreditCardExpiration {
    static constexpr char CARD_UPDATED[] = "credit_card_expiration_updated";
};

// A letter as one line: who, what about, and how it stands with it. An open one has it as its head, with the date,
// where the name leads to the profile: "user_hyperlink".
class SpriteEmmHeader : public runtime::Sprite {
public:
    static constexpr char USER_HYPERLINK[] = "user_hyperlink";
    static int rowHeight();  // more where letters are larger
    SpriteEmmHeader(const Player* player, const Ref<Emm>& emm, int width, bool fOpened = false);

    double height() const override { return rowHeight(); }  // heads reach beyond it
    void updateColors(int index, bool fSelected);
    void updateWidth(int width);

    const Ref<Emm> emm;

private:
    void build();

    Ref<Player> player_;
    int width_, index_ = 0;
    bool fOpened_, fSelected_ = false;
};

// The letters of one class: a page of them, links to the others, and a few in reserve for when one is deleted.
class SpriteInbox : public runtime::Sprite {
public:
    static constexpr int kPerPage = 15, kPageNumbers = 3, cemmExtraBufferRequestSize = 15;

    SpriteInbox(const Ref<Player>& player, int width, int height, const Ref<MessageHandlerEmail>& handler,
                const KemmFilter& filter);

    Ref<Emm> emmSelected() const;
    void gotoPage(int ipage);
    void lookForNew();  // on the first page, whatever is open there
    void starEmm(const Ref<Emm>& emm, bool fStar);
    void deleteEmm(const Ref<Emm>& emm);
    void emailRepliedTo(Long id);
    void deleteCreditCardExpirationMessages();
    void redraw();

    const Ref<SpriteListbox> listboxEmm;

private:
    int mostRows() const { return fShowingAllPages_ ? kMostLettersAtOnce : kPerPage; }
    int letterCount() const;  // the town's promotion takes no letter's place
    SpriteEmmHeader* rowAt(int index) const { return static_cast<SpriteEmmHeader*>(listboxEmm->getItemAt(index)); }
    SpriteEmmHeader* rowOf(const Emm* emm) const;
    void onMail(EventReceivedMail& event);
    void onPage(PaginationEvent& event);
    void addRow(const Ref<Emm>& emm) { insertRow(emm, listboxEmm->itemCount()); }
    void insertRow(const Ref<Emm>& emm, int index);
    bool isKnown(const Emm& emm) const;
    void takeOutMissing(const EventReceivedMail& event);
    void takeOut(SpriteEmmHeader& row);
    void refill();
    void updateLinks();
    void showWhetherEmpty();

    Ref<Player> player_;
    Ref<MessageHandlerEmail> handler_;
    const KemmFilter& filter_;
    Ref<PageLinks> links_;
    Ref<runtime::Sprite> empty_;
    Ref<WaitBox> loading_;
    Emm::List buffer_;
    std::set<Long> deleted_;  // an answer may be older
    int page_ = 0, known_ = 0, askingFor_ = -1;
    bool fShowingAllPages_ = false;
    StaysTrue true_{*this, {this, &SpriteInbox::lookForNew}};
};

}  // namespace zantalia
