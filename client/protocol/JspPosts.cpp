/*
 * Gathers form variables for the web server's endpoints and sends them through WebserverRequest.
 * Requests tied to the session get its ids from withPlayer. Mails and questions go through post,
 * which stays silent on success and reports a failure, while the other requests hand the caller's
 * handlers on. The three photo and invitation mails differ in a few variables and share
 * sendPhotoMail.
 */
#include "client/protocol/JspPosts.h"

#include "client/boot/Interface.h"
#include "client/boot/Version.h"
#include "client/core/time/Time.h"
#include "client/diag/Output.h"
#include "client/model/Player.h"
#include "client/protocol/ServerLine.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

namespace {

// Takes the list by value, so callers can move theirs in or pass a braced list, and gets it back
// with the session and user ids at the end.
runtime::FormVariables withPlayer(runtime::FormVariables variables) {
    variables.emplace_back("sessionID", Interface::getSessionID());
    variables.emplace_back("userID", std::to_string(Interface::getUserID()));
    return variables;
}

const char* yesOrNo(bool f) { return f ? "true" : "false"; }

// What helps whoever answers a question: who asks, and on what.
std::string questionerText(const std::string& email, const Player* player, int userid) {
    // Stays as the first line when there is no player; the device facts below are added either
    // way.
    std::string text = "Error, no player data\n";
    if (player) {
        const std::string& verified = player->getEmailVerified();
        // May be empty, in which case the text says "null".
        const std::optional<Date> expires = player->getDateMembershipExpiration();
        text = "Character name: " + player->getName() + "\nEmail specified: " + email +
               "\nUsername email: " + Interface::getUserEmail().value_or("null") +
               "\nVerified email: " + (verified.empty() ? "none" : verified) + "\nUser ID: " + std::to_string(userid) +
               "\nEmail verified: " + yesOrNo(player->isEmailVerified()) + "\nMember: " + yesOrNo(player->isMember) +
               "\nMember expiration: " + (expires ? Time::formatDate(expires) : "null") + "\n";
    }
    const runtime::DeviceFacts device = runtime::DeviceServices::facts();
    return text + "\r\nOS: " + device.os + " " + device.osVersion + "\nVersion: " + Version::getVersion() +
           "\nDPI: " + std::to_string(device.dpi) + "\nresolution X: " + std::to_string(device.screenWidth) +
           "\nresolution Y: " + std::to_string(device.screenHeight) + "\n";
}

// Has the signature of a request handler, so it can be passed where a caller supplies none of its
// own.
void refuse(runtime::Event&) { ServerLine::refuse(); }

// What the player writes there shows nowhere: he hears when it didn't get there.
void post(WebserverRequest& request, runtime::FormVariables variables, const JspPosts::Function& lost = nullptr) {
    // Captures nothing, so the + below can turn it into a plain function pointer.
    const auto heard = [](runtime::Event&) {};
    // Holds its own copy of lost, because the answer may come after post has returned. The general
    // refusal is shown first, then the caller gets the event.
    const auto tell = [lost](runtime::Event& event) {
        ServerLine::refuse();
        lost(event);
    };
    const JspPosts::Function refused(lost, tell);
    // Both failure handlers are the same, so the player hears of either kind of failure in the
    // same way.
    request.send(std::move(variables), +heard, refused, refused);
}

void sendPhotoMail(runtime::FormVariables variables, const std::string& nameFrom, int crewID, const std::string& email,
                   const std::string& message, const JspPosts::Function& lost) {
    // A missing sender name is left out altogether, not sent as an empty variable.
    if (!nameFrom.empty()) variables.emplace_back("fromName", nameFrom);
    variables.emplace_back("crew_id", std::to_string(crewID));
    variables.emplace_back("to", email);
    variables.emplace_back("message", message);
    post(WebserverRequest::kPhotoMail, withPlayer(std::move(variables)), lost);
}

}  // namespace

void JspPosts::sendPasscodeRequest(const std::string& email, Function responseHandler, Function errorHandler) {
    // errorHandler fills two places and is therefore copied; only responseHandler, used once, may
    // be moved.
    WebserverRequest::kVerifyEmail.send(
        withPlayer({{"email", email}}), std::move(responseHandler), errorHandler, errorHandler);
}

void JspPosts::getGemOffer(Function responseHandler, Function errorHandler) {
    WebserverRequest::kGemOffer.send(withPlayer({}), std::move(responseHandler), errorHandler, errorHandler);
}

void JspPosts::markGemCampaignSeen(const std::string& campaignID, Function callback) {
    // Must come before the send, which moves the callback away.
    Output::trace(std::string("mark Gem function callback: ") + yesOrNo(!callback));
    WebserverRequest::kGemCampaignSeen.send(withPlayer({{"campaignID", campaignID}}), std::move(callback));
}

void JspPosts::removeQuickBuy(Function responseHandler) {
    // The caller gives no error handler here, so both failures show the general refusal.
    WebserverRequest::kQuickBuy.send(
        withPlayer({{"method", "deleteProfile"}}), std::move(responseHandler), &refuse, &refuse);
}

void JspPosts::sendQuestion(const std::string& email, const std::string& question, const Player* player, int userid) {
    // Does not go through withPlayer: the user id travels inside the profile text, and the session
    // id is not sent.
    post(WebserverRequest::kContact,
         {{"name", "Zantalia user"},
          {"email", email},
          {"description", question},
          {"type", "question"},
          {"profile", questionerText(email, player, userid)}});
}

void JspPosts::sendAlbumPhotos(const std::vector<Long>& rgphotoid, const std::string& email, const std::string& message,
                               int crewID, const Function& lost) {
    std::string ids;
    // The separator goes before every id but the first, so photos 5 and 7 give "5, 7".
    for (Long photo : rgphotoid) ids += (ids.empty() ? "" : ", ") + std::to_string(photo.to64());
    runtime::FormVariables variables;
    // Without photos the variable is left out.
    if (!ids.empty()) variables.emplace_back("photoIDs", ids);
    // An album mail passes no sender name, so fromName is not sent.
    sendPhotoMail(std::move(variables), "", crewID, email, message, lost);
}

void JspPosts::sendFriendInvite(const std::string& nameFrom, const std::string& email, const std::string& message,
                                const std::string& giftID, const Function& lost) {
    runtime::FormVariables variables;
    // An invitation without a gift carries no gift_id.
    if (!giftID.empty()) variables.emplace_back("gift_id", giftID);
    // An invitation from a friend belongs to no crew, yet crew_id still travels, as "0".
    sendPhotoMail(std::move(variables), nameFrom, 0, email, message, lost);
}

void JspPosts::sendCrewInvite(const std::string& nameFrom, const std::string& email, const std::string& message,
                              int crewID, const std::string& crewInvitaionID, const Function& lost) {
    // Unlike the gift id, the invitation id is sent even when it is empty.
    sendPhotoMail({{"crew_invitation_id", crewInvitaionID}}, nameFrom, crewID, email, message, lost);
}

}  // namespace zantalia
