// Pictures that programs take of their players, for everybody's cards and lists.
#include "localworld/answers/Pictures.h"

#include <algorithm>

#include "localworld/Details.h"
#include "localworld/Homes.h"
#include "localworld/World.h"
#include "runtime/Files.h"
#include "runtime/Pictures.h"

namespace localworld {
namespace {

constexpr std::size_t kLargestPicture = 1 << 20;
constexpr std::string_view kFolder = "/image/personal/players/", kPngStart = "\x89PNG\r\n\x1a\n",
                           kJpegStart = "\xFF\xD8\xFF", kHome = "condo.jpg", kLastPicture = "head2.png";

bool isPlainName(const std::string& name) {
    return name.size() <= 40 && name.ends_with(".png") &&
           std::all_of(name.begin(), name.end() - 4, [](char c) { return std::isalnum(std::uint8_t(c)) || c == '_'; });
}

// Three of himself and one for each outfit.
bool hasRoomFor(World& world, int owner, const std::string& name) {
    constexpr int kMost = 100;
    return world.store().one("SELECT count(*) FROM pictures WHERE player = ? AND name <> ?", {owner, name}).number() <
           kMost;
}

void keepPicture(World& world, Connection& by, const Question<CharacterThumbnail>& asked) {
    Account& account = by.person()->account;
    const std::string &name = asked.name, &bytes = asked.picture;
    // A home's picture may come from whoever furnishes it.
    const bool fHome = name == kHome;
    const int owner = fHome ? asked.userid.value_or(0) : account.id;
    const bool fGood =
        bytes.size() <= kLargestPicture && isSmallPicture(bytes) && hasRoomFor(world, owner, name) &&
        (fHome ? bytes.starts_with(kJpegStart) && world.homes().mayFurnish(*by.person(), owner)
               : isPlainName(name) && bytes.starts_with(kPngStart));
    if (fGood) {
        world.store().run("INSERT OR REPLACE INTO pictures VALUES (?, ?, ?)", {owner, name, bytes});
        world.accounts().change(account, [&](Account& changed) {
            // All three have to be there before anybody looks at them.
            if (name == kLastPicture) changed.picture = "players/" + std::to_string(account.id);
            if (asked.fNext) ++changed.pictureVersion;
        });
    }
    by.answer(asked, StatusReply{fGood ? Kserror::Success : Kserror::NotPossible});
    if (fGood && name == kLastPicture) tellOthers(world, *by.person());
}

// Developers photograph the townspeople. The head comes first, and it is a large one.
void keepPortrait(World& world, Connection& by, const Question<Portrait>& asked) {
    const int user = asked.userid;
    const std::string& bytes = asked.picture;
    Person* person = world.person(user);
    if (!world.isDeveloper(by) || !person || world.accounts().find(user) || !bytes.starts_with(kPngStart)) return;
    const std::vector<std::string> names =
        asked.fBody ? std::vector<std::string>{"body.png"}
                    : std::vector<std::string>{"head.png", std::string(kLastPicture)};
    for (const std::string& name : names) {
        world.store().run("INSERT OR REPLACE INTO pictures VALUES (?, ?, ?)", {user, name, bytes});
    }
    if (!asked.fBody) return;
    person->account.picture = "players/" + std::to_string(user);
    ++person->account.pictureVersion;
    tellOthers(world, *person);
}

// Who has not been drawn yet still looks like somebody.
runtime::HttpReply showLikeness(World& world, const std::string& player, const std::string& name) {
    const Account* account = isPlainName(name) ? world.account(std::atoi(player.c_str())) : nullptr;
    if (!account || account->picture.find('/') != account->picture.npos) return {404, ""};
    const auto bytes = runtime::Files::readAnywhere(world.content() + "/personal/" + account->picture + "/" + name);
    return bytes ? runtime::HttpReply(200, *bytes, "image/png") : runtime::HttpReply(404, "");
}

runtime::HttpReply showPicture(World& world, const std::string& path) {
    const std::size_t slash = path.find('/');
    if (slash == path.npos) return {404, ""};
    const std::string player = path.substr(0, slash), asked = path.substr(slash + 1);
    const std::string name = asked == "promo.png" ? "head.png" : asked;
    const Cell bytes = world.store().one("SELECT bytes FROM pictures WHERE player = ? AND name = ?", {player, name});
    if (bytes.isNull()) return showLikeness(world, player, name);
    return {200, bytes.text(), path.ends_with(kHome) ? "image/jpeg" : "image/png"};
}

}  // namespace

bool isSmallPicture(const std::string& file) {
    constexpr std::int64_t kMostPixels = 1'000'000;
    const auto size = runtime::pictureSize(file);
    return !size || std::int64_t(size->width) * size->height <= kMostPixels;
}

static const World::Entry kPicturesAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS pictures (player INTEGER, name TEXT, bytes BLOB, PRIMARY KEY (player, name))");
    world.on(MsgTag::kTagMessageCharacterThumbnail, &keepPicture);
    world.on(MsgTag::kTagMessageImage, &keepPortrait);
    world.on(std::string(kFolder), [&world](const runtime::HttpQuery& query) {
        return showPicture(world, query.path().substr(kFolder.size()));
    });
    // Nobody makes movies of figures here.
    world.on("/ext/avatartoswf", [](const runtime::HttpQuery&) {
        return runtime::HttpReply(200, "<response><status>0</status></response>", "text/xml");
    });
});

}  // namespace localworld
