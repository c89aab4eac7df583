#include "client/condo/CondoInfoMessageHandler.h"

#include <ranges>
#include <stdexcept>

#include "client/condo/Condo.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoToolBar.h"
#include "client/model/Player.h"
#include "client/model/PlayerDetails.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageTable.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/PlainMessages.h"
#include "client/signin/Startup.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

static constexpr int kOwnRank = 3;
static constexpr int kSave = 1, kLoad = 2;
static constexpr int kPng = 1, kJpeg = 2;
static constexpr int kHatch = 1, kPlant = 2;
static constexpr int kHatchedState = 3;

CondoInfoMessageHandler::CondoInfoMessageHandler(Condo& condo, Accepted onAcceptedConnection)
    : InfoMessageHandler(nullptr, std::move(onAcceptedConnection)),
      condo_(&condo),
      startup_(runtime::make<Startup>(this)) {}

CondoInfoMessageHandler::~CondoInfoMessageHandler() = default;

void CondoInfoMessageHandler::close() {
    condo_ = nullptr;
    startup_ = nullptr;
    MessageHandler::close();
}

// --- furniture ---

void CondoInfoMessageHandler::requestFurniture(int userid, int room) {
    if (userid == 0) throw std::invalid_argument("RequestFurniture for userID 0");
    FurnitureWish wish{userid};
    if (room >= 0) wish.room = room;
    ask(MsgTag::kTagMessageFurniture, wish);
}

void CondoInfoMessageHandler::updateFurniture(int userid, const std::vector<Ref<FurnitureItem>>& items) {
    FurnitureUpdate update{userid};
    for (const Ref<FurnitureItem>& item : items) {
        if (item->itemID_ != 0) update.items.push_back(*item);
    }
    if (!update.items.empty()) keep(MsgTag::kTagMessageUpdateFurniture, update);
}

void CondoInfoMessageHandler::deleteItems(const std::vector<Ref<FurnitureItem>>& items) {
    OwnedThings wish;
    for (const Ref<FurnitureItem>& item : items) wish.items.push_back({item->itemID_, item->rank_});
    keep(MsgTag::kTagMessageDeleteItems, wish);
}

void CondoInfoMessageHandler::sendScreenShot(int userid, std::string_view picture, const std::string& fileName) {
    keep(MsgTag::kTagMessageCharacterThumbnail,
         CharacterThumbnail{
             .userid = userid,
             .name = fileName,
             .picture = std::string(picture),
             .format = fileName.ends_with(".jpg") ? kJpeg : kPng,
             .fNext = true});
}

// From the last to the first, as the list goes on.
void CondoInfoMessageHandler::receivedFurniture(const HomeFurniture& home) {
    if (home.owner != CondoInfo::ownerID()) return;
    if (const int most = home.invcap.citemPersonalMax) {
        CondoGarden::isClothingInventoryFull = home.invcap.citemPersonalUsed >= most;
    }
    std::vector<Ref<FurnitureItem>> items;
    for (const FurnitureRecord& record : home.items | std::views::reverse) {
        items.push_back(FurnitureItem::fromRecord(record));
        items.back()->enableEdit(CondoInfo::canEdit());
    }
    condo_->onReceivedFurniture(items);
}

void CondoInfoMessageHandler::receivedBuyItems(const StatusReply& news) {
    if (news.kserror.code() == 0) condo_->onBuyItems();
}

// --- the garden ---

void CondoInfoMessageHandler::combineNestEgg(const FurnitureItem& nest, const FurnitureItem& egg, int flowersInBloom) {
    keep(MsgTag::kTagMessageCombineItems,
         CombineItems{flowersInBloom, {{egg.itemID_, egg.rank_}, {nest.itemID_, nest.rank_}}});
}

void CondoInfoMessageHandler::plantFlower(const FurnitureItem& flower) {
    keep(MsgTag::kTagMessageChangeEgg,
         ChangeEgg(kPlant, flower.rank_, flower.itemID_, int(flower.getState()), CondoInfo::ownerID()));
}

void CondoInfoMessageHandler::hatchEgg(const FurnitureItem& critter) {
    const bool fMail = !CondoInfo::isMyCondo() && std::exchange(hatchMail_, false);
    keep(MsgTag::kTagMessageChangeEgg,
         ChangeEgg(kHatch, critter.rank_, critter.itemID_, kHatchedState, CondoInfo::ownerID(), fMail));
}

void CondoInfoMessageHandler::receivedCombineItems(const CombinedItems& news) {
    if (!condo_->getGarden()) return;
    condo_->getGarden()->createHatchling(news.kserror.code(), news.critter.itemid, news.critter.rank);
}

void CondoInfoMessageHandler::receivedChangeEgg(const ChangeEgg& news) {
    if (news.action != kHatch || !condo_->getGarden()) return;
    condo_->getGarden()->completeHatch(news.rank, news.kserror ? news.kserror->code() : 0);
}

// --- layouts ---

void CondoInfoMessageHandler::manageLayout(int action, const std::string& name) {
    keep(MsgTag::kTagMessageManageRoomLayout, ManageRoomLayout(action, name));
}

