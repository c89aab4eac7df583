#include <gmock/gmock.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/ListFile.h"
#include "client/diag/Output.h"
#include "client/model/ActionItem.h"
#include "client/model/GroupInvite.h"
#include "client/profile/crew/GemLift.h"
#include "client/quests/NpcProperties.h"
#include "client/roomgames/jobs/JobMessages.h"
#include "client/shellui/ShellUI.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Plan.h"
#include "localworld/Room.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/Loop.h"
#include "runtime/Sound.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

using runtime::Files;
using runtime::Json;
using runtime::Xml;

const std::string kContent = Files::shippedFolder() + "/../content";

bool isThere(const std::string& path) { return std::filesystem::is_regular_file(kContent + "/" + path); }

TEST(ContentTest, EveryPlaceHasItsRoomAndEveryRoomWhatItShows) {
    const Xml places = Xml::parse(Files::readShipped("places_zt.xml").value());
    int rooms = 0;
    for (const Xml& place : places.child("Districts").descendants()) {
        const std::string path = place["url"];
        if (path.empty() || place.flag("future") || path == "contests") continue;  // the last is a menu
        const std::string folder = "i/world/" + path + "/";
        const Xml room = Xml::parse(Files::readAnywhere(kContent + "/" + folder + "room.xml").value_or(""));
        ASSERT_TRUE(room) << path;
        ++rooms;
        for (const Xml& asset : room.child("Assets").children()) {
            if (asset.has("type")) continue;  // a part of the program
            const bool fThere =
                asset.has("symbol") ? zantalia::ArtLibrary::has(asset["symbol"]) : isThere(folder + asset["file"]);
            EXPECT_TRUE(fThere) << path << ": " << asset["name"];
        }
        for (const Xml& sound : room.child("Sounds").children())
            EXPECT_TRUE(isThere(sound["file"].substr(1))) << sound["file"];
        const auto plan = RoomPlan::read(kContent, path);
        for (const Xml& action : room.child("Actions").children()) {
            if (action.has("goto")) EXPECT_TRUE(RoomPlan::read(kContent, action["goto"])) << action["goto"];
            // Whoever walks to a door gets there, and whoever comes through it can walk on.
            if (action.has("x") && action.number("z", 0) == 0) {  // plans know the lowest floor
                const Spot at{action.number("x", 0), action.number("y", 0), 0};
                EXPECT_TRUE(plan->fClear(at, at)) << action["name"];
            }
        }
        for (const auto& entry : plan->entries) {
            const Spot at = plan->entry(entry.from);
            if (at.z == 0 && !plan->outline.empty())
                EXPECT_TRUE(plan->fClear(at, at)) << path << " from " << entry.from;
        }
    }
    EXPECT_GE(rooms, 50);
}

// Where nobody walks, who finds no place sees nothing of the shop.
TEST(ContentTest, AWholeGroupCanShopTogether) {
    for (const char* store : {"store_clothing", "store_furniture", "store_enchantments", "store_tattoos"}) {
        const auto plan = RoomPlan::read(kContent, store);
        ASSERT_TRUE(plan) << store;
        EXPECT_GE(std::ranges::count(plan->slots, "position", &RoomPlan::Slot::type), zantalia::kMostInGroup) << store;
    }
}

// Who joins the band begins with a bar.
TEST(ContentTest, TheBandsTunesHaveWholeBars) {
    for (const char* tune : {"drum1", "redguitar2", "keyboard3"}) {
        const auto sound = runtime::make<runtime::Sound>();
        sound->loadBytes(Files::readAnywhere(kContent + "/i/audio/garage/" + tune + ".ogg").value());
        EXPECT_TRUE(runtime::Loop::get().runUntil([&] { return sound->isLoaded(); }));
        const double bars = sound->length() / zantalia::kBarOfMusic;
        EXPECT_TRUE(bars >= 1 && std::abs(bars - std::round(bars)) < 0.02) << tune << " has " << bars << " bars";
    }
}

