#pragma once
#include "client/condo/FurnitureItem.h"
#include "client/condo/HomeMessages.h"
#include "client/model/CrewRanks.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

class Condo;
struct DetailsOf;
class Startup;
class WaitBox;

// What a home asks the server on the player's own connection: furniture, rooms, ratings. It is opened for each visit.
class CondoInfoMessageHandler : public InfoMessageHandler {
public:
    CondoInfoMessageHandler(Condo& condo, Accepted onAcceptedConnection);
    ~CondoInfoMessageHandler() override;
    void close();

    void requestFurniture(int userid, int room = -1);  // -1: of all rooms
    // What is built into the room is left out.
    void updateFurniture(int userid, const std::vector<Ref<FurnitureItem>>& items);
    void deleteItems(const std::vector<Ref<FurnitureItem>>& items);
    // In the garden. More flowers in bloom make rare critters likelier.
    void combineNestEgg(const FurnitureItem& nest, const FurnitureItem& egg, int flowersInBloom);
    void plantFlower(const FurnitureItem& flower);
    void hatchEgg(const FurnitureItem& critter);
    void sendScreenShot(int userid, std::string_view picture, const std::string& fileName);

    void getCondoRating(int owner);
    void setCondoRating(int owner, int hundredths);
    void requestMyCrewRank(int crew);
    void getRoomsForSale();
    void buyCondoRoom(int itemid);
    void getNumPeopleInCondo();
    // For developers.
    void saveLayout(const std::string& name);
    void loadLayout(const std::string& name);

    bool receivedMessage(Message& message) override;

private:
    void receivedFurniture(const HomeFurniture& home);
    void receivedRating(const HomeRating& rating);
    void receivedCombineItems(const CombinedItems& news);
    void receivedChangeEgg(const ChangeEgg& news);
    void receivedBuyItems(const StatusReply& news);
    void receivedCrewRanks(const CrewRanksMessage& news);
    void receivedMyDetails(const DetailsOf& news);
    void receivedBuyRoom(const BuyCondoRoomReply& news);
    void receivedRoomsForSale(const RoomOffers& offers);
    void receivedPlayers(const PlayersInHome& players);
    void manageLayout(int action, const std::string& name);

    Condo* condo_;
    Ref<Startup> startup_;
    Ref<WaitBox> buying_;    // a room
    bool hatchMail_ = true;  // the owner gets a letter a visit
};

}  // namespace zantalia
