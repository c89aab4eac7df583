#include "client/account/mergeAccount.h"

#include "client/diag/Output.h"
#include "client/protocol/WebserverRequest.h"
#include "client/signin/HelperLoginData.h"
#include "runtime/HttpRequest.h"
#include "runtime/Json.h"

namespace zantalia {

using namespace runtime;

void mergeAccount(const std::string& email, const std::string& password,
                  const Callback<void(bool, const std::string&)>& callback) {
    const WebserverRequest::Function failed(callback.object(), [callback](Event& event) {
        Output::error("Merge failed: " + event.targetAs<HttpRequest>()->text());
        callback(false, {});
    });
    const auto onReply = [callback, email, password](Event& event) {
        std::string error;
        const std::string text = event.targetAs<HttpRequest>()->text();
        const Json reply = Json::parse(text, &error);
        if (!error.empty() || reply.size()) Output::warn("Merge refused: " + text);
        if (!error.empty()) return callback(false, {});
        if (!reply.size()) HelperLoginData::storeEmailRegistration(email, password, true);
        callback(true, reply.size() ? reply[0].text() : "");
    };
    WebserverRequest::kBrackwellAccountMerge.send(
        HelperLoginData::remembering({{"email", email}, {"password", HelperLoginData::digest(password)}}),
        {callback.object(), onReply}, failed, failed);
}

}  // namespace zantalia
