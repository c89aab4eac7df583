#include "client/world/seasons/HolidayTreats.h"

#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/core/PlayerReset.h"
#include "client/core/localization/LString.h"
#include "client/diag/Output.h"
#include "client/model/Kearnitem.h"
#include "client/model/Props.h"
#include "client/protocol/Kserror.h"
#include "client/rooms/Room.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/seasons/SeasonPlaces.h"
#include "client/world/seasons/TreatBasket.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Chance;
using runtime::Clock;
using runtime::make;

static constexpr char kWaitUntil[] = "time";
static const std::vector<const char*> kNoBasketMessages{"world.nobasket1", "world.nobasket2", "world.nobasket3"};
static const std::vector<const char*> kEmptyBasketMessages{"world.notreats1", "world.notreats2"};

HolidayTreats::HolidayTreats(Season season) : season_(std::move(season)), chances_{0.87, 0.093, 0.0337, 0.0033} {
    if (Props::Cheats::fEqualTreatOdds()) chances_.fill(0.25);
}

HolidayTreats::~HolidayTreats() = default;

// --- baskets ---

void HolidayTreats::populateWorldWithBaskets(WorldClient& world) {
    if (!baskets_.empty()) return;
    world_ = &world;
    for (const BasketLocation& location : kBasketLocations) {
        baskets_.push_back(make<TreatBasket>(*this, location));
    }
    timer_ = make<runtime::Timer>(kMinTimeBetweenTreats, 1, runtime::Listener(this, &HolidayTreats::onTimer));
    const double left = SharedObjectHelper::readNumber(kWaitUntil, waitRegister()) - double(Clock::date());
    fEnabled_ = left <= 0 || left >= kMinTimeBetweenTreats;
    if (!fEnabled_) waitFor(left);
}

void HolidayTreats::addBasketsToRoom(Room& room) {
    if (baskets_.empty() || room_ == &room) return;
    room_ = &room;
    for (const Ref<TreatBasket>& basket : baskets_) basket->addToRoom(room);
    updateBaskets(fEnabled_);
    if (!prize_) drawTreat();
}

void HolidayTreats::updateBaskets(bool fEnable) {
    for (const Ref<TreatBasket>& basket : baskets_) {
        basket->updateImage(fEnable && !basket->isEmpty() ? season_.full : season_.empty);
    }
    if (!std::ranges::all_of(baskets_, [](const auto& basket) { return basket->isEmpty(); })) return;
    for (const Ref<TreatBasket>& basket : baskets_) basket->refill();
}

void HolidayTreats::waitFor(double milliseconds) {
    timer_->reset();
    timer_->setDelay(milliseconds);
    timer_->start();
}

void HolidayTreats::onTimer() {
    fEnabled_ = true;
    updateBaskets(true);
}

// --- treats ---

void HolidayTreats::drawTreat() {
    prize_ = nullptr;
    const WorldPerson* me = world_ ? world_->getMe() : nullptr;
    if (!me) return Output::info("can't choose treat because don't know gender");
    const auto& tiers = me->isFemale() ? season_.female : season_.male;
    const double chance = Chance::part();
    double sum = 0;
    for (int tier = 0; tier < kTiers; ++tier) {
        sum += chances_[tier];
        if (sum <= chance) continue;
        prize_ = make<SeasonPrize>(Chance::oneOf(tiers[tier]));
        return;
    }
    Output::error("choose treat failed");
}

void HolidayTreats::setTreatCheat(int itemid) { prize_ = make<SeasonPrize>(itemid); }

// Where another inhabitant lives than in the table, the nearest one looks after the basket.
WorldPerson* HolidayTreats::speakerAt(const TreatBasket& basket) const {
    if (WorldPerson* npc = world_->getPerson(basket.getNPC())) return npc;
    WorldPerson* nearest = nullptr;
    double least = 0;
    for (const Ref<WorldPerson>& person : world_->getPeople()) {
        const Position at = person->getPosition(), to = basket.getPosition();
        const double distance = std::hypot(at.a - to.a, at.b - to.b);
        if (!person->isInhabitant() || (nearest && distance >= least)) continue;
        nearest = person.get();
        least = distance;
    }
    return nearest;
}

Ref<Item> HolidayTreats::collectTreat(TreatBasket& basket) {
    const WorldPerson* me = world_ ? world_->getMe() : nullptr;
    WorldPerson* npc = me ? speakerAt(basket) : nullptr;
    if (!npc || !world_->getMessageHandler()) return nullptr;
    if (!prize_ || !prize_->item()) {
        drawTreat();
        return nullptr;
    }
    const bool fBrought = std::ranges::any_of(
        season_.held, [me](const char* url) { return me->isWearingItem(Interface::imagePathOffset() + url); });
    if (!fBrought) {
        npc->showBubble(LS(Chance::oneOf(kNoBasketMessages), season_.itemName).toString());
        return nullptr;
    }
    if (!fEnabled_ || basket.isEmpty()) {
        npc->showBubble(LS(Chance::oneOf(kEmptyBasketMessages)).toString());
        return nullptr;
    }
    fEnabled_ = false;
    const auto replied = [this, basket = Ref<TreatBasket>(&basket)](int status, Long next) {
        onReply(*basket, status, next.toNumber());
    };
    world_->getMessageHandler()->earnItem(prize_->itemid(), season_.kearnitem, {this, replied});
    return prize_->item();
}

