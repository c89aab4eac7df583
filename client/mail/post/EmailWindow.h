#pragma once
#include "client/mail/post/SendMessageWindow.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

class WaitBox;

// Raised by the window once its letter is out, with the letter that it answers.
class EventEmailRepliedTo : public runtime::Event {
public:
    static constexpr char EMAIL_REPLIED_TO[] = "email_replied_to";
    explicit EventEmailRepliedTo(std::optional<Long> id) : Event(EMAIL_REPLIED_TO), emailid(id) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventEmailRepliedTo>(emailid); }
    const std::optional<Long> emailid;
};

// A letter to a player, or to a whole crew. What the server doesn't like comes back with the words marked, and stays.
class EmailMessageWindow : public SendMessageWindow {
public:
    struct Options {
        int useridTo = 0;
        std::string nameTo = {}, subject = {}, body = {};
        std::optional<Long> emailidReplyTo = {};
        bool fCrew = false;
    };
    explicit EmailMessageWindow(Options options);

protected:
    void onSend() override;

private:
    class Handler;
    void send();
    void onAnswer(bool fRefused, const std::string& subject, const std::string& body);

    const Options options_;
    Ref<Handler> handler_;
    Ref<WaitBox> wait_;
};

class EmailWindow {
public:
    static Ref<EmailMessageWindow> showEmailDialog(EmailMessageWindow::Options options);
};

}  // namespace zantalia
