#include <gtest/gtest.h>

#include "client/avatar/SavedOutfit.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

struct OutfitsTest : testing::Test {
    OutfitsTest() {
        runtime::Clock::useTestTime();
        world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content");
        mia.emplace(world);
        mia->signIn();
        mia->enter();
    }
    ~OutfitsTest() override {
        mia.reset();
        world.reset();
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }
    const Message& ask(MsgTag kind, const std::vector<std::pair<Tag, int>>& numbers, const std::string& name = {}) {
        auto message = Message::makeMessage(kind);
        message->addInteger(Tag::kTagType, 1);
        message->addInteger(Tag::kTagUser, mia->id);
        for (const auto& [tag, number] : numbers) message->addInteger(tag, number);
        if (!name.empty()) message->addString(Tag::kTagName, name);
        mia->say(mia->info, *message);
        return *mia->last(kind);
    }
    // The server chooses the slot unless one is given.
    int save(const std::string& name, int slot = 0) {
        auto message = Message::makeMessage(MsgTag::kTagMessageSaveOutfit);
        message->addInteger(Tag::kTagType, 1);
        message->addString(Tag::kTagName, name);
        message->addBoolean(Tag::kTagAutoSlots, slot == 0);
        if (slot) message->addInteger(Tag::kTagSlot, slot);
        mia->say(mia->info, *message);
        return mia->last(MsgTag::kTagMessageSaveOutfit)->getInteger(Tag::kTagSlot);
    }
    std::string names() {
        const Message& reply = ask(MsgTag::kTagMessageGetOutfitNames, {});
        std::string text;
        for (const auto& outfit : zantalia::readRecord<zantalia::OutfitNames>(reply.getBody()).group.outfits) {
            text += std::to_string(outfit.slot) + " " + outfit.name + (outfit.picture ? " (picture) " : " ");
        }
        return text;
    }

    Ref<World> world;
    std::optional<Visitor> mia;
};

TEST_F(OutfitsTest, StandWhereThePlayerPutsThem) {
    EXPECT_EQ(save("Monday"), 1);
    EXPECT_EQ(save("Tuesday"), 2);
    EXPECT_EQ(save("Friday", 5), 5);
    EXPECT_EQ(save("Sunday", 1), 1) << "in place of Monday";
    ask(MsgTag::kTagMessageDeleteOutfit, {{Tag::kTagSlot, 2}});
    EXPECT_EQ(save("Wednesday"), 2) << "the first free one";
    EXPECT_EQ(names(), "1 Sunday 2 Wednesday 5 Friday ");
    EXPECT_GT(ask(MsgTag::kTagMessageGetOutfits, {{Tag::kTagSlot, 5}}).getChildByTag(Tag::kTagItems)->children().size(),
              3u);
}

TEST_F(OutfitsTest, TakeThePlayersLastPicture) {
    save("Monday");
    const auto attach = [&] {
        return ask(MsgTag::kTagMessageUpdateOutfitImage, {{Tag::kTagSlot, 1}}).getInteger(Tag::kTagStatus);
    };
    EXPECT_NE(attach(), 0) << "there is none yet";
    auto picture = Message::makeMessage(MsgTag::kTagMessageCharacterThumbnail);
    picture->addString(Tag::kTagURL, "body.png");
    picture->addByteArray(Tag::kTagImage, "\x89PNG\r\n\x1a\n...");
    mia->say(mia->info, *picture);
    EXPECT_EQ(attach(), 0);
    EXPECT_EQ(names(), "1 Monday (picture) ");
}

}  // namespace
}  // namespace localworld
