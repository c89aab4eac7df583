// What people do in a room: walk, sit, move, throw.
#include <algorithm>

#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

Spot spotOf(const MessageBody& body, Tag x, Tag y, Tag z) {
    return {double(body.getInteger(x)), double(body.getInteger(y)), double(body.getInteger(z))};
}

// A player speaks for himself; his program also plays the inhabitants' part in games with them.
bool speaksFor(const Person& person, int user) {
    if (user == person.id()) return true;
    const Person* other = person.room() ? person.room()->person(user) : nullptr;
    return other && !other->fPlayer;
}

void relayAnimation(World& world, Connection& by, const Message& asked) {
    const Person& person = *by.person();
    if (!person.room() || !speaksFor(person, asked.getInteger(Tag::kTagUser))) return;
    const bool fEcho = !asked.fHasField(Tag::kTagEcho) || asked.getBoolean(Tag::kTagEcho);
    person.room()->relay(asked, fEcho ? nullptr : &person);
    const bool fOwnMove = asked.getBoolean(Tag::kTagCommand) && asked.getInteger(Tag::kTagUser) == person.id();
    if (!fOwnMove) return;
    world.did(*by.person(), "dance()");
    if (asked.getString(Tag::kTagType) == "vesk") world.did(*by.person(), "earn()");
}

void move(World& world, Connection& by, const Message& asked) {
    const MessageBody* walk = asked.getBody().getChildByTag(Tag::kTagMoving);
    if (!walk) return;
    int speed = walk->getInteger(Tag::kTagSpeed);
    if (speed <= 0) speed = 6000;
    Person& person = *by.person();
    const Spot to = spotOf(*walk, Tag::kTagDestX, Tag::kTagDestY, Tag::kTagDestZ);
    person.walk(to, speed);
    if (!person.room()) return;
    world.did(person, "walk(" + person.room()->path() + " " + std::to_string(std::lround(to.x)) + " " +
                          std::to_string(std::lround(to.y)) + ")");
}

void changeActivity(Connection& by, const Message& asked) {
    Person& person = *by.person();
    const int activity = asked.getInteger(Tag::kTagAction);
    person.activity = activity >= 1 && activity <= 5 ? activity : 1;
    if (!person.room()) return;
    auto news = Message::makeMessage(MsgTag::kTagMessagePlayerActivity);
    news->addInteger(Tag::kTagUser, person.id());
    news->addInteger(Tag::kTagAction, person.activity);
    person.room()->tell(*news);
}

void listSlots(Connection& by, const Message& asked) {
    const Room* room = by.person()->room();
    auto reply = by.reply(asked);
    for (int user : room ? room->slots() : std::vector<int>()) {
        MessageBody& slot = reply->createChild(Tag::kTagSlot);
        slot.addBoolean(Tag::kTagStatus, user != 0);
        slot.addInteger(Tag::kTagUser, user);
    }
    by.send(*reply);
}

void changeSlot(Connection& by, const Message& asked) {
    const Person& person = *by.person();
    if (!person.room()) return;
    const int slot = asked.getInteger(Tag::kTagSlot);
    if (!asked.getBoolean(Tag::kTagTake)) return person.room()->freeSlot(slot, person);
    // A seat, a job and what he holds: who takes more gives the first one back.
    constexpr int kMost = 4;
    const auto held = std::ranges::find(person.room()->slots(), person.id());
    if (std::ranges::count(person.room()->slots(), person.id()) >= kMost)
        person.room()->freeSlot(int(held - person.room()->slots().begin()), person);
    if (person.room()->takeSlot(slot, person)) return;
    // Somebody was quicker: the program hears who sits there.
    const std::vector<int>& slots = person.room()->slots();
    if (slot < 0 || slot >= int(slots.size())) return;
    auto taken = Message::makeMessage(MsgTag::kTagMessageSlotChange);
    taken->addInteger(Tag::kTagUser, slots[std::size_t(slot)]);
    taken->addInteger(Tag::kTagSlot, slot);
    taken->addBoolean(Tag::kTagStatus, true);
    by.send(*taken);
}

}  // namespace

void relayEcho(World& world, Connection& by, const Message& asked) {
    const Person& person = *by.person();
    if (!person.room() || !speaksFor(person, asked.getInteger(Tag::kTagUser))) return;
    const std::string text = asked.getString(Tag::kTagText);
    // What people type is shorter.
    constexpr std::size_t kLongest = 600;
    if (text.size() > kLongest || asked.getString(Tag::kTagChat).size() > kLongest) return;
    if (text == "furniture-update") return relayFurniture(world, person, asked);
    if (text == "message") {
        // Any message could travel in here. Only one does: how the sender looks.
        const MessageBody* inner = asked.getBody().getChild(0);
        if (!inner || inner->getTagValue() != MsgTag::kTagMessageGetDefaultOutfit.getValue() ||
            inner->getInteger(Tag::kTagSlot) != 100 || inner->getInteger(Tag::kTagUser) != person.id()) {
            return;
        }
    }
    person.room()->relay(asked);
    if (text != "throw" || !asked.getString(Tag::kTagURL).ends_with("flower")) return;
    world.inhabitants().gotFlower(person, asked.getInteger(Tag::kTagDestX), asked.getInteger(Tag::kTagDestY));
}

void addRooms(World& world) {
    world.on(MsgTag::kTagMessagePosition, [](Connection& by, const Message& asked) {
        const Spot spot = spotOf(asked.getBody(), Tag::kTagX, Tag::kTagY, Tag::kTagZ);
        Person& person = *by.person();
        if (spot != person.at()) person.walk(spot, 32767);
        // His program believes the first list that it reads, about him, too.
        if (std::exchange(person.fLanding, false) && person.room()) by.send(*person.room()->peopleList());
    });
    world.on(MsgTag::kTagMessageMoveRequest, move);
    world.on(MsgTag::kTagMessageStartAnimation,
             [&world](Connection& by, const Message& asked) { relayAnimation(world, by, asked); });
    world.on(MsgTag::kTagMessageEcho, relayEcho);
    world.on(MsgTag::kTagMessageGetSlots, listSlots);
    world.on(MsgTag::kTagMessageSlotChange, changeSlot);
    world.on(MsgTag::kTagMessageAFK,
             [](Connection& by, const Message& asked) { by.person()->setAway(asked.getBoolean(Tag::kTagStatus)); });
    world.on(MsgTag::kTagMessageNotAFK, [](Connection& by, const Message&) { by.person()->stir(); });
    world.on(MsgTag::kTagMessagePlayerActivity, changeActivity);
}

}  // namespace localworld
