// Badges: what they are given for, and how each player has laid his own on the showcase.
#include "client/profile/badges/BadgeMessages.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Tally.h"

namespace localworld {
namespace {

using runtime::Json;
using zantalia::BadgeLayout;
using zantalia::BadgeList;

BadgeLayout layoutOf(const Json& place, int rank, int pile) {
    return {.rank = rank,
            .x = int(place["x"].integer()),
            .y = int(place["y"].integer()),
            .pile = pile,
            .turn = int(place["turn"].integer()),
            .size = int(place["size"].integer())};
}

class BadgeCase : public runtime::Shared {
public:
    explicit BadgeCase(World& world) : world_(world), lists_(world.plan("badges")) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS badges (rank INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER, badge INTEGER, "
            "x INTEGER, y INTEGER, pile INTEGER, turn INTEGER, size INTEGER, UNIQUE (player, badge))");
    }

    void list(Connection& by, const Question<AboutUser>& asked);
    void arrange(Connection& by, const Question<zantalia::BadgeLayouts>& asked);
    void counted(Person& person, const std::string& what);
    void welcome(const Person& person) { give(person.id(), lists_["badges"][0]); }

private:
    std::vector<zantalia::ItemRecord> ofTownsperson(int id) const;
    bool give(int player, const Json& badge);  // false: he has it

    World& world_;
    const Json lists_;
};

zantalia::ItemRecord recordOf(const Json& badge, const BadgeLayout& layout) {
    const std::string name = "badge." + badge["art"].text();
    zantalia::ItemRecord record{
        .itemID_ = int(badge["id"].integer()),
        .url_ = "i/badges/" + badge["art"].text(),
        .nameBase_ = name,
        .description_ = name,
        .type_ = badge["type"].text()};
    record.maxStatGenerationLevel_ = int(badge["level"].integer());
    record.rank_ = layout.rank;
    record.status_ = "c";
    record.a_ = layout.x;
    record.b_ = layout.y;
    record.c_ = layout.pile;
    record.facing_ = layout.turn;
    record.state_ = layout.size;
    return record;
}

// Townspeople have two badges each, and have laid them with care.
std::vector<zantalia::ItemRecord> BadgeCase::ofTownsperson(int id) const {
    const int first = world_.isDazmora() ? 2 : 1;  // the one for tasks can't be had there
    const int count = int(lists_["badges"].size()) - first;
    std::vector<zantalia::ItemRecord> badges;
    int rank = 0;
    for (const Json& place : lists_["townspeople"]) {
        const Json& badge = lists_["badges"][std::size_t(first + (id * 7 + rank * 4) % count)];
        ++rank;
        badges.push_back(recordOf(badge, layoutOf(place, rank, rank)));
    }
    return badges;
}

void BadgeCase::list(Connection& by, const Question<AboutUser>& asked) {
    const int user = asked.userid;
    BadgeList list{.userid = user};
    if (!world_.accounts().find(user) && world_.account(user)) list.badges = ofTownsperson(user);
    for (const auto& [rank, id, x, y, pile, turn, size] : world_.store().rows<int, int, int, int, int, int, int>(
             "SELECT rank, badge, x, y, pile, turn, size FROM badges WHERE player = ? ORDER BY rank", {user})) {
        for (const Json& badge : lists_["badges"]) {
            if (badge["id"].integer() != id) continue;
            list.badges.push_back(
                recordOf(badge, {.rank = rank, .x = x, .y = y, .pile = pile, .turn = turn, .size = size}));
        }
    }
    by.answer(asked, list);
}

// Everybody arranges his own badges, which stay on the showcase whatever is sent.
void BadgeCase::arrange(Connection& by, const Question<zantalia::BadgeLayouts>& asked) {
    for (const BadgeLayout& layout : asked.badges) {
        world_.store().run("UPDATE badges SET x = ?, y = ?, pile = ?, turn = ?, size = ? WHERE player = ? AND rank = ?",
                           {std::clamp(layout.x, 0, 10000), std::clamp(layout.y, 0, 10000), layout.pile, layout.turn,
                            std::clamp(layout.size, 20, 150), by.person()->id(), layout.rank});
    }
}

// Each has its own place until somebody moves it.
bool BadgeCase::give(int player, const Json& badge) {
    const BadgeLayout place = layoutOf(badge, 0, 1);
    world_.store().run(
        "INSERT OR IGNORE INTO badges (player, badge, x, y, pile, turn, size) VALUES (?, ?, ?, ?, ?, ?, ?)",
        {player, badge["id"].integer(), place.x, place.y, place.pile, place.turn, place.size});
    return world_.store().changedRows() == 1;
}

void BadgeCase::counted(Person& person, const std::string& what) {
    for (const Json& badge : lists_["badges"]) {
        if (badge["what"].text() != what || timesDone(world_, person.id(), what) < badge["times"].integer(1)) continue;
        if (!give(person.id(), badge)) continue;
        const Texts& texts = world_.texts(person.id());
        sendLetter(world_, {.to = person.id(),
                            .subject = texts.text("badge.letter.subject"),
                            .text = texts.text("badge.letter", {texts.text("badge." + badge["art"].text())}),
                            .system = 1,
                            .kind = Letter::kNotice});
    }
}

}  // namespace

static const World::Entry kBadgesAnswers([](World& world) {
    auto badges = runtime::make<BadgeCase>(world);
    world.on(MsgTag::kTagMessageBadges, badges, &BadgeCase::list);
    world.on(MsgTag::kTagMessageUpdateBadges, badges, &BadgeCase::arrange);
    world.onPresence([badges](Person& person, bool fHere) {
        if (fHere && person.fPlayer) badges->welcome(person);
    });
    world.onDeed("counted", [badges](Person& person, const std::string& what) { badges->counted(person, what); });
});

}  // namespace localworld
