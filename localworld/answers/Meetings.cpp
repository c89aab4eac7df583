// At match-up parties of the sister world people ask each other out, with a present. Two who agree meet in a place of
// their own.
#include "localworld/answers/Meetings.h"

#include <algorithm>
#include <map>

#include "client/model/GiftConstantsQV.h"
#include "client/party/meetings/MeetingRecord.h"
#include "localworld/Asked.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Inhabitants.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Talk.h"
#include "runtime/Chance.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Json;
using zantalia::GiftConstantsQV;
using zantalia::Meeting;
using zantalia::MeetingInvite;
using zantalia::MeetingReply;

constexpr const char* kDate = "date";        // who has agreed to come, until the two meet
constexpr const char* kSetsOut = "setsOut";  // to that date: he has been nowhere since
constexpr double kOnTheWay = kMinutes;       // at most; who comes later may find him with somebody else

// Who has no date sits by himself.
RoomDetails tableOf(World& world, const Person& player) {
    const Cell table = world.store().one("SELECT number FROM tables WHERE player = ?", {player.id()});
    const std::int64_t number = table.isNull() ? -player.id() : table.number();
    return RoomDetails::parse("kDBGroupID,INTEGER," + std::to_string(number));
}

class Meetings : public runtime::Shared {
public:
    explicit Meetings(World& world) : world_(world) {
        const Json& plan = world.plan("parties")["for two"];
        for (const Json& line : plan["lines"]) evening_.lines.push_back(line.text());
        evening_.greeting = plan["greeting"].text();
        world.asked().enter(Asked::Date, {Asked::Lasts::WhileHere, Asked::Takes::One,
                                          [this](const Asked::Question& q, Asked::End how) { over(q, how); }});
    }

    void ask(const Person& from, const MeetingInvite& invite) {
        if (invite.from != from.id()) return;
        if (invite.action == MeetingInvite::LOVE_HOTEL_CANCEL) {
            return world_.asked().end(questionOf(invite), Asked::End::TakenBack);
        }
        const Person* to = world_.person(invite.to);
        const Account* other = world_.account(invite.to);
        const bool fHere = to && to->room() == from.room();
        const Item* gift = world_.catalogue().item(invite.itemid);
        const bool fGift = gift && std::ranges::count(GiftConstantsQV::rgitemidVeroZiduda, gift->id);
        if (other && !fHere) {
            tellUnheard(world_, from.id(), "danceoff.elsewhere", world_.nameOf(*other));
            return answer(invite, from.id(), false, Kserror::WrongPlace);
        }
        if (!fGift || gift->gems != invite.gems || !fHere || to == &from) {
            return answer(invite, from.id(), false, Kserror::UnexpectedError);
        }
        if (const Kserror refused = mayReach(world_, from.id(), to->id(), Way::Meet); !refused.fSuccess()) {
            answer(invite, from.id(), false);
            return tellRefused(world_, from.id(), to->id(), refused);
        }
        if (from.account.gems < gift->gems) return answer(invite, from.id(), false, Kserror::InsufficientMoney);
        // Who asks back has said yes.
        for (const Asked::Question& question : world_.asked().open(Asked::Date, invite.to, invite.from)) {
            return decide(meetingOf(question), true);
        }
        world_.asked().ask(questionOf(invite));
        if (to->fPlayer) return tell(to->id(), MsgTag::kTagMessageMeetingInvite, invite);
        makeUpHisMind(invite);
    }

    void reply(const Person& by, const MeetingReply& reply) {
        if (reply.to != by.id()) return;
        const auto before = std::ranges::find(takenBack_, questionOf(reply));
        const bool fBefore = before != takenBack_.end();
        if (fBefore) takenBack_.erase(before);
        if (reply.fAccepted || !fBefore) decide(reply, reply.fAccepted);
    }

    void gone(int user) {
        std::erase_if(takenBack_, [user](const Asked::Question& question) { return question.to == user; });
    }

    // Whoever comes again sits by himself.
    void blocked(int by, int other) const {
        world_.store().run(
            "DELETE FROM tables WHERE player = ? AND number = (SELECT number FROM tables WHERE player = ?)",
            {by, other});
    }