void CondoInfoMessageHandler::saveLayout(const std::string& name) { manageLayout(kSave, name); }
void CondoInfoMessageHandler::loadLayout(const std::string& name) {
    manageLayout(kLoad, name);
    requestFurniture(CondoInfo::ownerID());
}

// --- ratings and rights ---

void CondoInfoMessageHandler::getCondoRating(int owner) { ask(MsgTag::kTagMessageGetRating, HomeRating{owner}); }

void CondoInfoMessageHandler::setCondoRating(int owner, int hundredths) {
    keep(MsgTag::kTagMessageSetRating, HomeRating{owner, hundredths});
}

void CondoInfoMessageHandler::receivedRating(const HomeRating& rating) {
    if (rating.target == HomeRating::kHomes) condo_->onReceivedRating(rating.owner, rating.hundredths.value_or(0));
}

void CondoInfoMessageHandler::requestMyCrewRank(int crew) {
    ask(MsgTag::kTagMessageCrewRanks, CrewRanksWish(kOwnRank, crew, MsgSource::kSourceCondoInfoHandler));
}

void CondoInfoMessageHandler::receivedCrewRanks(const CrewRanksMessage& news) {
    const Player* me = condo_->getPlayer();
    const bool fOurs = news.source == MsgSource::kSourceCondoInfoHandler && me && news.crew == me->crewID;
    if (fOurs && news.ranks.size() == 1) condo_->changeRight(news.ranks[0].may.at(CrewRights::MOVE_FURNITURE));
}

void CondoInfoMessageHandler::receivedMyDetails(const DetailsOf& news) {
    if (news.userid == condo_->getUserID() && news.details) condo_->onMyDetails(news.details->crewID.value_or(0));
}

// --- rooms ---

void CondoInfoMessageHandler::getRoomsForSale() { ask(*createMessage(MsgTag::kTagMessageGetCondoRoomsForSale)); }

void CondoInfoMessageHandler::receivedRoomsForSale(const RoomOffers& offers) {
    for (const RoomOffer& room : offers.rooms) {
        CondoInfo::addRoomForSale(room.itemid, room.name, room.gems);
        condo_->onBuyRoom(0);
    }
}

void CondoInfoMessageHandler::buyCondoRoom(int itemid) {
    if (send(MsgTag::kTagMessageBuyCondoRoom, BuyCondoRoom(itemid))) buying_ = WaitBox::open();
}

void CondoInfoMessageHandler::receivedBuyRoom(const BuyCondoRoomReply& news) {
    if (buying_) std::exchange(buying_, nullptr)->end(WaitBox::End::Answered);
    if (news.kserror.code() == 0) return condo_->onBuyRoom(news.itemid);
    const char* why =
        news.kserror == Kserror::AlreadyHas ? "condo.buy_error.has"
        : news.kserror == Kserror::InsufficientMoney
            ? "quickshop.buying.not_enough_gems"
            : "condo.buy_error.text";
    inform(LS("condo.buy_error.title"), LS(why));
}

void CondoInfoMessageHandler::getNumPeopleInCondo() {
    ask(MsgTag::kTagMessagePlayersInCondo, AboutUser(CondoInfo::ownerID()));
}

void CondoInfoMessageHandler::receivedPlayers(const PlayersInHome& players) {
    if (players.owner && *players.owner != CondoInfo::ownerID()) return;
    CondoInfo::resetPlayerCounts();
    for (const RoomCount& room : players.rooms) CondoInfo::setNumPlayers(room.placeid, room.count);
    if (condo_->getToolBar()) condo_->getToolBar()->updateMapPlayerCounts();
}

// --- all that comes ---

bool CondoInfoMessageHandler::receivedMessage(Message& message) {
    if (InfoMessageHandler::receivedMessage(message)) return true;
    static const MessageTable<CondoInfoMessageHandler> table = {
        {MsgTag::kTagMessageFurniture, &CondoInfoMessageHandler::receivedFurniture},
        {MsgTag::kTagMessageGetRating, &CondoInfoMessageHandler::receivedRating},
        {MsgTag::kTagMessageCombineItems, &CondoInfoMessageHandler::receivedCombineItems},
        {MsgTag::kTagMessageChangeEgg, &CondoInfoMessageHandler::receivedChangeEgg},
        {MsgTag::kTagMessageBuyItems, &CondoInfoMessageHandler::receivedBuyItems},
        {MsgTag::kTagMessageCrewRanks, &CondoInfoMessageHandler::receivedCrewRanks},
        {MsgTag::kTagMessageMyDetails, &CondoInfoMessageHandler::receivedMyDetails},
        {MsgTag::kTagMessageBuyCondoRoom, &CondoInfoMessageHandler::receivedBuyRoom},
        {MsgTag::kTagMessageGetCondoRoomsForSale, &CondoInfoMessageHandler::receivedRoomsForSale},
        {MsgTag::kTagMessagePlayersInCondo, &CondoInfoMessageHandler::receivedPlayers}};
    return condo_ && table.hand(*this, message);
}

}  // namespace zantalia
