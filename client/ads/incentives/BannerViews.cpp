/*
 * Shows the two incentive panels: the offer with its texts and buttons, and the reward that
 * follows an action. Each view loads its skin, and when that arrives place() takes the "banner"
 * clip out of it, on which all later steps depend. The offer then walks through its description,
 * fills or creates a child for each element, and passes taps on to the module. Texts that name the
 * remaining time are rewritten from a frame listener until the offer runs out or the view is
 * closed.
 */
#include "client/ads/incentives/BannerViews.h"

#include "client/ads/incentives/IncentiveBanners.h"
#include "client/assets/HelperQload.h"
#include "client/boot/Interface.h"
#include "client/core/text/HelperString.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTextUp = 4;  // fields of art begin higher than where their letters stand

static FString amountText(int amount, bool fComma) {
    return FS(fComma ? HelperString::AddCommasToNumber(std::to_string(amount)) : std::to_string(amount));
}

// The space stands in front of the unit because amount and unit are separate parameters.
static FString unitText(const char* key) { return FS(" " + LS(key).toString()); }

// --- both ---

IncentiveView::IncentiveView(IncentiveBanners& module) : module_(module) {
    // What lies below must not hear of taps on it.
    listen("mouseDown", this, [](Event& event) { event.stopPropagation(); });
}

Clip* IncentiveView::place(const LoadedFile& skin) {
    auto* file = dynamic_cast<Container*>(skin.asset.get());
    // Null when the file isn't a container or has no such child. Both onSkin methods stop in that
    // case, so later code may rely on banner_.
    banner_ = file ? ClipHelper::getAsset<Clip>(file, "banner", false) : nullptr;
    if (!banner_) return nullptr;
    banner_->stop();
    // A local test keeps the banner where the drawing has it.
    if (!module_.fLocalTest()) banner_->setPosition(0, 0);
    return &*addChild(banner_);
}

void IncentiveView::showWorld() { ClipHelper::recursiveGotoLabel(banner_.get(), module_.stFrameSuffix(), "qv"); }

Ref<TextField> IncentiveView::fill(TextField& field, const std::string& key, const std::vector<FString>& params,
                                   double up, const TextData* text) {
    // Read from the drawn field before it is copied; it counts when the description names no
    // alignment. A centred field without a wish of its own in the JSON thus grows to both sides
    // from its middle.
    const TextAlign own = field.textFormat().align.value_or(TextAlign::Left);
    auto copy = TextHelper::cloneTextField(field, true, true);
    TextHelper::setFieldKey(copy.get(), key, params, -up, text && text->fCaps);
    const TextAlign align = text && text->align ? *text->align : own;
    copy->setAutoSize(align == TextAlign::Left     ? TextField::AutoSize::Left
                      : align == TextAlign::Center ? TextField::AutoSize::Center
                                                   : TextField::AutoSize::Right);
    if (text) text->applyFont(*copy);
    // The copy is the field to keep working with. Nudges and later rewrites must go to it, not to
    // the field passed in.
    return copy;
}

// --- the offer ---

BannerView::BannerView(IncentiveBanners& module, const BannerData& description)
    : IncentiveView(module), description_(description) {
    setName("incentiveBanner");
    HelperQload::loadFile(description_.skin(), {this, &BannerView::onSkin});
}

void BannerView::onSkin(const LoadedFile& skin) {
    // The skin may arrive after close(), and nothing must be built then.
    if (fClosed_ || !place(skin)) return;
    description_.nudge.applyNudge(*banner_);
    if (description_.fAutoSelect) {
        // Buttons stop their own clicks from rising to the banner, or a tap on "close" would
        // accept the offer as well.
        banner_->listen("click", this, [this](Event&) { module_.bannerAccepted(module_.defaultActionId()); });
    }
    for (const ElementData& element : description_.elements) {
        if (element.kind == ElementData::Kind::Button) {
            addButton(element);
        } else if (element.kind != ElementData::Kind::Invalid) {
            addText(element);
        }
    }
    showWorld();
    // Needed just for texts with a countdown; close() removes the listener under the same
    // condition.
    if (!counting_.empty()) EnterFrameHelper::addListener({this, &BannerView::count});
}

DisplayObject* BannerView::find(const std::string& instance) const {
    if (DisplayObject* child = ClipHelper::getAsset(banner_.get(), instance, false)) return child;
    // A skin with a single message or button may leave out the number: "message_0" has "_0" at 7,
    // which is its end, so "message" is tried too. For "button_1" there is no second try.
    const std::size_t end = instance.find("_0");
    if (end == std::string::npos || end + 2 != instance.size()) return nullptr;
    return ClipHelper::getAsset(banner_.get(), instance.substr(0, end), false);
}