    // Whose program ended between the yes and his arrival finds his date at their table, or waits there for the other,
    // who may have to begin anew, too. None: nobody comes.
    Ref<Room> whereAwaited(const Person& player) const {
        const int partner = int(player.account.facts[kDate].integer());
        const bool fSetsOut = partner && player.account.facts[kSetsOut].flag();
        if (!fSetsOut || hasDate(world_, partner, player.id())) return nullptr;
        const Ref<Room> table =
            world_.room(world_.texts().placePath(Meeting::LOVE_HOTEL_PLACE_ID), 0, tableOf(world_, player));
        const Person* other = world_.person(partner);
        const bool fComes = isOnHisWay(partner, player.id()) || isOnHisWay(player.id(), partner) ||
                            table->person(partner) || (other && !other->fPlayer);
        return fComes ? table : nullptr;
    }

    // Whoever of the town has agreed comes as soon as the player is there.
    void arrived(Person& player) {
        if (player.account.facts[kSetsOut].flag()) {
            world_.accounts().change(player.account, [](Account& changed) { changed.facts.remove(kSetsOut); });
        }
        const int partner = int(player.account.facts[kDate].integer());
        if (!partner || !isForTwo(world_, player.room()->path())) return;
        if (hasDate(world_, partner, player.id())) return;  // he comes another time
        world_.accounts().change(player.account, [](Account& changed) { changed.facts.remove(kDate); });
        if (!mayReach(world_, partner, player.id(), Way::Meet).fSuccess()) return;  // blocked since
        constexpr double kEvening = 10 * kMinutes;
        constexpr Spot kBesideDoor{1561, 729, 0};  // a chair in the first picture
        world_.inhabitants().meet(partner, Ref<Room>(player.room()), Clock::now() + kEvening, kBesideDoor);
        world_.inhabitants().celebrate(partner, evening_);
    }

private:
    using Clock = runtime::Clock;

    // Most people of the town are glad to be asked, and nobody refuses a ring.
    void makeUpHisMind(const Meeting& meeting) {
        constexpr double kThinking = 4000, kWilling = 0.75, kForEachGem = 0.03;
        const double willing = kWilling + kForEachGem * meeting.gems;
        runtime::Loop::get().callAt(
            Clock::now() + kThinking, {this, [this, meeting, fYes = Chance::part() < willing] {
                                           decide(meeting, fYes && !isTaken(meeting.to, meeting.from));
                                       }});
    }

    bool isOnHisWay(int asker, int asked) const {
        const auto promised = promised_.find(asked);
        return promised != promised_.end() && promised->second.to == asker && Clock::now() < promised->second.until;
    }

    // The neighbour has a date, or has just said yes to somebody else, who is on his way.
    bool isTaken(int neighbour, int asker) const {
        const auto promised = promised_.find(neighbour);
        const bool fWaits = promised != promised_.end() && Clock::now() < promised->second.until;
        return (fWaits && promised->second.to != asker) || hasDate(world_, neighbour, asker);
    }

    static Asked::Question questionOf(const Meeting& meeting) {
        return {Asked::Date, meeting.from, meeting.to, meeting.itemid};
    }

    Meeting meetingOf(const Asked::Question& question) const {
        const int gift = int(question.about);
        return {gift, world_.catalogue().item(gift)->gems, question.to, question.from};
    }

    void over(const Asked::Question& question, Asked::End how) {
        const Meeting meeting = meetingOf(question);
        const bool fTakenBack = how == Asked::End::TakenBack || how == Asked::End::Anew;
        if (fTakenBack) {
            const Person* asked = world_.person(question.to);
            if (asked && asked->fPlayer) takenBack_.push_back(question);
            tell(
                meeting.to, MsgTag::kTagMessageMeetingInvite, MeetingInvite{meeting, MeetingInvite::LOVE_HOTEL_CANCEL});
        }
        if (how != Asked::End::Anew) answer(meeting, meeting.from, false);
        if (!fTakenBack) answer(meeting, meeting.to, false);
    }

