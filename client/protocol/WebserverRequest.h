#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "runtime/HttpRequest.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// A named request to the web server. WebserverRequests.def is the table.
//
//     WebserverRequest::kVerifyEmail.send({{"email", text}, ...}, {this, &Page::onReply});
//     void Page::onReply(runtime::Event& event) { ... event.targetAs<runtime::HttpRequest>()->text() ... }
class WebserverRequest {
public:
    using Function = Callback<void(runtime::Event&)>;

#define WEBSERVER_REQUEST(name, ...) static WebserverRequest name;
#include "client/protocol/WebserverRequests.def"
#undef WEBSERVER_REQUEST

    // Adds "env" and "platform". Each send has its own callbacks; without the first, nobody hears of the outcome and
    // none is returned. The request finishes by itself, whether its caller holds it or not.
    Ref<runtime::HttpRequest> send(runtime::FormVariables urlVars, Function onComplete = nullptr,
                                   Function onSecurityError = nullptr, Function onIOError = nullptr);
    std::string url() const;
    // Goes with every later send of this request.
    void addRequestHeader(std::string name, std::string value);

    // Addresses are fixed from the first use on; tests begin anew.
    static void reset();

private:
    enum class Base { Main, Secure };
    using Method = runtime::HttpMethod;

    template <class... Required>
    constexpr WebserverRequest(std::string_view path, Base base, Method method, Required... required)
        : path_(path), base_(base), method_(method), required_{required...} {}
    void check(const runtime::FormVariables& urlVars) const;

    std::string_view path_;
    Base base_;
    Method method_;
    std::string_view required_[10];
    std::vector<std::pair<std::string, std::string>> headers_;
};

}  // namespace zantalia
