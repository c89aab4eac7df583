#include "client/protocol/UntilAnswered.h"

#include "client/protocol/Reconnector.h"

namespace zantalia {

namespace {

using Function = WebserverRequest::Function;

// Keeps itself until there is an answer, also when its caller has gone.
class Insistence : public runtime::Shared {
public:
    Insistence(WebserverRequest& request, runtime::FormVariables urlVars, Function onComplete, Function onFailed)
        : request_(request),
          urlVars_(std::move(urlVars)),
          onComplete_(std::move(onComplete)),
          onFailed_(std::move(onFailed)) {}
    void begin() {
        self_ = Ref<Insistence>(this);
        patience_ = runtime::make<Reconnector>(Callback<void()>(this, &Insistence::send));
        send();
    }

private:
    void send() {
        const Function lost(this, &Insistence::onLost);
        request_.send(urlVars_, {this, [this](runtime::Event& event) { end(onComplete_, event); }}, lost, lost);
    }
    void onLost(runtime::Event& event) {
        if (!patience_->wait()) end(onFailed_, event);
    }
    void end(const Function& function, runtime::Event& event) {
        const Ref<Insistence> keep = std::exchange(self_, nullptr);
        function(event);
    }

    WebserverRequest& request_;
    const runtime::FormVariables urlVars_;
    const Function onComplete_, onFailed_;
    Ref<Reconnector> patience_;
    Ref<Insistence> self_;
};

}  // namespace

void sendUntilAnswered(WebserverRequest& request, runtime::FormVariables urlVars, Function onComplete,
                       Function onFailed) {
    runtime::make<Insistence>(request, std::move(urlVars), std::move(onComplete), std::move(onFailed))->begin();
}

}  // namespace zantalia
