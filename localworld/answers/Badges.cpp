// Badges: what they are given for, and how each player has laid his own on the showcase.
#include "client/model/ItemRecord.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Mail.h"
#include "localworld/answers/answers.h"
#include "runtime/Files.h"

namespace localworld {
namespace {

using runtime::Json;

// Where a badge lies, in parts of 10000 and of 100.
struct Layout {
    static Layout of(const Json& place, int pile) {
        return {int(place["x"].integer()), int(place["y"].integer()), pile, int(place["turn"].integer()),
                int(place["size"].integer())};
    }

    int x = 0, y = 0, pile = 0, turn = 0, size = 0;

    void fields(const auto& field) {
        field(Tag::kDBPosA, x, Tag::kDBPosB, y, Tag::kDBPosC, pile, Tag::kDBfacing, turn, Tag::kDBState, size);
    }
};

class BadgeCase : public runtime::Shared {
public:
    explicit BadgeCase(World& world)
        : world_(world),
          lists_(Json::parse(runtime::Files::readAnywhere(world.content() + "/badges.json").value_or("{}"))) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS badges (rank INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER, badge INTEGER, "
            "x INTEGER, y INTEGER, pile INTEGER, turn INTEGER, size INTEGER, UNIQUE (player, badge))");
    }

    void list(Connection& by, const Message& asked);
    void arrange(Connection& by, const Message& asked);
    void counted(Person& person, const std::string& what);
    void welcome(const Person& person) { give(person.id(), lists_["badges"][0]); }

private:
    void add(Message& reply, const Json& badge, int rank, Layout layout) const;
    void addTownsperson(Message& reply, int id) const;
    bool give(int player, const Json& badge);  // false: he has it

    World& world_;
    const Json lists_;
};

void BadgeCase::add(Message& reply, const Json& badge, int rank, Layout layout) const {
    const std::string name = "badge." + badge["art"].text();
    zantalia::ItemRecord record{.m_ItemID = int(badge["id"].integer()),
                                .m_URL = "i/badges/" + badge["art"].text(),
                                .m_NameBase = name,
                                .m_Description = name,
                                .m_Type = badge["type"].text()};
    record.m_MaxStatGenerationLevel = int(badge["level"].integer());
    record.m_Rank = rank;
    record.m_Status = "c";
    MessageBody& body = reply.createChild(Tag::kDBItems);
    writeRecord(body, record);
    writeRecord(body, layout);
}

// They have two each, and have laid them with care.
void BadgeCase::addTownsperson(Message& reply, int id) const {
    const int count = int(lists_["badges"].size()) - 1;
    int rank = 0;
    for (const Json& place : lists_["townspeople"]) {
        const Json& badge = lists_["badges"][std::size_t(1 + (id * 7 + rank * 4) % count)];
        ++rank;
        add(reply, badge, rank, Layout::of(place, rank));
    }
}

void BadgeCase::list(Connection& by, const Message& asked) {
    const int user = asked.getInteger(Tag::kTagUser);
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagUser, user);
    if (!world_.accounts().find(user)) {
        if (world_.account(user)) addTownsperson(*reply, user);
        return by.send(*reply);
    }
    for (const Row& row : world_.store().rows(
             "SELECT rank, badge, x, y, pile, turn, size FROM badges WHERE player = ? ORDER BY rank", {user})) {
        for (const Json& badge : lists_["badges"]) {
            if (badge["id"].integer() != row[1].number()) continue;
            add(*reply, badge, int(row[0].number()),
                {int(row[2].number()), int(row[3].number()), int(row[4].number()), int(row[5].number()),
                 int(row[6].number())});
        }
    }
    by.send(*reply);
}

// Of his own; whatever is sent stays on the showcase.
void BadgeCase::arrange(Connection& by, const Message& asked) {
    for (const MessageBody* child : asked.children()) {
        if (child->getTag() != Tag::kDBItems) continue;
        const auto layout = readRecord<Layout>(*child);
        world_.store().run("UPDATE badges SET x = ?, y = ?, pile = ?, turn = ?, size = ? WHERE player = ? AND rank = ?",
                           {std::clamp(layout.x, 0, 10000), std::clamp(layout.y, 0, 10000), layout.pile, layout.turn,
                            std::clamp(layout.size, 20, 150), by.person()->id(), child->getInteger(Tag::kDBRank)});
    }
}

// Each has its own place until somebody moves it.
bool BadgeCase::give(int player, const Json& badge) {
    const Layout place = Layout::of(badge, 1);
    world_.store().run(
        "INSERT OR IGNORE INTO badges (player, badge, x, y, pile, turn, size) VALUES (?, ?, ?, ?, ?, ?, ?)",
        {player, badge["id"].integer(), place.x, place.y, place.pile, place.turn, place.size});
    return world_.store().changedRows() == 1;
}

void BadgeCase::counted(Person& person, const std::string& what) {
    for (const Json& badge : lists_["badges"]) {
        if (badge["what"].text() != what || timesDone(world_, person.id(), what) < badge["times"].integer(1)) continue;
        if (!give(person.id(), badge)) continue;
        const Texts& texts = world_.texts();
        sendLetter(world_, {.to = person.id(),
                            .subject = texts.text("badge.letter.subject"),
                            .text = texts.text("badge.letter", {texts.text("badge." + badge["art"].text())}),
                            .system = 1,
                            .kind = Letter::kNotice});
    }
}

}  // namespace

void addBadges(World& world) {
    auto badges = runtime::make<BadgeCase>(world);
    world.on(MsgTag::kTagMessageBadges, [badges](Connection& by, const Message& asked) { badges->list(by, asked); });
    world.on(MsgTag::kTagMessageUpdateBadges,
             [badges](Connection& by, const Message& asked) { badges->arrange(by, asked); });
    world.onPresence([badges](Person& person, bool fHere) {
        if (fHere && person.fPlayer) badges->welcome(person);
    });
    world.onDeed([badges](Person& person, const std::string& deed) {
        constexpr std::string_view kCounted = "counted(";
        if (!deed.starts_with(kCounted)) return;
        badges->counted(person, deed.substr(kCounted.size(), deed.size() - kCounted.size() - 1));
    });
}

}  // namespace localworld
