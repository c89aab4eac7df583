#pragma once
#include <functional>

#include "client/protocol/MessageHandler.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/SpriteListbox.h"

namespace zantalia {

// One row of a list of high scores.
struct Leadscore {
    double score = 0;
    int userid = 0;
    std::string name, urlThumb;
    bool fFacebookFriend = false;  // found by way of the social network, where he has these:
    std::string nameFacebook, urlThumbFacebook;
};

// Asks for the player's own scores, then for those of his friends on the social network, then for his friends' here.
class MessageHandlerLeaderboard : public MessageHandler {
public:
    // All rows, the highest first, and those that the player has just beaten.
    using Received =
        runtime::Callback<void(const std::vector<Leadscore>& scores, const std::vector<Leadscore>& beaten)>;
    using Status = runtime::Callback<void(const char* key)>;  // of a text; none: it has ended

    MessageHandlerLeaderboard(int userid, int scorePlayer, int gameid, Status onStatus, int scoretype);
    void requestScores(Received onReceived);
    bool receivedMessage(Message& message) override;
    void term();

private:
    enum Stage { krequestMe, krequestFriend, krequestFacebook, kNothingAsked };
    // Asks for the scores of friends, unless players are named.
    void request(int most, int size, std::optional<ListedPlayers> players = {});
    void receivedMine(const std::vector<HighScore>& scores);
    void requestFacebookFriends(const ZTFacebook::Faceplayers& friends);
    void requestFriends();
    void addRow(const HighScore& row, bool fFacebook);
    void finish();

    int player_;
    int scorePlayer_, gameid_, scoretype_;
    Status onStatus_;
    Received onReceived_;
    Stage krequest_ = kNothingAsked;
    std::vector<Leadscore> rgleadscore_;
    std::vector<int> rgscoreMe_;
};

// The high scores of a game: the player among his friends. In the critter game a tap on a row leads to that garden.
class SpriteLeaderboard : public SpriteListbox {
public:
    struct Settings {
        int userid = 0;
        int gameid = 0;
        int scorePlayer = 0;  // the one just reached
        double scoreMultiplier = 1;
        MessageHandlerLeaderboard::Received onReceived = nullptr;
        int width = 376, height = 374;
        int scoretype = 0;
    };
    explicit SpriteLeaderboard(const Settings& settings);
    ~SpriteLeaderboard() override;

private:
    void setStatus(const char* key);
    void onScores(std::vector<Leadscore> scores, const std::vector<Leadscore>& beaten);

    Settings settings_;
    Ref<MessageHandlerLeaderboard> handler_;
    Ref<runtime::DisplayObject> status_;
};

}  // namespace zantalia
