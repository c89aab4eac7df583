// What one sees of a meeting, from the first present to the table for two.
#include "client/assets/ArtLibrary.h"
#include "client/core/time/Delayer.h"
#include "client/model/CacheFriends.h"
#include "client/model/GiftConstantsQV.h"
#include "client/model/Mcache.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/party/meetings/MessageHandlerVeroZiduda.h"
#include "client/shell/ShellDialogs.h"
#include "client/shopping/SpriteSimpleShop.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

namespace {

// One dialog of a kind, and which meeting it is about: from the question on, though names and pictures may come later.
struct Slot {
    Ref<SpriteModal> dialog;
    Meeting meeting;

    void expect(const Meeting& about) {
        hide();
        meeting = about;
    }
    void show(const Ref<SpriteModal>& shown, const Meeting& about = {}) {
        if (meeting != about) return;  // over by now
        if (dialog) dialog->close();
        dialog = shown;
        dialog->showModal();
        LastTap::opened(*dialog);
        for (int userid : {about.from, about.to}) {
            if (userid) OpenQuestions::add(OpenQuestions::Date, userid, {dialog, [this, about] { end(about); }});
        }
    }
    void hide() {
        meeting = {};
        if (const Ref<SpriteModal> closed = std::exchange(dialog, nullptr)) closed->close();
    }
    void end(const Meeting& about) {
        if (meeting == about) hide();
    }
    // Whoever has closed it is free, whether the other one answers or not.
    bool isOpen() const { return dialog ? dialog->stage() != nullptr : meeting != Meeting(); }
    bool isFor(const Meeting& other) const {
        return meeting.from && meeting.from == other.from && meeting.to == other.to;
    }
};

struct Slots {
    Slot introduction, gifts, sent, cancelled, invitation, retracted, accepted;
};
Slots& slots() {
    static auto& all = *new Slots;
    return all;
}

Ref<DialogMessageBox> box(const char* key, const FString& text, DialogBase2::Dlbs buttons = {}, bool fPicture = true) {
    constexpr int kBelowPicture = 8;
    if (buttons.empty()) buttons = {DialogBase2::createDlbOkay()};
    return make<DialogMessageBox>(
        LS(std::string("veroziduda.") + key + ".title"),
        fPicture ? DialogRows{ArtLibrary::create("Table_For_Two"), kBelowPicture, text} : DialogRows(text),
        std::move(buttons));
}

LString bodyOf(const char* key, const std::string& name = {}) {
    return LS(std::string("veroziduda.") + key + ".body", name);
}

// Answers and buttons belong to nobody in particular.
const Ref<Sprite>& owner() {
    static const auto& kOwner = *new Ref<Sprite>(make<Sprite>());
    return kOwner;
}

// Names may have to be asked for.
void withName(int userid, const std::function<void(const std::string&)>& function) {
    Pcache::ensurePlayer({userid}, {owner(), [userid, function](ParamsGetPlayerInfo* params) {
                                        const Player* player = params ? params->getPlayer(userid) : nullptr;
                                        if (player) function(player->getName());
                                    }});
}

void ask(int receiver, const Item* gift) {
    if (!gift) return;
    const Meeting meeting{gift->getItemID(), gift->getBuyPriceGems(), receiver, Pcache::useridMe()};
    if (MessageHandlerVeroZiduda::sendInvitation(meeting)) VeroZidudaDialogs::showInvitationSent(meeting);
}

// A present for the question.
Ref<DialogBase2> makeGiftOptions(int receiver) {
    constexpr int kWidth = 525, kHeight = 250, kCell = 98, kGifts = 3;
    const auto shop = make<SpriteSimpleShop>(kGifts * kCell, kCell);
    const Dlb::Function send(shop, [receiver, &shop = *shop](EventDlbClick&) { ask(receiver, shop.itemSelected()); });
    auto dialog = make<DialogBase2>(
        kWidth, kHeight, DialogBase2::Dlbs{make<Dlb>(LS("veroziduda.gift_options.send"), send)},
        LS("veroziduda.dialogs.gift_options.title"),
        DialogBase2::Options{.fCloseX = true, .fEnableAutoDialogScaling = true});
    dialog->setName("askOut");
    auto text = dialog->addChild(TextHelper::buildWrappedText(
        Styles::textformatDialogText, LS("veroziduda.dialogs.gift_options.body"), dialog->dxWidthInner()));
    text->setPosition(dialog->xLeft(), dialog->yTop() + 4);
    dialog->addChild(shop)->setPosition(dialog->xCenter() - kGifts * kCell / 2, text->y() + text->height() + 4);
    for (double fromMiddle : {-0.5 * (kGifts + 1), 0.5 * (kGifts + 1)}) {
        const auto candles = dialog->addChild(ArtLibrary::create("Candles"));
        candles->setPosition(dialog->xCenter() + fromMiddle * kCell - candles->width() / 2, shop->y());
    }
    shop->showItemIds(GiftConstantsQV::rgitemidVeroZiduda,
                      {shop, [&shop = *shop] {
                           if (!shop.fEmpty()) {
                               shop.setItemidSelected(GiftConstantsQV::rgitemidVeroZiduda.front());
                           }
                       }});
    return dialog;
}

}  // namespace

void VeroZidudaDialogs::closeAll() {
    Slots& all = slots();
    for (Slot* slot : {&all.introduction, &all.gifts, &all.sent, &all.cancelled, &all.invitation, &all.retracted}) {
        slot->hide();
    }
}

