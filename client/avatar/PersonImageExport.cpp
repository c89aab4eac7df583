// What goes to others: a description of the figure for the web server's converter, and one of its pictures for a
// partner's pages.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/avatar/PersonImageCapture.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "runtime/Codec.h"
#include "runtime/HttpRequest.h"
#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

static std::string decimal(double number) { return Json(number).write(); }

static Xml describe(const Person& person) {
    Xml avatar = Xml::make("avatar");
    const std::pair<const char*, std::uint32_t> colors[] = {
        {"skincolor", person.getSkinColor(false)},
        {"haircolor", person.getHairColor(false)},
        {"eyecolor", person.getEyeColor(false)},
        {"eyebrowcolor", person.getEyebrowColor()}};
    for (const auto& [name, color] : colors) {
        if (color != 0xFFFFFFFF) avatar.add(name, std::to_string(color));
    }
    avatar.add("userid", std::to_string(Interface::userID()));
    const std::pair<const char*, double> sizes[] = {
        {"overallscale", person.getOverallScale()},   {"widthscale", person.getWidthScale()},
        {"upperarmscale", person.getScaleUpperArm()}, {"lowerarmscale", person.getScaleLowerArm()},
        {"upperlegscale", person.getScaleUpperLeg()}, {"lowerlegscale", person.getScaleLowerLeg()},
        {"eyescale", person.getEyeScale()},           {"eyeoffsetx", person.getEyeOffset().x},
        {"eyeoffsety", person.getEyeOffset().y}};
    for (const auto& [name, size] : sizes) avatar.add(name, decimal(size));
    const std::size_t path = Interface::imagePathOffset().size();
    for (const std::string& url : person.getWornItems()) {
        if (url.size() > path && url.find("npc_markers") == url.npos) avatar.add("item", url.substr(path));
    }
    if (!avatar.child("item")) avatar.add("item");
    return avatar;
}

void PersonImageCapture::captureClip(const Person& person, bool fIncludeAssets) {
    Xml avatar = describe(person);
    avatar.add("scale", decimal(scale_));
    avatar.add("angle", std::to_string(int(angle_.value_or(0) * 180 / std::numbers::pi)));
    avatar.add("width", std::to_string(width_));
    avatar.add("height", std::to_string(height_));
    avatar.add("include_assets", fIncludeAssets ? "true" : "false");
    const FormVariables who = {{"userID", std::to_string(Interface::userID())}, {"sessionID", Interface::sessionID()}};
    auto request =
        make<HttpRequest>(Interface::hostPathOffset() + "ext/avatartoswf?" + formEncode(who), HttpMethod::Post);
    request->setBody(avatar.write(Xml::Layout::OneLine), "text/xml");
    self_ = this;
    const auto answered = [this, request = request.get()] {
        const Xml reply = Xml::parse(request->text());
        fSuccess_ = reply.child("status").text() == "1";
        avatarURL_ = reply.child("url").text();
        const Ref<PersonImageCapture> keep = std::exchange(self_, nullptr);
        dispatchEvent(Event(COMPLETE));
    };
    request->listen("complete", this, answered);
    for (const char* error : {"ioError", "securityError"}) {
        request->listen(error, this, [this] {
            Output::warn("The figure could not be exported");
            self_ = nullptr;
        });
    }
    request_ = request;
    request->start();
}

std::string PersonImageCapture::getCroppingBounds(double width, double height) const {
    const double x = headBounds_.center().x - width / 2;
    double y = headBounds_.y;
    if (height > headBounds_.height) y -= (height - headBounds_.height) * 0.25;  // more room below
    const auto whole = [](double number) { return std::max(0.0, std::floor(number + 0.5)); };
    return decimal(whole(x)) + "," + decimal(whole(y)) + "," + decimal(width) + "," + decimal(height);
}

std::string PersonImageCapture::getBrackwellJSONData(bool fPrimary) const {
    Json crops;
    for (const auto& [name, size] :
         {std::pair("SMALL", 16), {"MEDIUM", 48}, {"64", 64}, {"73", 73}, {"96", 96}, {"128", 128}}) {
        crops.set("DISPLAY_" + std::string(name) + "_SIZE", getCroppingBounds(size, size));
    }
    crops.set("DISPLAY_FULL_SIZE", "0,0,150,225");
    const Player* me = Pcache::playerMe();
    const std::string folder = Interface::cdnDynamicPersonal() + (me ? me->url : "");
    Json data;
    data.set("avt_png_url", folder + "/body.png");
    data.set("avt_swf_url", folder + "/avatar.svg");
    data.set("avt_source", partnerSource);
    data.set("avt_set_primary", fPrimary ? "true" : "false");
    data.set("avt_crop_info", crops);
    return data.write();
}

}  // namespace zantalia
