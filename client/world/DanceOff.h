#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/core/localization/LString.h"
#include "client/world/DanceMessages.h"
#include "runtime/Timer.h"

namespace zantalia {

class DanceOffDialog;
class WorldClient;
class WorldPerson;
using runtime::Ref;

// A move that the player can dance in a duel.
struct DanceOffAnimation {
    std::string name;
    int level = 0;
    std::string color;  // "r", "g" or "b"; other moves have none
    std::string url;    // below the images
    int id = 0;
};

// The player's side of a duel of moves with somebody in the room. The server brings the two together and says who wins.
class DanceOff : public runtime::Shared {
public:
    static constexpr int kDanceOffWinsOfDay = 1;  // the ranking that the server is asked for

    explicit DanceOff(WorldClient& world);
    ~DanceOff() override;

    // The player asks somebody. False: the request must not go out.
    bool invite(int userid);
    // Tells the opponent, if there is one.
    void exitGame();
    void onPersonLeft(int userid);
    void updateAnimations(const std::vector<DanceOffAnimation>& moves);
    int getOpponent() const { return opponent_; }

    // --- what the server says ---
    void receivedStatus(const UserAction& news);
    void receivedResult(const DanceResult& result);
    void receivedRecord(const DanceRecord& record);

private:
    enum State { kStateIdle, kStateRequestPending, kStateAsked, kStatePlaying, kStateResult };

    void tell(int userid, DanceAction::Kind action);
    void leave(int userid);
    bool isWith(int userid) const;
    void reset();
    void showRequest(int userid);
    void removeDanceOffRequestFromUser(int userid = 0);  // of everybody, or of one
    void showBoard();
    void showWaiting();
    void showNotice(const char* text, int userid);
    void closeNotice();
    void showResult();
    void choose(const std::string& color);
    bool doMove(int userid, const std::string& url, int type);
    void removeGlow();
    void show(const Ref<DanceOffDialog>& panel);
    void makeWay(DanceOffDialog& panel) const;
    void close(const Ref<DanceOffDialog>& panel);
    void closePanels();
    std::string nameOf(int userid) const;

    WorldClient& world_;
    State state_ = kStateIdle;
    int opponent_ = 0;
    int winner_ = 0;
    int reward_ = 0;
    int winsInRow_ = 0;
    int wins_ = -1, losses_ = -1, toLeaderboard_ = 0;  // of the day, as the server counts them; -1: not heard yet
    bool fInitiatedExit_ = false;
    std::map<std::string, DanceOffAnimation> moves_;  // the best of each colour
    std::vector<int> glowing_;
    std::vector<Ref<DanceOffDialog>> panels_;
    runtime::Weak<DanceOffDialog> notice_;  // one of them
    Ref<runtime::Timer> resultTimer_;
};

}  // namespace zantalia
