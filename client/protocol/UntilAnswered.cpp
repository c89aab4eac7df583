#include "client/protocol/UntilAnswered.h"

#include "client/protocol/Reconnector.h"

namespace zantalia {

namespace {

using Function = WebserverRequest::Function;

constexpr int kTries = 8;  // in a minute

// Keeps itself until there is an answer, also when its caller has gone.
class Insistence : public runtime::Shared {
public:
    using Send = std::function<void(const Function& complete, const Function& lost)>;

    Insistence(Send send, Function onComplete, Function onFailed)
        : send_(std::move(send)), onComplete_(std::move(onComplete)), onFailed_(std::move(onFailed)) {}
    void begin() {
        self_ = Ref<Insistence>(this);
        patience_ = runtime::make<Reconnector>(kTries, Callback<void()>(this, &Insistence::send));
        send();
    }

private:
    void send() {
        send_({this, [this](runtime::Event& event) { end(onComplete_, event); }}, {this, &Insistence::onLost});
    }
    void onLost(runtime::Event& event) {
        if (!patience_->wait()) end(onFailed_, event);
    }
    void end(const Function& function, runtime::Event& event) {
        const Ref<Insistence> keep = std::exchange(self_, nullptr);
        function(event);
    }

    const Send send_;
    const Function onComplete_, onFailed_;
    Ref<Reconnector> patience_;
    Ref<Insistence> self_;
};

}  // namespace

void sendUntilAnswered(WebserverRequest& request, runtime::FormVariables urlVars, Function onComplete,
                       Function onFailed) {
    const auto send = [&request, urlVars = std::move(urlVars)](const Function& complete, const Function& lost) {
        request.send(urlVars, complete, lost, lost);
    };
    runtime::make<Insistence>(send, std::move(onComplete), std::move(onFailed))->begin();
}

void sendUntilAnswered(const std::string& address, Function onComplete, Function onFailed) {
    const auto send = [address](const Function& complete, const Function& lost) {
        auto request = runtime::make<runtime::HttpRequest>(address);
        request->addEventListener("complete", complete);
        for (const char* end : {"securityError", "ioError"}) request->addEventListener(end, lost);
        request->startUnattended();
    };
    runtime::make<Insistence>(send, std::move(onComplete), std::move(onFailed))->begin();
}

}  // namespace zantalia
