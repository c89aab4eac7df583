#pragma once
#include <string>

#include "runtime/HttpRequest.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// A request without which the start cannot go on. It is tried three times; then, and when the reply makes no sense, a
// box offers to try again. Works while somebody holds it.
class BootRequest : public runtime::Shared {
public:
    // False for a reply that cannot be used.
    using Accept = Callback<bool(const std::string& reply)>;

    // With variables it is a POST.
    BootRequest(std::string url, runtime::FormVariables variables, Accept accept);
    ~BootRequest() override;

    void start();
    void cancel();

private:
    void send();
    void onProgress();
    void onComplete();
    void onError();
    void offerRetry(const char* textKey);

    std::string url_;
    runtime::FormVariables variables_;
    Accept accept_;
    Ref<runtime::HttpRequest> request_;
    int tries_ = 0;
    std::uint64_t waiting_ = 0;
};

}  // namespace zantalia
