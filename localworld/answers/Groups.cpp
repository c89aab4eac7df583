// People who go around together.
#include <algorithm>
#include <map>

#include "client/model/GroupInvite.h"
#include "localworld/Asked.h"
#include "localworld/Inhabitants.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Boosts.h"
#include "localworld/answers/Charms.h"
#include "localworld/answers/Meetings.h"
#include "localworld/answers/Talk.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Loop;
using zantalia::AskIntoGroup;
using zantalia::GroupMembers;
using zantalia::GroupNews;
using zantalia::WhisperChat;

class Groups : public runtime::Shared {
public:
    using Users = std::vector<int>;

    // Everybody in the user's group with himself, or nobody.
    Users of(int user) const {
        auto found = std::find_if(groups_.begin(), groups_.end(), [&](const Users& g) { return holds(g, user); });
        return found == groups_.end() ? Users() : *found;
    }
    // He and his company.
    Users with(int user) const {
        const Users group = of(user);
        return group.empty() ? Users{user} : group;
    }
    bool hasRoom(int user, int inviter) const {
        return int(with(user).size() + with(inviter).size()) <= zantalia::kMostInGroup;
    }
    // Whoever has company brings it along.
    void join(int user, int inviter) {
        Users all = with(inviter);
        std::ranges::copy(with(user), std::back_inserter(all));
        std::erase_if(groups_, [&](const Users& one) { return holds(all, one.front()); });
        groups_.push_back(all);
    }
    // One alone is no group.
    void leave(int user) {
        for (Users& one : groups_) std::erase(one, user);
        std::erase_if(groups_, [](const Users& one) { return one.size() < 2; });
    }

    static bool holds(const Users& users, int user) { return std::count(users.begin(), users.end(), user); }

    std::map<int, double> until;  // townspeople stay: whoever is asked again, stays anew

private:
    std::vector<Users> groups_;
};

GroupMembers membersOf(const Groups::Users& users) {
    GroupMembers members;
    for (int user : users) members.people.push_back({user});
    return members;
}

void together(const World& world, int user, int fellows) {
    Person* person = world.person(user);
    if (!person) return;
    person->fellows = fellows;
    tellBoost(world, *person);
}

void tellGroup(const World& world, const Groups::Users& users) {
    const Ref<Message> news = messageWith(MsgTag::kTagMessageGroup, membersOf(users));
    for (int user : users) {
        world.tell(user, *news);
        together(world, user, int(users.size()) - 1);
    }
}

void leave(World& world, Groups& groups, int user);

void sendHome(World& world, int inhabitant) {
    if (!hasDate(world, inhabitant)) world.inhabitants().comeHome(inhabitant);
}

// All that they have asked each other is settled.
void goTogether(World& world, Groups& groups, int user, int inviter) {
    const Groups::Users his = groups.with(user), hers = groups.with(inviter);
    groups.join(user, inviter);
    tellGroup(world, groups.of(user));
    for (int one : his) {
        for (int other : hers) world.asked().done(Asked::Group, one, other);
    }
}

// Whoever waits for an answer hears why there is no more to come, and so does the sign that he has asked.
void tellOver(World& world, int user, int other, const char* why = nullptr) {
    GroupNews news;
    news.userid = other;
    world.tell(user, *messageWith(MsgTag::kTagMessageJoinReply, news));
    const Account* account = world.account(other);
    if (why && account) tellUnheard(world, user, why, world.nameOf(*account));
}

void groupAnswered(World& world, const Asked::Question& question, Asked::End how) {
    if (how == Asked::End::No) tellOver(world, question.from, question.to, "talk.no.group");
    if (how == Asked::End::Gone) tellOver(world, question.from, question.to, "talk.no_answer");
    if (how == Asked::End::TakenBack) tellOver(world, question.to, question.from);
}

// All who go around with the one, with all who go around with the other.
bool getOn(World& world, const Groups& groups, int user, int inviter) {
    const Groups::Users hers = groups.with(inviter);
    return std::ranges::all_of(groups.with(user), [&](int his) {
        return std::ranges::all_of(hers, [&](int one) { return mayReach(world, his, one, Way::Meet).fSuccess(); });
    });
}

// One of these two won't, or somebody whom they go around with.
const char* whyNot(World& world, int user, int inviter) {
    return mayReach(world, user, inviter, Way::Meet).fSuccess() ? "talk.group_blocked" : "talk.no.group";
}

