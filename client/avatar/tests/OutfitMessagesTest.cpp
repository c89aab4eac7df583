#include "client/avatar/OutfitMessages.h"

#include <gtest/gtest.h>

#include "client/protocol/MyByteArray.h"

namespace zantalia {

// Through the wire and back.
template <class Record>
static Record travelled(const Record& record) {
    MyByteArray bytes;
    EXPECT_TRUE(messageWith(MsgTag::kTagMessageClothes, record)->writeMessage(bytes));
    Message message;
    bytes.setPosition(0);
    EXPECT_TRUE(message.readMessage(bytes));
    return readRecord<Record>(message);
}

TEST(OutfitMessagesTest, ArriveAsTheyWereSent) {
    const ClothesMessage clothes{
        7,
        {{"i/avatars/clothes/tee_001", "top", 5, 3, "c", "w", 60, 12}, {"i/hat", "hats", 1, 2, "c", "c"}},
        OutfitLooks{.skinColor = 0xEFB790, .upperLeg = 1100, .eyeOffsetX = -25}};
    EXPECT_EQ(travelled(clothes), clothes);
    const OutfitMessage outfit{1, 100, 7, {{{{"i/hat", "hats", 1, 2, "c", "", 30}}}}};
    EXPECT_EQ(travelled(outfit), outfit);
}

TEST(OutfitMessagesTest, ScalesThatAreMissingAreOne) {
    auto message = Message::makeMessage(MsgTag::kTagMessageClothes);
    message->createChild(Tag::kDBAvatars).addInteger(Tag::kDBSkinColor, 1);
    message->createChild(Tag::kDBCharacters).addInteger(Tag::kDBSkinColor, 2);
    const ClothesMessage clothes = readRecord<ClothesMessage>(*message);
    ASSERT_TRUE(clothes.looks);
    EXPECT_EQ(clothes.looks->skinColor, 2);
    EXPECT_EQ(clothes.looks->overall, 1000);
}

}  // namespace zantalia
