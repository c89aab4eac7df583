#include "client/protocol/WebserverRequest.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/diag/Output.h"
#include "client/protocol/HttpStatusEnum.h"
#include "runtime/LastTap.h"
#include "runtime/LoadEvents.h"

namespace zantalia {

#define WEBSERVER_REQUEST(name, path, base, method, ...) \
    constinit WebserverRequest WebserverRequest::name{path, Base::base, Method::method __VA_OPT__(, ) __VA_ARGS__};
#include "client/protocol/WebserverRequests.def"
#undef WEBSERVER_REQUEST

namespace {

struct WebserverBases {
    std::string main = Interface::hostPathOffset(), secure = Interface::secureHostPathOffset();
};

std::optional<WebserverBases>& webserverBases() {
    static std::optional<WebserverBases> bases;
    return bases;
}

// One request under way, with its caller's callbacks.
class WebserverLoader : public runtime::HttpRequest {
public:
    using Function = WebserverRequest::Function;

    WebserverLoader(std::string url, runtime::HttpMethod method, Function onComplete, Function onSecurityError,
                    Function onIOError)
        : HttpRequest(std::move(url), method),
          onComplete_(std::move(onComplete)),
          onSecurityError_(std::move(onSecurityError)),
          onIOError_(std::move(onIOError)) {
        listen("complete", this, [this](runtime::Event& event) { pass(onComplete_, event); });
        listen("securityError", this, [this](runtime::Event& event) { pass(onSecurityError_, event); });
        listen("ioError", this, [this](runtime::Event& event) { pass(onIOError_, event); });
        listen("httpStatus", this, &WebserverLoader::onStatus);
    }

private:
    void pass(const Function& function, runtime::Event& event) {
        wish_ = nullptr;
        if (function) return function(event);
        const auto* error = dynamic_cast<const runtime::ErrorEvent*>(&event);
        Output::trace(error ? error->text() : event.type().text());
    }
    void onStatus(runtime::HttpStatusEvent& event) {
        if (event.status() == HttpStatusEnum::OK.status) return;
        Output::warn("[error] HttpStatus:" + std::to_string(event.status()));
        if (event.status() == HttpStatusEnum::NO_CONNECTION.status) {
            Output::error("[error] " + std::string(HttpStatusEnum::NO_CONNECTION.description));
        }
    }

    Function onComplete_, onSecurityError_, onIOError_;
    Ref<runtime::Wish> wish_ = runtime::Wish::ofThisTap();  // whoever tapped waits for the answer
};

bool hasVariable(const runtime::FormVariables& variables, std::string_view name) {
    return std::any_of(variables.begin(), variables.end(), [&](const auto& one) { return one.first == name; });
}

}  // namespace

void WebserverRequest::reset() { webserverBases().reset(); }

std::string WebserverRequest::url() const {
    auto& bases = webserverBases();
    if (!bases) bases.emplace();
    return (base_ == Base::Secure ? bases->secure : bases->main) + std::string(path_);
}

void WebserverRequest::addRequestHeader(std::string name, std::string value) {
    headers_.emplace_back(std::move(name), std::move(value));
}

void WebserverRequest::check(const runtime::FormVariables& urlVars) const {
    for (std::string_view name : required_) {
        if (name.empty() || hasVariable(urlVars, name)) continue;
        throw std::logic_error(
            "WebserverRequest missing required variable. Expected variable \"" + std::string(name) + "\"");
    }
}

Ref<runtime::HttpRequest> WebserverRequest::send(runtime::FormVariables urlVars, Function onComplete,
                                                 Function onSecurityError, Function onIOError) {
    if (!hasVariable(urlVars, "env")) urlVars.emplace_back("env", Kenv::current().toString());
    if (!hasVariable(urlVars, "platform")) urlVars.emplace_back("platform", std::to_string(Plat::current().id()));
    check(urlVars);
    const bool fHeard = bool(onComplete);
    const Ref<runtime::HttpRequest> request =
        fHeard ? runtime::make<WebserverLoader>(url(), method_, onComplete, onSecurityError, onIOError)
               : runtime::make<runtime::HttpRequest>(url(), method_);
    for (const auto& [name, value] : headers_) request->setHeader(name, value);
    request->setVariables(std::move(urlVars));
    try {
        request->startUnattended();
    } catch (const std::exception& error) {
        Output::trace(error.what());
    }
    return fHeard ? request : nullptr;
}

}  // namespace zantalia
