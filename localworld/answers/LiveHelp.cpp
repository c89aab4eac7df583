// Players ask, volunteers answer: who waits, who is ready, and who talks to whom.
#include <algorithm>
#include <deque>
#include <set>

#include "client/model/Player.h"
#include "localworld/Asked.h"
#include "localworld/Details.h"
#include "localworld/Inhabitants.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/WebPage.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using zantalia::Player;

namespace {

constexpr const char* kAsks = "asksForHelp";  // what, until somebody has said something to it
constexpr double kPatience = kMinutes;        // of who asks, while nobody says anything to his question

struct HelpRequest {
    int asker;
    std::string text;

    bool operator==(const HelpRequest&) const = default;
};

class HelpDesk : public runtime::Shared {
public:
    explicit HelpDesk(World& world) : world_(world) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS helping (helper INTEGER, asker INTEGER, PRIMARY KEY (helper, asker))");
        world.store().run("DELETE FROM helping");  // when the world stands still, everybody has gone
        world.asked().enter(Asked::Help, {Asked::Lasts::WhileHere, Asked::Takes::One,
                                          [this](const Asked::Question& q, Asked::End how) { over(q, how); }});
    }

    void ask(Connection& by, const Question<HelpQuestion>& asked) {
        const int asker = by.person()->id();
        forget(asker);
        by.answer(asked, HelpMeReply{Kserror::Success, whoIsReadyFor(asker)});
        const HelpRequest question{asker, upTo(kLongestQuestion, asked.text)};
        world_.accounts().change(
            by.person()->account, [&](Account& changed) { changed.facts.set(kAsks, question.text); });
        passOn(question);
    }

    // The first who waits and may be helped by him.
    void take(Connection& by, const Message& asked) {
        const int helper = by.person()->id();
        auto next = std::ranges::find_if(waiting_, [&](const HelpRequest& q) { return mayHelp(helper, q.asker); });
        if (next == waiting_.end() || !fVolunteer(*by.person())) {
            const bool fOwn = std::ranges::count(waiting_, helper, &HelpRequest::asker) > 0;
            return by.answer(asked, ICanHelpReply{fOwn ? helper : 0});
        }
        const HelpRequest question = *next;
        waiting_.erase(next);
        giveBack(helper);
        taken_[helper] = question;
        world_.asked().ask({Asked::Help, question.asker, helper});
        pairUp(helper, question.asker);
        const Account* asker = world_.account(question.asker);
        by.answer(asked, ICanHelpReply{.userid = question.asker,
                                       .fOnline = world_.person(question.asker) != nullptr,
                                       .person = asker ? asker->name : "",
                                       .thumbnailURL = asker ? asker->picture : "",
                                       .help = question.text});
    }

    void setReady(const Person& person, bool fReady) {
        if (fReady && fVolunteer(person)) {
            ready_.insert(person.id());
        } else if (ready_.erase(person.id())) {
            for (const HelpRequest& question : std::exchange(waiting_, {})) passOn(question);
        }
    }

    void spoke(int helper, int to) {
        if (!world_.asked().accepted({Asked::Help, to, helper})) return;
        taken_.erase(helper);
        heard(to);
        world_.store().run("DELETE FROM helping WHERE helper = ? AND asker <> ?", {helper, to});
    }

    void finish(const Person& by, const FinishHelping& pair) {
        if (by.id() != pair.helper && by.id() != pair.userid) return;
        if (by.id() == pair.userid) heard(by.id());
        if (by.id() == pair.helper) world_.asked().end({Asked::Help, pair.userid, pair.helper}, Asked::End::No);
        part(pair.helper, pair.userid);
        for (int one : {pair.helper, pair.userid}) tellFinished(one, pair.helper, pair.userid);
    }

