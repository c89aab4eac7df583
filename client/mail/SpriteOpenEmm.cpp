/*
 * Draws one letter on a rounded sheet and lays out the buttons that fit it. showEmm is the way in:
 * it keeps the letter, wipes the sprite, then builds the head, the scrolling body and the button
 * row in that order. The kept letter is also what showButtons reads when the friend list changes,
 * so the row can be redone without touching the body. Clicks on names and on the letter's own
 * buttons leave as events for a listener outside, while the renewal and invitation links act right
 * here.
 */
#include "client/mail/SpriteOpenEmm.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/time/Time.h"
#include "client/core/web/SystemLink.h"
#include "client/mail/SpriteInbox.h"
#include "client/model/CacheFriends.h"
#include "client/model/Player.h"
#include "client/payment/offerResidency.h"
#include "client/profile/ProfileSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SplashScreen.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

static constexpr std::uint32_t kLetterPaper = Colors::Paper, kLetterInk = Colors::Ink;
static constexpr int kButtonRow = 44, kTownHeadHeight = 62;

SpriteOpenEmm::SpriteOpenEmm(const Ref<Player>& player, int width, int height)
    : player_(player), width_(width), height_(height) {
    const auto button = [](const char* key, const char* name, const Ref<Kbutton>& skin, int height = -1) {
        auto made = make<SpriteButtonText>(skin, LS(key), nullptr, 90, height);
        made->setName(name);
        return made;
    };
    // Made once and kept: showEmm and showButtons only take them off and put them back, so
    // listeners that the page attaches survive a change of letter.
    buttonDelete = button("profile.email.button.delete", "deleteLetter", Kbutton::Standard());
    buttonReply = button("profile.email.button.reply", "replyLetter", Kbutton::Standard());
    buttonAccept = button("profile.email.button.accept", "acceptRequest", Kbutton::Positive(), 28);
    buttonDeny = button("profile.email.button.deny", "denyRequest", Kbutton::Negative(), 28);
    const auto star = [](const char* icon, const char* key) {
        const FString label = LS(key);
        return make<SpriteButtonIcon>(Kbutton::Standard(), nullptr, icon, &label, false, nullptr, 130);
    };
    buttonStar = star("RatingStar_Filled", "profile.email.savethis");
    buttonUnStar = star("RatingStar_Unfilled", "profile.email.unsave");
    // The buttons must exist by now, because showEmm ends in showButtons, which handles them even
    // for an empty sheet.
    showEmm(nullptr);
    CacheFriends::changed().registerObserver({this, &SpriteOpenEmm::showButtons});
}

void SpriteOpenEmm::showEmm(const Ref<Emm>& emm) {
    emm_ = emm;
    removeChildren();
    graphics().clear();
    // The sheet runs from 4 to height_ - 48, eight pixels above the buttons, which start at
    // height_ - 40.
    DrawUtils::fillRoundRect(graphics(), 0, 4, width_ - 6, height_ - kButtonRow - 8, kLetterPaper, 8, emm ? 1 : 0.12);
    // addHead returns the y at which the body may begin; without a head the text starts 12 pixels
    // down.
    if (emm) addBody(emm, emm->fShowHeader ? addHead(emm) : 12);
    showButtons();
}

// Who is a friend by now has nothing to ask.
void SpriteOpenEmm::showButtons() {
    SpriteHelper::removeIfPresent({buttonDelete, buttonReply, buttonAccept, buttonDeny, buttonStar, buttonUnStar});
    const Emm* emm = emm_.get();
    const bool fAsks =
        emm && (emm->fChildRequest || (emm->fFriendRequest && !CacheFriends::fMyFriend(emm->useridFrom)));
    // "Delete" asks nothing: a finger that slips off its neighbour must not reach it.
    const double y = height_ - kButtonRow + 4, gap = Plat::current().fSupportsTouchInput() ? 60 : 6;
    // Buttons are laid from the right edge inwards, so the first one added is the outermost. On a
    // sheet 500 wide with a gap of 6, buttons 90 wide land at 400 and then at 304.
    double right = width_ - 10;
    const auto add = [&](const Ref<SpriteButtonText>& button, bool fEnabled) {
        right -= button->width();
        button->setFEnabled(fEnabled);
        addChild(button)->setPosition(right, y);
        right -= gap;
    };
    if (emm && emm->fPromo) return;
    // A request shows Accept and Deny alone. Once the sender of a friend request is in the friend
    // list, fAsks turns false and the usual row returns; a child request keeps its pair however
    // the list changes.
    if (fAsks) {
        add(buttonDeny, true);
        return add(buttonAccept, true);
    }
    // Without a letter, Delete and Reply still stand there, but disabled, and the star is left
    // out.
    add(buttonDelete, emm && !emm->fDisableDelete);
    add(buttonReply, emm && !emm->fSystem);
    if (emm) addChild(emm->fStarred ? buttonUnStar : buttonStar)->setPosition(6, y);
}