// He thinks for a moment, and goes along for a while.
void ask(World& world, const Ref<Groups>& groups, int inhabitant, int from) {
    constexpr double kThinks = 2000;
    const auto comeAlong = [&world, groups, inhabitant, from] {
        const Person* player = world.person(from);
        if (!player || !player->room() || Groups::holds(groups->of(from), inhabitant)) return;
        // Who is on duty has tasks for others, who look for him: he stays.
        const bool fMay =
            !world.person(inhabitant)->fOnDuty && !hasDate(world, inhabitant, from) && groups->of(inhabitant).empty() &&
            groups->hasRoom(inhabitant, from) && getOn(world, *groups, inhabitant, from);
        if (!fMay || !world.inhabitants().follow(inhabitant, *player)) {
            return tellOver(world, from, inhabitant, "talk.no.group");
        }
        goTogether(world, *groups, inhabitant, from);
        world.person(inhabitant)->chat(world.inhabitants().lineFor("group", player->account));
        groups->until[inhabitant] = Clock::now() + Inhabitants::kStaysInGroup;
        const auto goHome = [&world, groups, inhabitant] {
            // The inhabitant is home, or at a party by now, or goes around with somebody else.
            if (groups->of(inhabitant).empty() || Clock::now() < groups->until[inhabitant]) return;
            leave(world, *groups, inhabitant);
            sendHome(world, inhabitant);
        };
        Loop::get().callAt(groups->until[inhabitant], {&world, goHome});
    };
    Loop::get().callAt(Clock::now() + kThinks, {&world, comeAlong});
}

// Whether he may go there, too. Nobody follows a pair, unless he is one of them, or is called away from his date.
bool comesAlong(World& world, const Person& who, const Person& to) {
    const Room& there = *to.room();
    const int host = there.owner();
    const Ref<Room> his = world.roomFor(who, {.room = there.path(), .owner = host, .details = there.details()});
    return (!isForTwo(world, there.path()) || his == &there) && !hasDate(world, who.id()) &&
           !hasHadParty(who.account, there.path()) && !world.shutBy(who, there) && who.room() != his;
}

void tellInvitation(World& world, const Person& from, const Person& to, int type = 1) {
    GroupNews invitation{world.whereabouts(*from.room()), type, comesAlong(world, to, from)};
    invitation.userid = from.id();
    world.tell(to.id(), *messageWith(MsgTag::kTagMessageInvite, invitation));
}

// One of them has gone on: a yes leads elsewhere now, and the question says where.
void tellWhereItLeads(World& world, const Asked::Question& question) {
    const Person *from = world.person(question.from), *to = world.person(question.to);
    if (from && to && from->room() && comesAlong(world, *to, *from)) tellInvitation(world, *from, *to);
}

// Asks his next program again, where she is. Elsewhere it hears where a yes leads.
void askHere(World& world, const Asked::Question& question) {
    const Person *from = world.person(question.from), *to = world.person(question.to);
    if (from && to && from->room() && !comesAlong(world, *to, *from)) tellInvitation(world, *from, *to);
}

void invite(World& world, const Ref<Groups>& groups, const Person& from, const AskIntoGroup& asked) {
    const Person* to = world.person(asked.userid);
    if (to == &from || !from.room()) return;
    if (!to) return tellOver(world, from.id(), asked.userid, "talk.no_answer");
    if (!getOn(world, *groups, to->id(), from.id())) {
        return tellOver(world, from.id(), to->id(), whyNot(world, to->id(), from.id()));
    }
    if (!to->fPlayer) return ask(world, groups, to->id(), from.id());
    world.asked().ask({Asked::Group, from.id(), to->id()});
    tellInvitation(world, from, *to, asked.type);
}

void join(World& world, Groups& groups, const Person& joining, const GroupNews& asked) {
    const Asked::Question question{Asked::Group, asked.userid, joining.id()};
    if (!asked.fJoin) return world.asked().end(question, Asked::End::No);
    const Person* inviter = world.person(asked.userid);
    // The two may both have asked, and said yes at the same moment.
    const bool fTogether = Groups::holds(groups.of(asked.userid), joining.id());
    const bool fHere = (world.asked().accepted(question) || fTogether) && inviter && inviter->room();
    const bool fGetOn = fHere && getOn(world, groups, joining.id(), inviter->id());
    const bool fJoined = fHere && (fTogether || (fGetOn && groups.hasRoom(joining.id(), inviter->id())));
    GroupNews reply;
    if (fJoined) {
        const bool fAwaits = fTogether && joining.room() && comesAlong(world, *inviter, joining);  // on his way already
        const bool fGoes = !fAwaits && comesAlong(world, joining, *inviter);
        reply = {world.whereabouts(*inviter->room()), asked.type, fGoes, true};
    }
    if (!fJoined) {
        reply.why =
            world.texts(joining.id())
                .text(!fHere    ? "talk.group_left"
                      : !fGetOn ? "talk.group_blocked"
                                : "talk.group_is_full",
                      {std::to_string(zantalia::kMostInGroup)});
    }
    reply.userid = asked.userid;
    reply.fJoin = true;
    world.tell(joining.id(), *messageWith(MsgTag::kTagMessageJoinReply, reply));
    if (fHere && !fJoined) {
        const char* why = fGetOn ? "talk.group_full" : whyNot(world, joining.id(), inviter->id());
        tellOver(world, inviter->id(), joining.id(), why);
    }
    if (fJoined && !fTogether) goTogether(world, groups, joining.id(), inviter->id());
}

