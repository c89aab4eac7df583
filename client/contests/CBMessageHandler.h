#pragma once
#include "client/model/ContestRecord.h"
#include "client/protocol/InfoMessageHandler.h"

namespace zantalia {

class ContestBrowser;
class ContestNode;
class Startup;

// What the contest browser says to the game server. Replies are known by their kind alone.
class CBMessageHandler : public InfoMessageHandler {
public:
    explicit CBMessageHandler(ContestBrowser& browser);
    ~CBMessageHandler() override;

    void getDetails();
    void getContestData();
    [[nodiscard]] bool enterContest(const ContestNode& contest);
    void getCandidates(int contest, int pairs);
    [[nodiscard]] bool sendVote(int voter, int contest, Long chosen, Long other);
    void getHotPlayers(int contest, int start);
    void requestContestClothes(int contest, Long entry);

    bool receivedMessage(Message& message) override;

private:
    ContestBrowser& browser_;  // its owner
    Ref<Startup> startup_;
};

}  // namespace zantalia
