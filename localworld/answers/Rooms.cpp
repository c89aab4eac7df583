// What people do in a room: walk, sit, move, throw.
#include "localworld/answers/Rooms.h"

#include <algorithm>

#include "client/avatar/OutfitMessages.h"
#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "localworld/answers/Homes.h"
#include "localworld/answers/Talk.h"

namespace localworld {
namespace {

using zantalia::OutfitMessage;
using zantalia::SlotChange;
using zantalia::SlotList;
using zantalia::StandAt;
using zantalia::StartAnimation;
using zantalia::WalkRequest;

Spot spotOf(const auto& place) { return {double(place.x), double(place.y), double(place.z)}; }

// A player speaks for himself; his program also plays the inhabitants' part in games with them.
bool speaksFor(const Person& person, int user) {
    if (user == person.id()) return true;
    const Person* other = person.room() ? person.room()->person(user) : nullptr;
    return other && !other->fPlayer;
}

void relayAnimation(World& world, Connection& by, const Question<StartAnimation>& asked) {
    Person& person = *by.person();
    if (!person.room() || !speaksFor(person, asked.userid)) return;
    if (asked.type != "idle0") person.stir();  // who stands still breathes
    person.room()->relay(asked, asked.fEcho ? nullptr : &person);
    if (person.isAway()) person.tellAway();  // to their programs whoever moves is awake
    if (!asked.fEarn || asked.userid != person.id()) return;
    world.did(person, "dance()");
    if (asked.type == "vesk") world.did(person, "earn()");
}

void move(World& world, Connection& by, const Question<WalkRequest>& asked) {
    if (!asked.to) return;
    Person& person = *by.person();
    const Spot to = spotOf(*asked.to);
    person.walk(to, asked.to->speed > 0 ? asked.to->speed : zantalia::kWalkingSpeed);
    if (!person.room()) return;
    world.did(person, "walk(" + person.room()->path() + " " + std::to_string(std::lround(to.x)) + " " +
                          std::to_string(std::lround(to.y)) + ")");
}

void changeActivity(Connection& by, const Question<UserAction>& asked) {
    Person& person = *by.person();
    const int activity = asked.action >= 1 && asked.action <= 5 ? asked.action : 1;
    if (activity == person.activity) return;  // his program says it anew whenever it is back
    person.activity = activity;
    person.stir();
    if (!person.room()) return;
    person.room()->tell(*messageWith(MsgTag::kTagMessagePlayerActivity, UserAction{person.id(), person.activity}));
}

void listSlots(Connection& by, const Message& asked) {
    SlotList list;
    for (int user : by.person()->room() ? by.person()->room()->slots() : std::vector<int>()) {
        list.slots.push_back({user, user != 0});
    }
    by.answer(asked, list);
}

void changeSlot(Connection& by, const Question<SlotChange>& asked) {
    const Person& person = *by.person();
    if (!person.room()) return;
    const int slot = asked.slot;
    if (!asked.fTake.value_or(false)) return person.room()->freeSlot(slot, person);
    // A seat, a job and what he holds: who takes more gives the first one back.
    constexpr int kMost = 4;
    const auto held = std::ranges::find(person.room()->slots(), person.id());
    if (std::ranges::count(person.room()->slots(), person.id()) >= kMost)
        person.room()->freeSlot(int(held - person.room()->slots().begin()), person);
    if (person.room()->takeSlot(slot, person)) return;
    // Somebody was quicker: the program hears who sits there.
    const std::vector<int>& slots = person.room()->slots();
    if (slot < 0 || slot >= int(slots.size())) return;
    by.send(*messageWith(
        MsgTag::kTagMessageSlotChange, SlotChange{.slot = slot, .userid = slots[std::size_t(slot)], .fTaken = true}));
}

}  // namespace

void relayEcho(World& world, Connection& by, const Message& asked) {
    Person& person = *by.person();
    auto echo = readRecord<zantalia::Echo>(asked);
    const std::string& text = echo.text;
    if (!person.room() || !speaksFor(person, echo.userid)) return;
    // What people type is shorter.
    constexpr std::size_t kLongest = 600;
    if (text.size() > kLongest || echo.chat.size() > kLongest) return;
    // Programs throw for the townspeople, and put no words into their mouths.
    const bool fSpeaks = text.starts_with("chat") || !echo.chat.empty() || echo.prize;
    if (fSpeaks && echo.userid != person.id()) return;
    if (text == "updateFurniture") return;  // only the world says that: each program then asks for the whole home
    if (text == "furniture-update") return relayFurniture(world, person, asked);
    if (text == "message") {
        // Any message could travel in here. Only one does: how the sender looks.
        const MessageBody* inner = asked.getBody().getChild(0);
        if (!inner || inner->getTagValue() != MsgTag::kTagMessageGetDefaultOutfit.getValue()) return;
        const auto outfit = readRecord<OutfitMessage>(*inner);
        if (outfit.slot != OutfitMessage::kCurrentSlot || outfit.userid != person.id()) return;
        return person.tellLooks(asked, outfit.items ? outfit.items->list.size() : 0);
    }
    if (fSpeaks) {  // as in the chat
        echo.text = lineOf(world, text);
        echo.chat = lineOf(world, echo.chat);
    }
    person.room()->relay(fSpeaks ? *messageWith(MsgTag::kTagMessageEcho, echo) : asked);
    if (text != "throw" || !(echo.url.ends_with("flower") || echo.url.ends_with("rose"))) return;
    world.inhabitants().gotFlower(person, echo.x.value_or(0), echo.y.value_or(0));
}

static const World::Entry kRoomsAnswers([](World& world) {
    world.on(MsgTag::kTagMessagePosition, [](Connection& by, const Question<StandAt>& asked) {
        const Spot spot = spotOf(asked);
        Person& person = *by.person();
        if (spot != person.at()) person.walk(spot, zantalia::kInstantSpeed);
        // His program believes the first list that it reads, about him, too.
        if (std::exchange(person.fLanding, false) && person.room()) by.send(*person.room()->peopleList());
    });
    world.on(MsgTag::kTagMessageMoveRequest, move);
    world.on(MsgTag::kTagMessageStartAnimation, relayAnimation);
    world.on(MsgTag::kTagMessageEcho, relayEcho);
    world.on(MsgTag::kTagMessageGetSlots, listSlots);
    world.on(MsgTag::kTagMessageSlotChange, changeSlot);
    world.on(MsgTag::kTagMessageAFK,
             [](Connection& by, const Question<UserStatus>& asked) { by.person()->setAway(asked.fStatus); });
    world.on(MsgTag::kTagMessageNotAFK, [](Connection& by, const Message&) { by.person()->stir(); });
    world.on(MsgTag::kTagMessagePlayerActivity, changeActivity);
});

}  // namespace localworld
