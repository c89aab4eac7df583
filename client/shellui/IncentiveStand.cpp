#include "client/shellui/IncentiveStand.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/core/time/Delayer.h"
#include "client/model/Pcache.h"
#include "client/shell/Place.h"
#include "client/shellui/IIncentiveBanners.h"
#include "client/ui/Kpopnotify.h"
#include "runtime/Clock.h"

namespace zantalia {

static constexpr const char *kGame = "game", *kVisit = "visit";

IncentiveStand::IncentiveStand()
    : params_(runtime::make<NamedValues>(std::initializer_list<std::pair<const std::string, Value>>{
          {"stFrameSuffix", "zt"}, {"stCurrentPlace", ""}, {"rgBarredPlaces", Value::List{kGame, kVisit}}})) {
    setName("incentiveStand");
}

bool IncentiveStand::isBarred() const {
    const std::string place = params_->text("stCurrentPlace").value_or("");
    return place == kGame || place == kVisit;
}

void IncentiveStand::setPlace(const Place* place, int owner) {
    const bool fVisit = place && place->isCondo() && owner > 0 && owner != Pcache::useridMe();
    const bool fGame = place && (place->isGameWrapper() || place->fillsScreen());
    params_->set("stCurrentPlace", fGame ? kGame : fVisit ? kVisit : place ? place->getName() : std::string());
    if (!std::exchange(fWaits_, true)) Delayer::call(kFirstAfter, {this, &IncentiveStand::load});
    if (banners_ && !isReward() && isBarred()) banners_->hideIncentiveBanner();
}

void IncentiveStand::onRoomSeen() {
    if (!banners_ || isReward() || isBarred()) return;
    const bool fUnseen = !isEmpty() && seen_ != offer();
    if (fUnseen) banners_->hideIncentiveBanner();
    if (!fUnseen && runtime::Clock::now() - asked_ < kAgainAfter) return;
    asked_ = runtime::Clock::now();
    banners_->showIncentiveBanner();
}

const runtime::DisplayObject* IncentiveStand::offer() const {
    const auto* module = dynamic_cast<const runtime::Container*>(module_.get());
    return module && module->numChildren() > 0 ? module->childAt(0) : nullptr;
}

bool IncentiveStand::isEmpty() const { return !offer(); }
bool IncentiveStand::isReward() const { return offer() && offer()->name() == "incentiveReward"; }

bool IncentiveStand::show(bool fRoom) {
    fRoom = fRoom && (isReward() || Kpopnotify::ActionPrompt.fEnabled());  // some rooms offer nothing
    const bool fFirst = fRoom && seen_ != offer();
    if (fFirst) {
        seen_ = offer();
        since_ = runtime::Clock::now();
    }
    setVisible(fRoom);
    if (fFirst && isReward()) banners_->onRewardSeen();
    if (fRoom && runtime::Clock::now() - since_ > kIsRead) banners_->hideIncentiveBanner();
    return fFirst;
}

void IncentiveStand::addReward(int action, int coins) {
    rewards_.emplace_back(action, coins);
    load();
    nextReward();
}

void IncentiveStand::nextReward() {
    if (rewards_.empty() || !banners_ || isReward()) return;
    const auto [action, coins] = rewards_.front();
    rewards_.pop_front();
    banners_->showIncentiveReward(action, coins);
}

void IncentiveStand::load() {
    if (std::exchange(fLoads_, true)) return;
    const std::string address = Interface::getPathOffset() + "games/info/incentivebanners";
    if (ComponentFactory::isRegistered(address)) {
        ComponentFactory::createComponent(address, params_, {this, &IncentiveStand::onLoaded});
    }
}

void IncentiveStand::onLoaded(const Ref<runtime::DisplayObject>& module) {
    module_ = addChild(module);
    banners_ = dynamic_cast<IIncentiveBanners*>(module.get());
    asked_ = runtime::Clock::now();
    nextReward();
}

}  // namespace zantalia
