// Odd jobs: a few small things a day that pay a gem. Whoever lists offers elsewhere is played by them, too.
#include <set>

#include "client/ads/AdMessages.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/WebPage.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

using runtime::HttpQuery;
using runtime::HttpReply;
using runtime::Json;

class OddJobs : public runtime::Shared {
public:
    explicit OddJobs(World& world) : world_(world), content_(world.plan("offers")) {}

    void happened(Person& person, const std::string& deed);
    void arrived(Person& person);
    void left(const Person& person) { seen_.erase(person.id()); }
    HttpReply page() const;
    HttpReply feed(const HttpQuery& query) const;
    HttpReply promotions(const HttpQuery& query) const;

private:
    std::vector<Json> of(std::int64_t day) const;
    std::vector<Json> ofToday() const { return of(dayBegan()); }
    void happened(Person& person, const std::string& deed, std::int64_t day);
    static std::string factOf(const Json& job) { return "job." + job["name"].text(); }  // the day when it was paid
    int gems() const { return int(content_["gems"].integer(1)); }
    std::string address(const std::string& path = "/offers/") const;
    std::string picture() const { return address("/image/i/zt/dialog/internal_ads/small_dance.svg"); }
    std::string about(const Texts& texts) const { return texts.text("offers.page.text", {std::to_string(gems())}); }
    static std::string words(const Json& job, const Texts& texts) {
        return texts.text("offers.job." + job["name"].text());
    }

    World& world_;
    const Json content_;
    std::int64_t day_ = 0;                       // of what follows
    std::map<int, std::set<std::string>> seen_;  // rooms, by player; each home is one
};

// The same for everybody, and others tomorrow.
std::vector<Json> OddJobs::of(std::int64_t day) const {
    const Json& jobs = content_["jobs"];
    std::vector<Json> turns;
    for (const std::size_t turn : turnsOfToday(jobs.size(), std::size_t(content_["a day"].integer()), day)) {
        turns.push_back(jobs[turn]);
    }
    return turns;
}

// Midnight is in the middle of many a player's evening: what he has set out for still pays an hour later.
void OddJobs::happened(Person& person, const std::string& deed) {
    const std::int64_t today = dayBegan();
    happened(person, deed, today);
    if (runtime::Clock::date() - today < kHours && person.account.created < today)
        happened(person, deed, today - kDays);
}

void OddJobs::happened(Person& person, const std::string& deed, std::int64_t day) {
    for (const Json& job : of(day)) {
        const std::string wanted = job["deed"].text(), paid = factOf(job);
        const bool fDone = wanted.ends_with('(') ? deed.starts_with(wanted) : deed == wanted;
        if (!fDone || person.account.facts[paid].integer() == day) continue;
        world_.store().together([&] {
            world_.accounts().change(person.account, [&](Account& changed) { changed.facts.set(paid, day); });
            changePurse(world_, person.account, 0, gems(), "odd jobs");
        });
        const Texts& texts = world_.texts(person.id());
        const std::string text = texts.text("offers.paid", {words(job, texts), std::to_string(gems())});
        world_.tell(person.id(), *messageWith(MsgTag::kTagMessageToast, TextNews{.text = text}));
    }
}

void OddJobs::arrived(Person& person) {
    if (std::exchange(day_, dayBegan()) != dayBegan()) {
        for (auto& [id, rooms] : seen_) rooms = {""};  // he comes from somewhere: the next place counts
    }
    const std::string& room = person.room()->path();
    std::set<std::string>& seen = seen_[person.id()];
    const bool fFirst = seen.empty();
    const bool fNew = seen.insert(room + std::to_string(person.room()->owner())).second;
    if (fNew && !fFirst) world_.did(person, "explore()");
}

// It pays nothing and knows no player: a browser has no session here.
HttpReply OddJobs::page() const {
    const Texts& texts = world_.texts();
    runtime::Xml content = runtime::Xml::make("main");
    content.add("p", about(texts));
    runtime::Xml list = content.add("ul");
    for (const Json& job : ofToday()) list.add("li", words(job, texts));
    return webPage(texts.text("offers.page.title"), content);
}

std::string OddJobs::address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(world_.webPort()) + path;
}

// The same as partners list their offers, without what that player has done today.
HttpReply OddJobs::feed(const HttpQuery& query) const {
    const Account* player = world_.account(std::atoi(query.variable("uid").c_str()));
    const Texts& texts = world_.texts(player ? player->id : 0);
    Json offers = Json::list();
    for (const Json& job : ofToday()) {
        if (player && player->facts[factOf(job)].integer() == dayBegan()) continue;
        offers.append(Json::object(
            {{"offer_id", "job" + job["name"].text()},
             {"callback_url", address()},
             {"title", words(job, texts)},
             {"body", about(texts)},
             {"image_url", picture()},
             {"cpa", gems()}}));
    }
    return {200, offers.write(), "application/json"};
}