TEST(ContentTest, TheProgramCallsTownspeopleByTheirNames) {
    std::map<std::string, std::string> names;
    for (const char* file : {"inhabitants", "townspeople", "travellers"}) {
        const Json stories = Json::parse(Files::readShipped("art/people/" + std::string(file) + ".json").value());
        for (const Json& story : stories) names[story["id"].text()] = story["name"].text();
    }
    const Json town = Json::parse(Files::readAnywhere(kContent + "/inhabitants.json").value());
    for (const char* group : {"people", "travellers"}) {
        for (const Json& one : town[group])
            EXPECT_EQ(zantalia::NpcProperties::getName(int(one["user"].integer())), names[one["id"].text()]);
    }
    EXPECT_EQ(town["lamplighter"].integer(), zantalia::NpcProperties::kLamplighter);
    EXPECT_EQ(town["postman"].integer(), zantalia::NpcProperties::kPostman);
}

TEST(ContentTest, WhereNobodyHasAGardenNothingForOneIsSold) {
    const auto world = runtime::make<World>(kContent, "", World::Town::Dazmora);
    for (const Json& thing : Json::parse(Files::readAnywhere(kContent + "/goods/garden.json").value())) {
        EXPECT_EQ(world->catalogue().item(int(thing["id"].integer()))->group, 0) << thing["url"].text();
    }
}

TEST(ContentTest, WhoGivesTasksIsNoHost) {
    const Json parties = Json::parse(Files::readAnywhere(kContent + "/parties.json").value());
    for (const Json& task : Json::parse(Files::readAnywhere(kContent + "/quests.json").value())) {
        for (const Json& party : parties["parties"]) {
            EXPECT_NE(party["host"].integer(), task["giver"].integer()) << "newcomers would look for him for an hour";
        }
    }
}

// A slip in a name reads as nobody and nothing: a task without a giver, a reward that never comes.
TEST(ContentTest, ListsNameOnlyWhatThereIs) {
    const auto world = runtime::make<World>(kContent, "");
    const auto isText = [&](const std::string& key) { return world->texts().text(key) != key; };
    const auto isSomebody = [&](const Json& who) { return world->person(int(who.integer())) != nullptr; };
    const auto isThing = [&](const std::string& id) {
        return world->catalogue().item(std::atoi(id.c_str())) != nullptr;
    };
    for (const Json& task : world->plan("quests")) {
        const std::string name = task["name"].text();
        EXPECT_TRUE(isSomebody(task["giver"])) << name;
        EXPECT_TRUE(isText("quest." + name + ".title")) << name;
        EXPECT_TRUE(zantalia::ArtLibrary::has(task["icon"].text())) << name;
        for (const Json& reward : task["rewards"]) {
            const std::string text = reward.text(), what = text.substr(0, text.find_first_of(" ("));
            const bool fMoney = what == "coins" || what == "exp" || what == "vesk";
            EXPECT_TRUE(fMoney || (what == "item" && isThing(text.substr(5)))) << name << ": " << text;
        }
    }
    for (const Json& game : world->plan("achievements")) {
        for (const Json& step : game["steps"]) {
            EXPECT_TRUE(isText("achievement." + step["name"].text())) << step["name"].text();
        }
    }
    for (const Json::Member& place : world->plan("jobs").members()) {
        const Json& colleague = place.value["colleague"];
        EXPECT_TRUE(colleague.isNull() || isSomebody(colleague)) << place.name;
        for (const Json& guest : place.value["guests"]) EXPECT_TRUE(isSomebody(guest)) << guest.integer();
    }
    for (const Json& crab : world->plan("races")["crabs"]) EXPECT_TRUE(isThing(crab.write())) << crab.write();
    for (const Json& one : world->plan("races")["people"]) EXPECT_TRUE(isSomebody(one["user"])) << one.write();
}