    // Only what was asked can be agreed to, and once.
    void decide(const Meeting& meeting, bool fYes) {
        if (!fYes) return world_.asked().end(questionOf(meeting), Asked::End::No);
        Person* from = world_.person(meeting.from);
        if (!from || !world_.asked().accepted(questionOf(meeting))) {
            return tellAsksNoMore(world_, meeting.to, meeting.from);
        }
        if (!give(*from, meeting)) {
            answer(meeting, meeting.to, false);
            tellUnheard(
                world_, meeting.to, "veroziduda.dialogs.invitation_retracted.body", world_.nameOf(from->account));
            return answer(meeting, meeting.from, false, Kserror::InsufficientMoney);
        }
        for (const auto& [one, other] : {std::pair(meeting.from, meeting.to), std::pair(meeting.to, meeting.from)}) {
            Account* player = world_.accounts().find(one);
            if (!player) continue;
            world_.accounts().change(*player, [&](Account& changed) {
                changed.facts.set(kDate, other);
                changed.facts.set(kSetsOut, true);
            });
        }
        promised_[meeting.to] = {meeting.from, Clock::now() + kOnTheWay};
        layTable(meeting);
        answer(meeting, meeting.from, true);
        answer(meeting, meeting.to, true);
        // Whoever else waits for one of them.
        for (int one : {meeting.from, meeting.to}) {
            for (const Asked::Question& other : world_.asked().open(Asked::Date, one, 0)) {
                world_.asked().end(other, Asked::End::Anew);
            }
            for (const Asked::Question& other : world_.asked().open(Asked::Date, 0, one)) {
                world_.asked().end(other, Asked::End::No);
            }
        }
    }

    bool give(Person& from, const Meeting& meeting) {
        std::vector<Owned> gift;
        const std::vector<Wish> wishes{{world_.catalogue().item(meeting.itemid), 1, 0}};
        bool fBought = false;
        world_.store().together([&] {
            fBought = world_.accounts().buy(from.account, wishes, &gift) == Purchase::Done;
            if (fBought) deliver(world_, from, meeting.to, gift);
        });
        if (fBought) tellOwnDetails(world_, from);
        return fBought;
    }

    void answer(const Meeting& meeting, int user, bool fYes, Kserror status = Kserror::Success) const {
        MeetingReply news{meeting};
        news.fAccepted = fYes;
        news.kserror = status;
        tell(user, MsgTag::kTagMessageMeetingReply, news);
    }

    // Theirs until the next date.
    void layTable(const Meeting& meeting) {
        world_.store().run(
            "INSERT OR REPLACE INTO tables SELECT value, (SELECT ifnull(max(number), 0) + 1 FROM tables) "
            "FROM (SELECT ?1 AS value UNION SELECT ?2)",
            {meeting.from, meeting.to});
    }

    template <class Record>
    void tell(int user, MsgTag kind, const Record& record) const {
        world_.tell(user, *messageWith(kind, record));
    }

    struct Promise {
        int to = 0;
        double until = 0;
    };

    World& world_;
    Inhabitants::Party evening_{.fDances = false};  // of a pair
    std::map<int, Promise> promised_;               // by who has said yes last
    // Programs say no to these by themselves, and may hear of it only when the same was asked again.
    std::vector<Asked::Question> takenBack_;
};

}  // namespace

bool isForTwo(const World& world, const std::string& place) {
    return place == world.texts().placePath(Meeting::LOVE_HOTEL_PLACE_ID);
}

bool hasDate(const World& world, int user, int other) {
    const Person* person = world.person(user);
    const Room* room = person ? person->room() : nullptr;
    const auto isCompany = [&](const auto& one) { return one->id() != user && one->id() != other; };
    return room && isForTwo(world, room->path()) && std::ranges::any_of(room->people(), isCompany);
}

static const World::Entry kMeetingsAnswers([](World& world) {
    const auto meetings = runtime::make<Meetings>(world);
    world.on(MsgTag::kTagMessageMeetingInvite,
             [meetings](Connection& by, const Question<MeetingInvite>& asked) { meetings->ask(*by.person(), asked); });
    world.on(MsgTag::kTagMessageMeetingReply,
             [meetings](Connection& by, const Question<MeetingReply>& asked) { meetings->reply(*by.person(), asked); });
    world.store().run("CREATE TABLE IF NOT EXISTS tables (player INTEGER PRIMARY KEY, number INTEGER)");
    world.onRoom(world.texts().placePath(Meeting::LOVE_HOTEL_PLACE_ID),
                 [&world](const Person& player, const RoomDetails&) { return tableOf(world, player); });
    world.onBegin([&world, meetings](const Person& player, const Room& wished) -> Ref<Room> {
        if (const Ref<Room> table = meetings->whereAwaited(player)) return table;
        const bool fAlone = isForTwo(world, wished.path()) && wished.people().empty();  // a date is over
        return fAlone ? world.room(world.firstRoom()) : nullptr;
    });
    world.onArrival([meetings](Person& player) { meetings->arrived(player); });
    world.onPresence([meetings](const Person& person, bool fHere) {
        if (!fHere) meetings->gone(person.id());
    });
    world.onDeed("block", [meetings](const Person& by, int other) { meetings->blocked(by.id(), other); });
});

}  // namespace localworld