// {0} and {1}: what the action brings; {2} and {3}: how long it is still offered.
std::vector<FString> BannerView::params(const ElementData& element) const {
    std::vector<FString> params;
    // An action of 0 falls back to the banner's own. If that is 0 too, or has no data, the type is
    // "other" and no reward is named.
    const int action = element.actionId ? element.actionId : module_.defaultActionId();
    const ActionData* data = action ? module_.getActionData(action) : nullptr;
    const std::string type = data ? data->stActionType() : "other";
    if (type == "coins") {
        params = {amountText(data->dCoins, element.fShowComma), unitText("currency.coin_multiple")};
    } else if (type == "gems") {
        params = {amountText(data->dGems, element.fShowComma), unitText("currency.gem_multiple")};
    } else if (type == "charm") {
        // The dash fills {0}, so that the name of the charm lands on {1} like the units above.
        params = {FS("-"), FS("\"" + data->charm + "\"" + unitText("currency.charm_single").toString())};
    }
    if (!module_.expireDate()) return params;
    constexpr double kClocksDiffer = 2000;
    double remaining = double(module_.expireDate() - Clock::date());
    // Small differences between the clocks are ignored. With 40000 ms left by the local clock and
    // a difference of 5000, 35000 are counted; with a difference of 1500 it stays at 40000.
    if (std::abs(module_.deltaTime()) > kClocksDiffer) remaining -= module_.deltaTime();
    const TimeRemaining left = HelperString::convertMillisecondsToTimeRemaining(remaining);
    // Actions without a reward have no entries yet. Two dashes keep the time on {2} and {3}.
    params.resize(2, FS("-"));
    params.push_back(FS(std::to_string(int(left.dDuration))));
    params.push_back(LS(left.durationUnits));
    // An empty list is how count() learns that less than a second is left.
    if (remaining < 1000) params.clear();
    return params;
}

void BannerView::addText(const ElementData& element) {
    Ref<TextField> field(dynamic_cast<TextField*>(find(element.instance)));
    if (!field) {
        // The skin has no such field, so one is added, a banner's height above the banner's
        // origin.
        field = TextHelper::addAutoSizeTextField(*banner_, element.instance, 0, -banner_->height(), "left");
    }
    const std::string raw = LString(element.key).getRawString();
    // The raw string is searched, before any parameter is put in, to learn whether the text counts
    // down. Without an end date there is nothing to count, and a general text takes its place.
    const bool fCounts = raw.find("{2}") != std::string::npos || raw.find("{3}") != std::string::npos;
    const std::string key = fCounts && !module_.expireDate() ? "incentive.limited_time" : element.key;
    field = fill(*field, key, params(element), kTextUp, &element.text);
    element.nudge.applyNudge(*field);
    // The element is kept by pointer, as the button handlers keep theirs by reference, so
    // description_.elements must not change while the view lives. The shown text starts empty,
    // which makes the first count() write.
    if (fCounts && module_.expireDate()) counting_.push_back({field, &element, {}});
}

void BannerView::addButton(const ElementData& element) {
    const Btncontrol::Function onClick(this, [this, &element](MouseEvent& event) {
        event.stopPropagation();
        if (element.actionId == IncentiveAction::ACTION_ID_CLOSE) return module_.bannerDeclined();
        module_.bannerAccepted(element.actionId, element.sysLink);
    });
    Ref<DisplayObject> button(find(element.instance));
    // Three ways to get a button: built anew when the skin lacks it, a drawing that just gets a
    // click and a highlight, or a clip whose timeline holds the button's states.
    if (!button) {
        // Any other type, the default "timeline" included, gets the positive look.
        const Ref<Kbutton> skin =
            element.buttonType == "black"   ? Ref<Kbutton>(Kbutton::Standard())
            : element.buttonType == "small" ? Ref<Kbutton>(Kbutton::Small())
            : element.buttonType == "negative"
                ? Kbutton::Negative()
                : Kbutton::Positive();
        auto made = make<SpriteButtonText>(skin, LS(element.key), onClick);
        element.nudgeLabel.applyNudge(*made->getLabelTextField());
        made->setY(-banner_->height());
        button = banner_->addChild(made);
    } else if (element.buttonType == "graphic") {
        TouchButtonHelper::addClickAndHighlight(button.get(), onClick);
    } else if (auto* clip = dynamic_cast<Clip*>(button.get())) {
        buttons_.push_back(Btncontrol::attach(make<KbuttonTimeline>(Ref<Clip>(clip)), onClick));
        // The field stays the clip's own: it keeps its words from state to state.
        if (TextField* label = TextHelper::getTextField(clip)) {
            TextHelper::setFieldKey(label, element.key, {}, 0, element.text.fCaps);
            element.text.applyFont(*label);
            element.nudgeLabel.applyNudge(*label);
        }
    }
    // The banner is no part of the button's press, whichever event it listens to.
    button->addEventListener("click", {this, [](Event& event) { event.stopPropagation(); }}, false, -1);
    // Comes last because it adds to the position: a new button at -100 with a nudge of 5 ends at
    // -95.
    element.nudge.applyNudge(*button);
}