TEST(ContentTest, TansysBoardShowsWhatPlayersAreToFindThere) {
    const std::string board = Files::readAnywhere(kContent + "/i/world/cafe/10-walls.svg").value();
    for (const char* word : {"Plum cake", "coccoa"}) EXPECT_NE(board.find(word), board.npos) << word;
}

// Devices keep pictures under it for good.
TEST(ContentTest, AChangedFileBringsANewVersion) {
    namespace fs = std::filesystem;
    using namespace std::chrono_literals;
    const fs::path content = Files::folder() + "/content";
    fs::create_directory(content);
    for (const auto& entry : fs::directory_iterator(fs::canonical(kContent))) {
        fs::create_symlink(entry, content / entry.path().filename());
    }
    const auto world = runtime::make<World>(content.string(), "");
    const auto version = [&] {
        runtime::HttpQuery query;
        query.url = "http://127.0.0.1:8090/static/main.xml";
        return Xml::parse(world->answer(query).body).child("mobile")["v"];
    };
    std::string before = version();
    EXPECT_EQ(version(), before);
    // The first while the clock was a year ahead.
    for (const auto& [name, ahead] : {std::pair("lamp.svg", std::chrono::seconds(8760h)), {"bench.svg", 1s}}) {
        Files::write(std::string("content/") + name, "<svg/>");
        fs::last_write_time(content / name, fs::file_time_type::clock::now() + ahead);
        EXPECT_NE(version(), std::exchange(before, version())) << name;
    }
}

// The list is long enough for several days, and none of its lines waits for ever.
TEST(ContentTest, EachDayHasNewsOfItsOwn) {
    runtime::Clock::useTestTime();
    for (const auto town : {World::Town::Zantalia, World::Town::Dazmora}) {
        const auto world = runtime::make<World>(kContent, "", town);
        std::set<std::string> all;
        std::string before;
        for (int day = 0; day < 4; ++day) {
            runtime::HttpQuery query;
            query.url = "http://127.0.0.1:8090/cdn/config/whatsnew.xml?v=1";
            const std::string today = world->answer(query).body;
            EXPECT_NE(today, before);
            before = today;
            const auto lines = Xml::parse(today).children("new");
            EXPECT_EQ(lines.size(), 5u);
            for (const Xml& line : lines) {
                all.insert(line["title"]);
                EXPECT_TRUE(isThere("i/zt/" + line["file"])) << line["file"];
                for (const char* text : {"title", "long"}) EXPECT_NE(world->texts().text(line[text]), line[text]);
            }
            runtime::Clock::advance(double(kDays));
        }
        EXPECT_EQ(all.size(), town == World::Town::Zantalia ? 20u : 9u);
    }
    runtime::Loop::get().reset();
    runtime::Clock::useRealTime();
}

TEST(ContentTest, EveryItemHasItsDrawings) {
    const Catalogue catalogue(kContent);
    for (const auto& [id, item] : catalogue.items()) {
        const std::set<std::string> photographed = {"floo", "wall", "them", "door"};
        const std::string picture = photographed.contains(item.location) ? "/item.jpg" : "/item.svg";
        if (!item.fFee()) EXPECT_TRUE(isThere(item.url + picture)) << item.url;
        if (item.fCritter() || item.category == "xf") continue;  // they never stand in a room
        if (item.fFurniture()) EXPECT_TRUE(isThere(item.url + "/store_preview.svg")) << item.url;
        if (item.fClothes() || item.fFurniture()) EXPECT_TRUE(isThere(item.url + "/item.xml")) << item.url;
    }
}

// It knows them by their numbers.
TEST(ContentTest, TheProgramShowsEachEmoteMoveAndThingToThrow) {
    using zantalia::ActionItem;
    std::set<int> shown;
    for (const ActionItem::Ids* ids : {&ActionItem::kEmoticonItemIDs, &ActionItem::kMaleMoveItemIDs,
                                       &ActionItem::kFemaleMoveItemIDs, &zantalia::ShellUI::kThrowItemIDs}) {
        shown.insert(ids->begin(), ids->end());
    }
    const Catalogue catalogue(kContent);
    const std::set<std::string> actions = {"emote", "move", "throw"};
    for (const auto& [id, item] : catalogue.items()) {
        if (actions.contains(item.subtype)) EXPECT_TRUE(shown.contains(id)) << item.url;
    }
}

