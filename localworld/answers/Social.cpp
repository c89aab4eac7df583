// The Lamppost, the social network of this world. Everybody in town is on it; a player joins with one tap. It tells
// about people, albums and photos as JSON below "/social/graph/".
#include "localworld/answers/Social.h"

#include "client/core/text/HelperString.h"
#include "client/model/FriendMessages.h"
#include "localworld/Dates.h"
#include "localworld/Inhabitants.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Contacts.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Json.h"

namespace localworld {
namespace {

using runtime::HttpMethod;
using runtime::HttpQuery;
using runtime::HttpReply;
using runtime::Json;
using zantalia::HelperString;

constexpr std::string_view kGraph = "/social/graph/";
constexpr const char *kJoined = "lamppost", *kLinked = "lamppost.linked", *kLikes = "lamppost.likes";
constexpr std::int64_t kFirstPerson = 5'000'000'000;  // people's numbers there; albums and photos have small ones
constexpr int kLongestStory = 1000;
constexpr std::size_t kLargestPhoto = 2 << 20;
constexpr std::size_t kMostInvited = 100;  // at once
// Of one player: nobody fills the disk.
constexpr int kMostPhotos = 200, kMostAlbums = 100, kMostPosts = 1000;

std::string socialID(int user) { return std::to_string(kFirstPerson + user); }

HttpReply reply(const Json& json, int status = 200) { return {status, json.write(), "application/json"}; }
HttpReply refusal(int status = 403) {
    return reply(Json::object({{"error", Json::object({{"code", status}})}}), status);
}
Json framed(const Json& list) { return Json::object({{"data", list}}); }

struct Name {
    explicit Name(const std::string& name) : first(name.substr(0, name.find(' '))) {
        if (first.size() < name.size()) last = name.substr(first.size() + 1);
    }
    std::string first, last;
};

class Lamppost : public runtime::Shared {
public:
    explicit Lamppost(World& world) : world_(world) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS lamppost_albums (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER,"
            " name TEXT, description TEXT)");
        world.store().run(
            "CREATE TABLE IF NOT EXISTS lamppost_photos (id INTEGER PRIMARY KEY AUTOINCREMENT, album INTEGER,"
            " caption TEXT, bytes BLOB)");
        world.store().run("CREATE TABLE IF NOT EXISTS lamppost_posts (player INTEGER, written INTEGER, story TEXT)");
    }

    HttpReply session(const HttpQuery& query) {
        const Account* player = world_.visitor(query);
        return reply(player && player->facts[kJoined].flag() ? login(*player) : Json::object());
    }

    HttpReply join(const HttpQuery& query, bool fJoins) {
        Account* player = world_.visitor(query);
        if (!player || query.method != HttpMethod::Post) return refusal();
        leave(player->id);
        world_.accounts().change(*player, [&](Account& account) { account.facts.set(kJoined, fJoins); });
        return reply(fJoins ? login(*player) : Json::object());
    }

    HttpReply graph(const HttpQuery& query) {
        Account* me = speaker(query);
        if (!me) return refusal(401);
        std::string path = query.path().substr(kGraph.size());
        while (path.ends_with('/')) path.pop_back();
        const std::size_t slash = std::min(path.find('/'), path.size());
        std::string id = path.substr(0, slash);
        const std::string edge = path.substr(std::min(slash + 1, path.size()));
        if (id == "me") id = socialID(me->id);
        const std::int64_t number = std::atoll(id.c_str());
        if (number < kFirstPerson) return thing(*me, number, edge, query);
        const int user = int(number - kFirstPerson);
        const Account* person = world_.account(user);
        if (!person) return refusal(404);
        if (edge.empty()) return reply(personOf(*person));
        if (edge == "picture") return picture(*person);
        return user == me->id ? own(*me, edge, query) : refusal();
    }

    HttpReply post(const HttpQuery& query) {
        const Account* me = speaker(query);
        if (!me) return refusal(401);
        if (count("lamppost_posts", *me) < kMostPosts) {
            world_.store().run("INSERT INTO lamppost_posts VALUES (?, ?, ?)",
                               {me->id, runtime::Clock::date(), upTo(kLongestStory, query.variable("parameters"))});
        }
        return reply(Json::object({{"post_id", std::to_string(world_.store().lastId())}}));
    }

