#pragma once
#include <map>

#include "client/chat/window/ChatWindowLog.h"
#include "client/chat/window/PlayerList.h"
#include "client/model/Player.h"
#include "runtime/Geometry.h"

namespace zantalia {

class ChatModule;
class EventChatStyleChanged;

// What the chat window shows and remembers for as long as it is there: lines, conversations, players, the chosen tab.
// Raises "chatWindowToggle", "tabStateChanged" "playerWhisperTo" and "answersChanged".
class ChatModel : public runtime::EventDispatcher {
public:
    static constexpr char STSTATE_PUBLIC_TAB[] = "tabStatePublic", STSTATE_FRIENDS_TAB[] = "tabStateFriends",
                          STSTATE_WHISPER_TAB[] = "tabStateWhisper", ANSWERS_CHANGED[] = "answersChanged";

    explicit ChatModel(ChatModule& module);
    void close();

    // --- the player ---
    const Ref<Player>& player() const { return player_; }  // none before his record has come
    void setPlayer(const Ref<Player>& player);
    const std::string& namePlayer() const { return namePlayer_; }  // as it was then
    int userid() const { return player_ ? player_->getUserID() : 0; }
    // Finds anybody, later on; calls with none for 0 and the group.
    void getPlayer(int userid, const runtime::Callback<void(Player*)>& callback);

    // --- the window ---
    bool fChatWindowOpen() const { return fOpen_; }
    void setFChatWindowOpen(bool fOpen, bool fSnapClosed = false);
    const std::string& stateTab() const { return tab_; }
    void setStateTab(const std::string& tab);

    // --- lines ---
    void addTestChat(const std::string& text);
    void addPublicChat(int userid, const std::string& text);
    void addWhisperChat(int userid, const std::string& text, int useridTo);
    void addGroupChat(int userid, const std::string& text, int useridTo);
    void removeWhisperChat(int userid);
    // With an id, the program has filled in his name, and it still stands in front.
    void sendChat(const std::string& text, bool fIsGroupMessage, int useridTo = 0);

    // --- whom the next line is for ---
    void whisperChatTo(int useridTo);
    int useridTo() const { return useridTo_; }
    void clearUserIdTo() { useridTo_ = 0; }
    // A row was tapped.
    void playerSelected(int userid, runtime::Point position);

    // --- who is there ---
    void updateFriends(const PlayerList::Users& rguserid);  // who is online
    void updatePlayersInRoom(const PlayerList::Users& rguserid);
    void updateGroup(const PlayerList::Users& rguserid);
    // Friends, and who helps the player or is helped by him, hear a whisper in every room.
    bool isHeardAnywhere(int userid) const;

    // What people here said to a talk's question.
    void setAnswers(std::map<int, int> answers);
    int answerOf(int userid) const;  // from 1; 0: none

    const Ref<ChatWindowLog> chatlogPublic;
    const Ref<ChatLogWhisper> chatlogWhisper;
    const Ref<PlayerList> playerlistPublic, playerlistFriends, playerlistWhisper, playerlistGroup;

private:
    void onStyleChanged(EventChatStyleChanged& event);

    ChatModule* module_;  // holds this
    Ref<Player> player_;
    std::string namePlayer_;
    int useridTo_ = 0;
    std::map<int, int> answers_;
    bool fOpen_ = false;
    std::string tab_ = STSTATE_PUBLIC_TAB;
};

}  // namespace zantalia
