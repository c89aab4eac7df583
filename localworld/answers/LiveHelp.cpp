// Players ask, volunteers answer: who waits, who is ready, and who talks to whom.
#include <algorithm>
#include <deque>
#include <set>

#include "localworld/Inhabitants.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/WebPage.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

constexpr int kVolunteer = 10, kVolunteerFrom = 40;
constexpr const char* kModerator = "moderator";
constexpr std::size_t kLongestQuestion = 200;
constexpr int kNeighbour = 97001;  // knows his way about, and answers when no volunteer is ready

struct HelpRequest {
    int asker;
    std::string text;
};

class HelpDesk : public runtime::Shared {
public:
    explicit HelpDesk(World& world) : world_(world) {}

    void ask(Connection& by, const Question<HelpQuestion>& asked) {
        const int asker = by.person()->id();
        std::erase_if(waiting_, [=](const HelpRequest& question) { return question.asker == asker; });
        int ready = 0;
        for (int helper : ready_) {
            if (helper == asker) continue;
            ready = helper;
            world_.tell(helper, *messageWith(MsgTag::kTagMessagePlayerOfferingHelp));
        }
        const std::string question = asked.text.substr(0, kLongestQuestion);
        Person* neighbour = ready ? nullptr : world_.person(kNeighbour);
        if (ready) waiting_.push_back({asker, question});
        if (neighbour) ready = kNeighbour;
        by.answer(asked, HelpMeReply{Kserror::Success, ready});
        if (neighbour) world_.inhabitants().whispered(*neighbour, *by.person(), question);
    }

    // The first who waits; a volunteer's own question only when there is no other.
    void take(Connection& by, const Message& asked) {
        const int helper = by.person()->id();
        auto next = std::ranges::find_if(waiting_, [=](const HelpRequest& q) { return q.asker != helper; });
        if (next == waiting_.end() || !fVolunteer(*by.person())) {
            return by.answer(asked, ICanHelpReply{waiting_.empty() ? 0 : helper});
        }
        const HelpRequest question = *next;
        waiting_.erase(next);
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
        } else {
            ready_.erase(person.id());
        }
    }

    void finish(const Person& by, const FinishHelping& pair) {
        if (by.id() != pair.helper && by.id() != pair.userid) return;
        const Ref<Message> news =
            messageWith(MsgTag::kTagMessageFinishHelping, FinishHelpingReply{pair.helper, pair.userid});
        for (int one : {pair.helper, pair.userid}) world_.tell(one, *news);
    }

    void gone(int user) {
        ready_.erase(user);
        std::erase_if(waiting_, [=](const HelpRequest& question) { return question.asker == user; });
    }

    void becomeVolunteer(Connection& by, const Message& asked) {
        Account& account = by.person()->account;
        const bool fMay = account.level >= kVolunteerFrom;
        if (fMay) {
            world_.accounts().change(account, [](Account& changed) {
                changed.facts.set(kModerator, std::max<std::int64_t>(kVolunteer, changed.facts[kModerator].integer()));
            });
        }
        by.answer(asked, StatusReply{fMay ? Kserror::Success : Kserror::InsufficientPrivilege});
        if (fMay) tellOwnDetails(world_, *by.person());
    }

private:
    static bool fVolunteer(const Person& person) { return person.account.facts[kModerator].integer() >= kVolunteer; }

    World& world_;
    std::set<int> ready_;
    std::deque<HelpRequest> waiting_;
};

}  // namespace

static const World::Entry kLiveHelpAnswers([](World& world) {
    world.on("/ext/paratureAccess", [&world](const runtime::HttpQuery&) {
        std::string list;
        for (int i = 1; i <= 6; ++i) list += "<li>" + world.texts().text("helppage." + std::to_string(i)) + "</li>";
        return webPage(world.texts().text("helppage.title"), "<ul>" + list + "</ul>");
    });
    auto desk = runtime::make<HelpDesk>(world);
    world.onPresence([desk](Person& person, bool fHere) {
        if (!fHere) desk->gone(person.id());
    });
    world.on(MsgTag::kTagMessageHelpMe,
             [desk](Connection& by, const Question<HelpQuestion>& asked) { desk->ask(by, asked); });
    world.on(MsgTag::kTagMessageICanHelp, [desk](Connection& by, const Message& asked) { desk->take(by, asked); });
    world.on(MsgTag::kTagMessagePlayerOfferingHelp, [desk](Connection& by, const Question<PlayerOfferingHelp>& asked) {
        desk->setReady(*by.person(), asked.fOpen);
    });
    world.on(MsgTag::kTagMessageFinishHelping,
             [desk](Connection& by, const Question<FinishHelping>& asked) { desk->finish(*by.person(), asked); });
    world.on(MsgTag::kTagMessageBecomeVolunteer,
             [desk](Connection& by, const Message& asked) { desk->becomeVolunteer(by, asked); });
});

}  // namespace localworld