void HolidayTreats::onReply(TreatBasket& basket, int status, double next) {
    if (!world_) return;
    waitFor(next > 0 ? next : kMinTimeBetweenTreats);
    SharedObjectHelper::write(kWaitUntil, double(Clock::date()) + kMinTimeBetweenTreats, true, waitRegister());
    WorldPerson* npc = speakerAt(basket);
    const Kserror answer = Kserror::fromCode(status);
    if (answer != Kserror::Success && answer != Kserror::AlreadyHas) {
        if (npc) npc->showBubble(LS(Chance::oneOf(kEmptyBasketMessages)).toString());
        return basket.enableClick(true);
    }
    basket.updateImage(season_.empty);
    basket.onEarnedItem(answer.fSuccess(), *prize_);
    if (npc) npc->showBubble(prize_->item()->getName() + "!");
    drawTreat();
}

// --- the two seasons ---

static PrizeItems with(PrizeItems items, std::initializer_list<ItemRange> more) {
    const PrizeItems added = itemsOf(more);
    items.insert(items.end(), added.begin(), added.end());
    return items;
}

static HolidayTreats::Season christmas() {
    return {
        .full = "i/avatars/events/christmas/2011/outfit_020/basket",
        .empty = "i/avatars/events/christmas/2011/outfit_020/basketempty",
        .itemName = "Christmas Stocking",
        .held = {"i/avatars/events/christmas/2015/outfit_035/mhold1/left",
                 "i/avatars/events/christmas/2015/outfit_035/fhold1/left"},
        .kearnitem = Kearnitem::ChristmasStockingPrizes,
        .female = {commonSweets(),
                   with(biggerSweets(),
                        {{2050542, 2050546, 1}, {2050555, 2050558, 1}, {2050564, 2050568, 1}, {2050594, 2050598, 1}}),
                   itemsOf({{2056398, 2056399, 1},
                            {2056401, 2056401, 1},
                            {2056417, 2056421, 1},
                            {2056427, 2056431, 1},
                            {2056434, 2056435, 1},
                            {2056437, 2056439, 2},
                            {2056450, 2056459, 1}}),
                   with({2056460, 2026988, 2031847, 2035414, 2040811, 2045066, 2050507}, {{2056407, 2056411, 1}})},
        .male = {
            commonSweets(),
            with(biggerSweets(),
                 {{2050537, 2050541, 1}, {2050551, 2050554, 1}, {2050559, 2050563, 1}, {2050589, 2050593, 1}}),
            itemsOf({{2056396, 2056397, 1},
                     {2056400, 2056400, 1},
                     {2056412, 2056416, 1},
                     {2056422, 2056426, 1},
                     {2056432, 2056433, 1},
                     {2056436, 2056438, 2},
                     {2056440, 2056449, 1}}),
            with({2056460, 2026987, 2031846, 2035413, 2040810, 2045065, 2050506}, {{2056402, 2056406, 1}})}};
}

static HolidayTreats::Season halloween() {
    return {
        .full = "i/avatars/events/halloween/2009/halloween_012/basket",
        .empty = "i/avatars/events/halloween/2009/halloween_012/basketempty",
        .itemName = "Halloween Basket",
        .held = {"i/avatars/events/halloween/2015/outfit_017/fhold1/left",
                 "i/avatars/events/halloween/2015/outfit_017/mhold1/left"},
        .kearnitem = Kearnitem::TickOrTreat,
        .female = {commonSweets(), biggerSweets(),
                   itemsOf({{2055302, 2055306, 1},
                            {2055308, 2055308, 1},
                            {2055314, 2055318, 1},
                            {2055324, 2055328, 1},
                            {2055334, 2055338, 1}}),
                   with({2026155, 2031127, 2034898, 2039919, 2044352, 2049481, 2055294, 2044626, 2049738, 2049743},
                        {{2055339, 2055343, 1}, {2055349, 2055353, 1}})},
        .male = {commonSweets(), biggerSweets(),
                 itemsOf({{2055297, 2055301, 1},
                          {2055307, 2055307, 1},
                          {2055309, 2055313, 1},
                          {2055319, 2055323, 1},
                          {2055329, 2055333, 1}}),
                 with({2026154, 2031126, 2034897, 2039918, 2044351, 2049480, 2055293, 2044626, 2049738, 2049743},
                      {{2055339, 2055348, 1}})}};
}

namespace {
struct Instances {
    Ref<HolidayTreats> christmas, halloween;
};
}  // namespace

static Instances& instances() {
    static auto& instances = *new Instances;
    return instances;
}
static const PlayerReset::Entry kForgetTreats([] { instances() = {}; });

HolidayTreats& ChristmasTreats::getInstance() {
    Ref<HolidayTreats>& treats = instances().christmas;
    if (!treats) treats = make<HolidayTreats>(christmas());
    return *treats;
}
HolidayTreats& HalloweenTreats::getInstance() {
    Ref<HolidayTreats>& treats = instances().halloween;
    if (!treats) treats = make<HolidayTreats>(halloween());
    return *treats;
}

}  // namespace zantalia
