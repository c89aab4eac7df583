#pragma once
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/protocol/Sreq.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// "One moment...", over everything, until the answer is there. A lost connection and a minute without an answer end it
// as well, and it says which: on a very slow line answers come late, and who tries again before that pays twice.
// Answers that come at once don't show it. Neither taps nor Escape reach what lies below it, so nobody seems to call
// off what he has ordered; who has asked by `send` or `until` hears the answer even if his window has gone with its
// place.
//
//     WaitBox::send(make<SreqBuyCharm>(5), {this, &Shop::onBought});   // void onBought(SretvalBuyCharm& reply)
//
// What isn't asked by a typed request:
//
//     wait_ = WaitBox::open();
//     ... wait_->end(WaitBox::End::Answered);
class WaitBox : public DialogMessageBox {
public:
    static constexpr double kPatience = kMinutes;
    enum class End { Answered, ConnectionLost, TooLate };
    struct Options {
        FString text = LS("dialog.processing_text");
        // The player has been told already. What comes later is dropped.
        Callback<void(End)> failed = {};
        // The loss of the game connection ends the waiting: not for what goes out, or is asked again, once it is back.
        bool fGame = true;
        bool fAtOnce = false;  // shows itself for the quickest answer too
        bool fTells = true;    // not for what he only wants to read, which shows whenever it comes
    };

    static Ref<WaitBox> open(Options options);
    static Ref<WaitBox> open() { return open(Options()); }
    template <class Request>
    static void send(const Ref<Request>& request, Callback<void(typename Request::Retval&)> answered, Options options) {
        if (request->fWaits()) options.fGame = false;
        const Ref<WaitBox> box = open(std::move(options));
        box->asked_ = request->send(box->ending(std::move(answered)));
    }
    template <class Request>
    static void send(const Ref<Request>& request, Callback<void(typename Request::Retval&)> answered) {
        send(request, std::move(answered), Options());
    }

    // For whoever takes a callback with a reply, or none: opens the box, which the reply ends.
    //
    //     messenger_->sendMakeTradeOffer(offer, WaitBox::until<ParamsMakeTradeOffer>({this, &Offer::onSent}));
    template <class Reply>
    static Callback<void(Reply*)> until(Callback<void(Reply&)> answered, Options options) {
        return open(std::move(options))->ending(std::move(answered));
    }
    template <class Reply>
    static Callback<void(Reply*)> until(Callback<void(Reply&)> answered) {
        return until(std::move(answered), Options());
    }

    // False when it had ended before.
    bool end(End how);
    // The words for an end without an answer.
    static void tell(End how);
    // The game connection is back, and what he did last didn't arrive: he need not look whether it worked.
    static void tellUnheard();

    explicit WaitBox(Options options);

private:
    template <class Reply>
    Callback<void(Reply*)> ending(Callback<void(Reply&)> answered) {
        hold(answered.object());
        return {this, [this, answered = std::move(answered)](Reply* reply) {
                    const auto askers = askers_;
                    if (end(reply ? End::Answered : End::ConnectionLost) && reply) answered(*reply);
                }};
    }
    void hold(const runtime::Shared* asker);
    void appear(bool fVisible);
    void wait(double left);
    void onLost();

    Options options_;
    Ref<Sreq> asked_;
    std::vector<Ref<const runtime::DisplayObject>> askers_;
    Ref<Cancellable> appearing_, patience_;
};

}  // namespace zantalia
