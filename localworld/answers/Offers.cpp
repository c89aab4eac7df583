// Odd jobs: a few small things a day that pay a gem. Whoever lists offers elsewhere is played by them, too.
#include <set>

#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Files.h"

namespace localworld {
namespace {

using runtime::HttpQuery;
using runtime::HttpReply;
using runtime::Json;

class OddJobs : public runtime::Shared {
public:
    explicit OddJobs(World& world)
        : world_(world),
          content_(Json::parse(runtime::Files::readAnywhere(world.content() + "/offers.json").value_or(""))) {}

    void happened(Person& person, const std::string& deed);
    void arrived(Person& person);
    HttpReply page() const;

private:
    std::vector<Json> ofToday() const;
    int gems() const { return int(content_["gems"].integer(1)); }
    std::string words(const Json& job) const { return world_.texts().text("offers.job." + job["name"].text()); }

    World& world_;
    const Json content_;
    std::int64_t day_ = 0;                       // of what follows
    std::map<int, std::set<std::string>> seen_;  // rooms, by player
};

// The same for everybody, and others tomorrow.
std::vector<Json> OddJobs::ofToday() const {
    const Json& jobs = content_["jobs"];
    const auto count = content_["a day"].integer(), first = dayBegan() / kDays * count;
    std::vector<Json> today;
    for (auto i = first; jobs.size() && i < first + count; ++i) today.push_back(jobs[std::size_t(i) % jobs.size()]);
    return today;
}

void OddJobs::happened(Person& person, const std::string& deed) {
    for (const Json& job : ofToday()) {
        const std::string wanted = job["deed"].text(), paid = "job." + job["name"].text();
        const bool fDone = wanted.ends_with('(') ? deed.starts_with(wanted) : deed == wanted;
        if (!fDone || person.account.facts[paid].integer() == dayBegan()) continue;
        world_.store().together([&] {
            world_.accounts().change(person.account, [&](Account& changed) { changed.facts.set(paid, dayBegan()); });
            changePurse(world_, person.account, 0, gems());
        });
        auto notice = Message::makeMessage(MsgTag::kTagMessageToast);
        notice->addString(Tag::kTagText, world_.texts().text("offers.paid", {words(job)}));
        world_.tell(person.id(), *notice);
    }
}

void OddJobs::arrived(Person& person) {
    if (std::exchange(day_, dayBegan()) != dayBegan()) seen_.clear();
    const std::string& room = person.room()->path();
    std::set<std::string>& seen = seen_[person.id()];
    const bool fFirst = seen.empty();
    if (seen.insert(room).second && !fFirst) happened(person, "explore()");
    happened(person, "visit(" + room + ")");
}

// It pays nothing and knows no player: a browser has no session here.
HttpReply OddJobs::page() const {
    std::string list;
    for (const Json& job : ofToday()) list += "<li>" + words(job) + "</li>";
    const auto text = [&](const char* key) { return world_.texts().text(key); };
    return {200,
            "<!doctype html><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\"><title>" +
                text("offers.page.title") +
                "</title><style>body{background:#271A4A;color:#FFF4DF;font:18px/1.5 sans-serif;margin:0 auto;"
                "max-width:30em;padding:2em}h1{color:#FFC547}li{margin:.6em 0}</style><h1>" +
                text("offers.page.title") + "</h1><p>" + text("offers.page.text") + "</p><ul>" + list + "</ul>",
            "text/html; charset=utf-8"};
}

// One network, for everybody: it has no player of ads here, but its list of offers is the world's own.
void tellNetworks(Connection& by, const Message& asked) {
    constexpr int kOddJobs = 26;
    auto reply = by.reply(asked);
    reply->addString(Tag::kDBCountry, "us");
    reply->addString(Tag::kTagAddress, "127.0.0.1");
    reply->addBoolean(Tag::kTagLanguage, true);
    MessageBody& row = reply->createChild(Tag::kTagData).createChild(Tag::kDBLocation);
    row.addString(Tag::kDBCountry, "default");
    MessageBody& network = row.createChild(Tag::kTagPartner);
    network.addInteger(Tag::kTagID, kOddJobs);
    network.addInteger(Tag::kDBCount, 1);
    network.addInteger(Tag::kTagValue, 0);
    network.addBoolean(Tag::kDBGuest, true);
    network.addBoolean(Tag::kDBMemberIsCurrent, true);
    by.send(*reply);
}

}  // namespace

void addOffers(World& world) {
    auto jobs = runtime::make<OddJobs>(world);
    world.onDeed([jobs](Person& person, const std::string& deed) { jobs->happened(person, deed); });
    world.onArrival([jobs](Person& person) { jobs->arrived(person); });
    for (const char* path : {"/offers/", "/offers/embedded_videos/catalog_frame"}) {
        world.on(path, [jobs](const HttpQuery&) { return jobs->page(); });
    }
    world.on("/members/promoservice", [](const HttpQuery&) { return HttpReply(200, "[]", "application/json"); });
    world.on("/adPartnerPixels",
             [](const HttpQuery&) { return HttpReply(200, "{\"pixels\": []}", "application/json"); });
    world.on(MsgTag::kTagMessageAdProviders, [](Connection& by, const Message& asked) { tellNetworks(by, asked); });
    world.on(MsgTag::kTagMessageOfferDisplayed, [](Connection&, const Message&) {});
}

}  // namespace localworld
