#pragma once
#include "client/model/ItemRecord.h"

namespace zantalia {

constexpr int kCardsOfWheel = 30;
constexpr int kTokensForSpin = 1;     // that a turn of the wheel costs
constexpr double kWheelTurns = 5000;  // milliseconds at most, until its prize shows

// While its back shows, a card of the wheel only tells its category.
struct WheelCard : ItemRecord {
    Tag tag = Tag::kTagCard;
    bool fShown() const { return tag != Tag::kTagCard; }
};
RECORD(WheelCards, (std::vector<WheelCard>, cards, kDBItems, anyTag))

// A spin: the won card, and those that turn up beside it.
RECORD(SpunCard, (int, card, kTagCard), (ItemRecord, item, kTagItem, first))
RECORD(Spin, (int, userid, kTagUser), (bool, fRefused, kTagInvalid, ifSet), (int, why, kTagDetails, ifSet),
       (std::optional<SpunCard>, won, kTagPrize), (std::vector<SpunCard>, revealed, kTagReplace),
       (int, tokens, kTagToken, ifSet))

// The bubbles, and what became of one that was opened.
RECORD(BubbleThing, (int, id, kTagID), (std::string, name, kTagName), (std::string, url, kTagURL),
       (int, sellPrice, kTagPrice))
RECORD(BubblePrize, (int, position, kTagPosition), (int, vesk, kTagVesk),
       (std::vector<BubbleThing>, things, kTagItem, anyTag))
RECORD(BubblePrizes, (std::vector<BubblePrize>, prizes, kTagPrize, anyTag))
RECORD(BubbleOpened, (bool, fRefused, kTagInvalid), (int, why, kTagDetails, ifSet), (int, tokens, kTagToken, ifSet))

// From the tray, where a thing has no rank yet.
RECORD(SoldPrize, (int, itemid, kDBItemID))
RECORD(SellPrize, (int, action, kTagAction), (SoldPrize, item, kDBItems))

}  // namespace zantalia
