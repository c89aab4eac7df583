#include "localworld/Asked.h"

#include <cstdlib>

#include "localworld/Relations.h"
#include "localworld/World.h"
#include "runtime/Clock.h"

namespace localworld {

Asked::Asked(World& world) : world_(world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS asked (matter INTEGER, asker INTEGER, asked INTEGER, about INTEGER, "
        "PRIMARY KEY (matter, asker, asked, about))");
    world.store().run(
        "CREATE TABLE IF NOT EXISTS refusals (matter INTEGER, asker INTEGER, asked INTEGER, said INTEGER, "
        "PRIMARY KEY (matter, asker, asked))");
    world.onDeparture([this](const Person& person, Room& room) {
        endOf(person, Lasts::InRoom);
        for (const Question& question : find("asked = ?", {person.id()})) {
            if (manners_[question.matter].lasts != Lasts::InHisRoom || outlives(question, person)) continue;
            end(question, room.person(question.from) ? End::Gone : End::TakenBack);
        }
    });
    world.onPresence([this](const Person& person, bool fHere) {
        if (!fHere) endOf(person, Lasts::WhileHere);
    });
    world.onArrival([this](const Person& person) {
        if (person.left) askAgain(person);
    });
    world.onDeed("block", [this](const Person& person, int other) { blocked(person.id(), other); });
}

void Asked::enter(Matter matter, Manner manner) {
    // When the world stands still, everybody has gone.
    if (manner.lasts != Lasts::Always) world_.store().run("DELETE FROM asked WHERE matter = ?", {int(matter)});
    manners_[matter] = std::move(manner);
}

std::vector<Asked::Question> Asked::find(std::string_view condition, const std::vector<Cell>& values) const {
    std::vector<Question> found;
    for (const auto& [matter, from, to, about] : world_.store().rows<int, int, int, std::int64_t>(
             "SELECT matter, asker, asked, about FROM asked WHERE " + std::string(condition) + " ORDER BY rowid",
             values)) {
        found.push_back({Matter(matter), from, to, about});
    }
    return found;
}

std::vector<Asked::Question> Asked::open(Matter matter, int from, int to) const {
    return find("matter = ?1 AND ?2 IN (0, asker) AND ?3 IN (0, asked)", {int(matter), from, to});
}

bool Asked::isRefused(Matter matter, int from, int to) const {
    const Cell said = world_.store().one(
        "SELECT said FROM refusals WHERE matter = ? AND asker = ? AND asked = ?", {int(matter), from, to});
    return !said.isNull() && std::abs(runtime::Clock::date() - said.number()) < manners_[matter].noCountsFor;
}

void Asked::forgetNo(Matter matter, int from, int to) {
    world_.store().run("DELETE FROM refusals WHERE matter = ? AND asker = ? AND asked = ?", {int(matter), from, to});
}

Kserror Asked::ask(const Question& question) {
    const Way way = question.matter == Friendship ? Way::Befriend : Way::Meet;
    if (const Kserror refused = mayReach(world_, question.from, question.to, way); !refused.fSuccess()) return refused;
    const Takes takes = manners_[question.matter].takes;
    if (takes != Takes::Many) {
        const int to = takes == Takes::One ? 0 : question.to;
        for (const Question& before : open(question.matter, question.from, to)) end(before, End::Anew);
    }
    world_.store().run(
        "INSERT INTO asked VALUES (?, ?, ?, ?)", {int(question.matter), question.from, question.to, question.about});
    forgetNo(question.matter, question.to, question.from);  // he has changed his mind
    return Kserror::Success;
}

bool Asked::accepted(const Question& question) {
    world_.store().run("DELETE FROM asked WHERE matter = ? AND asker = ? AND asked = ? AND about = ?",
                       {int(question.matter), question.from, question.to, question.about});
    return world_.store().changedRows() > 0;
}

void Asked::end(const Question& question, End how) {
    const Manner& manner = manners_[question.matter];
    if (!accepted(question)) return;
    if (how == End::No && manner.noCountsFor && !isBlocked(world_, question.from, question.to)) {  // blocks end one day
        world_.store().run("INSERT OR REPLACE INTO refusals VALUES (?, ?, ?, ?)",
                           {int(question.matter), question.from, question.to, runtime::Clock::date()});
    }
    manner.over(question, how);
    if (how != End::No || manner.lasts == Lasts::Always) return;
    // What they would do together he doesn't want himself any more.
    for (const Question& his : open(question.matter, question.to, question.from)) end(his, End::TakenBack);
}

void Asked::done(Matter matter, int a, int b) {
    for (const auto& [from, to] : {std::pair(a, b), std::pair(b, a)}) {
        for (const Question& question : open(matter, from, to)) end(question, End::Done);
        forgetNo(matter, from, to);
    }
}

void Asked::done(Matter matter, int to) {
    for (const Question& question : open(matter, 0, to)) end(question, End::Done);
}

bool Asked::outlives(const Question& question, const Person& leaving) const {
    return leaving.fGoesOn && manners_[question.matter].again;
}

void Asked::endOf(const Person& leaving, Lasts lasts) {
    for (const Question& question : find("?1 IN (asker, asked)", {leaving.id()})) {
        if (manners_[question.matter].lasts > lasts || outlives(question, leaving)) continue;
        end(question, question.to == leaving.id() ? End::Gone : End::TakenBack);
    }
}

void Asked::askAgain(const Person& person) {
    for (const Question& question : find("asked = ?", {person.id()})) {
        const Manner& manner = manners_[question.matter];
        if (manner.lasts == Lasts::InHisRoom && !person.room()->person(question.from)) {
            end(question, End::Gone);
        } else if (manner.again) {
            manner.again(question);
        }
    }
}

void Asked::blocked(int by, int user) {
    for (const Question& question : find("?1 IN (asker, asked) AND ?2 IN (asker, asked)", {by, user})) {
        end(question, question.to == by ? End::No : End::TakenBack);
    }
}

}  // namespace localworld
