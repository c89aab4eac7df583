/*
 * Fetches the pixels that are due for a user, hands each address to the page and sends the web
 * server one outcome per pixel. A run goes through get, onPixels, a fire for each entry, set,
 * onReported and end; a request that fails goes through retry, which repeats it or ends the run.
 * The outcomes gather in responses_ between the two requests. The object holds a reference to
 * itself meanwhile, so the caller keeps nothing.
 */
#include "client/ads/HelperAdPixels.h"

#include "client/core/text/HelperString.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/protocol/WebserverRequest.h"
#include "client/shell/partner/PartnerPage.h"

namespace zantalia {

using runtime::Event;
using runtime::HttpRequest;
using runtime::Json;

void HelperAdPixels::run(int userid, Function callback) {
    auto pixels = runtime::make<HelperAdPixels>(userid, std::move(callback));
    // Must come before the first request: the local reference goes when this function returns, and
    // self_ then keeps the object alive.
    pixels->self_ = pixels;
    pixels->get();
}

HelperAdPixels::HelperAdPixels(int userid, Function callback) : userID_(userid), callback_(std::move(callback)) {}

void HelperAdPixels::get() {
    const WebserverRequest::Function fail(this, [this](Event&) { retry(&HelperAdPixels::get); });
    WebserverRequest::kAdPartnerPixels.send(
        {{"userID", std::to_string(userID_)}, {"action", "1"}}, {this, &HelperAdPixels::onPixels}, fail, fail);
}

void HelperAdPixels::onPixels(Event& event) {
    // Starts the count afresh, so that the report has its own three tries.
    failures_ = 0;
    std::string error;
    const Json reply = Json::parse(event.targetAs<HttpRequest>()->text(), &error);
    if (!error.empty()) {
        Output::warn("The list of pixels can't be read: " + error);
        // A list that can't be read is itself reported, under id 0.
        note(0, FAILURE, error);
    }
    Delayer::nextFrame({this, [this, pixels = reply["pixels"]] {
                            for (const Json& pixel : pixels) {
                                const Json& id = pixel["id"];
                                // Ids come as text or as numbers; text that is no whole number
                                // becomes 0.
                                fire(id.isText() ? HelperString::toWholeNumber(id.text()).value_or(0) : id.integer(),
                                     URLHelper::getProtocol() + pixel["url"].text());
                            }
                            set();
                        }});
}

void HelperAdPixels::fire(std::int64_t id, const std::string& url) {
    if (!PartnerPage::fThere()) return note(id, FAILURE, "no page");
    PartnerPage::call("onPixelEvent", Json::list({"TriggerPixel", url}));
    // Means only that the page was told; whether the picture loaded is not heard here.
    note(id, SUCCESS);
}

void HelperAdPixels::note(std::int64_t id, State state, const std::string& errorText) {
    Json response = Json::object({{"id", id}, {"state", int(state)}});
    if (!errorText.empty()) response.set("errorText", errorText);
    responses_.append(response);
}

// Leaves responses_ as it is, so a repeated report carries the same list in full.
void HelperAdPixels::set() {
    const WebserverRequest::Function fail(this, [this](Event&) { retry(&HelperAdPixels::set); });
    WebserverRequest::kAdPartnerPixels.send(
        {{"userID", std::to_string(userID_)},
         {"action", "2"},
         {"pixels", Json::object({{"pixels", responses_}}).write()}},
        {this, [this](Event&) { onReported(); }}, fail, fail);
}

void HelperAdPixels::onReported() {
    Output::info("HelperAdPixels updated " + std::to_string(responses_.size()) + " ad pixels");
    end();
}

void HelperAdPixels::retry(void (HelperAdPixels::*request)()) {
    constexpr int kTries = 3;
    Output::warn("The pixels of partners can't be asked for or reported");
    // Two failures in a row lead to a repeat at once, the third ends the run.
    if (++failures_ >= kTries) return end();
    (this->*request)();
}

void HelperAdPixels::end() {
    // The local reference keeps the object alive until callback_ has returned; merely clearing
    // self_ could destroy it before.
    const Ref<HelperAdPixels> self = std::exchange(self_, nullptr);
    if (callback_) callback_(userID_);
}

}  // namespace zantalia
