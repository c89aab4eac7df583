#include "client/mail/MessageHandlerEmail.h"

#include "client/boot/Interface.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageTable.h"
#include "client/protocol/MsgSource.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;

MessageHandlerEmail::MessageHandlerEmail() { joinLine(); }

// --- asking ---

void MessageHandlerEmail::requestMail(int iemailStart, int cemailMax, const KemmFilter& filter) {
    InboxWish wish{.source = MsgSource::kSourceUserCenterInbox, .start = iemailStart, .count = cemailMax};
    if (filter.value >= 0) wish.kind = filter.value;
    asked_.push_back({&filter, iemailStart, cemailMax == 0, Clock::now()});
    ask(MsgTag::kTagMessageInbox, wish);
}

bool MessageHandlerEmail::requestItems(const Emm::List& mails) {
    ItemsWish wish{.source = MsgSource::kSourceUserCenterInbox, .which = 1};
    for (const Ref<Emm>& emm : mails) {
        if (emm->getItemid() >= 0 && !items_.contains(emm->getItemid())) wish.items.push_back({emm->getItemid()});
    }
    if (wish.items.empty()) return false;
    ask(MsgTag::kTagMessageItemInfo, wish);
    return true;
}

void MessageHandlerEmail::markEMailAsRead(const std::vector<Long>& ids) {
    keep(MsgTag::kTagMessageMessagesRead, LettersChange{.letters = ids});
}

void MessageHandlerEmail::starEmail(Long id, bool fStar) {
    keep(MsgTag::kTagMessageMessagesSave, LettersChange{.letters = {id}, .fKeep = fStar});
}

void MessageHandlerEmail::deleteEmails(const std::vector<Long>& ids) {
    keep(MsgTag::kTagMessageMessagesDeleted, LettersChange{.letters = ids, .owner = Interface::userID()});
}

void MessageHandlerEmail::sendFriendRequestReponse(int userid, bool fAccept) {
    keep(fAccept ? MsgTag::kTagMessageFriendRequestAccept : MsgTag::kTagMessageFriendRequestDeny, AboutFriend(userid));
}

// --- answers ---

bool MessageHandlerEmail::receivedMessage(Message& message) {
    static const MessageTable<MessageHandlerEmail> table = {
        {MsgTag::kTagMessageInbox, &MessageHandlerEmail::receivedInbox},
        {MsgTag::kTagMessageItemInfo, &MessageHandlerEmail::receivedItems},
    };
    return table.hand(*this, message);
}

// The shell counts letters, too: its answers carry another source, and so does the news of a letter.
void MessageHandlerEmail::receivedInbox(const Inbox& inbox) {
    if (inbox.source != MsgSource::kSourceUserCenterInbox) {
        if (inbox.unread > std::exchange(unread_[-1], inbox.unread)) dispatchEvent(runtime::Event(NEW_MAIL));
        return;
    }
    if (asked_.empty()) return;
    Page page = std::move(asked_.front());
    asked_.pop_front();
    sendLogMessage("user center: email query", "time", int(Clock::now() - page.asked));
    unread_ = {{0, 0}, {1, 0}, {2, 0}, {-1, inbox.unread}};
    if (page.filter->value < 0) page.total = inbox.total;
    for (const LetterBox& box : inbox.boxes) {
        unread_[box.kind] = box.unread;
        if (box.kind == page.filter->value) page.total = box.total;
    }
    for (const Letter& letter : inbox.letters) page.mails.push_back(runtime::make<Emm>(letter));
    if (!requestItems(page.mails)) return tell(page);
    awaitItems_.push_back(std::move(page));
}

void MessageHandlerEmail::receivedItems(const ItemInfoReply& reply) {
    if (reply.source != MsgSource::kSourceUserCenterInbox || awaitItems_.empty()) return;
    const Page page = std::move(awaitItems_.front());
    awaitItems_.pop_front();
    for (const ItemRecord& item : reply.items) items_[item.itemID_] = item;
    tell(page);
}

void MessageHandlerEmail::tell(const Page& page) {
    for (const Ref<Emm>& emm : page.mails) {
        if (emm->getItemid() < 0) continue;
        const ItemRecord& item = items_[emm->getItemid()];  // of what is unknown nobody knows more later
        emm->updateItem(item.nameBase_.empty() ? "" : LS(item.nameBase_).toString(), item.url_, item.category_);
    }
    dispatchEvent(EventReceivedMail(page.first, page.total, page.mails, unread_, *page.filter, page.fOnlyCounts));
}

}  // namespace zantalia