TEST(ContentTest, TheMysteryShopSellsWhatThereIs) {
    const Catalogue catalogue(kContent);
    const Xml schedule = Xml::parse(Files::readAnywhere(kContent + "/games/info/mysteryshop.xml").value_or(""));
    ASSERT_FALSE(schedule.descendants("id").empty());
    for (const Xml& ids : schedule.descendants("id")) {
        const std::string text = ids.text();
        const std::size_t hyphen = text.find('-');
        const int first = std::stoi(text), last = hyphen == text.npos ? first : std::stoi(text.substr(hyphen + 1));
        for (int id = first; id <= last; ++id) {
            const Item* item = catalogue.item(id);
            EXPECT_TRUE(item && item->fForSale()) << id;
        }
    }
}

TEST(ContentTest, TheGemLiftHasAPrizeOnEachFloor) {
    const Json lift = Json::parse(Files::readAnywhere(kContent + "/crews.json").value())["lift"];
    EXPECT_LE(lift["prizes"].size(), zantalia::kMostFloors);
    for (const char* passengers : {"crew", "friends"}) EXPECT_EQ(lift[passengers].size(), lift["prizes"].size());
    const Catalogue catalogue(kContent);
    for (const Json& prize : lift["prizes"]) {
        for (const Json& id : prize["items"]) {
            const Item* item = catalogue.item(int(id.integer()));
            EXPECT_TRUE(item && !item->fFree()) << id.integer() << ": everybody has as many as he likes";
        }
    }
}

// What the GPU dialogs ask for by name.
TEST(ContentTest, EveryTextureIsInItsManifestAndDrawn) {
    const std::map<std::string, std::string> names = {
        {"shared/emoticons/",
         "angry big_eyes bubble_blank confusion cry deadpan disgust frown kiss laugh skeptical smile "
         "surprise tongue wink yell"},
        {"shared/icons/",
         "arrow_medium arrow_small badge_count chips_large chips_medium chips_small chips_super "
         "clover_large clover_medium clover_small coin_350 coin_large coin_medium coin_small coin_super "
         "elite_icon elite_logo facebook_down facebook_over facebook_up gem_350 gem_large gem_medium "
         "gem_small gem_super gem_super_white_stroke lock score_350 score_large score_medium "
         "score_small score_super vip_icon vip_logo"},
        {"shared/loading/",
         "loading_bg loading_fill spinning_coin_01 spinning_coin_02 spinning_coin_03 spinning_coin_04 "
         "spinning_coin_05 spinning_coin_06 spinning_coin_07 spinning_coin_08"},
        {"shared/logos/", "main_logo main_logo_1250 main_logo_2500"},
        {"shared/mascots/",
         "rozuzir_001 rozuzir_002 klondike_solitaire_001 vuvodor_solitaire_001 veviv_001 veviv_010 "
         "veviv_019 max_001 max_002 misc_001 misc_006 durezovadod_bingo_001 vuvozizudedi_bingo_002"},
        {"shared/silhouettes/", "female male"},
        {"shared/ui/",
         "buttons/back/up buttons/buy/over buttons/clear/down buttons/close/up buttons/help/up "
         "buttons/primary/up buttons/secondary/down buttons/textbox/up dialogs/standard/background "
         "dialogs/standard/grooved_window dialogs/standard/header_highlight dialogs/standard/top_divider "
         "dropdown/up dropdown/over dropdown/down scrollbar/gutter_up scrollbar/thumb_up "
         "scrollbar/thumb_over scrollbar/thumb_down"},
        {"login/brackwell_migration/",
         "avatar_box brackwell_moving_boxes brackwell_moving_ztlogoburst "
         "brackwell_moving_qvlogoburst"}};
    const std::string root = "i/assets/textures/png/qv/en/";
    std::set<std::string> listed;
    for (const char* folder : {"shared", "login/brackwell_migration"}) {
        const Json manifest =
            Json::parse(Files::readAnywhere(kContent + "/" + root + "2160/" + folder + "/manifest.json").value());
        for (const Json& texture : manifest["textures"][0]["qv"][0]["en"]) {
            listed.insert(texture["name"].text());
            EXPECT_TRUE(isThere(root + "1080/" + texture["name"].text() + ".png")) << texture["name"].text();
            EXPECT_GT(texture["width"].number() * texture["height"].number(), 0);
        }
    }
    for (const auto& [folder, list] : names) {
        std::istringstream words(list);
        for (std::string name; words >> name;) EXPECT_TRUE(listed.contains(folder + name)) << folder + name;
    }
}

