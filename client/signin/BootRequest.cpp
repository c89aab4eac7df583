#include "client/signin/BootRequest.h"

#include "client/boot/Prompt.h"
#include "client/diag/Output.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

static constexpr double answerTime = 40000;
static constexpr double largestReply = 1 << 20;
static constexpr int mostTries = 3;

BootRequest::BootRequest(std::string url, runtime::FormVariables variables, Accept accept)
    : url_(std::move(url)), variables_(std::move(variables)), accept_(std::move(accept)) {}

BootRequest::~BootRequest() { cancel(); }

void BootRequest::start() {
    cancel();
    tries_ = 0;
    send();
}

void BootRequest::cancel() {
    if (request_) request_->cancel();
    request_ = nullptr;
    if (waiting_) runtime::Loop::get().cancel(std::exchange(waiting_, 0));
}

void BootRequest::send() {
    waiting_ = 0;
    ++tries_;
    auto method = variables_.empty() ? runtime::HttpMethod::Get : runtime::HttpMethod::Post;
    request_ = runtime::make<runtime::HttpRequest>(url_, method);
    request_->setVariables(variables_);
    request_->setTimeout(answerTime);
    request_->listen("progress", this, &BootRequest::onProgress);
    request_->listen("complete", this, &BootRequest::onComplete);
    request_->listen("ioError", this, &BootRequest::onError);
    request_->listen("securityError", this, &BootRequest::onError);
    request_->start();
}

void BootRequest::onProgress() {
    if (!request_ || request_->bytesLoaded() <= largestReply) return;
    Output::warn("The reply of " + url_ + " is too long");
    request_->cancel();
    onError();
}

void BootRequest::onComplete() {
    std::string reply = request_->text();
    request_ = nullptr;
    Ref<BootRequest> keep(this);
    if (reply.size() > largestReply || !accept_(reply)) {
        Output::warn("The reply of " + url_ + " makes no sense");
        offerRetry("boot.error.reply");
    }
}

void BootRequest::onError() {
    Output::warn("No answer from " + url_ + ", try " + std::to_string(tries_));
    request_ = nullptr;
    if (tries_ >= mostTries) return offerRetry("boot.error.connection");
    waiting_ = runtime::Loop::get().callAt(runtime::Clock::now() + 1000 * tries_, {this, &BootRequest::send});
}

void BootRequest::offerRetry(const char* textKey) {
    Ref<BootRequest> keep(this);
    prompt(LS("boot.error.title"), LS(textKey), LS("boot.retry"), {this, &BootRequest::start});
}

}  // namespace zantalia
