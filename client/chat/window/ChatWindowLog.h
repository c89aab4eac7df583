#pragma once
#include <map>
#include <set>
#include <vector>

#include "client/chat/window/ChatWindowEvents.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

using runtime::Ref;
class ChatModel;

// The lines of the room, or of one conversation. Raises "chatMessageSent" for each.
class ChatWindowLog : public runtime::EventDispatcher {
public:
    void addChatLog(const ChatLogVO& line);
    void rebuildChatLog();  // raises the event for every line, for who listens anew
    const std::vector<ChatLogVO>& lines() const { return lines_; }
    unsigned cUnseenMessages() const { return unseen_; }  // of others
    void messagesSeen() { unseen_ = 0; }
    void close() { lines_.clear(); }

private:
    std::vector<ChatLogVO> lines_;
    unsigned unseen_ = 0;
};

// The whispers, a conversation for each partner, and that of the player's group. Raises the player events for partners,
// and "chatMessageSent" for every line.
class ChatLogWhisper : public runtime::EventDispatcher {
public:
    static constexpr int ID_GROUP_CHAT = -1000;
    static constexpr char ST_GROUP_CHAT[] = "Group";

    explicit ChatLogWhisper(ChatModel& model) : model_(model) {}

    ChatWindowLog* getChatLog(int userid) const;  // none without a conversation
    Ref<ChatWindowLog> addWhisperChatLog(int userid);
    void removeChatLog(int userid);
    // Chosen by the player, or by the program, which changes nothing while there are several conversations.
    void playerSelected(int userid, bool userActivatedSelection = false);
    // Waits for the conversation, if it isn't there yet.
    void showConversation(int userid);
    int numberOfChatLogs() const { return int(logs_.size()); }
    int useridSelected() const { return selected_; }  // 0: nobody
    unsigned cUnseenMessages() const;                 // of all conversations
    void userOnline(int userid);
    void userOffline(int userid);
    bool isOffline(int userid) const { return offline_.contains(userid); }
    void rebuildChatLogWhisper();
    void addWhisperChat(int userid, const std::string& text, int useridTo);
    void addGroupChat(int userid, const std::string& text, int useridTo);
    void close() { logs_.clear(); }

private:
    void addLine(int partner, ChatLogVO line);
    void select(int userid, bool userActivatedSelection);
    void raise(const char* type, int userid, bool userActivatedSelection = false);

    ChatModel& model_;  // holds this
    std::map<int, Ref<ChatWindowLog>> logs_;
    int selected_ = 0;
    int wanted_ = 0;         // the player has begun to whisper to him
    std::set<int> offline_;  // partners who have gone
};

}  // namespace zantalia
