// The photos that people keep.
#include "localworld/answers/Albums.h"

#include "client/mail/album/AlbumMessages.h"
#include "localworld/Crews.h"
#include "localworld/Economy.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Pictures.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Json.h"

namespace localworld {
namespace {

constexpr int kPhoto = 1, kPainting = 2;
constexpr std::size_t kLargestPhoto = 2 << 20;
constexpr std::string_view kPhotos = "/image/photos/players/", kJpegBegins = "\xFF\xD8\xFF";

int countPhotos(World& world, int player) {
    return int(world.store().one("SELECT count(*) FROM photos WHERE player = ?", {player}).number());
}

int mostPhotos(World& world, int player) {
    const Account* account = world.account(player);
    return account ? capacity(*account, "album") : zantalia::kUsualAlbum;
}

// Paintings are free, and so are pictures that come with words of their own.
Kserror keep(World& world, Person& person, const zantalia::NewPhoto& photo) {
    constexpr int kLongestWords = 200;
    const std::string &bytes = photo.image, &scene = photo.document;
    const bool fPhoto = bytes.size() <= kLargestPhoto && bytes.starts_with(kJpegBegins) && isSmallPicture(bytes);
    if (!fPhoto) return Kserror::NotPossible;
    if (countPhotos(world, person.id()) >= mostPhotos(world, person.id())) return Kserror::InsufficientInventorySpace;
    const bool fFree = !scene.empty() || !photo.caption.empty();
    const std::string words = upTo(kLongestWords, photo.caption);
    const std::string caption = world.words().markedForAll(words).empty() ? words : "";
    Kserror status = Kserror::Success;
    world.store().together([&] {
        if (!fFree && !changePurse(world, person.account, -zantalia::kCoinsForPhoto, 0, "photos")) {
            status = Kserror::InsufficientMoney;
            return;
        }
        world.store().run(
            "INSERT INTO photos (player, type, caption, created, bytes, scene) VALUES (?, ?, ?, ?, ?, ?)",
            {person.id(), scene.empty() ? kPhoto : kPainting, caption, runtime::Clock::date(), bytes, scene});
    });
    return status;
}

void savePhotos(World& world, Connection& by, const Question<zantalia::SavePhotos>& asked) {
    Person& person = *by.person();
    zantalia::SavePhotosReply reply;
    reply.kserror = keep(world, person, asked.photo);
    reply.total = countPhotos(world, person.id());
    reply.room = {reply.total, mostPhotos(world, person.id())};
    reply.fFailed = !reply.kserror.fSuccess();
    if (reply.fFailed) {
        reply.text =
            world.texts(person.id())
                .text(reply.kserror == Kserror::InsufficientInventorySpace ? "profile.album.upload.message.out_of_space"
                      : reply.kserror == Kserror::InsufficientMoney
                          ? "profile.album.upload.message.not_enough_coins"
                          : "profile.album.dialog_crew_move.unexpected.message",
                      {std::to_string(zantalia::kCoinsForPhoto)});
    }
    by.answer(asked, reply);
    if (!reply.fFailed) world.did(person, "photo(0, save)");
}

// Those who live here, and the crews that they have founded, have photos from the start. Where one doesn't come, as in
// a page without a line, none of them hangs yet.
void hangUp(World& world, int owner, const std::string& who) {
    for (const Photograph& photo : photographsBy(world, who)) {
        world.store().run(
            "INSERT INTO photos (player, type, caption, created, bytes, scene) VALUES (?, ?, ?, ?, ?, '')",
            {owner, kPhoto, photo.caption, runtime::Clock::date(),
             runtime::Files::readAnywhere(world.content() + "/" + photo.file).value()});
    }
}

void fillAlbum(World& world, int owner) {
    if (!world.store().one("SELECT 1 FROM photos WHERE player = ? AND type = ?", {owner, kPhoto}).isNull()) return;
    const auto hang = [&](const Person* person) {
        const std::string who = person && !person->fPlayer ? person->account.picture : "";
        if (!who.empty()) hangUp(world, owner, who);
    };
    hang(world.person(owner));
    constexpr std::size_t kOfCrew = 4;
    const Cell founder = world.store().one("SELECT founder FROM crews WHERE id = ?", {owner});
    const bool fTheirs = !founder.isNull() && !world.accounts().find(int(founder.number()));
    const std::vector<CrewMember> members = fTheirs ? crewMembers(world, owner) : std::vector<CrewMember>();
    for (const CrewMember& member : members) {
        if (countPhotos(world, owner) < int(kOfCrew)) hang(world.person(member.player));
    }
}

void showAlbum(World& world, Connection& by, const Question<AboutUser>& asked) {
    const int player = asked.userid;
    fillAlbum(world, player);
    zantalia::AlbumReply album{player, "players/" + std::to_string(player)};
    // Below zero lies what somebody has thrown away.
    if (player < 0 || !maySeeProfile(world, by.person()->id(), player)) return by.answer(asked, album);
    for (const auto& [id, type, caption, created] : world.store().rows<std::int64_t, int, std::string, std::int64_t>(
             "SELECT id, type, caption, created FROM photos WHERE player = ? ORDER BY id DESC", {player})) {
        album.photos.push_back({Long::from64(id), std::to_string(id) + ".jpg", type, caption, created});
    }
    album.room = {countPhotos(world, player), mostPhotos(world, player)};
    by.answer(asked, album);
}

// Out of one's own album into that of one's crew.
Kserror moveToCrew(World& world, int player, int crew, const std::vector<zantalia::PhotoChange>& photos) {
    const int room = zantalia::kUsualAlbum - countPhotos(world, crew);
    if (!mayInCrew(world, player, crew, CrewRanks::SEND_PHOTOS)) return Kserror::InsufficientPrivilege;
    if (int(photos.size()) > room) return Kserror::Full;
    for (const zantalia::PhotoChange& photo : photos) {
        world.store().run(
            "UPDATE photos SET player = ? WHERE id = ? AND player = ?", {crew, photo.photoid.to64(), player});
    }
    return Kserror::Success;
}

// What he has sent by mail stays in those letters: the last ones of an album.
void removePhotos(World& world, int player, const std::vector<zantalia::PhotoChange>& photos) {
    const int thrownAway = -player;
    world.store().together([&] {
        for (const zantalia::PhotoChange& photo : photos) {
            world.store().run(
                "UPDATE photos SET player = ? WHERE id = ? AND player = ?", {thrownAway, photo.photoid.to64(), player});
        }
        world.store().run(
            "DELETE FROM photos WHERE player = ?1 AND (NOT EXISTS (SELECT 1 FROM letters WHERE meta = "
            "'<meta><photos/></meta>' AND instr(text, '/' || photos.id || '.jpg')) OR id NOT IN (SELECT id FROM "
            "photos WHERE player = ?1 ORDER BY id DESC LIMIT ?2))",
            {thrownAway, zantalia::kUsualAlbum});
    });
}

// One's own, or that of one's crew.
void manageAlbum(World& world, Connection& by, const Question<zantalia::ManageAlbum>& asked) {
    enum { kDelete = 1, kName, kMoveToCrew };
    const int me = by.person()->id(), player = asked.userid, action = asked.action;
    if (action == kMoveToCrew) {
        return by.answer(asked, zantalia::ManageAlbumReply{action, moveToCrew(world, me, player, asked.photos)});
    }
    const bool fMay = (player == me || mayInCrew(world, me, player, CrewRanks::DELETE_PHOTOS)) &&
                      (action == kDelete || action == kName);
    Kserror status = fMay ? Kserror::Success : Kserror::InsufficientPrivilege;
    if (fMay && action == kDelete) removePhotos(world, player, asked.photos);
    for (const zantalia::PhotoChange& photo : asked.photos) {
        if (!fMay || action != kName) break;
        const Cell id = photo.photoid.to64();
        const std::string caption = upTo(zantalia::kLongestCaption, photo.caption.value_or(""));
        if (world.words().markedForAll(caption).empty()) {
            world.store().run("UPDATE photos SET caption = ? WHERE id = ? AND player = ?", {caption, id, player});
        } else {
            status = Kserror::NotPossible;
        }
    }
    by.answer(asked, zantalia::ManageAlbumReply{action, status});
}

// Numbers can be guessed: others of the network get what an album or a letter shows them. What somebody writes in a
// letter shows nothing: only the world's own markup has that end.
bool mayLoad(World& world, const runtime::HttpQuery& query, const std::string& id) {
    if (query.from.empty()) return true;
    const Account* viewer = world.visitor(query);
    const int owner = int(world.store().one("SELECT player FROM photos WHERE id = ?", {id}).number());
    return viewer &&
           (std::abs(owner) == viewer->id || (owner > 0 && maySeeProfile(world, viewer->id, owner)) ||
            !world.store()
                 .one("SELECT 1 FROM letters WHERE receiver = ? AND meta = '<meta><photos/></meta>' AND "
                      "instr(text, '/' || ? || '.jpg\">')",
                      {viewer->id, id})
                 .isNull());
}

// "PLAYER/ID.jpg", and the scene of a painting under ".xml": plain text, or a browser would run what somebody wrote
// there. By its number alone: letters keep the address that it had before it was moved to a crew.
runtime::HttpReply showPhoto(World& world, const runtime::HttpQuery& query) {
    const std::string path = query.path().substr(kPhotos.size());
    const std::size_t slash = path.find('/'), dot = path.rfind('.');
    if (slash == path.npos || dot == path.npos || dot < slash) return {404, ""};
    const bool fScene = path.substr(dot) == ".xml";
    const std::string id = path.substr(slash + 1, dot - slash - 1);
    const Cell found = world.store().one(
        fScene ? "SELECT scene FROM photos WHERE id = ?" : "SELECT bytes FROM photos WHERE id = ?", {id});
    if (found.isNull() || !mayLoad(world, query, id)) return {404, ""};
    return {200, found.text(), fScene ? "text/plain" : "image/jpeg"};
}

// What the townspeople have painted hangs in their albums, and a player's own way to the paint toy begins there.
void hangPaintings(World& world) {
    const std::string folder = world.content() + "/photos/";
    const auto read = [&](const std::string& file) { return runtime::Files::readAnywhere(folder + file).value_or(""); };
    for (const runtime::Json& painting : world.plan("photos/paintings")) {
        const int painter = int(painting["user"].integer());
        if (countPhotos(world, painter) > 0) continue;
        const std::string name = painting["name"].text();
        world.store().run("INSERT INTO photos (player, type, caption, created, bytes, scene) VALUES (?, ?, ?, ?, ?, ?)",
                          {painter, kPainting, painting["caption"].text(), runtime::Clock::date(), read(name + ".jpg"),
                           read(name + ".xml")});
    }
}

}  // namespace

std::vector<Photograph> photographsBy(const World& world, const std::string& who) {
    std::vector<Photograph> all;
    const bool fSister = world.isDazmora();
    for (const runtime::Json& photo : world.plan("contests")["photographs"][who]) {
        all.push_back({"photos/" + who + "/" + photo["file"].text() + (fSister ? "-dazmora.jpg" : ".jpg"),
                       photo[fSister && photo.has("sister") ? "sister" : "caption"].text()});
    }
    return all;
}

static const World::Entry kAlbumsAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS photos (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER, type INTEGER,"
        " caption TEXT, created INTEGER, bytes BLOB, scene TEXT)");
    hangPaintings(world);
    world.on(MsgTag::kTagMessageSavePhotos, &savePhotos);
    world.on(MsgTag::kTagMessageGetAlbum, &showAlbum);
    world.on(MsgTag::kTagMessageManageAlbum, &manageAlbum);
    world.on(std::string(kPhotos), [&world](const runtime::HttpQuery& query) { return showPhoto(world, query); });
});

}  // namespace localworld