    HttpReply invite(const HttpQuery& query) {
        const Account* me = speaker(query);
        if (!me) return refusal(401);
        Json asked = Json::list();
        HttpQuery link;  // that the invited will follow
        link.url = query.variable("data");
        std::vector<std::string> ids = HelperString::split(query.variable("to"), ',');
        ids.resize(std::min(ids.size(), kMostInvited));
        for (const std::string& id : std::set(ids.begin(), ids.end())) {
            inviteTraveller(world_, me->id, int(std::atoll(id.c_str()) - kFirstPerson), link.variable("crew_id"));
            asked.append(id);
        }
        return reply(Json::object({{"request", "1"}, {"to", asked}}));
    }

private:
    // The key lasts as long as the world runs, and speaks for this player only.
    Json login(const Account& player) {
        const auto held = std::ranges::find(tokens_, player.id, &std::pair<const std::string, int>::second);
        const std::string token = held == tokens_.end() ? runtime::hex(runtime::randomBytes(16)) : held->first;
        tokens_[token] = player.id;
        return Json::object(
            {{"uid", socialID(player.id)},
             {"accessToken", token},
             {"signedRequest", runtime::hex(runtime::randomBytes(16))},
             {"expireDate", (runtime::Clock::date() + kDays) / 1000}});
    }

    void leave(int player) {
        std::erase_if(tokens_, [&](const auto& entry) { return entry.second == player; });
    }

    Account* speaker(const HttpQuery& query) {
        const auto found = tokens_.find(query.variable("access_token"));
        return found == tokens_.end() ? nullptr : world_.accounts().find(found->second);
    }

    std::string pictureOf(const Account& person) const { return "/image/personal/" + person.picture + "/head2.png"; }
    HttpReply picture(const Account& person) const {
        HttpQuery file;
        file.url = "http://127.0.0.1" + pictureOf(person);
        return world_.answer(file);
    }

    Json personOf(const Account& person) const {
        const Name name(person.name);
        const std::string url = "http://127.0.0.1:" + std::to_string(world_.webPort()) + pictureOf(person);
        return Json::object(
            {{"id", socialID(person.id)},
             {"name", person.name},
             {"first_name", name.first},
             {"last_name", name.last},
             {"picture", Json::object({{"data", Json::object({{"url", url}, {"is_silhouette", false}})}})},
             {"currency", Json::object({{"user_currency", "USD"},
                                        {"currency_exchange", 10},
                                        {"currency_exchange_inverse", 0.1},
                                        {"currency_offset", 100}})}});
    }

    HttpReply own(Account& me, const std::string& edge, const HttpQuery& query) {
        const bool fPost = query.method == HttpMethod::Post;
        if (edge == "permissions") return reply(framed(permissions()));
        if (edge == "friends") return reply(framed(friends()));
        if (edge == "invitable_friends") return reply(framed(travellers()));
        if (edge == "albums") return fPost ? newAlbum(me, query) : reply(framed(albums(me)));
        if (edge.starts_with("objects/")) return reply(Json::object({{"id", edge.substr(8)}}));
        if (edge == "og.likes" && fPost) return like(me, query.variable("object"));
        if (edge == "og.likes") return reply(framed(likes(me)));
        if (edge == "likes" || edge == "apprequests") return reply(framed(Json::list()));
        return refusal(404);
    }

    static Json permissions() {
        Json list = Json::list();
        for (const char* name : {"public_profile", "user_friends", "email", "user_photos", "publish_actions"}) {
            list.append(Json::object({{"permission", name}, {"status", "granted"}}));
        }
        return list;
    }

    Json friends() const {
        Json list = Json::list();
        for (const auto& [id, person] : world_.people()) {
            if (!person->fPlayer) list.append(personOf(person->account));
        }
        return list;
    }

    Json travellers() const {
        Json list = Json::list();
        for (const Account& one : world_.inhabitants().travellers()) list.append(personOf(one));
        return list;
    }

    Json likes(const Account& me) const {
        Json list = Json::list();
        for (const Json& type : me.facts[kLikes]) {
            list.append(
                Json::object({{"id", type}, {"data", Json::object({{"object", Json::object({{"type", type}})}})}}));
        }
        return list;
    }
    HttpReply like(Account& me, const std::string& name) {
        constexpr std::size_t kMostLikes = 20;
        const std::string object = upTo(kLongestStory, name);
        Json liked = me.facts[kLikes];
        if (std::ranges::count(liked, Json(object)) == 0 && liked.size() < kMostLikes) liked.append(object);
        world_.accounts().change(me, [&](Account& account) { account.facts.set(kLikes, liked); });
        return reply(Json::object({{"id", object}}));
    }

    // --- albums ---

    Json albums(const Account& me) {
        Json list = Json::list();
        for (const auto& [id, name, cover] : world_.store().rows<std::string, std::string, std::string>(
                 "SELECT id, name, (SELECT min(id) FROM lamppost_photos WHERE album = lamppost_albums.id)"
                 " FROM lamppost_albums WHERE player = ?",
                 {me.id})) {
            list.append(Json::object({{"id", id}, {"name", name}, {"cover_photo", cover}}));
        }
        return list;
    }

    std::int64_t count(const std::string& what, const Account& of) {
        return world_.store().one("SELECT count(*) FROM " + what + " WHERE player = ?", {of.id}).number();
    }

