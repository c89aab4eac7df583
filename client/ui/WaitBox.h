#pragma once
#include "client/core/helpers/Delayer.h"
#include "client/protocol/Sreq.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// "One moment...", over everything, until the answer is there. A lost connection and ten seconds without an answer end
// it as well, and it says which. Answers that come at once don't show it.
//
//     WaitBox::send(make<SreqBuyCharm>(5), {this, &Shop::onBought});   // void onBought(SretvalBuyCharm& reply)
//
// What isn't asked by a typed request:
//
//     wait_ = WaitBox::open();
//     ... wait_->end(WaitBox::End::Answered);
class WaitBox : public DialogMessageBox {
public:
    static constexpr double kPatience = 10000;
    enum class End { Answered, ConnectionLost, TooLate };
    struct Options {
        FString text = LS("dialog.processing_text");
        // The player has been told already. What comes later is dropped.
        Callback<void(End)> failed = {};
        // The loss of the game connection ends the waiting: not for what only asks, which is asked again.
        bool fGame = true;
        bool fAtOnce = false;  // shows itself for the quickest answer too
    };

    static Ref<WaitBox> open(Options options);
    static Ref<WaitBox> open() { return open(Options()); }
    template <class Request>
    static void send(const Ref<Request>& request, Callback<void(typename Request::Retval&)> answered, Options options) {
        using Reply = typename Request::Retval;
        if (request->fOnlyAsks()) options.fGame = false;  // it is asked again
        const Ref<WaitBox> box = open(std::move(options));
        box->asked_ = request->send({box, [box = box.get(), answered](Reply* reply) {
                                         if (!box->end(reply ? End::Answered : End::ConnectionLost)) return;
                                         if (reply) answered(*reply);
                                     }});
    }
    template <class Request>
    static void send(const Ref<Request>& request, Callback<void(typename Request::Retval&)> answered) {
        send(request, std::move(answered), Options());
    }

    // False when it had ended before.
    bool end(End how);
    // The words for an end without an answer.
    static void tell(End how);

    explicit WaitBox(Options options);

private:
    void appear(bool fVisible);
    void onLost();

    Options options_;
    Ref<Sreq> asked_;
    Ref<Cancellable> appearing_, patience_;
};

}  // namespace zantalia
