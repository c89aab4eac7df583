#pragma once
#include <stdexcept>

#include "client/model/GameMessages.h"
#include "client/model/ItemRecord.h"
#include "client/protocol/MessageBody.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

class SretvalNotifyServer : public Sretval {
public:
    SretvalNotifyServer(Sreq& sreq, MessageBody&) : Sretval(sreq) {}
};

// Makes the server look again at what changed outside of the game.
class SreqNotifyServer : public SreqFor<SretvalNotifyServer> {
public:
    SreqNotifyServer(bool fVeskBoost, bool fGems, bool fMember)
        : SreqFor(MsgTag::kTagMessageNotifyServer, Ksocket::Info, Repeat::AfterReconnect) {
        write(NotifyServer{fVeskBoost, fGems, fMember});
    }
};

using SretvalOutOfCoinsBoost = SretvalOf<CoinsBoost>;
class SreqOutOfCoinsBoost : public SreqFor<SretvalOutOfCoinsBoost> {
public:
    SreqOutOfCoinsBoost() : SreqFor(MsgTag::kTagMessageOutOfCoinsBoost, Ksocket::Info, Repeat::Unheard) {}
};

class SretvalSetActiveTotems : public Sretval {
public:
    SretvalSetActiveTotems(Sreq& sreq, MessageBody&) : Sretval(sreq) {}
};

// The charms that the player has equipped, four at most.
class SreqSetActiveTotems : public SreqFor<SretvalSetActiveTotems> {
public:
    using Charm = OwnedThing;
    explicit SreqSetActiveTotems(const std::vector<Charm>& charms)
        : SreqFor(MsgTag::kTagMessageSetActiveTotems, Ksocket::Info, Repeat::UntilSent) {
        if (charms.size() > 4) throw std::logic_error("Invalid number of totems: " + std::to_string(charms.size()));
        write(OwnedThings{charms});
    }
};

// The charms that the player has had.
using SretvalGetTotemHistory = SretvalOf<Goods>;

class SreqGetTotemHistory : public SreqFor<SretvalGetTotemHistory> {
public:
    SreqGetTotemHistory() : SreqFor(MsgTag::kTagMessageGetTotemHistory, Ksocket::Info, Repeat::AfterReconnect) {}
};

// Items of one page of the stamp book.
RECORD(Stamp, (int, itemid, kDBItemID), (std::string, url, kDBItemURL), (std::string, name, kDBName),
       (int, rarity, kDBRarity), (std::optional<std::int64_t>, dateEnd, kDBEnd), (int, upgrade, kDBUpgrade),
       (int, colorVariation, kDBColorVariationID), (std::string, description, kDBDescription),
       (std::string, category, kDBType))
RECORD(StampList, (std::vector<Stamp>, rgstampitem, kDBItems))
using SretvalGetItemList = SretvalOf<StampList>;

class SreqGetItemList : public SreqFor<SretvalGetItemList> {
public:
    enum List { klistAllTotems = 1, klistAllMonthly = 2 };
    explicit SreqGetItemList(List list)
        : SreqFor(MsgTag::kTagMessageGetItemList, Ksocket::Info, Repeat::AfterReconnect), klist(list) {
        write(GetItemList(int(klist)));
    }
    const List klist;
};

}  // namespace zantalia
