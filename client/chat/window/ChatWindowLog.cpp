/*
 * Keeps the lines of the room and of each whispered conversation, and tells listeners by events. A
 * whisper or group line goes through addLine(), which opens the conversation, looks up both names
 * and only then stores the line and raises it twice: from the conversation's own log and from the
 * whole. selected_ is the conversation on show, while wanted_ remembers whom the player asked for,
 * perhaps before there is a conversation. State is changed before most events, so listeners can
 * ask for the new one.
 */
#include "client/chat/window/ChatWindowLog.h"

#include <stdexcept>

#include "client/chat/window/ChatModel.h"
#include "client/core/time/Delayer.h"

namespace zantalia {

using namespace runtime;

void ChatWindowLog::addChatLog(const ChatLogVO& line) {
    lines_.push_back(line);
    // Counted before the event, so a listener that asks already gets the new number.
    if (!line.fIsUser) ++unseen_;
    dispatchEvent(EventChatMessage(line));
}

void ChatWindowLog::rebuildChatLog() {
    // Goes over a copy, so a listener may add lines meanwhile. The unseen count stays as it is.
    for (const ChatLogVO& line : std::vector<ChatLogVO>(lines_)) dispatchEvent(EventChatMessage(line));
}

// --- conversations ---

void ChatLogWhisper::raise(const char* type, int userid, bool userActivatedSelection) {
    dispatchEvent(EventPlayerUserID(type, userid, userActivatedSelection));
}

ChatWindowLog* ChatLogWhisper::getChatLog(int userid) const {
    auto found = logs_.find(userid);
    return found == logs_.end() ? nullptr : found->second.get();
}

Ref<ChatWindowLog> ChatLogWhisper::addWhisperChatLog(int userid) {
    // An existing conversation is handed back without any event.
    if (ChatWindowLog* log = getChatLog(userid)) return log;
    auto log = make<ChatWindowLog>();
    // Stored before the events, so that listeners find the log under this id.
    logs_[userid] = log;
    raise(EventPlayerUserID::PLAYER_ADDED, userid);
    model_.playerlistWhisper->addPlayer(userid);
    if (userid == ID_GROUP_CHAT) playerSelected(userid);
    // Makes up for showConversation() or a player's choice that came before the conversation
    // existed.
    if (userid == wanted_) select(userid, false);
    return log;
}

void ChatLogWhisper::removeChatLog(int userid) {
    // Raised while the log is still there; the selection is cleared further down, before
    // "playerUnselected".
    raise(EventPlayerUserID::PLAYER_REMOVED, userid);
    if (model_.useridTo() == userid) model_.clearUserIdTo();
    logs_.erase(userid);
    offline_.erase(userid);
    if (wanted_ == userid) wanted_ = 0;
    if (selected_ != userid) return;
    selected_ = 0;
    raise(EventPlayerUserID::PLAYER_UNSELECTED, userid);
}

void ChatLogWhisper::playerSelected(int userid, bool userActivatedSelection) {
    if (userActivatedSelection) wanted_ = userid;
    // With two conversations open, a line that comes in from a third partner doesn't take the
    // player away from the one he reads. With one at most, the program may choose.
    if (userActivatedSelection || numberOfChatLogs() <= 1) select(userid, userActivatedSelection);
}

void ChatLogWhisper::showConversation(int userid) {
    wanted_ = userid;
    if (getChatLog(userid)) select(userid, false);
}

void ChatLogWhisper::select(int userid, bool userActivatedSelection) {
    const int before = std::exchange(selected_, userid);
    // Choosing the same partner again raises no "playerUnselected", but "playerSelected" is raised
    // anew.
    if (before && before != userid) raise(EventPlayerUserID::PLAYER_UNSELECTED, before, userActivatedSelection);
    raise(EventPlayerUserID::PLAYER_SELECTED, userid, userActivatedSelection);
}

unsigned ChatLogWhisper::cUnseenMessages() const {
    unsigned count = 0;
    for (const auto& [userid, log] : logs_) count += log->cUnseenMessages();
    return count;
}

void ChatLogWhisper::userOnline(int userid) {
    offline_.erase(userid);
    if (getChatLog(userid)) raise(EventPlayerUserID::PLAYER_ONLINE, userid);
}

void ChatLogWhisper::userOffline(int userid) {
    if (getChatLog(userid)) offline_.insert(userid);
    // Raised without a conversation too, though offline_ takes in partners only.
    raise(EventPlayerUserID::PLAYER_OFFLINE, userid);
}

void ChatLogWhisper::rebuildChatLogWhisper() {
    const auto logs = logs_;
    for (const auto& [userid, log] : logs) raise(EventPlayerUserID::PLAYER_ADDED, userid);
    if (logs.empty() || !selected_) return;
    // The selection follows a frame after the partners, and is looked at again then because it may
    // have been cleared in between.
    Delayer::nextFrame({this, [this] {
                            if (selected_) raise(EventPlayerUserID::PLAYER_SELECTED, selected_);
                        }});
}

// --- lines ---

void ChatLogWhisper::addWhisperChat(int userid, const std::string& text, int useridTo) {
    const bool fMe = userid == model_.userid();
    // The conversation is named after the other side: if the player is 5, a line from 5 to 9 and
    // one from 9 to 5 both go to 9.
    addLine(fMe ? useridTo : userid, {.userid = userid, .message = text, .fIsUser = fMe, .useridTo = useridTo});
}

void ChatLogWhisper::addGroupChat(int userid, const std::string& text, int useridTo) {
    addLine(ID_GROUP_CHAT,
            {.userid = userid,
             .message = text,
             .fIsUser = userid == model_.userid(),
             .useridTo = useridTo,
             .fGroupChat = true});
}

// The conversation is there at once, the line when both names are known.
void ChatLogWhisper::addLine(int partner, ChatLogVO line) {
    // The callbacks hold this reference, so the log lives until the names are there, even if the
    // conversation is removed meanwhile.
    const Ref<ChatWindowLog> log = addWhisperChatLog(partner);
    const auto add = [this, partner, log](ChatLogVO named, Player* listener) {
        // Whoever answers has read it. What the group says stands in the window only.
        if (named.fIsUser && (!named.fGroupChat || model_.fChatWindowOpen())) log->messagesSeen();
        log->addChatLog(named);
        // Group lines leave the selection alone; a whisper may move it under the rule of
        // playerSelected().
        if (!named.fGroupChat) playerSelected(partner);
        dispatchEvent(EventChatMessage(named));
        if (listener && !listener->isOnline) userOffline(named.useridTo);
        // With the window closed the tab is switched beforehand, so that it opens on the whispers.
        if (!model_.fChatWindowOpen()) model_.setStateTab(ChatModel::STSTATE_WHISPER_TAB);
    };
    model_.getPlayer(line.userid, {this, [this, line, add](Player* speaker) {
                                       ChatLogVO named = line;
                                       // Without a player the name stays empty, and
                                       // stDisplayName() shows the id.
                                       if (speaker) named.namePlayer = speaker->getName();
                                       model_.getPlayer(
                                           line.useridTo, {this, [named, add](Player* listener) {
                                                               ChatLogVO whole = named;
                                                               if (listener) whole.nameToPlayer = listener->getName();
                                                               add(whole, listener);
                                                           }});
                                   }});
}

}  // namespace zantalia
