#include "client/protocol/SreqQueue.h"

#include "client/core/helpers/Delayer.h"
#include "client/diag/Output.h"

namespace zantalia {

bool SreqQueue::receive(Message& message) {
    if (message.getHeader().getSender() != source_ || waiting_.empty()) return false;
    const Ref<Sreq> request = std::move(waiting_.front());
    waiting_.pop_front();
    const int received = message.getBody().getTagValue();
    if (received != request->msgtag().getValue()) {
        Output::error("Tag mismatch between message received (" + std::to_string(received) +
                      ") and message in our queue (" + std::to_string(request->msgtag().getValue()) + ")");
        return false;
    }
    request->receive(&message.getBody());
    return true;
}

void SreqQueue::takeBack(Sreq& request) {
    const auto found = std::find(waiting_.begin(), waiting_.end(), &request);
    if (found == waiting_.end()) return;
    Delayer::queue([request = *found] { request->receive(nullptr); });
    waiting_.erase(found);
}

void SreqQueue::failAll() {
    while (!waiting_.empty()) takeBack(*waiting_.front());
}

}  // namespace zantalia