void leave(World& world, Groups& groups, int user) {
    Groups::Users others = groups.of(user);
    if (others.empty()) return;
    std::erase(others, user);
    groups.leave(user);
    world.tell(user, *messageWith(MsgTag::kTagMessageLeaveGroup));
    together(world, user, 0);
    // Inhabitants don't go about alone.
    const auto isPlayer = [&](int id) { return world.person(id) && world.person(id)->fPlayer; };
    if (std::ranges::none_of(others, isPlayer)) {
        for (int id : others) {
            groups.leave(id);
            together(world, id, 0);
            sendHome(world, id);
        }
        return;
    }
    // The last one gets a list without anybody.
    if (others.size() > 1) return tellGroup(world, others);
    world.tell(others[0], *messageWith(MsgTag::kTagMessageGroup));
    together(world, others[0], 0);
}

// The others may come along. Who can't, or needn't, is asked no more.
void lead(World& world, const Groups& groups, const Person& person) {
    if (!person.room() || isForTwo(world, person.room()->path())) return;
    Whereabouts where = world.whereabouts(*person.room());
    where.userid = person.id();
    for (int user : groups.of(person.id())) {
        const Person* other = world.person(user);
        if (!other || other == &person) continue;
        if (!other->fPlayer && other->room() != person.room() && !hasDate(world, user)) {
            world.inhabitants().follow(user, person);
        }
        where.fJoin = comesAlong(world, *other, person);
        world.tell(user, *messageWith(MsgTag::kTagMessageFollowMe, where));
    }
}

// Leads him to whom he has left behind: where his new program took him, he hasn't chosen. False: there is nobody.
bool callBack(World& world, const Groups& groups, const Person& person) {
    const Groups::Users group = groups.of(person.id());
    for (int user : group) {
        const Person* other = world.person(user);
        if (!other || !other->fPlayer || !other->room() || !comesAlong(world, person, *other)) continue;
        Whereabouts where = world.whereabouts(*other->room());
        where.userid = other->id();
        where.fJoin = true;
        world.tell(person.id(), *messageWith(MsgTag::kTagMessageGroup, membersOf(group)));  // else it knows of none yet
        world.tell(person.id(), *messageWith(MsgTag::kTagMessageFollowMe, where));
        return true;
    }
    return false;
}

void talk(const World& world, const Groups& groups, const Person& from, const WhisperChat& asked) {
    const std::string text = lineOf(world, asked.text);
    if (text.empty()) return;
    const Ref<Message> line = messageWith(MsgTag::kTagMessageReceivedGroupChat, GameChatNews{from.id(), text});
    const Groups::Users group = groups.of(from.id());
    for (int user : group) world.tell(user, *line);
    if (!group.empty()) return;
    world.tell(from.id(), *line);
    tellUnheard(world, from.id(), "talk.group_ended");
}

}  // namespace

static const World::Entry kGroupsAnswers([](World& world) {
    auto groups = runtime::make<Groups>();
    world.onPresence([&world, groups](Person& person, bool fHere) {
        if (!fHere && !person.fGoesOn) leave(world, *groups, person.id());
        if (fHere) person.fellows = int(groups->with(person.id()).size()) - 1;
    });
    world.asked().enter(
        Asked::Group, {Asked::Lasts::WhileHere, Asked::Takes::OneOfEach,
                       [&world](const Asked::Question& q, Asked::End how) { groupAnswered(world, q, how); },
                       [&world](const Asked::Question& q) { askHere(world, q); }});
    // Who is blocked goes by himself, and so does a townsperson who is sent home.
    for (const char* deed : {"block", "sendHome"}) {
        world.onDeed(deed, [&world, groups](const Person& person, int other) {
            if (!Groups::holds(groups->of(person.id()), other)) return;
            leave(world, *groups, other);
            const bool fGoOn = !groups->of(person.id()).empty();  // also those with whom he came
            if (fGoOn) tellUnheard(world, other, "talk.group_blocked");
        });
    }
    world.onArrival([&world, groups](Person& person) {
        const bool fStays = person.left && person.left == person.room();  // his next program shows the same room
        const bool fCalled = person.left && !fStays && callBack(world, *groups, person);
        if (!fStays && !fCalled) lead(world, *groups, person);
        for (const auto& [from, to] : {std::pair(person.id(), 0), std::pair(0, person.id())}) {
            for (const Asked::Question& one : world.asked().open(Asked::Group, from, to)) tellWhereItLeads(world, one);
        }
    });
    world.on(MsgTag::kTagMessageInvite, [&world, groups](Connection& by, const Question<AskIntoGroup>& asked) {
        invite(world, groups, *by.person(), asked);
    });
    world.on(MsgTag::kTagMessageJoinGroup, [&world, groups](Connection& by, const Question<GroupNews>& asked) {
        join(world, *groups, *by.person(), asked);
    });
    world.on(MsgTag::kTagMessageLeaveGroup,
             [&world, groups](Connection& by, const Message&) { leave(world, *groups, by.person()->id()); });
    world.on(MsgTag::kTagMessageSendGroupChat, [&world, groups](Connection& by, const Question<WhisperChat>& asked) {
        talk(world, *groups, *by.person(), asked);
    });
    world.on(MsgTag::kTagMessageGroup, [&world, groups](Connection& by, const Message& asked) {
        by.answer(asked, membersOf(groups->of(by.person()->id())));
        tellBoost(world, *by.person());  // a program that knows of no group takes no group's share
    });
});

}  // namespace localworld
