/*
 * Defines the tutorials and reports a finished one to the server. setComplete marks the tutorial
 * in the shared bits first and then sends a SreqTutorial, whose reply handler calls the caller's
 * function once the server has the news.
 */
#include "client/model/Ktutorial.h"

#include "client/diag/Output.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// With no bit of its own it never counts as complete, and setting it complete leaves the shared
// bits as they are.
constinit const Ktutorial Ktutorial::Unknown{-1, 0};
// From here on the bit is 1 shifted left by the number less 1: number 9 has 1 << 8, which is 256.
// Two tutorials with the same bit would complete each other.
constinit const Ktutorial Ktutorial::FirstCharm{1, 1};
constinit const Ktutorial Ktutorial::IntroCharmParty{2, 2};
constinit const Ktutorial Ktutorial::FirstCharmPayoutSlots{3, 4};
constinit const Ktutorial Ktutorial::FirstCharmPayoutPoker{4, 8};
constinit const Ktutorial Ktutorial::FirstCharmPayoutVideo{5, 16};
constinit const Ktutorial Ktutorial::FirstCharmPayoutSolitaire{6, 32};
constinit const Ktutorial Ktutorial::FirstCharmPayoutKlondike{7, 64};
constinit const Ktutorial Ktutorial::FirstCharmPayoutBlackjack{8, 128};
constinit const Ktutorial Ktutorial::FirstCharmPayoutBingo{9, 256};
constinit const Ktutorial Ktutorial::FirstCharmPayoutTollimar{10, 512};

const Ktutorial& Ktutorial::fromDbvalue(int dbvalue) {
    return lookup<Ktutorial>(
        dbvalue, {&Unknown, &FirstCharm, &IntroCharmParty, &FirstCharmPayoutSlots, &FirstCharmPayoutPoker,
                  &FirstCharmPayoutVideo, &FirstCharmPayoutSolitaire, &FirstCharmPayoutKlondike,
                  &FirstCharmPayoutBlackjack, &FirstCharmPayoutBingo, &FirstCharmPayoutTollimar});
}

namespace {

using SretvalTutorial = SretvalOf<StatusReply>;

class SreqTutorial : public SreqFor<SretvalTutorial> {
public:
    SreqTutorial(const Ktutorial& ktutorial, Callback<void()> done)
        : SreqFor(MsgTag::kTagMessageTutorial, Ksocket::Info, Repeat::AfterReconnect), done_(std::move(done)) {
        write(TutorialWish(ktutorial.dbvalue()));
    }
    void sendAndTell() { send({this, &SreqTutorial::onReply}); }

private:
    // Without a reply, or with another error, the caller's function is not called; only an error
    // that came in a reply is traced.
    void onReply(SretvalTutorial* reply) {
        const bool fRepeated = reply && reply->kserror == Kserror::AlreadyHas;  // only the answer was lost
        if (reply && (reply->kserror.fSuccess() || fRepeated)) return done_();
        if (reply) Output::trace("Error in SretvalTutorial: " + std::to_string(reply->kserror.code()));
    }
    Callback<void()> done_;
};

}  // namespace

void Ktutorial::setComplete(const runtime::Callback<void()>& callback) const {
    if (fComplete()) Output::error("Trying to set a tutorial as complete when already completed");
    // Set before the server answers, so fComplete() is true at once. A failed request doesn't take
    // it back.
    bitfield_ |= bit_;
    runtime::make<SreqTutorial>(*this, callback)->sendAndTell();
}

}  // namespace zantalia
