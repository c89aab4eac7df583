#include <gtest/gtest.h>

#include "client/assets/Emoticons.h"
#include "client/chat/ChatFilter.h"
#include "client/chat/ChatFormat.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/ChatType.h"

namespace zantalia {
namespace {

TEST(ChatFilter, FindsWhomALineIsFor) {
    const std::string sixteen(16, 'n');
    const std::pair<std::string, std::optional<std::string>> lines[] = {
        {"Al: hi", "Al"},
        {"A: hi", std::nullopt},
        {sixteen + ": hi", sixteen},
        {sixteen + "n: hi", std::nullopt},
        {"Al" + std::string(16, ' ') + ": hi", std::nullopt},
        {"Al   : x", "Al"},
        {" : x", std::nullopt},
        {"no colon here", std::nullopt},
    };
    for (const auto& [line, name] : lines) EXPECT_EQ(ChatFilter::extractRecipientName(line), name) << line;
    const std::string longest = "Professor Umber Toll";
    EXPECT_EQ(ChatFilter::extractRecipientName(longest + ": Between us", longest), longest) << "or all would hear it";
}

TEST(ChatFilter, TakesNamesAndMarkupAway) {
    EXPECT_EQ(ChatFilter::removeRecipientName("Bob:   hi there "), "hi there ");
    EXPECT_EQ(ChatFilter::removeRecipientName("x: 5:30"), "5:30");
    EXPECT_EQ(ChatFilter::removeRecipientName("  plain"), "plain");
    EXPECT_EQ(ChatFilter::removeHtmlTags("<b>hi</b> x < y"), "hi x < y");
    EXPECT_EQ(ChatFilter::escapeHtml("a<b>&c"), "a&lt;b&gt;&c");
}

TEST(ChatType, IsKnownByItsValue) {
    EXPECT_EQ(ChatType::fromValue(2), &ChatType::CHAT_GAME);
    EXPECT_EQ(ChatType::fromValue(5), nullptr);
}

TEST(ChatFormat, TravelsAsText) {
    const ChatFormat format{.size = 14, .color = 0xFF0000, .style = "bold"};
    EXPECT_EQ(format.write(), "FFF_LT55,14,ff0000,bold,16777215");
    EXPECT_EQ(ChatFormat::read(format.write()), format);
    EXPECT_EQ((ChatFormat{.color = 0xFF, .background = 0}).write(), "FFF_LT55,11,ff,regular,0");
}

TEST(ChatFormat, WhatOthersSendStaysReadable) {
    EXPECT_FALSE(ChatFormat::read("null"));
    EXPECT_FALSE(ChatFormat::read(""));
    EXPECT_EQ(ChatFormat::read("FFF_LT55,400,ff,regular")->size, ChatFormat::kLargest);
    EXPECT_EQ(ChatFormat::read("FFF_LT55,11,ff,regular")->background, 0xFFFFFFu);
    EXPECT_EQ(ChatFormat::read("FFF_LT55,11,ff,regular,moon")->background, 0u);
    EXPECT_EQ(ChatFormat::read("x\"><img src=\"y,11,0,regular,0")->face, ChatFormat().face);
}

TEST(Emoticons, StandAlone) {
    EXPECT_NE(Emoticons::insertEmoticons("hello :)", 3, 4).find("Emoticon_Smile"), std::string::npos);
    EXPECT_EQ(Emoticons::insertEmoticons("http://x.de (a8) b:D1", 3, 4), "http://x.de (a8) b:D1");
}

TEST(Emoticons, LeaveTheirLineAsHighAsOthers) {
    ChatTextField field(200, 50);
    field.setText("Good evening!");
    const double words = field.textHeight();
    field.setText(Emoticons::insertEmoticons("Good evening! :)", 3, 4));
    EXPECT_EQ(field.textHeight(), words) << "bubbles would show half a line";
}

}  // namespace
}  // namespace zantalia