    // What somebody asked before he was called away is still open, also when the world has stood still meanwhile.
    void come(const Person& person) {
        constexpr double kLooksRound = 5000;
        const auto askAgain = [this, id = person.id()] {
            const Person* asker = world_.person(id);
            const std::string question = asker ? asker->account.facts[kAsks].text() : "";
            if (question.empty() || !world_.asked().open(Asked::Help, id, 0).empty()) return;
            std::erase_if(waiting_, [id](const HelpRequest& one) { return one.asker == id; });
            passOn({id, question});
        };
        runtime::Loop::get().callAt(runtime::Clock::now() + kLooksRound, {this, askAgain});
    }

    // His program may still show whom he talked with when his line broke.
    void arrived(const Person& person) {
        const auto unheard = unheard_.extract(person.id());
        if (unheard.empty()) return;
        for (const auto& [helper, asker] : unheard.mapped()) tellFinished(person.id(), helper, asker);
    }

    void gone(const Person& person) {
        setReady(person, false);
        endAll(person.id());
    }

    // Who has blocked somebody while they talked wants no more help of him, nor asks him for it.
    void blocked(int by, int other) { endAll(by, other); }

    void becomeVolunteer(Connection& by, const Message& asked) {
        Account& account = by.person()->account;
        const bool fMay = account.level >= kVolunteerFrom;
        if (fMay) {
            world_.accounts().change(account, [](Account& changed) {
                changed.setModerator(std::max<int>(Player::kModeratorVolunteer, changed.moderator()));
            });
        }
        by.answer(asked, StatusReply{fMay ? Kserror::Success : Kserror::InsufficientPrivilege});
        if (fMay) tellOwnDetails(world_, *by.person());
    }

private:
    bool mayHelp(int helper, int asker) const {
        return helper != asker && world_.person(asker) && mayReach(world_, helper, asker, Way::Meet).fSuccess();
    }

    int whoIsReadyFor(int asker, int except = 0) const {
        const auto helper = std::ranges::find_if(ready_, [&](int one) { return one != except && mayHelp(one, asker); });
        if (helper != ready_.end()) return *helper;
        return neighbourFor(asker);
    }
    // Knows his way about, and answers when no volunteer is ready.
    int neighbour() const { return world_.inhabitants().lamplighter(); }
    int neighbourFor(int asker) const {
        return world_.person(neighbour()) && mayHelp(neighbour(), asker) ? neighbour() : 0;
    }

    void pairUp(int helper, int asker) const {
        world_.store().run("INSERT OR IGNORE INTO helping VALUES (?, ?)", {helper, asker});
    }
    void part(int helper, int asker) const {
        world_.store().run("DELETE FROM helping WHERE helper = ? AND asker = ?", {helper, asker});
    }

    // All help that somebody gives or gets; or only what is between two.
    void endAll(int user, int with = 0) {
        for (const auto& [helper, asker] : world_.store().rows<int, int>(
                 "SELECT helper, asker FROM helping WHERE ?1 IN (helper, asker) AND ?2 IN (0, helper, asker)",
                 {user, with})) {
            part(helper, asker);
            for (int one : {helper, asker}) tellFinished(one, helper, asker);
        }
    }

    void passOn(const HelpRequest& question, int except = 0) {
        if (!world_.person(question.asker)) return waiting_.push_back(question);  // until he is back
        const int ready = whoIsReadyFor(question.asker, except);
        if (!ready) return;
        if (ready == neighbour()) return neighbourAnswers(question);
        waiting_.push_back(question);
        runtime::Loop::get().callAt(
            runtime::Clock::now() + kPatience, {this, [this, question] { onWaitedLong(question); }});
        for (int helper : ready_) {
            if (helper != except && mayHelp(helper, question.asker))
                world_.tell(helper, *messageWith(MsgTag::kTagMessagePlayerOfferingHelp));
        }
    }

    void heard(int asker) const {
        Account* account = world_.accounts().find(asker);
        if (account) world_.accounts().change(*account, [](Account& changed) { changed.facts.remove(kAsks); });
    }

