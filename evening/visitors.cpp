#include "evening/visitors.h"

#include <climits>
#include <cstdio>
#include <deque>
#include <map>
#include <tuple>

#include "client/diag/Output.h"
#include "evening/apart.h"
#include "localworld/Economy.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Crash.h"
#include "runtime/Files.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Xml.h"

namespace {

using localworld::Account;
using localworld::Person;
using localworld::Visitor;
using localworld::World;
using runtime::Chance;
using runtime::Loop;
using runtime::Ref;
using zantalia::Message;
using zantalia::MessageBody;
using zantalia::MessageField;
using zantalia::MsgTag;
using zantalia::RoomWish;
using zantalia::Tag;

bool oneIn(int times) { return Chance::below(times) == 0; }

// Says what it has heard: most ids, numbers and texts mean something only where others have named them.
class Parrot {
public:
    explicit Parrot(const World& world) : world_(world) {}

    void hear(const MessageBody& body) {
        for (const MessageField& field : body.getFields()) {
            const auto* text = std::get_if<std::string>(&field.value);
            if (text && text->size() > kLongest) continue;
            remember(heard_[field.tag], field);
            remember(heard_[kAny], field);
        }
        for (const MessageBody* child : body.children()) {
            remember(parts_, child->getTag());
            hear(*child);
        }
    }
    // With fields of nearly all names: whatever the world looks for, it finds. So nobody has to say here what is in
    // which message.
    Ref<Message> message(MsgTag kind) const {
        Ref<Message> message = Message::makeMessage(kind, 1);
        fill(message->getBody());
        for (int parts = parts_.empty() ? 0 : Chance::below(3); parts > 0; --parts)
            fill(message->createChild(Chance::oneOf(parts_)));
        return message;
    }

private:
    static constexpr std::size_t kRemembered = 16, kLongest = 200;
    static constexpr Tag kAny{};

    template <class T>
    static void remember(std::deque<T>& all, const T& one) {
        all.push_back(one);
        if (all.size() > kRemembered) all.pop_front();
    }
    void fill(MessageBody& body) const {
        static constexpr Tag kTags[] = {
#define TAG(name, value) Tag::name,
#include "client/protocol/Tags.def"
#undef TAG
        };
        const int leftOut = oneIn(4) ? 2 : 12;  // one in so many
        for (const Tag tag : kTags) {
            if (!oneIn(leftOut)) add(body, tag);
        }
    }
    void add(MessageBody& body, Tag tag) const {
        static constexpr int kLimits[] = {-1, 100, 0xFFFF, INT_MAX, INT_MIN};
        static const std::string kTexts[] = {"", "w", "c", "Plum cake", "<b>&{0}\xFF", std::string(300, 'x')};
        const auto known = heard_.find(tag);
        if (known != heard_.end() && !oneIn(4)) {
            const MessageField& field = Chance::oneOf(known->second);
            const auto* number = std::get_if<std::int32_t>(&field.value);
            const bool fPerson = number && world_.person(*number);
            return fPerson && !oneIn(4) ? body.addInteger(tag, anyPlayer()) : body.addField(field);
        }
        if (oneIn(2)) return body.addInteger(tag, Chance::below(8));
        if (oneIn(4)) return body.addInteger(tag, Chance::oneOf(kLimits));
        if (oneIn(4)) return body.addString(tag, Chance::oneOf(kTexts));
        const MessageField& field = Chance::oneOf(heard_.at(kAny));
        body.addField(tag, field.type, field.value);
    }
    int anyPlayer() const {
        std::vector<int> players;
        for (const auto& [id, person] : world_.people()) {
            if (person->fPlayer) players.push_back(id);
        }
        return players.empty() ? 0 : Chance::oneOf(players);
    }

    const World& world_;
    std::map<Tag, std::deque<MessageField>> heard_;
    std::deque<Tag> parts_;
};

// Cards are played in texts of their own. This one wishes several things at once: what can't be now is refused.
std::string cardText() {
    static constexpr int kChips[] = {0, 200, 1000, 4000, 20000, INT_MAX}, kRaises[] = {0, 0, 0, 40, 200, INT_MAX};
    runtime::Xml batch = runtime::Xml::make("messages");
    static constexpr std::pair<const char*, int> kWishes[] = {
        {"table", 4}, {"buyin", 1}, {"rebuyin", 4}, {"playerAction", 2}, {"timeout", 8}};
    for (const auto& [kind, rarely] : kWishes) {
        if (!oneIn(rarely)) continue;
        runtime::Xml message = batch.add("message");
        message.set("type", kind);
        message.add("chipCount", std::to_string(Chance::oneOf(kChips)));
        message.add("raise", std::to_string(Chance::oneOf(kRaises)));
        message.add("fold", oneIn(6) ? "1" : "0");
    }
    return batch.write();
}

struct Player : Visitor {
    using Visitor::Visitor;
    std::map<MsgTag, Ref<Message>> lastHeard;
};

// Who plays with a seed: where it mostly happens, and which questions come up again and again, differs.
class Party {
public:
    Party(const Ref<World>& world, unsigned seed) : world_(world), parrot_(*world) {
        static constexpr int kCoins[] = {500, 20000, 1000000};
        constexpr std::size_t kTogether = 6;
        world->accounts().newcomersCoins = Chance::oneOf(kCoins);
        std::map<std::string, std::vector<MsgTag>> rooms;
        for (const auto& [room, kind] : world->heardKinds()) {
            rooms[room].push_back(kind);
            kinds_.push_back(kind);
        }
        std::tie(room_, kindsOfRoom_) = *std::next(rooms.begin(), long(seed % rooms.size()));
        if (room_.empty()) room_ = world->firstRoom();
        // Kinds that belong together have numbers side by side.
        auto first = kinds_.begin() + long(Chance::below(kinds_.size() - kTogether));
        topics_.assign(first, first + kTogether);
        for (int i = Chance::below(5) + 2; i > 0; --i) players_.emplace_back(world, std::to_string(i));
    }

