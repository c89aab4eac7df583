#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/protocol/RoomDetails.h"
#include "runtime/Callback.h"

namespace zantalia {

struct SretvalRoomFull;

// What feature modules may ask of the shell.
class IShell {
public:
    using RoomFullFunction = runtime::Callback<void(const SretvalRoomFull&)>;

    virtual ~IShell() = default;
    virtual void logout() = 0;
    // Drops the profile, so that it loads anew; with a tab, shows the player's own. "friend_benefits" and
    // "clear_avatar" do what they say.
    virtual void reloadProfile(const std::string& tab = {}) = 0;
    virtual void updateAlbum() = 0;
    virtual void forceAccountCenterReload() = 0;
    virtual void updateStackables() = 0;
    virtual void updateInventory() = 0;
    virtual void updatePlayer() = 0;
    virtual bool hasInviteFromCrew(int crewID) = 0;
    virtual bool isUserBlocked(int userid) = 0;
    virtual void blockUser(int userid, bool fBlock, bool fRequest = false) = 0;
    virtual void reportUser(int userid, const std::string& text = {}, std::optional<int> category = std::nullopt) = 0;
    virtual void gotoGame(const std::string& game, const std::string& wrapper = {},
                          const RoomDetails& details = {}) = 0;
    virtual void goToLoveHotel() = 0;
    virtual void closeMenus() = 0;
    virtual void showChatPlayers(bool fShow) = 0;
    virtual bool fChatPlayersHidden() = 0;
    virtual void filterUserChat(const std::vector<int>& users) = 0;
    virtual void resetChatFilter() = 0;
    virtual void openMiniProfile(int userid, int x, int y) = 0;  // on stage2d
    virtual void hideMiniProfile() = 0;
    virtual void triggerIntroCharmParty() = 0;
    // Whether a party's room has space. Each question gets its own answer.
    virtual void requestRoomFull(Long eventID, int placeID, int ownerID, RoomFullFunction callback) = 0;
    virtual void updateMenuGames() = 0;
};

// Opens the shell's dialogs by name: "buygems", "upsell", "whatsnew" ...
class ShellDialog {
public:
    virtual ~ShellDialog() = default;
    virtual void showDialog(const std::string& type) = 0;
};

class Shell;

// The one shell. After a logout it is still there, empty, until the next one.
class ShellSingleton {
public:
    static Shell* shell();  // none before the first
    static IShell* instance();
    static void setInstance(Shell* shell);
};

}  // namespace zantalia
