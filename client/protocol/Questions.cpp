#include "client/protocol/Questions.h"

#include <algorithm>

#include "client/core/PlayerReset.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

namespace {

struct Question : runtime::Shared {
    Question(MessageHandler& handler, Message& asked)
        : asker(&handler), connectionType(handler.getType()), message(&asked) {}
    // Replies carry the number that the question had. One that was on its way when the connection was lost may come
    // first thing after it, before the question is asked again.
    bool isAnsweredBy(const Message& reply) const {
        return fAsked && reply.getTag() == message->getTag() && reply.getSender() == message->getSender();
    }

    runtime::Weak<MessageHandler> asker;
    std::string connectionType;
    Ref<Message> message;
    bool fSent = false, fAsked = false;  // on this connection; on any
};

std::vector<Ref<Question>>& openQuestions() {
    static auto& questions = *new std::vector<Ref<Question>>;
    return questions;
}

const PlayerReset::Entry kForgetQuestions([] { openQuestions().clear(); });

}  // namespace

void Questions::ask(MessageHandler& asker, Message& question) {
    openQuestions().push_back(runtime::make<Question>(asker, question));
    connected(asker.getType());
}

void Questions::answered(const std::string& connectionType, const Message& message) {
    auto& questions = openQuestions();
    const auto found = std::ranges::find_if(questions, [&](const Ref<Question>& one) {
        return one->connectionType == connectionType && one->isAnsweredBy(message);
    });
    if (found != questions.end()) questions.erase(found);
}

void Questions::lost(const std::string& connectionType) {
    for (const Ref<Question>& one : openQuestions()) one->fSent = one->fSent && one->connectionType != connectionType;
}

void Questions::connected(const std::string& connectionType) {
    if (ClientSocket::isAway(connectionType)) return;
    std::erase_if(openQuestions(), [](const Ref<Question>& one) { return !one->asker && !one->fSent; });
    const std::vector<Ref<Question>> questions = openQuestions();
    for (const Ref<Question>& one : questions) {
        const Ref<MessageHandler> asker = one->asker.lock();
        if (one->fSent || !asker || one->connectionType != connectionType) continue;
        one->fSent = true;  // sending may come here again
        if (beforeQuestion) beforeQuestion(connectionType);
        one->fSent = asker->sendQuestion(*one->message);
        one->fAsked = one->fAsked || one->fSent;
    }
}

}  // namespace zantalia
