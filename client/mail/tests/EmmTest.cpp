#include "client/mail/Emm.h"

#include <gtest/gtest.h>

#include "client/core/localization/GlobalStringResources.h"
#include "client/model/Player.h"
#include "runtime/Files.h"

namespace zantalia {
namespace {

Ref<Emm> letter(const std::string& meta, const std::string& text = "As the server says.", bool fHtml = false) {
    return runtime::make<Emm>(Letter{
        .from = 7,
        .subject = "Subject",
        .text = text,
        .fHtml = fHtml,
        .fromName = "Mo & <b>Co</b>",
        .meta = meta.empty() ? "" : "<meta>" + meta + "</meta>"});
}

TEST(EmmTest, WordsComeFromTheKind) {
    struct Case {
        const char *meta, *body;
        int link = 0;
    };
    const Case cases[] = {
        {"", "As the server says."},
        {"<heart from=\"12\" name=\"Ebba\"/>", "Ebba has given you a heart.", 12},
        {"<invited name=\"Ebba\" by=\"3\"/><inviter name=\"Pim\" user=\"4\"/>", "because Ebba invited you", 3},
        {"<invited name=\"Ebba\" by=\"3\"/><heart from=\"12\" name=\"Ebba\"/>", "Ebba has given you a heart.", 12},
        {"<inviter_reward name=\"Pim\" user=\"4\"/>", "Pim, whom you invited", 4},
        {"<sold buyer=\"Pim\" itemname=\"Hat\" coins=\"5\" userid=\"9\"/>", "Coins for you: 5", 9},
        {"<prize position=\"2\" total=\"9\" contest=\"c\" coins=\"5\"/>", "Place 2 of 9"},
    };
    for (const Case& one : cases) {
        const Ref<Emm> emm = letter(one.meta);
        EXPECT_NE(emm->getMessageBody(nullptr).find(one.body), std::string::npos)
            << one.meta << emm->getMessageBody(nullptr);
        EXPECT_EQ(emm->useridProfileLink, one.link) << one.meta;
    }
}

TEST(EmmTest, WhatPeopleWriteIsNeverMarkup) {
    const std::string nasty = "<img src=\"http://somewhere\"> & more";
    for (const char* meta : {"", "<photos/>", "<gift/>"}) EXPECT_FALSE(letter(meta, nasty)->isMarkup()) << meta;
    EXPECT_FALSE(letter("", nasty, true)->isMarkup());
    EXPECT_TRUE(letter("<photos/>", "<br>", true)->isMarkup()) << "only the server says that there are some";
    const Ref<Emm> renewal = letter("<renew/>", nasty);
    EXPECT_TRUE(renewal->isMarkup());
    EXPECT_EQ(renewal->getMessageBody(nullptr).find("<img"), std::string::npos);
}

TEST(EmmTest, ThingsAreAnnouncedWithTheirPicture) {
    const std::pair<const char*, int> cases[] = {
        {"<gift item=\"40\" category=\"f\"/>", 40},
        {"<gift/>", -1},
        {"<level lvl=\"3\" item=\"41\"/>", 41},
        {"<prize item=\"0\"/>", -1},
        {"<crewprize itemid=\"42\"/>", 42}};
    for (const auto& [meta, item] : cases) {
        const Ref<Emm> emm = letter(meta);
        EXPECT_EQ(emm->getItemid(), item) << meta;
        if (item < 0) continue;
        emm->updateItem("A <lamp>", "i/furniture/lamp", "f");
        EXPECT_NE(emm->getMessageBody(nullptr).find("i/furniture/lamp/item.svg"), std::string::npos) << meta;
        EXPECT_EQ(emm->getMessageBody(nullptr).find("<lamp>"), std::string::npos) << meta;
    }
}

}  // namespace
}  // namespace zantalia