    HttpReply newAlbum(const Account& me, const HttpQuery& query) {
        if (count("lamppost_albums", me) >= kMostAlbums) return refusal();
        world_.store().run(
            "INSERT INTO lamppost_albums (player, name, description) VALUES (?, ?, ?)",
            {me.id, upTo(kLongestStory, query.variable("name")), upTo(kLongestStory, query.variable("message"))});
        return reply(Json::object({{"id", std::to_string(world_.store().lastId())}}));
    }

    // An album or photo, of its owner only.
    HttpReply thing(const Account& me, std::int64_t id, const std::string& edge, const HttpQuery& query) {
        if (edge == "photos" && query.method == HttpMethod::Post) return newPhoto(me, id, query);
        if (edge != "picture") return refusal(404);
        const Cell bytes = world_.store().one(
            "SELECT bytes FROM lamppost_photos WHERE id = ? AND album IN"
            " (SELECT id FROM lamppost_albums WHERE player = ?)",
            {id, me.id});
        return bytes.isNull() ? refusal(404) : HttpReply(200, bytes.text(), "image/jpeg");
    }

    HttpReply newPhoto(const Account& me, std::int64_t album, const HttpQuery& query) {
        const std::vector<runtime::HttpFile> files = query.files();
        const bool fOwn =
            !world_.store().one("SELECT 1 FROM lamppost_albums WHERE id = ? AND player = ?", {album, me.id}).isNull();
        const std::int64_t photos = count("lamppost_photos JOIN lamppost_albums ON lamppost_albums.id = album", me);
        const bool fGood = files.size() == 1 && files[0].bytes.size() <= kLargestPhoto &&
                           files[0].bytes.starts_with("\xFF\xD8\xFF") && photos < kMostPhotos;
        if (!fOwn || !fGood) return refusal();
        world_.store().run("INSERT INTO lamppost_photos (album, caption, bytes) VALUES (?, ?, ?)",
                           {album, upTo(kLongestStory, query.variable("message")), files[0].bytes});
        return reply(Json::object({{"id", std::to_string(world_.store().lastId())}}));
    }

    World& world_;
    std::map<std::string, int> tokens_;
};

// The game server keeps which account there is the player's: his own, or none.
void managePartner(World& world, Connection& by, const Question<PartnerWish>& asked) {
    enum { kGet = 1, kSet, kUnlink, kInUse };
    constexpr int kLamppost = 2;
    if (asked.partner != kLamppost) return;
    Account& me = by.person()->account;
    const int action = asked.action;
    const bool fMine = asked.id == socialID(me.id);
    Kserror status = Kserror::Success;
    if (action == kInUse && !fMine) status = Kserror::InUse;
    if (action == kSet && !fMine) status = Kserror::NotPossible;
    if ((action == kSet && fMine) || action == kUnlink) {
        world.accounts().change(me, [&](Account& account) { account.facts.set(kLinked, action == kSet); });
    }
    by.answer(asked, PartnerReply{.partner = kLamppost,
                                  .action = action,
                                  .kserror = status,
                                  .id = action == kGet && me.facts[kLinked].flag() ? socialID(me.id) : ""});
}

}  // namespace

bool isOnLamppost(const Account& player) { return player.facts[kLinked].flag(); }

void addSocialFields(World& world, zantalia::FriendRecord& entry, const Account& person, int asking) {
    const Account* reader = world.account(asking);
    const Person* here = world.person(person.id);
    const bool fOnNetwork = person.facts[kLinked].flag() || (here && !here->fPlayer);
    if (!reader || !reader->facts[kLinked].flag() || !fOnNetwork) return;
    const Name name(person.name);
    entry.socialID = Long::from64(kFirstPerson + person.id);
    entry.firstName = name.first;
    entry.lastName = name.last;
    entry.socialPicture =
        "http://127.0.0.1:" + std::to_string(world.webPort()) + "/image/personal/" + person.picture + "/head.png";
}

static const World::Entry kSocialAnswers([](World& world) {
    const auto lamppost = runtime::make<Lamppost>(world);
    world.on("/social/session", [lamppost](const HttpQuery& query) { return lamppost->session(query); });
    world.on("/social/join", [lamppost](const HttpQuery& query) { return lamppost->join(query, true); });
    world.on("/social/leave", [lamppost](const HttpQuery& query) { return lamppost->join(query, false); });
    world.on(std::string(kGraph), [lamppost](const HttpQuery& query) { return lamppost->graph(query); });
    world.on("/social/posts", [lamppost](const HttpQuery& query) { return lamppost->post(query); });
    world.on("/social/requests", [lamppost](const HttpQuery& query) { return lamppost->invite(query); });
    world.on("/social/app/", [&world](const HttpQuery&) { return HttpReply(200, world.texts().text("page.social")); });
    world.on("/members/facebookData", [](const HttpQuery&) { return HttpReply(200, ""); });
    world.on(MsgTag::kTagMessageManagePartnerID, &managePartner);
    world.on(MsgTag::kTagMessageConnectedStatus, [](Connection&, const Message&) {});  // an answer would be a question
});

}  // namespace localworld
