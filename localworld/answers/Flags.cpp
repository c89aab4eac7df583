// Who wants whom gone from the room.
#include <set>

#include "localworld/World.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

// So many different people must want somebody gone.
constexpr std::size_t kFlagsToBoot = 3;

struct Flags : runtime::Shared {
    std::map<int, std::set<int>> by;  // who flagged whom, in the room where he is
};

void flag(Flags& flags, const Person& from, int user) {
    const Person* to = from.room() ? from.room()->person(user) : nullptr;
    if (!to || !to->town || to == &from) return;
    std::set<int>& people = flags.by[user];
    people.insert(from.id());
    auto news = Message::makeMessage(MsgTag::kTagMessageBootFlag);
    news->addBoolean(Tag::kTagStatus, true);
    news->addInteger(Tag::kTagUser, user);
    news->addInteger(Tag::kTagFromPlayer, from.id());
    news->addInteger(Tag::kTagTotal, int(people.size()));
    news->addBoolean(Tag::kTagAction, people.size() >= kFlagsToBoot);
    to->town->send(*news);
}

}  // namespace

void addFlags(World& world) {
    auto flags = runtime::make<Flags>();
    world.onArrival([flags](Person& person) { flags->by.erase(person.id()); });
    world.on(MsgTag::kTagMessageBootFlag, [flags](Connection& by, const Message& asked) {
        flag(*flags, *by.person(), asked.getInteger(Tag::kTagUser));
    });
}

}  // namespace localworld
