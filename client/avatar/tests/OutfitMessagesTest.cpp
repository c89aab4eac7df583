#include "client/avatar/OutfitMessages.h"

#include <gtest/gtest.h>

#include "client/protocol/MyByteArray.h"

namespace zantalia {

// Through the wire and back.
template <class Record>
static Record travelled(const Record& record) {
    MyByteArray bytes;
    EXPECT_TRUE(record.toMessage()->writeMessage(bytes));
    Message message;
    bytes.setPosition(0);
    EXPECT_TRUE(message.readMessage(bytes));
    return Record::read(message.getBody());
}

TEST(OutfitMessagesTest, ArriveAsTheyWereSent) {
    OutfitLooks looks;
    looks.skinColor = 0xEFB790;
    looks.upperLeg = 1.1;
    looks.eyeOffsetX = -0.25;
    const ClothesMessage clothes{
        7, {{"i/avatars/clothes/tee_001", "top", 5, 3, "c", "w", 60, 12}, {"i/hat", "hats", 1, 2, "c", "c"}}, looks};
    EXPECT_EQ(travelled(clothes), clothes);
    const TryClothesMessage tries{7, {{"i/hat", "hats"}, {"i/cap", "hats", 0, 0, "", "c"}}};
    EXPECT_EQ(travelled(tries), tries);
    const OutfitMessage outfit{1, 100, 7, {{{"i/hat", "hats", 1, 2, "c", "", 30}}}};
    EXPECT_EQ(travelled(outfit), outfit);
    const UpdateClothesMessage update{7, {{"", "", 1, 2, "", "w"}}};
    EXPECT_EQ(travelled(update), update);
}

TEST(OutfitMessagesTest, ScalesThatAreMissingAreOne) {
    auto message = Message::makeMessage(MsgTag::kTagMessageClothes);
    message->createChild(Tag::kDBAvatars).addInteger(Tag::kDBSkinColor, 1);
    message->createChild(Tag::kDBCharacters).addInteger(Tag::kDBSkinColor, 2);
    const ClothesMessage clothes = ClothesMessage::read(message->getBody());
    ASSERT_TRUE(clothes.looks);
    EXPECT_EQ(clothes.looks->skinColor, 2);
    EXPECT_EQ(clothes.looks->overall, 1);
}

}  // namespace zantalia
