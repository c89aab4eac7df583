#include "client/signin/SignIn.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/LaunchParameters.h"
#include "client/boot/Machineid.h"
#include "client/boot/Plat.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/diag/Output.h"
#include "client/protocol/WebserverRequest.h"
#include "client/signin/HelperLoginData.h"
#include "client/signin/MobileServer.h"
#include "runtime/Codec.h"
#include "runtime/FileCache.h"
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/StoredValues.h"

namespace zantalia {

using runtime::FormVariables;
using runtime::Json;

static std::string fingerprintDigest() { return runtime::sha1(deviceFingerprint()); }

static FormVariables withPlace(FormVariables variables) {
    variables.emplace_back("env", Kenv::current().toString());
    variables.emplace_back("platform", std::to_string(Plat::current().id()));
    return variables;
}

void SignIn::asPlayer(const std::string& email, const std::string& password, bool fRemember) {
    // The asterisks stand for the password of the last time.
    const bool fStored = !password.empty() && password == HelperLoginData::passAsterisks();
    std::string hash = fStored ? HelperLoginData::passhash() : HelperLoginData::digest(password);
    // Only what is right gets stored: the asterisks may be all that he has left of his password.
    remember_ = [=] { HelperLoginData::storeEmailRegistration(email, password, fRemember); };
    fGuest_ = false;
    fRemembered_ = fStored && email == HelperLoginData::email();
    FormVariables variables = {
        {"machine-id", Machineid::getInstance().id()},
        {"email", email},
        {"password", hash},
        {"locale", GlobalStringResources::getLocale()},
        {"finger1", fingerprintDigest()}};
    if (fRemember) variables = HelperLoginData::remembering(std::move(variables));
    send(WebserverRequest::kLogIn.url(), std::move(variables));
}

void SignIn::asGuest(int id) {
    fGuest_ = true;
    guest_ = id;
    send(WebserverRequest::kCheckGuestLogin.url(),
         {{"machine-id", Machineid::getInstance().id()},
          {"userid", std::to_string(id)},
          {"locale", GlobalStringResources::getLocale()}});
}

// Who gave no address finds back by what is kept here, and by nothing else.
static bool canKeepGuest() {
    constexpr const char* kTrial = "trial";
    constexpr std::size_t kRoom = 1 << 16;
    const bool fRoom =
        runtime::FileCache::makeRoomFor([] { return runtime::Files::write(kTrial, std::string(kRoom, ' ')); });
    runtime::Files::remove(kTrial);
    return runtime::StoredValues::flushAll() && fRoom;
}

void SignIn::asNewGuest(Figure body, const std::string& figure) {
    if (!canKeepGuest()) return done_(GlobalStringResources::getString("fx.login.full"));
    fGuest_ = true;
    FormVariables variables = {
        {"machine-id", Machineid::getInstance().id()}, {"userid", "0"}, {"gender", body == Figure::Female ? "f" : "m"}};
    if (!figure.empty()) variables.emplace_back("figure", figure);
    variables.emplace_back("locale", GlobalStringResources::getLocale());
    send(WebserverRequest::kCheckGuestLogin.url(), std::move(variables));
}

void SignIn::send(const std::string& url, FormVariables variables) {
    request_ =
        runtime::make<BootRequest>(url, withPlace(std::move(variables)), BootRequest::Accept(this, &SignIn::onReply));
    request_->start();
}

// What the front page says for a refusal's status.
static std::string refusalText(int status, const std::string& message, bool fGuest) {
    if (!message.empty()) return GlobalStringResources::getString(message);
    const char* key =
        status == 21   ? (fGuest ? "fx.login.guest.unknown" : "fx.login.unknown")
        : status == 15 ? "fx.login.blocked"
        : status == 16 ? "fx.login.tries"
        : status == 32 ? "fx.login.email.invalid"
                       : "fx.login.refused";
    return GlobalStringResources::getString(key);
}

bool SignIn::onReply(const std::string& text) {
    Json reply = Json::parse(text);
    if (!reply.isObject() || !reply.has("status")) return false;
    int status = int(reply["status"].integer(-1));
    if (status != 0) {
        constexpr int kUnknown = 21;  // by now
        // The guest stays on the device's list: the world's players may come back from a copy.
        const bool fLast = fGuest_ && guest_ == HelperLoginData::guestUserID();
        if (fLast && status == kUnknown) HelperLoginData::setGuestUserID(0);
        if (fRemembered_ && status == kUnknown) HelperLoginData::noteRefused();
        Output::warn("Sign-in refused with status " + std::to_string(status));
        done_(refusalText(status, reply["message"].text(), fGuest_));
        return true;
    }
    std::int64_t userID = reply["userID"].integer();
    std::string sessionID = reply["sessionID"].text();
    if (userID < 1 || userID > INT32_MAX || sessionID.empty()) return false;
    accepted(int(userID), sessionID);
    // That he has been saved may be news here. Only his password leads him in now.
    if (!fGuest_ && reply["saved"].flag()) HelperLoginData::forgetGuest(int(userID));
    done_("");
    return true;
}

void SignIn::accepted(int userid, const std::string& sessionID) {
    Interface::setDefaultUserID(userid);
    Interface::setDefaultSessionID(sessionID);
    LaunchParameters::current()->set("userID", userid);
    LaunchParameters::current()->set("sessionID", sessionID);
    runtime::HttpRequest::setCookie(
        {Interface::hostPathOffset(), Interface::secureHostPathOffset()}, "loginid=" + sessionID);
    fGuest_ ? HelperLoginData::setGuestUserID(userid) : remember_();
    std::string finger = fingerprintDigest();
    WebserverRequest::kFingerprintSet.send({{"finger1", finger}, {"finger2", HelperLoginData::lastFingerprint()}});
    HelperLoginData::setLastFingerprint(finger);
}

void SignIn::signOut() {
    // What was still on its way to him, the server tells him when he is back.
    WebserverRequest::kLogOut.send({{"heard", LaunchParameters::current()->text("heard").value_or("")}});
    runtime::HttpRequest::setCookie({}, "");
    LaunchParameters::current()->remove("userID");
    LaunchParameters::current()->remove("sessionID");
    LaunchParameters::current()->remove("open");
    LaunchParameters::current()->remove("heard");
}

}  // namespace zantalia
