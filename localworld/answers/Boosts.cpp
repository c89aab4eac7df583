// What fills the meter of prize tokens faster, in percent: a residence, and company.
#include "localworld/answers/Boosts.h"

#include "client/model/VeskBoost.h"
#include "localworld/World.h"

namespace localworld {

static int ofResidence(const Account& account) {
    constexpr int kResident = 20, kClub = 30;
    return account.isInClub() ? kClub : account.isResident() ? kResident : 0;
}

static int ofGroup(const Person& person) {
    constexpr int kForEach = 5;
    return kForEach * person.fellows;
}

int boostOf(const Person& person) { return ofResidence(person.account) + ofGroup(person); }

void tellBoost(const World& world, const Person& person) {
    const zantalia::BoostParts parts{
        .total = boostOf(person), .groupAll = ofGroup(person), .resident = ofResidence(person.account)};
    world.tell(person.id(), *messageWith(MsgTag::kTagMessageNotification, zantalia::BoostNews{parts}));
}

static const World::Entry kBoostsAnswers([](World& world) {
    world.onArrival([&world](Person& person) { tellBoost(world, person); });
});

}  // namespace localworld
