#include "client/mail/MessageHandlerEmail.h"

#include "client/boot/Interface.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;

MessageHandlerEmail::MessageHandlerEmail() {
    m_type = ClientSocket::kTypeInfo;
    setSocket(ClientSocket::cloneInfoSocket(*this));
}

void MessageHandlerEmail::close() {
    if (getSocket()) getSocket()->quit();
}

// --- asking ---

void MessageHandlerEmail::requestMail(int iemailStart, int cemailMax, const KemmFilter& filter) {
    auto message = createMessage(MsgTag::kTagMessageInbox, MsgSource::kSourceUserCenterInbox);
    message->addInteger(Tag::kTagSource, MsgSource::kSourceUserCenterInbox);
    message->addInteger(Tag::kTagStart, iemailStart);
    message->addInteger(Tag::kTagSize, cemailMax);
    if (filter.value >= 0) message->addInteger(Tag::kDBMessageClass, filter.value);
    asked_.push_back({&filter, cemailMax == 0, Clock::now()});
    ask(*message);
}

bool MessageHandlerEmail::requestItems(const Emm::List& mails) {
    auto message = createMessage(MsgTag::kTagMessageItemInfo, MsgSource::kSourceUserCenterInbox);
    message->addInteger(Tag::kTagFields, 1);
    message->addInteger(Tag::kTagSource, MsgSource::kSourceUserCenterInbox);
    for (const Ref<Emm>& emm : mails) {
        if (emm->getItemid() >= 0) message->createChild(Tag::kTagItems).addInteger(Tag::kTagID, emm->getItemid());
    }
    if (message->children().empty()) return false;
    ask(*message);
    return true;
}

bool MessageHandlerEmail::sendAbout(MsgTag kind, const std::vector<Long>& ids,
                                    const std::function<void(Message&)>& more) {
    auto message = createMessage(kind);
    if (more) more(*message);
    for (Long id : ids) message->createChild(Tag::kTagEmail).addLong(Tag::kTagID, id);
    return sendMessage(*message);
}

bool MessageHandlerEmail::markEMailAsRead(const std::vector<Long>& ids) {
    return sendAbout(MsgTag::kTagMessageMessagesRead, ids);
}

bool MessageHandlerEmail::starEmail(Long id, bool fStar) {
    return sendAbout(MsgTag::kTagMessageMessagesSave, {id},
                     [fStar](Message& message) { message.addBoolean(Tag::kTagStatus, fStar); });
}

bool MessageHandlerEmail::deleteEmails(const std::vector<Long>& ids) {
    return sendAbout(MsgTag::kTagMessageMessagesDeleted, ids,
                     [](Message& message) { message.addInteger(Tag::kDBUserId, Interface::userID()); });
}

bool MessageHandlerEmail::sendFriendRequestReponse(int userid, bool fAccept) {
    auto message =
        createMessage(fAccept ? MsgTag::kTagMessageFriendRequestAccept : MsgTag::kTagMessageFriendRequestDeny);
    message->addInteger(Tag::kTagFriend, userid);
    return sendMessage(*message);
}

// --- answers ---

// The shell counts letters, too: its answers carry another source.
bool MessageHandlerEmail::receivedMessage(Message& message) {
    const bool fInbox = message.getTag() == MsgTag::kTagMessageInbox;
    if (!fInbox && message.getTag() != MsgTag::kTagMessageItemInfo) return false;
    if (message.getInteger(Tag::kTagSource) != MsgSource::kSourceUserCenterInbox) return false;
    if (fInbox) {
        receivedInbox(message);
    } else {
        receivedItems(message);
    }
    return true;
}

void MessageHandlerEmail::receivedInbox(const Message& message) {
    if (asked_.empty()) return;
    Page page = std::move(asked_.front());
    asked_.pop_front();
    sendLogMessage("user center: email query", "time", std::int32_t(Clock::now() - page.asked));
    unread_ = {{0, 0}, {1, 0}, {2, 0}, {-1, message.getInteger(Tag::kTagUnread)}};
    if (page.filter->value < 0) page.total = message.getInteger(Tag::kTagTotal);
    for (const MessageBody* child : message.children()) {
        if (child->getTag() == Tag::kDBEmail) {
            page.mails.push_back(runtime::make<Emm>(readRecord<Letter>(*child)));
        } else if (child->getTag() == Tag::kTagType) {
            const int kind = child->getInteger(Tag::kDBMessageClass);
            unread_[kind] = child->getInteger(Tag::kTagUnread);
            if (kind == page.filter->value) page.total = child->getInteger(Tag::kTagTotal);
        }
    }
    if (!requestItems(page.mails)) return tell(page);
    awaitItems_.push_back(std::move(page));
}

void MessageHandlerEmail::receivedItems(const Message& message) {
    if (awaitItems_.empty()) return;
    const Page page = std::move(awaitItems_.front());
    awaitItems_.pop_front();
    std::map<int, const MessageBody*> items;
    for (const MessageBody* child : message.children()) items[child->getInteger(Tag::kDBItemID)] = child;
    for (const Ref<Emm>& emm : page.mails) {
        const auto found = items.find(emm->getItemid());
        if (found == items.end()) {
            emm->updateItem("", "", "");
        } else {
            emm->updateItem(LS(found->second->getString(Tag::kDBName)).toString(),
                            found->second->getString(Tag::kDBItemURL), found->second->getString(Tag::kDBCategory));
        }
    }
    tell(page);
}

void MessageHandlerEmail::tell(const Page& page) {
    dispatchEvent(EventReceivedMail(page.total, page.mails, unread_, *page.filter, page.fOnlyCounts));
}

}  // namespace zantalia
