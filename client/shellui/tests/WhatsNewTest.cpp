#include <gtest/gtest.h>

#include "client/boot/Kenv.h"
#include "client/model/Player.h"
#include "client/shellui/WhatsNew2.h"

namespace zantalia {
namespace {

TEST(WhatsNewTest, NewsAreForWhomAndWhenTheySay) {
    struct Row {
        const char* attributes;
        const char* now;
        int level;
        bool fShows;
    };
    const Row rows[] = {
        {R"(who="all")", "2026-01-01", 99, true},
        {"", "2026-01-01", 1, false},
        {R"(who="10")", "2026-01-01", 10, true},
        {R"(who="10")", "2026-01-01", 11, false},
        {R"(who="all" date="2026-01-02")", "2026-01-01", 1, false},
        {R"(who="all" expires="2026-01-02")", "2026-01-01", 1, true},
        {R"(who="all" expires="2026-01-01")", "2026-01-01", 1, false},
        {R"(who="all" date="soon" expires="never")", "2026-01-01", 1, true},
        {R"(who="all" age="18")", "2026-01-01", 1, false},
        {R"(who="all" partner="caddelow")", "2026-01-01", 1, false},
        {R"(who="all" partners="false")", "2026-01-01", 1, true}};
    Kenv::use(Kenv::Home);
    for (const Row& row : rows) {
        const std::string text = "<new " + std::string(row.attributes) + "/>";
        WhatsNewItem item;
        item.readFromXML(runtime::Xml::parse(text));
        auto player = runtime::make<Player>(7);
        player->level = std::uint32_t(row.level);
        EXPECT_EQ(item.shouldShow(*WhatsNewItem::readDate(row.now), *player), row.fShows) << text;
    }
}

TEST(WhatsNewTest, TopNewsComeAloneUntilTheyAreOver) {
    WhatsNew2::Items all;
    for (const char* one : {"<new who='all'/>", "<new who='all' top='true' expires='2026-01-02'/>"}) {
        all.push_back(runtime::make<WhatsNewItem>());
        all.back()->readFromXML(runtime::Xml::parse(one));
    }
    const auto player = runtime::make<Player>(7);
    const auto on = [&](const char* day) { return WhatsNew2::chosenFor(*player, *WhatsNewItem::readDate(day), all); };
    EXPECT_EQ(on("2026-01-01"), WhatsNew2::Items{all[1]});
    EXPECT_EQ(on("2026-01-02"), WhatsNew2::Items{all[0]});
}

}  // namespace
}  // namespace zantalia
