#include "client/mail/post/EmailWindow.h"

#include "client/mail/Letter.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/profile/ProfileActions.h"
#include "client/protocol/ClientSocket.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

// --- the server's side ---

class EmailMessageWindow::Handler : public MessageHandler {
public:
    explicit Handler(EmailMessageWindow& window) : window_(&window) { joinLine(); }

    [[nodiscard]] bool sendMail(const Options& options, const std::string& subject, const std::string& text) {
        WrittenLetter letter{options.useridTo, subject, text, true, options.fCrew};
        if (options.emailidReplyTo != Long()) letter.replyTo = options.emailidReplyTo;
        return send(MsgTag::kTagMessageSendInboxMessage, letter);
    }

    // Comments are answered in the same way.
    bool receivedMessage(Message& message) override {
        if (message.getTag() != MsgTag::kTagMessageSendInboxMessage) return false;
        const auto answer = readRecord<SendInboxMessageReply>(message);
        if (answer.fEmail) window_->onAnswer(answer.fInvalid, answer.subject, answer.message);
        return answer.fEmail;
    }

private:
    EmailMessageWindow* window_;
};

// --- the window ---

EmailMessageWindow::EmailMessageWindow(Options options) : options_(std::move(options)), handler_(make<Handler>(*this)) {
    useridTo = options_.useridTo;
    setToName(options_.nameTo);
    setSubject(options_.subject);
    setMessage(options_.body);
    goOnWriting(std::to_string(useridTo) + " " + (options_.emailidReplyTo ? options_.emailidReplyTo->toString() : ""));
    listen("close", this, [this] { handler_->close(); });
}

void EmailMessageWindow::onSend() {
    if (!options_.fCrew) return send();
    ask(LS("profile.send_message"), LS("profile.crew_send_message.confirm", NativeProperties::ccoinCrewMessageFee),
        {this, &EmailMessageWindow::send});
}

void EmailMessageWindow::send() {
    if (wait_) return;
    setBusy(true);
    wait_ = WaitBox::open({.failed = {this, [this](WaitBox::End) {
                                          wait_ = nullptr;
                                          setBusy(false);
                                      }}});
    if (!handler_->sendMail(options_, getSubject(), getMessage())) wait_->end(WaitBox::End::ConnectionLost);
}

void EmailMessageWindow::onAnswer(bool fRefused, const std::string& subject, const std::string& body) {
    if (!wait_) return;
    std::exchange(wait_, nullptr)->end(WaitBox::End::Answered);
    setBusy(false);
    if (fRefused) return ProfileActions::tellNotSent(useridTo, "profile.send_not_allowed", subject, body);
    const Ref<EmailMessageWindow> keep(this);
    forget();
    close();
    dispatchEvent(EventEmailRepliedTo(options_.emailidReplyTo));
}

Ref<EmailMessageWindow> EmailWindow::showEmailDialog(EmailMessageWindow::Options options) {
    auto window = make<EmailMessageWindow>(std::move(options));
    window->showModal();
    return window;
}

static const ShellDialogs::Entry kLetterDialog("letter", [](Shell&, int userid) -> Ref<DisplayObject> {
    const Ref<EmailMessageWindow> window = EmailWindow::showEmailDialog({.useridTo = userid});
    const auto address = [userid, window = window.get()](ParamsGetPlayerInfo*) {
        if (const Player* to = Pcache::getPlayer(userid)) window->setToName(to->getName());
    };
    Pcache::ensurePlayer({userid}, {window, address});
    return nullptr;
});

}  // namespace zantalia
