#pragma once
#include <string>
#include <vector>

#include "client/protocol/Message.h"
#include "client/shell/Toast.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Friend;
struct GroupInvite;
class MiniProfile;
class NamedValues;
class Place;
class Player;
class PlayerLocation;
class RoomUISettings;
class Shell;

// A line of the chat log. `kind` is a ChatType's value.
struct ChatLine {
    enum Kind { kNormal, kWhisper, kGame };
    int from = 0, to = 0;
    std::string text = {};
    Kind kind = kNormal;
    int category = 0;
    std::string format = {};
};

// Where a player's card opens, on stage2d, and for whom.
struct MiniProfileAt {
    int x = 0, y = 0;
    bool fCloseOthers = true;
    bool fFriendsBar = false, fPublicTab = false;
};

// What the shell core asks of its screen, the bars, menus and notices around the room. Before create() every one of
// these is harmless; afterwards create() catches up with what it missed.
class ShellScreen : public runtime::Sprite {
public:
    static inline Ref<ShellScreen> (*maker)(Shell& shell) = nullptr;  // ShellUI enters itself

    virtual void create() {}
    virtual void destroy() {}

    // "games", "places", "shop", "buy_food" ...
    virtual void openMenu(const std::string& /*key*/, const std::string& /*submenu*/ = {}) {}
    // A place that he chose in a menu: goes there, or opens what it stands for.
    virtual void choosePlace(const Ref<Place>& /*place*/) {}
    virtual void closeMenus(bool /*fKeepGameHidden*/ = false) {}
    virtual void closeAll() {}  // cards, menus, the expander window and the meter's prompt
    virtual bool isMenuOpen() { return false; }
    virtual bool isRoomFree() const { return true; }  // seen, with no window over it
    virtual bool isNavigationEnabled() { return true; }
    virtual void showTopBar(bool /*fShow*/) {}
    virtual void updateTopBar(const Ref<NamedValues>& /*options*/) {}
    virtual void updateTotems() {}  // he has won, and his charms with him
    virtual void updateLockedGames() {}
    virtual void enableUI(const Ref<RoomUISettings>& /*settings*/) {}
    virtual bool showToast(const Toast&) { return false; }    // false when the player does not want it
    virtual void forgetToast(const std::string& /*link*/) {}  // he has gone there himself

    virtual void updatePlayer(Player* /*player*/) {}
    virtual void updatePlace(const Ref<Place>& /*place*/, int /*owner*/, const std::string& /*game*/) {}
    virtual void updatePlayerState() {}
    virtual void updateLockedFeatures() {}
    virtual void updateGroup() {}
    virtual void friendCame(Friend& /*entry*/) {}
    virtual void updatePlayersInRoom() {}  // the chat bar's list
    virtual void updateAlbum() {}
    virtual void hideSaveBanner() {}  // the guest has saved
    virtual void changeLocale(const std::string& /*locale*/ = {}) {}

    // The players' cards, over everything. None when it cannot be shown.
    virtual MiniProfile* showMiniProfile(Player& /*player*/, const MiniProfileAt&) { return nullptr; }
    // Without a player, all of them; with a location, where he is.
    virtual void updateMiniProfiles(Player* /*player*/, PlayerLocation* /*location*/) {}
    virtual void hideMiniProfile() {}
    virtual void enableCrewInvites(bool /*fOn*/) {}
    // Takes a picture of a part of the stage.
    virtual void capturePicture(const runtime::Rect& /*part*/) {}

    // Every message that the shell handles, before it does.
    virtual void chatModuleHandleMessage(Message&) {}
    // Town messages, after the shell has handled them.
    virtual void receivedTownMessage(Message&) {}
    virtual void logChat(const ChatLine&) {}
    virtual std::string getChatLog() { return {}; }
    // These are true when the screen shows it, so that the room must not.
    virtual bool displayWhisperChat(int /*userid*/, const std::string& /*text*/, bool /*fHelp*/) { return false; }
    virtual void whisperFromElsewhere(int /*userid*/, const std::string& /*text*/) {}
    virtual bool displayGroupInvite(const Ref<GroupInvite>&) { return false; }
    virtual bool displayCrewInvite(int /*inviter*/, int /*crew*/, const std::string& /*crewName*/) { return false; }
    virtual void replyToWhisperChat(int /*userid*/) {}
    virtual void showChatPlayers(bool /*fShow*/) {}
    virtual bool fChatPlayersHidden() { return false; }
    virtual void filterUserChat(const std::vector<int>& /*users*/) {}
    virtual void resetChatFilter() {}
    virtual void showLiveHelpQuestion(int /*userid*/, const std::string& /*question*/) {}
    virtual void addMiniTab(const std::string& /*imageURL*/, const std::string& /*name*/) {}
};

}  // namespace zantalia
