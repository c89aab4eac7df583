// How long a frame of a home takes that is full of furniture, while its owner walks through it.
//   bench_home [PIECES or "garden"] [SECONDS] [PICTURE.png]
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "client/core/web/SystemLink.h"
#include "client/partners.h"
#include "client/signin/Launcher.h"
#include "localworld/Catalogue.h"
#include "localworld/Homes.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Inspector.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Screen.h"
#include "runtime/Sound.h"

using namespace runtime;
using localworld::Person;
using localworld::Piece;

namespace {

// The pieces take turns by index, so piece 12 is a chair again.
constexpr const char* kPieces[] = {"chair", "armchair", "plant_tall", "floor_lamp", "low_table", "stool",
                                   "vase",  "books",    "cake",       "cupboard",   "sofa",      "candle"};

// In rows, as nobody would live.
void fill(localworld::World& world, int owner, int count) {
    world.homes().piecesOf(owner);  // he moves in
    // Twenty to a row, 135 apart, with 110 between the rows. Piece 25 stands at a = -1300 + 5 *
    // 135 = -625 and b = 300 + 110 = 410 and has facing 1. The default of 200 pieces makes ten
    // rows.
    for (int i = 0; i < count; ++i) {
        Piece piece;
        piece.item = world.catalogue().itemAt(std::string("i/furniture/") + kPieces[i % std::size(kPieces)]);
        // The owner has to be given the piece first, as the rank that comes back is part of what
        // is placed.
        piece.rank = world.homes().give(owner, *piece.item);
        piece.status = "h";
        piece.a = -1300 + i % 20 * 135;
        piece.b = 300 + i / 20 * 110;
        piece.facing = i % 8;
        world.homes().place(piece);
    }
}

// Twenty flowers in bloom, and a critter in each of eight nests.
void plant(localworld::World& world, int owner) {
    constexpr int kGarden = 1, kHatched = 3, kEgg = 4101, kCritter = 4111, kNest = 4202, kSeed = 2029645;
    // Gives and places one thing and returns its rank, so that another thing can refer to it.
    const auto put = [&](int item, int a, int b, std::int64_t state) {
        Piece piece;
        piece.item = world.catalogue().item(item);
        piece.rank = world.homes().give(owner, *piece.item);
        piece.status = "h";
        piece.room = kGarden;
        piece.a = a;
        piece.b = b;
        piece.state = state;
        world.homes().place(piece);
        return piece.rank;
    };
    for (int i = 0; i < 8; ++i) {
        // The inner call runs first: it places the critter, with the egg in the place of a
        // coordinate, and its rank becomes the state of the nest. Nest 5 lies at a = -1150 + 420 =
        // -730 and b = 600.
        put(kNest, -1150 + i % 4 * 420, 300 + i / 4 * 300, put(kCritter, kEgg, 4, kHatched));
    }
    for (int i = 0; i < 20; ++i) {
        // The remainders by 5 and by 6 repeat together only after 30, so all twenty states differ.
        // Flower 7 gets 153016251 + 20000000 + 1 = 173016252.
        put(kSeed, -1300 + i % 10 * 100, 850 + i / 10 * 250, 153016251 + i % 5 * 10000000 + i % 6);
    }
    // Has to follow the planting, because an UPDATE reaches only rows that are there already.
    world.store().run("UPDATE things SET since = since - 7200000 WHERE item = ?", {kSeed});
    world.store().run("INSERT INTO scores VALUES (-1004, ?, 4, 900)", {owner});  // room for eight
}

// Null as long as no player is in that room, which lets the loops in main wait on it. The person
// still belongs to the world, so callers take what they need and don't keep the pointer.
const Person* player(localworld::World& world, const std::string& room) {
    for (const auto& [id, person] : world.people()) {
        if (person->fPlayer && person->room() && person->room()->path() == room) return person.get();
    }
    return nullptr;
}

}  // namespace

int main(int count, char** arguments) {
    const bool fGarden = count > 1 && std::string(arguments[1]) == "garden";
    // For "garden" this gives 0, which doesn't matter, since plant() takes no count.
    const int pieces = count > 1 ? std::atoi(arguments[1]) : 200;
    const double seconds = count > 2 ? std::atof(arguments[2]) : 10;
    std::string folder = (std::filesystem::temp_directory_path() / "zantalia-XXXXXX").string();
    // mkdtemp replaces the six X in the string itself, so from here on it holds the real name of
    // the new folder.
    if (!mkdtemp(folder.data())) return 1;
    Files::setFolder(folder);
    SoundMixer::forbidDevice();
    auto world = make<localworld::World>(Files::shippedFolder() + "/../content", "");
    // The port is asked for below, so the world has to be serving by then.
    world->serve(Reach::Here);
    Screen screen(make<Stage>(1280, 800));
    zantalia::connectPartners();
    zantalia::LaunchOptions options;
    options.world = "http://127.0.0.1:" + std::to_string(world->webPort()) + "/";
    options.fMouse = true;
    options.parameters.emplace_back("open", "place/arcadia-boardwalk-exterior");
    auto launcher = make<zantalia::Launcher>(&screen.stage(), options);
    launcher->start();
    screen.connect();

    const auto run = [](double time) {
        const double end = Clock::now() + time * 1000;
        Loop::get().runUntil([&] { return Clock::now() >= end; }, time + 10);
    };
    Loop::get().runUntil([&] { return player(*world, "arcadia-boardwalk-exterior"); }, 30);
    run(2);
    const int owner = player(*world, "arcadia-boardwalk-exterior")->id();
    // Furnished before he goes there, so that the first figures include entering a full home.
    fGarden ? plant(*world, owner) : fill(*world, owner, pieces);
    zantalia::SystemLink::navigateTo(
        (fGarden ? "garden?userid=" : "condo?userid=") + std::to_string(fGarden ? owner : 0));
    Loop::get().runUntil([&] { return player(*world, fGarden ? "condos/garden1" : "condos/condo1"); }, 30);
    run(fGarden ? 10 : 3);
    std::printf("He enters: %s", Inspector::frameTimes(screen).c_str());
    // A click every two seconds, by turns at 800 and 500: time 0 gives 800, 2 gives 500, 4 gives
    // 800 again. Thus he has somewhere new to walk each time. The default of 10 seconds makes five
    // clicks.
    for (double time = 0; time < seconds; time += 2) {
        const Point there{int(time) % 4 ? 500.0 : 800.0, 735};
        screen.stage().pointerMoved(there);
        screen.stage().pointerPressed(there);
        screen.stage().pointerReleased(there);
        run(2);
    }
    std::printf("He walks: %s", Inspector::frameTimes(screen).c_str());
    if (count > 3) savePng(screen.picture(), arguments[3]);
    std::filesystem::remove_all(folder);
    return 0;
}
