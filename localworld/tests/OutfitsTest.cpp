#include "client/avatar/OutfitMessages.h"
#include "client/avatar/SavedOutfit.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using zantalia::OutfitMessage;

struct OutfitsTest : TownTest {
    OutfitsTest() { welcome({&*mia}); }
    // The server chooses the slot unless one is given.
    int save(const std::string& name, std::optional<int> slot = {}) {
        const zantalia::SaveOutfit wish{false, name, OutfitMessage::kClothing, mia->id, !slot, slot};
        return mia->answer<zantalia::SaveOutfitReply>(MsgTag::kTagMessageSaveOutfit, wish).slot;
    }
    std::string names() {
        std::string text;
        const GetOutfitNames wish{OutfitMessage::kClothing, mia->id};
        const auto kept = mia->answer<zantalia::OutfitNames>(MsgTag::kTagMessageGetOutfitNames, wish);
        for (const auto& outfit : kept.group.outfits) {
            text += std::to_string(outfit.slot) + " " + outfit.name + (outfit.picture ? " (picture) " : " ");
        }
        return text;
    }

    std::optional<Visitor> mia{world};
};

TEST_F(OutfitsTest, StandWhereThePlayerPutsThem) {
    EXPECT_EQ(save("Monday"), 1);
    EXPECT_EQ(save("Tuesday"), 2);
    EXPECT_EQ(save("Friday", 5), 5);
    EXPECT_EQ(save("Sunday", 1), 1) << "in place of Monday";
    mia->ask(MsgTag::kTagMessageDeleteOutfit, DeleteOutfit{2, OutfitMessage::kClothing, mia->id});
    EXPECT_EQ(save("Wednesday"), 2) << "the first free one";
    EXPECT_EQ(names(), "1 Sunday 2 Wednesday 5 Friday ");
    const GetOutfits friday{OutfitMessage::kClothing, 5, mia->id};
    EXPECT_GT(mia->answer<OutfitMessage>(MsgTag::kTagMessageGetOutfits, friday).items->list.size(), 3u);
}

TEST_F(OutfitsTest, SayOnceWhatIsGone) {
    const GetOutfits monday{OutfitMessage::kClothing, save("Monday"), mia->id};
    const auto wear = [&] {
        mia->heard.clear();
        const auto things = mia->answer<OutfitMessage>(MsgTag::kTagMessageGetOutfits, monday).items->list;
        EXPECT_EQ(std::ranges::count(things, "hair", &zantalia::OutfitEntry::location), 1);
        const Ref<Message> told = mia->last(MsgTag::kTagMessageToast);
        return std::pair(things.back().rank, told ? readRecord<TextNews>(*told).text : "");
    };
    const auto [lost, before] = wear();
    EXPECT_EQ(before, "");
    constexpr int kPixie = 1020;
    mia->ask(MsgTag::kTagMessageUpdateFeatures, zantalia::UpdateFeatures{.items = {{kPixie, "a"}}});
    EXPECT_EQ(wear().second, "") << "he has been to the hairdresser's";
    world->accounts().take(mia->id, lost);
    EXPECT_EQ(wear().second, "\"Monday\": one of its things is gone.");
    EXPECT_EQ(wear().second, "");
}

// What she wore as a man, and had on the market when she became a woman.
TEST_F(OutfitsTest, LeaveOutWhatOnlyTheOtherBodyWears) {
    constexpr int kWomens = 3888, kMens = 3889;
    for (const int hair : {kWomens, kMens}) {
        world->accounts().give(mia->id, *world->catalogue().item(hair), 1, "w");
        const GetOutfits monday{OutfitMessage::kClothing, save("Monday", 1), mia->id};
        const auto things = mia->answer<OutfitMessage>(MsgTag::kTagMessageGetOutfits, monday).items->list;
        EXPECT_EQ(std::ranges::count(things, hair, &zantalia::OutfitEntry::id), hair == kWomens);
    }
}

TEST_F(OutfitsTest, TakeThePlayersLastPicture) {
    save("Monday");
    const auto attach = [&] {
        const UpdateOutfitImage monday{OutfitMessage::kClothing, 1};
        return mia->answer<StatusReply>(MsgTag::kTagMessageUpdateOutfitImage, monday).kserror.fSuccess();
    };
    EXPECT_FALSE(attach()) << "there is none yet";
    mia->ask(MsgTag::kTagMessageCharacterThumbnail,
             CharacterThumbnail{.name = "body.png", .picture = "\x89PNG\r\n\x1a\n..."});
    EXPECT_TRUE(attach());
    EXPECT_EQ(names(), "1 Monday (picture) ");
}

}  // namespace
}  // namespace localworld
