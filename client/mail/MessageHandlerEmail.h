#pragma once
#include <deque>
#include <map>

#include "client/mail/Emm.h"
#include "client/model/ItemRecord.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

using UnreadCounts = std::map<int, int>;  // by KemmFilter's values

class EventReceivedMail : public runtime::Event {
public:
    static constexpr char RECEIVED_MAIL[] = "received_mail";
    EventReceivedMail(int first, int total, Emm::List mails, UnreadCounts unread, const KemmFilter& filter,
                      bool fOnlyCounts)
        : Event(RECEIVED_MAIL),
          iemmFirst(first),
          cemmTotal(total),
          rgemm(std::move(mails)),
          mpint_unreadInbox(std::move(unread)),
          msgFilter(filter),
          fOnlyRequestNumUnread(fOnlyCounts) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedMail>(*this); }

    const int iemmFirst, cemmTotal;  // where they stand in the class that was asked for, and how many that has
    const Emm::List rgemm;
    const UnreadCounts mpint_unreadInbox;
    const KemmFilter& msgFilter;
    const bool fOnlyRequestNumUnread;
};

// What the mail page says to the game server, which answers in the order of the questions. Raises "received_mail", and
// "new_mail" when more has come.
class MessageHandlerEmail : public MessageHandler {
public:
    static constexpr char NEW_MAIL[] = "new_mail";
    MessageHandlerEmail();
    bool receivedMessage(Message& message) override;

    // A count of 0 asks for no letters, only how many there are.
    void requestMail(int iemailStart, int cemailMax, const KemmFilter& filter = KemmFilter::ALL);
    void markEMailAsRead(const std::vector<Long>& ids);
    void starEmail(Long id, bool fStar);
    void deleteEmails(const std::vector<Long>& ids);
    void sendFriendRequestReponse(int userid, bool fAccept);

private:
    struct Page {
        const KemmFilter* filter;
        int first;
        bool fOnlyCounts;
        double asked;
        int total = 0;
        Emm::List mails = {};
    };

    void receivedInbox(const Inbox& inbox);
    void receivedItems(const ItemInfoReply& reply);
    bool requestItems(const Emm::List& mails);
    void tell(const Page& page);

    std::deque<Page> asked_, awaitItems_;
    std::map<int, ItemRecord> items_;  // that letters tell of
    UnreadCounts unread_;
};

}  // namespace zantalia
