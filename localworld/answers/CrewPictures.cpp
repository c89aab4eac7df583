// The pictures that crews choose for themselves: uploaded by a member, kept in the two sizes that programs show.
#include "client/model/PlayerDetails.h"
#include "client/protocol/MsgSource.h"
#include "localworld/Crews.h"
#include "localworld/Economy.h"
#include "localworld/answers/Crews.h"
#include "runtime/Codec.h"
#include "runtime/Pictures.h"
#include "runtime/PixelTools.h"

namespace localworld {
namespace {

constexpr int kCrewPicture = 3, kLargeSide = 300, kSmallSide = 55, kWidestUpload = 8000;
constexpr std::string_view kOwnPictures = "/image/crews/own/";

// The middle of the picture, as a square.
std::string squareOf(const runtime::Pixels& picture, int side) {
    runtime::Pixels square(side, side);
    const double scale = double(side) / std::min(picture.width(), picture.height());
    runtime::PixelTools::draw(
        square, picture,
        {scale, 0, 0, scale, (side - picture.width() * scale) / 2, (side - picture.height() * scale) / 2});
    return runtime::encodePng(square);
}

// Those who know the crew with its old picture hear it, too: somebody before them may wear it on his jersey.
void tellNewPicture(World& world, int crew) {
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer) continue;
        const auto news =
            messageWith(MsgTag::kTagMessageCharacterDetail, zantalia::DetailsOf{crew, crewDetails(world, crew, id)});
        news->addInteger(Tag::kTagSource, zantalia::MsgSource::kSourceCaches);  // who keeps players reads it
        world.tell(id, *news);
    }
}

// Pays for it, and everybody sees it.
Kserror showCrewPicture(World& world, Person& person, int crew, std::int64_t id) {
    const bool fThere =
        !world.store()
             .one(
                 "SELECT 1 FROM crewPictures WHERE id = ? AND crew = ? AND player = ? AND "
                 "large IS NOT NULL",
                 {id, crew, person.id()})
             .isNull();
    if (!fThere) return Kserror::NotPossible;
    if (!changePurse(world, person.account, 0, -kGemsForCrewPicture, "crews")) return Kserror::InsufficientMoney;
    world.store().together([&] {
        world.store().run("INSERT OR IGNORE INTO crewPages (crew) VALUES (?)", {crew});
        world.store().run("UPDATE crewPages SET picture = ? WHERE crew = ?", {"own/" + std::to_string(id), crew});
        world.store().run("DELETE FROM crewPictures WHERE crew = ? AND id < ?", {crew, id});
    });
    tellNewPicture(world, crew);
    return Kserror::Success;
}

// First the program asks for a number, then it uploads the file under that, then it pays.
void uploadPicture(World& world, Connection& by, const Question<UploadWish>& asked) {
    enum { kNumber = 1, kPay };
    Person& person = *by.person();
    const int crew = asked.owner;
    Long id = asked.id;
    Kserror status = Kserror::Success;
    if (asked.type != kCrewPicture || !mayInCrew(world, person.id(), crew, CrewRanks::CHANGE_IMAGE)) {
        status = Kserror::InsufficientPrivilege;
    } else if (person.account.gems < kGemsForCrewPicture) {
        status = Kserror::InsufficientMoney;
    } else if (asked.leg == kPay) {
        status = showCrewPicture(world, person, crew, id.to64());
    } else {
        // What he has uploaded before and not paid for goes.
        world.store().run(
            "DELETE FROM crewPictures WHERE player = ? AND 'own/' || id NOT IN (SELECT picture FROM crewPages WHERE "
            "picture NOT NULL)",
            {person.id()});
        world.store().run("INSERT INTO crewPictures (crew, player) VALUES (?, ?)", {crew, person.id()});
        id = Long::from64(world.store().lastId());
    }
    by.answer(asked, UploadStep{asked.leg, id, status});
}

runtime::HttpReply keepUpload(World& world, const runtime::HttpQuery& query) {
    const Account* account = world.visitor(query);
    const std::vector<runtime::HttpFile> files = query.files();
    if (!account) return {403, ""};
    if (files.size() != 1 || files[0].bytes.size() > kLargestCrewPicture) return {400, ""};
    std::string id;
    for (const auto& [name, value] : query.variables()) {
        if (name == "imageID") id = value;
    }
    // Only a few get a number for an upload, and pictures take time: nobody else's are read.
    const bool fAwaited =
        !world.store()
             .one("SELECT 1 FROM crewPictures WHERE id = ? AND player = ? AND large IS NULL", {id, account->id})
             .isNull();
    if (!fAwaited) return {404, ""};
    // A small file can hold a picture that is too large for any memory.
    const auto size = runtime::pictureSize(files[0].bytes);
    const bool fGood = size && std::max(size->width, size->height) <= kWidestUpload;
    const auto picture = fGood ? runtime::decodePicture(files[0].bytes) : nullptr;
    if (!picture) return {415, ""};
    world.store().run("UPDATE crewPictures SET large = ?, small = ? WHERE id = ?",
                      {squareOf(*picture, kLargeSide), squareOf(*picture, kSmallSide), id});
    return {200, ""};
}

}  // namespace

static const World::Entry kCrewPicturesAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS crewPictures (id INTEGER PRIMARY KEY AUTOINCREMENT, crew INTEGER, player INTEGER, "
        "large BLOB, small BLOB)");
    world.on(MsgTag::kTagMessageUploadImage, &uploadPicture);
    world.on("/ext/imageUpload", [&world](const runtime::HttpQuery& query) { return keepUpload(world, query); });
    world.on(std::string(kOwnPictures), [&world](const runtime::HttpQuery& query) {
        const std::string path = query.path().substr(kOwnPictures.size());
        // What a member has uploaded and not paid for is nobody's to see.
        constexpr char kShown[] = " FROM crewPictures WHERE id = ? AND 'own/' || id IN (SELECT picture FROM crewPages)";
        const std::string size = path.ends_with("/small.png") ? "small" : "large";
        const Cell bytes = world.store().one("SELECT " + size + kShown, {path.substr(0, path.find('/'))});
        return bytes.isNull() ? runtime::HttpReply(404, "") : runtime::HttpReply(200, bytes.text(), "image/png");
    });
});

}  // namespace localworld
