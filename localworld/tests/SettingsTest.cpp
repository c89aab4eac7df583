#include <gtest/gtest.h>

#include "localworld/World.h"
#include "localworld/answers/Settings.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

struct SettingsTest : testing::Test {
    SettingsTest()
        : world(runtime::make<World>(runtime::Files::shippedFolder() + "/../content")),
          mia(world),
          noah(world, "his device") {
        for (Visitor* who : {&mia, &noah}) {
            who->signIn();
            who->enter();
        }
    }
    ~SettingsTest() override { runtime::Loop::get().reset(); }
    int call(const std::string& name) {
        auto message = Message::makeMessage(MsgTag::kTagMessageChangeName);
        message->addString(Tag::kTagNew, name);
        mia.say(mia.info, *message);
        return mia.last(MsgTag::kTagMessageChangeName)->getInteger(Tag::kTagResult);
    }

    Ref<World> world;
    Visitor mia, noah;
};

TEST_F(SettingsTest, TheFirstNameIsFreeAndNoneIsTakenTwice) {
    EXPECT_EQ(call("Marlo Quince"), 3) << "he lives here";
    EXPECT_EQ(call(world->person(noah.id)->account.name), 3);
    EXPECT_EQ(call("<b>Mia</b>"), 2);
    EXPECT_EQ(call("Mia of the Lamps"), 2) << "three blanks";
    EXPECT_EQ(call("Mia Lamps"), 0);
    EXPECT_EQ(call("Mia Again"), 1) << "ten gems are too few";
    EXPECT_EQ(world->person(mia.id)->account.name, "Mia Lamps");
    EXPECT_EQ(world->person(mia.id)->account.gems, 10);
}

TEST_F(SettingsTest, WhoWantsToHearNobodyHearsNobody) {
    auto whisper = Message::makeMessage(MsgTag::kTagMessageWhisperChat);
    whisper->addInteger(Tag::kTagUser, mia.id);
    whisper->addString(Tag::kTagText, "Psst");
    auto close = Message::makeMessage(MsgTag::kTagMessageSetUserRights);
    MessageBody& update = close->createChild(Tag::kTagUpdate);
    update.addInteger(Tag::kTagCategory, 1);
    update.addInteger(Tag::kTagValue, 1);
    mia.say(mia.info, *close);
    noah.say(noah.town, *whisper);
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageWhisperChat));
}

}  // namespace
}  // namespace localworld