// One for the mail page, and one for the inbox, which tells what there is to do. The menu of the gems names a job
// itself.
HttpReply OddJobs::promotions(const HttpQuery& query) const {
    constexpr std::pair<const char*, const char*> kAll[] = {{"banner", "2"}, {"letter", "3"}};
    const std::vector<Json> today = ofToday();
    const Account* reader = world_.visitor(query);
    const Texts& texts = world_.texts(reader ? reader->id : 0);
    std::string jobs;
    for (const Json& job : today) jobs += (jobs.empty() ? "" : " ") + words(job, texts);
    runtime::Xml root = runtime::Xml::make("promotions");
    // Programs show none again that he has looked at, and tomorrow's are others.
    std::int64_t id = dayNow() * std::ssize(kAll);
    for (const auto& [name, teaser] : kAll) {
        runtime::Xml row = root.add("row");
        const std::string key = std::string("offers.promotion.") + name;
        const std::pair<const char*, std::string> columns[] = {
            {"message_id", std::to_string(++id)},
            {"active", "true"},
            {"ad_partner_id", "25"},
            {"country", "all"},
            {"teaser_type", teaser},
            {"title", texts.text(key + ".title")},
            {"description", texts.text(key + ".text", {jobs})},
            {"gems", std::to_string(gems() * std::ssize(today))},
            {"creative_URL", picture()},
            {"offer_URL", address()}};
        for (const auto& [column, value] : columns) {
            runtime::Xml cell = row.add("col");
            cell.set("name", column);
            cell.set("value", value);
        }
    }
    return {200, root.write(), "text/xml; charset=utf-8"};
}

// One for each player, until the program says that it was loaded.
HttpReply pixels(World& world, const HttpQuery& query) {
    constexpr const char* kLoaded = "pixelLoaded";
    constexpr int kPixel = 1, kSuccess = 1;
    Account* player = world.visitor(query);
    Json due = Json::list();
    if (player && query.variable("action") == "2") {
        const Json reported = Json::parse(query.variable("pixels"));
        for (const Json& pixel : reported["pixels"]) {
            if (pixel["id"].integer() != kPixel || pixel["state"].integer() != kSuccess) continue;
            world.accounts().change(*player, [](Account& changed) { changed.facts.set(kLoaded, true); });
        }
    } else if (player && !player->facts[kLoaded].flag()) {
        const std::string address = "127.0.0.1:" + std::to_string(world.webPort()) + "/portal/pixel";
        due.append(Json::object({{"id", kPixel}, {"url", address}}));
    }
    return {200, Json::object({{"pixels", due}}).write(), "application/json"};
}

// One network, for everybody: it has no player of ads here, but its list of offers is the world's own.
void tellNetworks(Connection& by, const Message& asked) {
    constexpr int kOddJobs = 26;
    const AdNetwork network{.id = kOddJobs, .count = 1, .fGuests = true, .fResidents = true};
    by.answer(asked, AdProvidersNews{"us", "127.0.0.1", true, {{{"default", {network}}}}});
}

}  // namespace

static const World::Entry kOffersAnswers([](World& world) {
    auto jobs = runtime::make<OddJobs>(world);
    world.onDeed([jobs](Person& person, const std::string& deed) { jobs->happened(person, deed); });
    world.onArrival([jobs](Person& person) { jobs->arrived(person); });
    world.onDay([jobs](Person& person) { jobs->happened(person, "visit(" + person.room()->path() + ")"); });
    world.onPresence([jobs](Person& person, bool fHere) {
        if (!fHere) jobs->left(person);
    });
    for (const char* path : {"/offers/", "/offers/embedded_videos/catalog_frame"}) {
        world.on(path, [jobs](const HttpQuery&) { return jobs->page(); });
    }
    world.on("/offers/json", [jobs](const HttpQuery& query) { return jobs->feed(query); });
    world.on("/members/promoservice", [jobs](const HttpQuery& query) {
        return query.variable("action").empty() ? jobs->promotions(query) : HttpReply(200, "");
    });
    world.on("/adPartnerPixels", [&world](const HttpQuery& query) { return pixels(world, query); });
    world.on(MsgTag::kTagMessageAdProviders, [](Connection& by, const Message& asked) { tellNetworks(by, asked); });
    world.on(MsgTag::kTagMessageOfferDisplayed, [](Connection&, const Message&) {});
});

}  // namespace localworld
