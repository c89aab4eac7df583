/*
 * Keeps requests in line for their connection and pairs replies with them by order alone. ask()
 * appends an entry and sendWaiting() sends what it can; fSent marks entries on their way, and
 * complete() serves the oldest of those. When a line is lost, accepted again or given up, each
 * entry's Repeat decides whether it waits, goes out or fails. Failing removes the entry at once
 * but calls back later, so callers' code does not run inside the loops over waiting_.
 */
#include "client/protocol/ServerRequest.h"

#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Deeds.h"
#include "client/protocol/ServerLine.h"
#include "runtime/LastTap.h"

namespace zantalia {

namespace {

std::vector<ServerRequestQueue*>& requestQueues() {
    // Created on first use and never destroyed, so queues can enter and leave the list during
    // static initialization and at exit.
    static auto& queues = *new std::vector<ServerRequestQueue*>;
    return queues;
}

template <class Call>
void forEachQueue(Call call) {
    // Works on a copy, because a queue created during a call is appended to the list and may move
    // its elements.
    const std::vector<ServerRequestQueue*> queues = requestQueues();
    for (ServerRequestQueue* queue : queues) call(*queue);
}

// Who has left gets no answers.
const PlayerReset::Entry kForgetRequests([] { forEachQueue([](ServerRequestQueue& queue) { queue.failAll(); }); });

}  // namespace

ServerRequestQueue::ServerRequestQueue(std::string connectionType) : connectionType_(std::move(connectionType)) {
    ClientSocket::addLostListener({this, &ServerRequestQueue::onLost});
    requestQueues().push_back(this);
}

ServerRequestQueue::~ServerRequestQueue() { std::erase(requestQueues(), this); }

void ServerRequestQueue::ask(Ref<ServerRequest> request, Send send, Repeat repeat) {
    const Ref<ServerRequest> kept = request;
    // Whoever tapped waits for the answer.
    auto wished = [send = std::move(send), wish = runtime::Wish::ofThisTap()] { return send(); };
    waiting_.push_back({std::move(request), std::move(wished), repeat, false});
    // fSent is set before the send runs, so an entry left behind after its send threw would take
    // the reply meant for the next request.
    try {
        sendWaiting();
    } catch (...) {
        std::erase_if(waiting_, [&](const Entry& entry) { return entry.request == kept; });
        throw;
    }
}

// In order: nothing overtakes a request that still waits for the connection.
void ServerRequestQueue::sendWaiting(bool fOnlyDeeds) {
    if (fSending_) return;  // sending may open the way, which comes here again
    // Clears the flag on a throw as well; otherwise this queue would not send again.
    struct Guard {
        bool& flag;
        explicit Guard(bool& sending) : flag(sending) { flag = true; }
        ~Guard() { flag = false; }
    } guard(fSending_);
    bool fWay = !ClientSocket::isAway(connectionType_);
    for (std::size_t i = 0; i < waiting_.size(); ++i) {
        const Repeat repeat = waiting_[i].repeat;
        if (waiting_[i].fSent) continue;
        if (fOnlyDeeds && repeat != Repeat::UntilSent) return;
        // A deed that holds later goes out even when its caller has cancelled; the other kinds
        // fail here.
        if (repeat != Repeat::UntilSent && !waiting_[i].request->isAwaited()) {
            // fail() erases the entry, so the index steps back and the loop's ++i lands on the
            // next one. At 0 the unsigned index wraps round and returns to 0.
            fail(*waiting_[i--].request);
            continue;
        }
        waiting_[i].fSent = true;
        if (fWay && repeat == Repeat::AfterReconnect && beforeQuestion) beforeQuestion(connectionType_);
        const Deeds::Sending sending(
            repeat == Repeat::Never       ? Deeds::Kind::Once
            : repeat == Repeat::UntilSent ? Deeds::Kind::Lasting
                                          : Deeds::Kind::None);
        // Once one send fails, fWay stays false and no later entry is sent, which keeps the order.
        // The loop still goes on, to fail those that may not wait.
        fWay = fWay && waiting_[i].send();
        if (fWay) continue;
        waiting_[i].fSent = false;
        if (repeat == Repeat::Never) ServerLine::refuse();
        if (repeat == Repeat::Never || repeat == Repeat::Unheard) fail(*waiting_[i--].request);
    }
}

void ServerRequestQueue::complete(Params* params) {
    if (const Ref<ServerRequest> request = take<ServerRequest>()) request->doCallback(params);
}

// The request must be in waiting_, as the search result is used unchecked. The queued call holds
// its own reference, so the request outlives its entry.
void ServerRequestQueue::fail(const ServerRequest& request) {
    const auto found =
        std::find_if(waiting_.begin(), waiting_.end(), [&](const Entry& entry) { return entry.request == &request; });
    found->request->fHandled = true;
    Delayer::queue([kept = found->request] { kept->doCallback(nullptr); });
    waiting_.erase(found);
}

void ServerRequestQueue::failAll() {
    while (!waiting_.empty()) fail(*waiting_.front().request);
}

void ServerRequestQueue::onLost(const std::string& type) {
    if (type != connectionType_) return;
    for (std::size_t i = 0; i < waiting_.size(); ++i) {
        const bool fSent = std::exchange(waiting_[i].fSent, false);
        const Repeat repeat = waiting_[i].repeat;
        // An AfterReconnect entry stays and is merely unsent again. An UntilSent entry stays if it
        // had not gone out and fails if it had; Never and Unheard fail either way.
        if (repeat != Repeat::AfterReconnect && (fSent || repeat != Repeat::UntilSent)) fail(*waiting_[i--].request);
    }
}

void ServerRequestQueue::connected(const std::string& connectionType) {
    forEachQueue([&](ServerRequestQueue& queue) {
        if (queue.connectionType_ != connectionType) return;
        // sendWaiting(true) stops at the first unsent entry that is no deed, so deeds move ahead:
        // question A, deed B, question C become B, A, C. Entries already sent stay in front in
        // their order, because replies are matched by it.
        std::stable_partition(queue.waiting_.begin(), queue.waiting_.end(), [](const Entry& entry) {
            return entry.fSent || entry.repeat == Repeat::UntilSent;
        });
        queue.sendWaiting(true);
    });
    forEachQueue([&](ServerRequestQueue& queue) {
        if (queue.connectionType_ == connectionType) queue.sendWaiting();
    });
}

void ServerRequestQueue::givenUp(const std::string& connectionType) {
    forEachQueue([&](ServerRequestQueue& queue) {
        if (queue.connectionType_ == connectionType) queue.failAll();
    });
}

void SMessengerBase::cancelPendingResponses() {
    for (const Ref<ServerRequest>& request : rgserverrequest_) request->fCancel = true;
}

void SMessengerBase::addServerRequest(Ref<ServerRequest> request, ServerRequestQueue::Send send, Repeat repeat) {
    // Handled requests are cleared out only here, so the list does not grow with each question
    // asked.
    std::erase_if(rgserverrequest_, [](const Ref<ServerRequest>& one) { return one->fHandled; });
    rgserverrequest_.push_back(request);
    rgserverrequestGlobal_->ask(std::move(request), std::move(send), repeat);
}

}  // namespace zantalia