    void neighbourAnswers(const HelpRequest& question) const {
        heard(question.asker);
        pairUp(neighbour(), question.asker);
        const std::string asked = question.text.ends_with("?") ? question.text : question.text + "?";
        world_.inhabitants().whispered(*world_.person(neighbour()), *world_.person(question.asker), asked);
    }

    // Who wants to be told of questions may be away from his screen, and so may he who has looked at one.
    void onWaitedLong(const HelpRequest& question) {
        if (!neighbourFor(question.asker)) return;
        const auto looked = std::erase_if(taken_, [&](const auto& one) { return one.second == question; });
        if (looked + std::erase(waiting_, question) > 0) neighbourAnswers(question);
    }

    // What he has looked at and said nothing to is for the next one.
    void giveBack(int helper) {
        for (const Asked::Question& question : world_.asked().open(Asked::Help, 0, helper)) {
            world_.asked().end(question, Asked::End::No);
        }
    }

    // Whoever asked has another answer by now, or wants none of him: then the helper needn't think about it any more.
    void over(const Asked::Question& question, Asked::End how) {
        part(question.to, question.from);
        const auto taken = taken_.extract(question.to);
        if (how != Asked::End::No) tellFinished(question.to, question.to, question.from);
        if (how != Asked::End::Anew && !taken.empty()) passOn(taken.mapped(), question.to);
    }

    void tellFinished(int user, int helper, int asker) {
        if (!world_.person(user)) return void(unheard_[user].emplace(helper, asker));
        world_.tell(user, *messageWith(MsgTag::kTagMessageFinishHelping, FinishHelpingReply{helper, asker}));
    }

    void forget(int asker) {
        std::erase_if(waiting_, [=](const HelpRequest& question) { return question.asker == asker; });
        for (const Asked::Question& question : world_.asked().open(Asked::Help, asker, 0)) {
            world_.asked().end(question, Asked::End::Anew);
        }
    }

    static bool fVolunteer(const Person& person) { return person.account.moderator() >= Player::kModeratorVolunteer; }

    World& world_;
    std::set<int> ready_;
    std::deque<HelpRequest> waiting_;
    std::map<int, HelpRequest> taken_;                      // by who has looked at it
    std::map<int, std::set<std::pair<int, int>>> unheard_;  // by who was away: helpers, and whom they helped
};

}  // namespace

static const World::Entry kLiveHelpAnswers([](World& world) {
    world.on("/ext/paratureAccess", [&world](const runtime::HttpQuery& query) {
        const Texts& texts = world.texts(query);
        runtime::Xml list = runtime::Xml::make("ul");
        for (int i = 1; i <= 6; ++i) list.add("li", texts.text("helppage." + std::to_string(i)));
        return webPage(texts.text("helppage.title"), list);
    });
    auto desk = runtime::make<HelpDesk>(world);
    world.onPresence([desk](Person& person, bool fHere) { fHere ? desk->come(person) : desk->gone(person); });
    world.onArrival([desk](Person& person) { desk->arrived(person); });
    world.onDeed("block", [desk](Person& person, int other) { desk->blocked(person.id(), other); });
    world.onDeed("whisper", [desk](Person& person, int listener) { desk->spoke(person.id(), listener); });
    world.on(MsgTag::kTagMessageHelpMe, desk, &HelpDesk::ask);
    world.on(MsgTag::kTagMessageICanHelp, desk, &HelpDesk::take);
    world.on(MsgTag::kTagMessagePlayerOfferingHelp, [desk](Connection& by, const Question<PlayerOfferingHelp>& asked) {
        desk->setReady(*by.person(), asked.fOpen);
    });
    world.on(MsgTag::kTagMessageFinishHelping,
             [desk](Connection& by, const Question<FinishHelping>& asked) { desk->finish(*by.person(), asked); });
    world.on(MsgTag::kTagMessageBecomeVolunteer, desk, &HelpDesk::becomeVolunteer);
});

}  // namespace localworld
