#pragma once
#include <deque>

#include "client/protocol/Sreq.h"

namespace zantalia {

// The typed requests of one dispatcher that wait for their replies.
class SreqQueue {
public:
    explicit SreqQueue(int source) : source_(source) {}

    // `send` says whether the message went out. A request that did not must not take the reply of the next one.
    template <class Send>
    void send(Sreq& request, Message& message, Send send) {
        message.setSender(source_);
        waiting_.emplace_back(&request);
        if (!send(message)) takeBack(request);
    }
    // False when the message answers none of these requests.
    bool receive(Message& message);
    // Their connection is gone: every caller is told that no answer will come.
    void failAll();

private:
    void takeBack(Sreq& request);

    int source_;
    std::deque<Ref<Sreq>> waiting_;
};

}  // namespace zantalia