// Most descriptions of things are read only once somebody has them.
TEST(ContentTest, EveryListAndDescriptionCanBeRead) {
    for (const std::string& folder : {kContent, Files::shippedFolder()}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            const std::string file = entry.path().string();
            if (file.ends_with(".json")) EXPECT_NO_THROW(readPlan(file));
            if (file.ends_with(".xml")) EXPECT_NO_THROW(readXmlPlan(file));
        }
    }
}

TEST(ContentTest, ABrokenFileSaysWhere) {
    const std::string content = testing::TempDir() + "content" + std::to_string(getpid());
    std::string logged;
    const auto sink = zantalia::Output::addSink([&](zantalia::OutputLevel, std::string_view line) { logged += line; });
    const struct {
        const char *file, *text, *place;
        std::function<void(const std::string& file)> read;
    } all[] = {
        {"economy.json", "{\"chests\": 1\n \"digging\": 2}", "line 2, column 10", &readPlan},
        {"config/properties.xml", "<properties>\n  <fees a=\"1\">\n</properties>",
         "<fees> is open from line 2, column 3", &readXmlPlan},
        {"i/world/cafe/room.xml", "<room>\n<Person x=\"1/>\n</room>", "line 2, column 12",
         [&](const std::string&) { RoomPlan::read(content, "cafe"); }},
        {"config/strings_en.properties", "# All\n\na = One\nand a half\n", "line 4",
         [&](const std::string&) { Texts(content, ""); }},
        {"config/strings_en.properties", "a = One\na = Two\n", "line 2",
         [&](const std::string&) { Texts(content, ""); }},
        {"refused_words.txt", "damn\nDarn\n", "line 2", [&](const std::string&) { Words{content}; }},
        {"index.json", "{\n\"a\": {\"file\": \"a.svg\"},\n}", "line 3, column 1",
         [&](const std::string& file) {
             EXPECT_EQ(zantalia::readListFile(file).size(), 0u);  // players go on
             throw std::runtime_error(std::exchange(logged, ""));
         }},
    };
    for (const auto& one : all) {
        const std::string file = content + "/" + one.file;
        const auto fault = [&] {
            try {
                one.read(file);
            } catch (const std::runtime_error& error) {
                return std::string(error.what());
            }
            return std::string();
        };
        std::filesystem::create_directories(std::filesystem::path(file).parent_path());
        std::ofstream(file) << one.text;
        EXPECT_THAT(fault(), testing::AllOf(testing::HasSubstr(file), testing::HasSubstr(one.place)));
        std::filesystem::remove(file);
        const bool fOptional = file.ends_with("room.xml");  // nobody has built that place yet
        EXPECT_THAT(fault(), testing::StartsWith(fOptional ? "" : "There is no " + file));
    }
    zantalia::Output::removeSink(sink);
    std::filesystem::remove_all(content);
}

}  // namespace
}  // namespace localworld
