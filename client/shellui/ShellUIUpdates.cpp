// What changes on the screen when the player, his friends or the place do.
#include "client/boot/Future.h"
#include "client/boot/Kenv.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/chat/Friends.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/model/Pcache.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/BarButtons.h"
#include "client/shellui/ChatWindow.h"
#include "client/shellui/ShellCamera.h"
#include "client/shellui/ShellMiniProfile.h"
#include "client/shellui/ShellUIBase.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

// New players may ask others for help.
static constexpr std::uint32_t kHelpUntilLevel = 10;

void ShellUIBase::updatePlayer(Player* player) {
    if (!player || !m_bottomBar) return;
    const Ref<Player> hold(player);
    if (player->isMe()) {
        m_chat->update();
        m_friends->update();
        if (m_chatWindow->module()) m_chatWindow->module()->update();
        updateLockedFeatures();
        updateLiveHelpButton(*player);
    } else if (ShellPlayers::isFriend(player->getUserID())) {
        m_friends->updateFriendDetails(*player);
    }
}

void ShellUIBase::updateLiveHelpButton(const Player& me) {
    const bool fNew = me.level < kHelpUntilLevel && !me.isGuest && me.shard == 0;
    if (fNew == bool(m_liveHelpButton)) return;
    m_liveHelpButton =
        fNew ? make<LiveHelpButton>(Btncontrol::Function(this, &ShellUIBase::onLiveHelpButton)) : nullptr;
    updateLayout();
}

void ShellUIBase::updateLockedFeatures() {
    const Ref<Player> me = ShellPlayers::getMe();
    if (!m_bottomBar) return;
    if (me->canSetChatFont()) {
        m_chat->enableFontSettings(true);
        if (m_chatWindow->module()) m_chatWindow->module()->showChatSettingsButton();
    }
    if (me->canUseCamera() && m_camera) {
        if (getWorld().isPhotosAllowed()) m_camera->enable(true);
        m_camera->getButton()->setVisible(true);
        updateLayout();
    }
}

void ShellUIBase::updatePlace(const Ref<Place>&, int, const std::string&) {}
void ShellUIBase::updatePlayerState() {}
void ShellUIBase::updateAlbum() {}

void ShellUIBase::updateGroup() {
    if (m_friends) m_friends->updateGroup();
}

void ShellUIBase::updateFriends() {
    if (m_friends) m_friends->updateFriends();
    updateFriendCounts();
}

void ShellUIBase::updatePlayersInRoom() {
    if (m_chat) m_chat->updatePlayers();
    updateFriendCounts();
}

// --- a friend comes ---

void ShellUIBase::updateFriendOnlineStatus(Friend& entry, bool fNew) {
    if (!m_friends) return;
    const int userid = entry.getUserID();
    const bool fTell = fNew && entry.isOnline() && !m_friends->isFriendOnline(userid) &&
                       !m_friends->isInGroup(userid) && !entry.shouldHide() && !ShellPlayers::getMe()->isStealthMode();
    m_friends->updateOnlineStatus(userid, entry.isOnline());
    updateFriendCounts();
    if (fTell) toastFriendOnline(entry);
}

void ShellUIBase::toastFriendOnline(Friend& entry) {
    constexpr double kPicture = 64;
    auto head = make<SpriteHeadshot>(entry.getImageUrl(true));
    if (Ref<Player> player = ShellPlayers::getPlayer(entry.getUserID())) head->registerForUpdates(*player);
    // It is held by its own load until it has come.
    head->load({this, [this, name = entry.getName()](SpriteHeadshot& picture, bool fLoaded) {
                    if (!fLoaded) return;
                    SpriteHelper::scaleToFit(picture, kPicture, kPicture);
                    showToast({.text = LS("toaster.friendonline", name), .image = Ref<DisplayObject>(&picture)});
                }});
    m_headOnItsWay = head;
}

// --- language ---

void ShellUIBase::changeLocale(const std::string& asked) {
    const std::string locale = asked.empty() ? GlobalStringResources::getLocale() : asked;
    ShellLocalStorage::write("locale", locale);
    SharedObjectHelper::write("locale", locale);
    SharedObjectHelper::write("changedLocale", false);
}

// --- players' cards ---

MiniProfile* ShellUIBase::showMiniProfile(Player& player, const MiniProfileAt& at) {
    if (!m_bottomBar) return nullptr;
    return m_cards->showMiniProfile(Ref<Player>(&player), at, m_shell);
}

void ShellUIBase::updateMiniProfiles(Player* player, PlayerLocation* location) {
    m_cards->updateMiniProfiles(player, location);
}

void ShellUIBase::hideMiniProfile() {
    m_cards->hideMiniProfile();
}

void ShellUIBase::enableCrewInvites(bool fOn) {
    m_cards->enableCrewInvites(fOn);
}

void ShellUIBase::capturePicture(const Rect& part) {
    if (m_camera) m_camera->capturePicture(part);
}

}  // namespace zantalia