    // What went wrong, if anything did.
    std::string play() {
        constexpr int kDeeds = 900;
        for (int i = 0; i < kDeeds; ++i) {
            act(players_[Chance::below(players_.size())]);
            pass(oneIn(30) ? 40000 : Chance::below(4000));
            if (count("players WHERE coins < 0 OR gems < 0")) return "A purse is below zero";
        }
        for (Player& one : players_) {
            if (oneIn(2)) one.leave();
        }
        constexpr double kAllGone = 6 * 60000;
        Loop::get().step(kAllGone);
        for (const auto& [id, person] : world_->people()) {
            if (person->fPlayer) return "Somebody is still there";
        }
        if (count("wagers WHERE coins > 0")) return "Coins still lie on a table";
        if (count("players WHERE (coins, gems) <> (SELECT sum(coinsIn - coinsOut), sum(gemsIn - gemsOut) FROM books "
                  "WHERE player = players.id)"))
            return "The books don't agree with the purses";
        return "";
    }

private:
    std::int64_t count(const std::string& rows) { return world_->store().one("SELECT count(*) FROM " + rows).number(); }

    void act(Player& one) {
        const Person* person = world_->person(one.id);
        if (!person) {
            one.signIn(one.id);
            return one.enter(room_);
        }
        switch (Chance::below(100)) {
            case 0:
                return one.leave();
            case 1:
                return one.loseLines();
            case 2:
                return one.town->closed();
            case 3:
                one.fDeadLines = !one.fDeadLines;
                return;
            case 4:
                one.beginAnew();
                return one.enter(room_);
            case 5:
                return one.enter(room_);
            case 6:
                return endDay(*world_->accounts().find(one.id));
        }
        const bool fThere = person->room() && person->room()->path() == room_;
        if (oneIn(fThere ? 50 : 5)) {
            const RoomWish wish{.type = "town", .room = fThere ? world_->firstRoom() : room_};
            return one.say(one.town, MsgTag::kTagMessageChangeRoom, wish);
        }
        const MsgTag kind = Chance::oneOf(oneIn(6) ? kinds_ : fThere && !oneIn(4) ? kindsOfRoom_ : topics_);
        const Ref<Message> message = parrot_.message(kind);
        if (oneIn(2)) answer(one, *message);
        if (kind == MsgTag::kTagMessageCustomGame1 && !oneIn(4)) message->addString(Tag::kTagCustomGame1, cardText());
        one.say(oneIn(2) ? one.info : one.town, *message);
    }
    // Most answers have the number after their question's: they speak of the same people and things.
    static void answer(const Player& by, Message& message) {
        constexpr int kNear = 2;
        auto question = by.lastHeard.upper_bound(message.getTag());
        if (question == by.lastHeard.begin()) return;
        if ((--question)->first.getValue() < message.getTag().getValue() - kNear) return;
        for (const MessageField& field : question->second->getBody().getFields()) {
            if (field.type != zantalia::Types::BOOLEAN) message.getBody().addField(field);
        }
    }
    // He has had all that a day brings only so much of.
    void endDay(Account& account) {
        constexpr std::int64_t kPlenty = 1000000;
        static constexpr std::string_view kToday = "today.";
        world_->accounts().change(account, [](Account& changed) {
            const runtime::Json facts = changed.facts;
            for (const auto& fact : facts.members()) {
                if (fact.name.starts_with(kToday)) addToday(changed, fact.name.substr(kToday.size()), kPlenty);
            }
        });
    }
    void pass(double milliseconds) {
        Loop::get().step(milliseconds);
        for (Player& one : players_) {
            for (const Ref<Message>& message : one.heard) {
                parrot_.hear(message->getBody());
                one.lastHeard[message->getTag()] = message;
            }
            one.heard.clear();
            if (!one.info || one.fDeadLines) continue;
            for (const auto& line : {one.info, one.town}) one.say(line, MsgTag::kTagMessageAlive, zantalia::Nothing());
        }
    }

    const Ref<World> world_;
    Parrot parrot_;
    std::string room_;  // where most of it happens
    std::vector<MsgTag> kinds_, kindsOfRoom_, topics_;
    std::deque<Player> players_;
};

}  // namespace

bool playVisitors(unsigned seed, bool fDazmora) {
    const std::string command =
        std::string("build/release/evening ") + (fDazmora ? "--dazmora " : "") + "--visitors=" + std::to_string(seed);
    const std::string fault = apart([&] {
        constexpr unsigned kHangs = 60;  // seconds of work
        endIfHanging(kHangs);
        runtime::tellCrashes(command);
        std::string broken;
        runtime::setLogSink([&](runtime::LogLevel, std::string_view text) {  // most is refused
            if (broken.empty() && text.find("nothing is there") != text.npos) broken = text;
        });
        zantalia::Output::setOn(zantalia::OutputLevel::Warn, false);
        runtime::Clock::useTestTime();
        const auto world = runtime::make<World>(
            runtime::Files::shippedFolder() + "/../content", "",
            fDazmora ? World::Town::Dazmora : World::Town::Zantalia);
        Chance::begin(seed);
        const std::string fault = Party(world, seed).play();
        return broken.empty() ? fault : broken;
    });
    if (!fault.empty()) std::fprintf(stderr, "%s: %s\n", command.c_str(), fault.c_str());
    return fault.empty();
}