bool VeroZidudaDialogs::isBusy() {
    const Slot& cancelled = slots().cancelled;
    const bool fTakesBack = cancelled.isOpen() && cancelled.meeting != Meeting();
    return fTakesBack || slots().sent.isOpen() || slots().invitation.isOpen() || slots().accepted.isOpen();
}

void VeroZidudaDialogs::showIntroduction() {
    std::string text;
    for (const char* line : {"1", "2", "3"}) {
        text += (text.empty() ? "" : "\n\n") + LS(std::string("veroziduda.introduction.text.") + line).toString();
    }
    const bool fRoom = !TextHelper::isOnPhone();  // for more than the words
    slots().introduction.show(box("introduction", text, {}, fRoom));
}

void VeroZidudaDialogs::showGiftOptions(const Player& receiver) {
    const int userid = receiver.getUserID();
    if (CacheFriends::fMeBlocking(userid) || CacheFriends::fBlockingMe(userid)) {
        const std::string name = receiver.getName();
        inform(LS("shell.group08", name), LS("shell.blocked", name));
        return;
    }
    slots().gifts.show(makeGiftOptions(userid));
}

void VeroZidudaDialogs::showInvitationSent(const Meeting& meeting) {
    slots().gifts.hide();
    slots().sent.expect(meeting);
    withName(meeting.to, [meeting](const std::string& name) {
        const Dlb::Function withdraw(owner(), [meeting, name](EventDlbClick&) {
            MessageHandlerVeroZiduda::sendInvitationCancelation(meeting);
            auto told = box("dialogs.cancellation_sent", bodyOf("dialogs.cancellation_sent", name));
            slots().cancelled.expect(meeting);
            slots().cancelled.show(told, meeting);
        });
        slots().sent.show(box("invitation_sent", bodyOf("invitation_sent", name),
                              {DialogBase2::createDlbNegative(LS("veroziduda.invitation_sent.withdraw"), withdraw)}),
                          meeting);
    });
}

void VeroZidudaDialogs::hideInvitationSent(const Meeting& meeting) {
    if (!slots().sent.isFor(meeting)) return;
    slots().sent.hide();
    slots().cancelled.meeting = {};  // what it says stays until he has read it
}

void VeroZidudaDialogs::showLoveHotelInvitation(const Meeting& meeting) {
    for (Slot* old : {&slots().retracted, &slots().cancelled}) old->hide();  // no news by now
    slots().invitation.expect(meeting);
    withName(meeting.from, [meeting](const std::string& name) {
        Mcache::getItemInfo(
            {meeting.itemid},
            {owner(), [meeting, name](ParamsGetItemInfo* params) {
                 const Item* gift = params ? params->getItem(meeting.itemid) : nullptr;
                 const auto answer = [meeting](bool fYes) {
                     return Dlb::Function(owner(), [meeting, fYes](EventDlbClick&) {
                         slots().invitation.hide();
                         const bool fGone = MessageHandlerVeroZiduda::sendReply(meeting, fYes);
                         if (!fGone) VeroZidudaDialogs::showLoveHotelInvitation(meeting);  // to answer it later
                     });
                 };
                 slots().invitation.show(
                     box("invitation",
                         LS("veroziduda.invitation.body", name, gift ? gift->getName() : std::string("?")),
                         {make<Dlb>(LS("veroziduda.invitation.accept"), answer(true)),
                          DialogBase2::createDlbNegative(LS("veroziduda.invitation.decline"), answer(false))}),
                     meeting);
             }});
    });
}

bool VeroZidudaDialogs::hideLoveHotelInvitation(const Meeting& meeting) {
    if (!slots().invitation.isFor(meeting)) return false;
    slots().invitation.hide();
    return true;
}

void VeroZidudaDialogs::showInvitationRetracted(int senderId) {
    const Meeting about{.from = senderId};
    slots().retracted.expect(about);
    withName(senderId, [about](const std::string& name) {
        slots().retracted.show(
            box("dialogs.invitation_retracted", bodyOf("dialogs.invitation_retracted", name)), about);
    });
}

void VeroZidudaDialogs::showInvitationDeclined() {
    box("dialogs.invitation_declined", bodyOf("dialogs.invitation_declined"))->showModal();
}

// The box stands until the two are there.
void VeroZidudaDialogs::showAccepted() {
    constexpr double kOnTheWay = 5000;
    closeAll();  // both may have asked
    const auto accepted = box("dialogs.invitation_accepted", bodyOf("dialogs.invitation_accepted"));
    accepted->listen("close", accepted, [] { slots().accepted.dialog = nullptr; });
    slots().accepted.show(accepted);
    Delayer::call(kOnTheWay, {accepted, [box = accepted.get()] {
                                  if (slots().accepted.dialog.get() == box) slots().accepted.hide();
                              }});
}

void VeroZidudaDialogs::showCannotJoinLoveHotelThroughMiniProfile() {
    box("dialogs.cannot_join_lovehotel", bodyOf("dialogs.cannot_join_lovehotel"))->showModal();
}

static const ShellDialogs::Entry kNoVisits("love_hotel", [](Shell&, int) -> Ref<runtime::DisplayObject> {
    VeroZidudaDialogs::showCannotJoinLoveHotelThroughMiniProfile();
    return nullptr;
});

}  // namespace zantalia