// What the town writes comes on its own paper.
int SpriteOpenEmm::addHead(const Ref<Emm>& emm) {
    if (!emm->fSystem) {
        auto head = addChild(make<SpriteEmmHeader>(player_.get(), emm, width_ - 14, true));
        head->setPosition(4, 8);
        // Both events go by the name "user_hyperlink", so the head's own is stopped and replaced
        // by one that carries the sender's id.
        head->listen(SpriteEmmHeader::USER_HYPERLINK, this, [this, userid = emm->useridFrom](Event& event) {
            event.stopPropagation();
            dispatchEvent(EventUserHyperlink(userid));
        });
        return 8 + SpriteEmmHeader::rowHeight() + 8;
    }
    // Covers the sheet that showEmm has drawn, so position and size must match the ones used
    // there.
    auto paper = addChild(ArtLibrary::create(ProfileSettings::kSystemEmailBGClass));
    paper->setPosition(0, 4);
    paper->setWidth(width_ - 6);
    paper->setHeight(height_ - kButtonRow - 8);
    const auto bold = TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Lilac);
    auto from = addChild(TextHelper::buildDialogText(LS("profile.from"), bold));
    from->setPosition(16, 26);
    const double left = from->x() + from->width() + 8;
    // The empty holder takes its place among the children at once, and the logo is put into it
    // when the load calls back. If another letter is shown by then, the holder is off the sprite
    // and the logo lands unseen. A failed load leaves just the word before it.
    KlogoWorld::logo400x120.load({this, [holder = addChild(make<Sprite>()), left](Ref<DisplayObject> logo) {
                                      if (!logo) return;
                                      SpriteHelper::scaleToFit(*logo, 150, 40, true);
                                      holder->addChild(logo)->setPosition(left, 14);
                                  }});
    auto date = TextHelper::buildDialogText(
        FS(Time::formatDate(Date(emm->date))), TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Cream));
    addChild(date)->setPosition(width_ - 24 - date->width(), 26);
    return kTownHeadHeight + 12;
}

// Letters without a head begin with what they bring.
static Ref<DisplayObject> signOf(const Emm& emm) {
    if (emm.fShowHeader) return nullptr;
    constexpr int kSize = 90;
    auto holder = make<Sprite>();
    // Gems win over coins when a letter brings both; a headless letter with neither shows the VIP
    // picture.
    const auto sign = holder->addChild(ArtLibrary::create(
        emm.fReceivedGems    ? "shared/icons/gem_large"
        : emm.fReceivedCoins ? "Coin_Big"
                             : "MC_QV_Store_VIP"));
    SpriteHelper::scaleToFit(*sign, kSize, kSize, true);
    SpriteHelper::centerUsingImageBounds(*sign, kSize / 2, kSize / 2);
    return holder;
}

// Stacks picture, subject, words and buttons in a scrolling pane, with y as the running edge that
// add and place move down. The pane fills what is left above the button row: with height_ 400 and
// top 74 it is 400 - 44 - 74 - 12 = 270 high.
void SpriteOpenEmm::addBody(const Ref<Emm>& emm, int top) {
    const int width = width_ - 22, height = height_ - kButtonRow - top - 12;
    auto pane = addChild(make<ScrollableTabPane>(
        width, height, ScrollableTabPane::Options{.fScroll = true, .topMargin = 0, .bottomMargin = 0, .alpha = 0}));
    pane->setPosition(8, top);
    int y = 0;
    const auto add = [&](const std::string& words, bool fMarkup, double size, const char* font) {
        auto text = make<LocaleTextField>();
        text->setDefaultTextFormat(TextHelper::setFormat(size, font, kLetterInk));
        text->setMultiline(true);
        text->setWordWrap(true);
        text->setWidth(pane->getWidth() - 16 - pane->getScrollbarWidth());
        if (fMarkup) {
            text->setHtmlText(words);
        } else {
            text->setText(words);
        }
        // The height comes from the wrapped text, so format, width and words must be set before
        // it.
        text->setHeight(text->textHeight() + 6);
        text->setPosition(8, y);
        // The handler holds its own reference to the letter, so the Emm that onLink reads lives as
        // long as the handler does.
        text->listen("link", this, [this, emm](TextEvent& event) { onLink(*emm, event.text()); });
        pane->insert(text);
        y += int(text->height()) + 6;
    };
    const auto place = [&](const Ref<DisplayObject>& dob) {
        dob->setPosition(8, y);
        pane->insert(dob);
        y += int(dob->height()) + 10;
    };
    if (const Ref<DisplayObject> sign = signOf(*emm)) place(sign);
    // The town's head shows only sender and date, and a headless letter shows nothing, so the
    // subject has to stand here for both.
    if (emm->fSystem || !emm->fShowHeader) add(emm->getSubject(player_.get()), false, 18, Klocalefont::BOLD);
    add(emm->getMessageBody(player_.get()), emm->isMarkup(), 14, Klocalefont::NORMAL);
    // The click lambda keeps the bare pointer, so event must be a string that outlives the button,
    // as the static constants do.
    const auto button = [&](const char* key, const char* event) {
        const auto made = make<SpriteButtonText>(
            Kbutton::Positive(), LS(key), Btncontrol::Function(this, [this, event] { dispatchEvent(Event(event)); }),
            150, 32);
        made->setName(event);
        place(made);
    };
    if (emm->fTrade) button("profile.email.button.see_offer", SEE_OFFER);
    if (emm->fGiftSetBoxToBeOpened || emm->fResidencyGiftToBeOpened) button("profile.email.button.open", OPEN_GIFT);
    if (emm->fCreditCardExpired && Kworld::current().fDazmora()) button("profile.email.button.card", UPDATE_CARD);
    pane->updateScrollBar(y);
}

// Any other link text does nothing. The profile opened here is useridProfileLink, which is a
// separate field from the sender's id behind the name in the head.
void SpriteOpenEmm::onLink(const Emm& emm, const std::string& event) {
    if (event == Emm::kLinkProfile) {
        dispatchEvent(EventUserHyperlink(emm.useridProfileLink));
    } else if (event == Emm::kLinkRenew) {
        offerResidency();
    } else if (event == Emm::kLinkInviteFriends) {
        SystemLink::navigateTo("profile/friends.invite");
    }
}

}  // namespace zantalia
