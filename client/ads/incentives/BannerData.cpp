/*
 * Turns the JSON description of incentive banners into plain structures that the views can lay
 * out. BannerData::readAll builds one BannerData for each entry, which in turn builds its elements
 * for the given world, and each element reads its text style and nudges from the same flat JSON
 * object. Missing values get defaults or stay unset, so that the skin's own look can show through.
 * applyNudge and applyFont later carry the values over to display objects.
 */
#include "client/ads/incentives/BannerData.h"

#include <cmath>

#include "client/ads/incentives/Incentive.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/AssertJson.h"
#include "client/core/localization/Klocalefont.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::Json;

// The prefix lets one JSON object hold two nudges side by side: "x" moves the element, "text.x"
// its label.
NudgeData::NudgeData(const Json& json, const std::string& prefix)
    : x(AssertJson::assertNumber(json, prefix + "x", false, 0)),
      y(AssertJson::assertNumber(json, prefix + "y", false, 0)),
      scale(AssertJson::assertNumber(json, prefix + "scale", false, 1)),
      rotation(AssertJson::assertNumber(json, prefix + "rotation", false, 0)) {}

void NudgeData::applyNudge(runtime::DisplayObject& object) const {
    // The position is added to the present one while scale and rotation replace theirs. An x of 5
    // moves an object from 10 to 15, and a second call would move it to 20, so apply it once.
    object.setPosition(object.x() + x, object.y() + y);
    object.setScale(scale);
    object.setRotation(rotation);
}

TextData::TextData(const Json& json)
    : font(AssertJson::assertString(json, "font", {.fLowerCase = true}).find("bold") == std::string::npos
               ? Klocalefont::NORMAL
               : Klocalefont::BOLD),
      fCaps(AssertJson::assertBoolean(json, "caps")) {
    const double wanted = AssertJson::assertNumber(json, "fontSize");
    // NaN stands for no size given, and size then stays unset.
    if (!std::isnan(wanted)) size = wanted;
    const std::string number = AssertJson::assertString(json, "fontColor");
    // Base 0 accepts both notations: "0xFF8800" and "16746496" give the same colour. A leading 0
    // without the x is read as octal.
    if (!number.empty()) color = std::uint32_t(std::strtoul(number.c_str(), nullptr, 0));
    const std::string side = AssertJson::assertString(
        json, "align", {.fLowerCase = true, .legal = {"left", "center", "right"}, .illegal = {"justify"}});
    // Any other value leaves align unset, and the view then keeps the alignment of the drawn
    // field.
    if (side == "left") align = runtime::TextAlign::Left;
    if (side == "center") align = runtime::TextAlign::Center;
    if (side == "right") align = runtime::TextAlign::Right;
}

void TextData::applyFont(runtime::TextField& field) const {
    const runtime::TextFormat format{.font = font, .size = size, .color = color};
    // Set both as the default and on the present letters, so that words put in later look the same
    // as those already there.
    runtime::TextFormat whole = field.defaultTextFormat();
    whole.apply(format);
    field.setDefaultTextFormat(whole);
    field.setTextFormat(format);
}

ElementData::ElementData(const Json& json, int iMessage, int iButton)
    : instance(AssertJson::assertString(json, "instance")),
      actionId(int(AssertJson::assertNumber(json, "actionId", false, 0))),
      sysLink(AssertJson::assertString(json, "sysLink")),
      fShowComma(AssertJson::assertBoolean(json, "showComma", false, true)),
      text(json),
      nudge(json),
      nudgeLabel(json, "text.") {
    const std::string title = AssertJson::assertString(json, "title");
    const std::string message = AssertJson::assertString(json, "message");
    const std::string button = AssertJson::assertString(json, "button", {.fLowerCase = true});
    const bool fClose = button == "close";
    // The first filled key wins, in the order title, message, button: an element with both a title
    // and a button is a title. The key below must be chosen in the same order.
    kind = !title.empty()     ? Kind::Title
           : !message.empty() ? Kind::Message
           : !button.empty()  ? Kind::Button
                              : Kind::Invalid;
    key = !title.empty() ? title : !message.empty() ? message : button;
    std::string usual;
    if (kind == Kind::Title) {
        usual = "title";
    } else if (kind == Kind::Message) {
        usual = "message_" + std::to_string(iMessage);
    } else if (kind == Kind::Button) {
        usual = fClose ? "close" : "button_" + std::to_string(iButton);
        buttonType = AssertJson::assertString(json, "type", {.default_ = "timeline", .fLowerCase = true});
        if (buttonType != "timeline" && buttonType != "graphic") {
            Output::warn("Could not understand button type of \"" + buttonType + "\"");
        }
        if (fClose) {
            // Closing overrides whatever actionId the JSON gave.
            actionId = IncentiveAction::ACTION_ID_CLOSE;
        } else {
            // The results are dropped, as the values were read in the initialiser list. They are
            // asked for again as required now that the element is known to be a button with an
            // action, and a link needs its target too.
            AssertJson::assertNumber(json, "actionId", true);
            if (actionId == IncentiveAction::ACTION_ID_LINK) {
                AssertJson::assertString(json, "sysLink", {.fRequired = true});
            }
        }
    } else {
        Output::warn("Could not determine element type for json:" + json.write());
    }
    // A name given in the JSON wins over the usual one, such as "message_1" for the second unnamed
    // message.
    if (instance.empty()) instance = usual;
}

BannerData::BannerData(const Json& json, const std::string& world)
    : bannerId(AssertJson::assertString(json, "bannerId", {.fRequired = true, .fLowerCase = true})),
      fAutoSelect(AssertJson::assertBoolean(json, "fAutoSelect", false, true)),
      nudge(json) {
    if (AssertJson::assertString(json, "type") == "movie") moviePath = AssertJson::assertString(json, "moviePath");
    int messages = 0, buttons = 0;
    for (const Json& one : AssertJson::assertArray(json, "elements")) {
        const std::string of = AssertJson::assertString(one, "world", {.fLowerCase = true});
        // An element without a world belongs to all of them. The element's world is lower-cased
        // before comparing, so the caller must pass world in lower case.
        if (!of.empty() && of != world) continue;
        // The reference holds until the next emplace_back, which may move the elements.
        const ElementData& element = elements.emplace_back(one, messages, buttons);
        // Elements with a name of their own don't count.
        const bool fUnnamed = AssertJson::assertString(one, "instance").empty();
        // Asked of the JSON, because element.instance has been filled with the usual name by now.
        // Three messages of which the second is named become "message_0", its own name, and
        // "message_1".
        messages += fUnnamed && element.kind == ElementData::Kind::Message;
        buttons += fUnnamed && element.kind == ElementData::Kind::Button &&
                   element.actionId != IncentiveAction::ACTION_ID_CLOSE;
    }
}

std::string BannerData::skin() const {
    return Interface::imagePathOffset() +
           (moviePath.empty() ? "i/shared/dialog/action_prompts/incentive_banner.svg" : moviePath);
}

std::vector<BannerData> BannerData::readAll(const Json& file, const std::string& world) {
    std::vector<BannerData> banners;
    // Banners keep the order of the file. Elements of kind Invalid stay in their lists, and the
    // view passes over them.
    for (const Json& banner : AssertJson::assertArray(file, "banners", true)) banners.emplace_back(banner, world);
    return banners;
}

}  // namespace zantalia
