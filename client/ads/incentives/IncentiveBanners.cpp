#include "client/ads/incentives/IncentiveBanners.h"

#include "client/account/PlayerSave.h"
#include "client/ads/incentives/BannerViews.h"
#include "client/assets/HelperQload.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/audio/Ksound.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/shellui/BarButtons.h"
#include "client/shellui/IncentiveStand.h"
#include "client/signin/DialogEmailVerify.h"
#include "client/signin/HelperStandalone.h"
#include "client/ui/ShellAddCoinsAnimation.h"

namespace zantalia {

static std::string fileAddress() { return Interface::cdnPathOffset() + "config/incentiveBannersClient.json"; }

IncentiveBanners::IncentiveBanners() {
    setName("incentives");
    listen("removedFromStage", this, &IncentiveBanners::close);
    // Nobody gives a module that runs on its own its parameters.
    listen("addedToStage", this, [this] {
        if (!params_) runAlone();
    });
}
IncentiveBanners::~IncentiveBanners() = default;

void IncentiveBanners::runAlone() {
    HelperStandalone::init(stage());
    fLocalTest_ = true;
    initComponent(runtime::make<NamedValues>(std::initializer_list<std::pair<const std::string, Value>>{
        {"stFrameSuffix", "zt"}, {"stCurrentPlace", "local"}, {"rgBarredPlaces", Value::List()}}));
}

bool IncentiveBanners::initComponent(const Ref<NamedValues>& params) {
    params_ = params;
    suffix_ = params->text("stFrameSuffix").value_or("");
    HelperQload::loadFile(fileAddress(), {this, &IncentiveBanners::onFile});
    return true;
}

void IncentiveBanners::onFile(const LoadedFile& file) {
    if (!file.json) return;
    banners_ = BannerData::readAll(*file.json, suffix_);
    if (fLocalTest_) return showIncentiveBanner();
    Pcache::ensurePlayer(
        {Pcache::useridMe()},
        {this,
         [this] {
             const Player* me = Pcache::playerMe();
             if (!me) return;
             deltaTime_ = me->deltaTime();
             showIncentiveBanner();
         }},
        true);
}

// --- what is due ---

bool IncentiveBanners::isBarred() const {
    const Value::List* barred = params_ ? params_->get("rgBarredPlaces").list() : nullptr;
    return barred && std::ranges::count(*barred, params_->get("stCurrentPlace")) > 0;
}

void IncentiveBanners::showIncentiveBanner() {
    if (isBarred() || view_) return;
    if (fLocalTest_) {
        display({.bannerId = "facebook_connect"});
        actions_ = {{.actionId = IncentiveAction::ACTION_ID_FACE_BOOK_CONNECT, .dCoins = 10}};
        return;
    }
    runtime::make<SreqIncentiveBanners>(SreqIncentiveBanners::KactionRequestCurrent)
        ->send({this, &IncentiveBanners::onReply});
}

void IncentiveBanners::onReply(SretvalIncentiveBanners* reply) {
    const bool fPassedOver = std::exchange(fPassedOver_, false);
    if (!reply) return Output::error("WARNING: Incentive Banners didn't get sretval.");
    if (reply->kserror == Kserror::Missing) return;
    if (reply->kserror != Kserror::Success) {
        return Output::warn(
            "Incentive Banner received a failed server sretval\r\rsretval:" + std::to_string(reply->kserror.code()));
    }
    // Where the player has gone meanwhile, and what came up, counts too.
    if (isBarred() || view_) return;
    // A device's store has no membership: on to the next one, unless the server insists.
    if (reply->actionId == IncentiveAction::ACTION_ID_UPGRADE && !Plat::fSupportsResidencyPurchase()) {
        if (fPassedOver) return;
        fPassedOver_ = true;
        due_ = *reply;
        bannerDeclined();
        return showIncentiveBanner();
    }
    display(*reply);
}

void IncentiveBanners::display(const Incentive& due) {
    close();
    due_ = due;
    actions_ = {{.actionId = due.actionId, .dCoins = due.coins}};
    if (due.bannerId.empty()) return Output::warn("Could not display Incentive Banner as bannerId has no value");
    expireDate_ = due.expireDate;
    description_ = getBannerData(due.bannerId);
    if (!description_) {
        Output::warn("Could not find client JSON data for bannerId \"" + due.bannerId + "\" in " + fileAddress());
    }
    defaultActionId_ = due.actionId;
    if (due.fJumpDirectly()) {
        if (defaultActionId_ != IncentiveAction::ACTION_ID_INVALID) return bannerAccepted(defaultActionId_);
        return Output::warn(
            "Could not recognize actionId type for _serverReturn.actionId:" + std::to_string(defaultActionId_));
    }
    if (description_) show(runtime::make<BannerView>(*this, *description_));
}

void IncentiveBanners::show(const Ref<IncentiveView>& view) {
    view_ = view;
    addChild(view);
}

const BannerData* IncentiveBanners::getBannerData(const std::string& bannerId) const {
    const auto found = std::ranges::find(banners_, lowerCase(bannerId), &BannerData::bannerId);
    return found == banners_.end() ? nullptr : &*found;
}

const ActionData* IncentiveBanners::getActionData(int actionId, bool fGiveWarning) const {
    const auto found = std::ranges::find(actions_, actionId, &ActionData::actionId);
    if (found != actions_.end() && actionId) return &*found;
    if (fGiveWarning) {
        std::string known;
        for (const ActionData& action : actions_) known += " " + std::to_string(action.actionId);
        Output::warn("Could not find action data for actionId \"" + std::to_string(actionId) +
                     "\" in _serverReturn.actions:" + known);
    }
    return nullptr;
}

// --- what the player does ---

void IncentiveBanners::bannerAccepted(int actionId, const std::string& sysLink) {
    if (actionId != IncentiveAction::ACTION_ID_LINK && !getActionData(actionId, false)) {
        return Output::warn(
            "Do not have Incentive Banner information from server for action \"" + std::to_string(actionId) + "\"");
    }
    if (!due_ || !ClientSocket::info().canSend()) return;
    auto request =
        runtime::make<SreqIncentiveBanners>(SreqIncentiveBanners::KactionClickThrough, due_->longIncentiveId);
    close();
    request->send({this, [this, actionId, sysLink](SretvalIncentiveBanners* reply) {
                       if (reply && reply->kserror != Kserror::Success) return close();
                       carryOut(actionId, sysLink);
                   }});
}

void IncentiveBanners::carryOut(int actionId, const std::string& link) {
    const std::string invite = "profile/friends.invite?track=" + TrackPath::kButtonInviteFromActionPrompt.st;
    switch (actionId) {
        case IncentiveAction::ACTION_ID_LINK:
            if (!link.empty()) SystemLink::navigateTo(link);
            return;
        case IncentiveAction::ACTION_ID_REGISTER:
            PlayerSave::save();
            return askAgain();
        case IncentiveAction::ACTION_ID_UPGRADE:
            SystemLink::navigateTo("payment/upgrade");
            return;
        case IncentiveAction::ACTION_ID_VERIFY_EMAIL:
            if (const Player* me = Pcache::playerMe()) runtime::make<DialogEmailVerify>(me->isYoung())->showModal();
            return;
        case IncentiveAction::ACTION_ID_FACE_BOOK_CONNECT:
            SystemLink::navigateTo("account/promotions");
            return;
        case IncentiveAction::ACTION_ID_FIND_FRIENDS:
            return AddFriendsButton::meetSomebody(invite);
        case IncentiveAction::ACTION_ID_BUY_GEMS:
            SystemLink::navigateTo("payment/buygems");
            return;
        case IncentiveAction::ACTION_ID_CHARM_PARTY:
            SystemLink::navigateTo("menu/events");
            return;
    }
    Output::warn("Could not recognize ActionId:" + std::to_string(actionId));
}

void IncentiveBanners::bannerDeclined() {
    if (!fLocalTest_ && due_) {
        runtime::make<SreqIncentiveBanners>(SreqIncentiveBanners::KactionClickClose, due_->longIncentiveId)->send();
    }
    close();
}

void IncentiveBanners::askAgain() {
    Delayer::call(IncentiveStand::kAgainAfter, {this, &IncentiveBanners::showIncentiveBanner});
}

// --- the reward, and the end ---

void IncentiveBanners::showIncentiveReward(int actionId, int coinAward) {
    close();
    reward_ = {.actionId = actionId, .dCoins = coinAward};
    show(runtime::make<ResultsView>(*this, actionId, coinAward));
}

void IncentiveBanners::onRewardSeen() {
    const bool fFriend = reward_.actionId == IncentiveAction::ACTION_ID_FIND_FRIENDS;
    Ksound::mk(fFriend ? "i/audio/ui/friend_online.mp3" : "i/audio/money/coins.mp3")->play(this);
    if (reward_.dCoins > 0) {
        ShellAddCoinsAnimation::start(SpriteStage2d::mapCoordToGlobal(this, {0, 0}), reward_.dCoins, 3000,
                                      ShellAddCoinsAnimation::kPathSine, 5, 80, 0.3);
    }
    constexpr double kIsRead = 6000;
    Delayer::call(kIsRead, {view_, [this, shown = view_.get()] {
                                if (view_ == shown) close();
                            }});
    askAgain();
}

void IncentiveBanners::hideSaveBanner() {
    constexpr int kAlsoSaves = 6;
    if (defaultActionId_ == IncentiveAction::ACTION_ID_REGISTER || defaultActionId_ == kAlsoSaves) close();
}

void IncentiveBanners::hideCharmPartyBanner() {
    if (defaultActionId_ == IncentiveAction::ACTION_ID_BUY_GEMS) close();
}

void IncentiveBanners::close() {
    if (const Ref<IncentiveView> view = std::exchange(view_, nullptr)) {
        view->close();
        view->removeFromParent();
    }
    due_.reset();
    description_ = nullptr;
    expireDate_ = 0;
}

static const Components::Entry<IncentiveBanners> kIncentiveBannersModule("incentivebanners");

}  // namespace zantalia