void BannerView::count() {
    const Ref<BannerView> self(this);  // the end of the offer takes it away
    for (Counting& one : counting_) {
        const std::vector<FString> now = params(*one.element);
        // Leave at once: closing the view empties counting_, which this loop is walking. While an
        // end date is set, a list that isn't empty has four entries, so 2 and 3 below exist.
        if (now.empty()) return module_.close();
        const std::string text = now[2].toString() + now[3].toString();
        // Runs every frame, but the field is written just when the number or the unit has changed.
        if (std::exchange(one.shown, text) == text) continue;
        TextHelper::setFieldKey(one.field.get(), one.element->key, now, 0, one.element->text.fCaps);
    }
}

void BannerView::close() {
    // Tells a skin still on its way that it comes too late. For the same reason banner_ may be
    // null below.
    fClosed_ = true;
    if (!counting_.empty()) EnterFrameHelper::removeListener({this, &BannerView::count});
    counting_.clear();
    // A banner that is still visible after closing takes no more taps.
    if (banner_) banner_->setMouseEnabled(false);
}

// --- the reward ---

ResultsView::ResultsView(IncentiveBanners& module, int actionId, int coins)
    : IncentiveView(module), actionId_(actionId), coins_(coins) {
    setName("incentiveReward");
    HelperQload::loadFile(
        Interface::imagePathOffset() + "i/shared/dialog/incentive_banners/results.svg", {this, &ResultsView::onSkin});
}

// Gives the middle part of a text key: registering leads to "incentive.register.reward.new". An
// action not listed is reported and uses "other".
static std::string rewardWord(int actionId) {
    using A = IncentiveAction;
    switch (actionId) {
        case A::ACTION_ID_REGISTER:
            return "register";
        case A::ACTION_ID_UPGRADE:
            return "upgrade";
        case A::ACTION_ID_VERIFY_EMAIL:
            return "verify_email";
        case A::ACTION_ID_FACE_BOOK_CONNECT:
            return "fbconnect";
        case A::ACTION_ID_FIND_FRIENDS:
            return "find_friends";
        case A::ACTION_ID_CHARM_PARTY:
            return "charm_party";
    }
    Output::warn(
        "Could not find String key to use for incentive results banner with actionId:" + std::to_string(actionId));
    return "other";
}

void ResultsView::onSkin(const LoadedFile& skin) {
    constexpr double kLeft = 22, kUp = 62, kButtonTextUp = 2;
    // Just the font is set. Size, colour and alignment stay unset, and fill() then goes by the
    // alignment of the drawn field.
    TextData bold;
    bold.font = Klocalefont::BOLD;
    if (!skin.asset) return;
    if (!place(skin)) {
        Output::warn("Could not find instance \"banner\" on root of i/shared/dialog/incentive_banners/results.svg");
        return;
    }
    // Each part of the skin is optional, and one that is absent is passed over.
    if (auto* close = ClipHelper::getAsset<Clip>(banner_.get(), "close")) {
        buttons_.push_back(Btncontrol::attach(
            make<KbuttonTimeline>(Ref<Clip>(close)), Btncontrol::Function(this, [this] { module_.close(); })));
        if (TextField* label = TextHelper::getTextField(close)) {
            TextHelper::setFieldKey(label, "dialog.button_ok", {}, kButtonTextUp);
            bold.applyFont(*label);
        }
    }
    if (auto* field = ClipHelper::getAsset<TextField>(banner_.get(), "message_0")) {
        fill(*field, "incentive.reward.congratulations", {}, kTextUp, &bold);
    }
    if (auto* field = ClipHelper::getAsset<TextField>(banner_.get(), "message_1")) {
        fill(*field, "incentive." + rewardWord(actionId_) + ".reward.new",
             {amountText(coins_, true), unitText("currency.coin_multiple")}, kTextUp, &bold);
    }
    // Relative to where place() left the banner: from 0, 0 it goes to -22, -62.
    banner_->setPosition(banner_->x() - kLeft, banner_->y() - kUp);
    showWorld();
}

}  // namespace zantalia
