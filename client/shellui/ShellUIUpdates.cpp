// What changes on the screen when the player, his friends or the place do.
#include "client/boot/SharedObjectHelper.h"
#include "client/chat/Friends.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/menus/Moves.h"
#include "client/menus/ShellTopBar.h"
#include "client/menus/ToasterTips.h"
#include "client/model/Game.h"
#include "client/model/Pcache.h"
#include "client/model/PhotoCache.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/BarButtons.h"
#include "client/shellui/ChatWindow.h"
#include "client/shellui/IncentiveStand.h"
#include "client/shellui/ShellCamera.h"
#include "client/shellui/ShellMiniProfile.h"
#include "client/shellui/ShellUIBase.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// New players may ask others for help.
static constexpr std::uint32_t kHelpUntilLevel = 10;
static constexpr double kHoverTime = 300, kHoverTimeInGame = 500;

void ShellUIBase::updatePlayer(Player* player) {
    if (!player || !m_bottomBar) return;
    const Ref<Player> hold(player);
    if (player->isMe()) {
        MoneyMeUI::showBalance();
        m_topBar->update();
        m_chat->update();
        m_friends->update();
        if (m_chatWindow->module()) m_chatWindow->module()->update();
        updateLockedFeatures();
        updateLiveHelpButton(*player);
        addVolunteersTab(*player);
    } else if (ShellPlayers::isFriend(player->getUserID())) {
        m_friends->updateFriendDetails(*player);
    }
    nameCondo(*player);
}

void ShellUIBase::updateTopBar(const Ref<NamedValues>& options) {
    if (m_topBar) m_topBar->update(options);
}

static const char* placeIcon(const Place* place) {
    if (place && place->isCondo()) return "Nav_Condo_Icon";
    if (place && Places::isShop(*place)) return "Nav_Shopping_Icon";
    return "Nav_Places_Icon2";
}

// A phone has no room for one's own name twice.
static FString homeText(const Player& owner) {
    return owner.isMe() && TextHelper::isOnPhone() ? LS("shell.menu.mycondo") : owner.getHomeName();
}

// The owner's name may come after the player.
void ShellUIBase::nameCondo(const Player& owner) {
    Ref<Place> place = Places::currentPlace();
    if (!place || !place->isCondo() || getWorld().getCurrentRoomOwner() != owner.getUserID()) return;
    m_topBar->setGoButton(homeText(owner), placeIcon(place.get()));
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
    updatePlacesMenu();
    m_moves->update();
    if (me->canSetChatFont()) {
        m_chat->enableFontSettings(true);
        if (m_chatWindow->module()) m_chatWindow->module()->showChatSettingsButton();
    }
    const Place* game = Places::getPlace("voririzezor");  // takes pictures by itself
    if (game && !game->isLocked()) m_topBar->addAlbum();
    if (me->canUseCamera() && m_camera) {
        if (getWorld().isPhotosAllowed()) m_camera->enable(true);
        m_camera->getButton()->setVisible(true);
        m_topBar->addAlbum();
        updateLayout();
    }
}

// --- the place ---

FString ShellUIBase::placeText(const Ref<Place>& place, int owner, const std::string& game) {
    if (place && place->isGameWrapper()) {
        const Game* known = Game::getGameByName(game);
        return known ? FS(known->getDisplayName()) : FString(LS("shell.place.game"));
    }
    if (!place) return FString::Empty;
    if (place->isCondo() && owner > 0) {
        const Ref<Player> known = ShellPlayers::getPlayerOrFriend(owner);
        if (known && !known->getName().empty()) return homeText(*known);
        if (owner != ShellPlayers::useridMe()) Pcache::ensurePlayer({owner});  // updatePlayer names it
        return LS("shell.place.acondo");
    }
    if (place->isSlotMachine()) {
        constexpr int kSlotMachines = 166;
        if (Place* machines = Places::getPlaceByID(kSlotMachines)) return machines->getDisplayName();
    }
    return place->getDisplayName();
}

void ShellUIBase::updatePlace(const Ref<Place>& place, int owner, const std::string& game) {
    if (!m_topBar) return;
    const bool fGame = place && place->isGameWrapper();
    ShellMenuButton::setHoverTime(fGame ? kHoverTimeInGame : kHoverTime);
    m_friends->setMinY(fGame ? ShellSettings::kGameMaxY : 0);
    if (m_topBar->isVisible()) m_toasts->setMinPriority(fGame ? 1 : 0);
    m_topBar->setGoButton(placeText(place, owner, game), placeIcon(place.get()));
    m_bottomBar->incentives->setPlace(place.get(), owner);
    if (!m_moves) return;
    m_moves->cancelThrow();
    if (!fGame) m_moves->addGoldenKeyTab(getServerTime());
}

// --- news ---

void ShellUIBase::updatePlayerState() {
    if (!m_topBar) return;
    const PlayerState& state = ShellPlayers::getMyState();
    m_topBar->updateCount("comments", state.m_newComments);
    m_topBar->updateCount("email", state.m_unreadEmails);
    updateAlbum();
    if (m_toasts->getMinPriority() == kNoToasts) return;  // told when the top bar comes
    // He may have read it on the open page, before the notice had room.
    if (state.m_newComments == 0) m_toasts->forget("profile/comments");
    if (state.m_unreadEmails < m_mailTold) m_toasts->forget("profile/email");
    // The counts last told are kept here: the bar is made anew with every language.
    if (state.m_newComments > std::exchange(m_commentsTold, state.m_newComments)) {
        showToast({.text = LS("toaster.newcomment"), .icon = "Profile_Comments", .link = "profile/comments"});
        showToasterTip(ToasterTips::kTipComments);
    }
    const int mailTold = std::exchange(m_mailTold, state.m_unreadEmails);
    if (state.m_unreadEmails > mailTold) {
        if (mailTold == 0) {
            showToast({.text = LS("toaster.unreadmessages"),
                       .icon = "UC_Inbox",
                       .link = "profile/email",
                       .sound = ShellSettings::kSoundMail});
        } else if (Kpopnotify::Toast.fEnabled()) {
            ShellResources::playSound(ShellSettings::kSoundMail);
        }
    }
    Player* me = Pcache::playerMe();
    if (me && me->fNewTransmutationsReady() && !std::exchange(m_fShownNewTransmute, true)) {
        showToast({.text = LS("toaster.new_transmute"), .link = "profile/inventory"});
    }
}

void ShellUIBase::updateAlbum() {
    if (m_topBar) m_topBar->updateCount("album.upload", int(PhotoCache::instance().pictures().size()));
}

void ShellUIBase::updateGroup() {
    if (m_friends) m_friends->updateGroup();
}

void ShellUIBase::updatePlayersInRoom() {
    if (m_chat) m_chat->updatePlayers();
    updateFriendCounts();
}

// --- a friend comes ---

void ShellUIBase::friendCame(Friend& entry) {
    constexpr double kPicture = 64, kShort = 2000;
    if (!m_friends || m_friends->isInGroup(entry.getUserID()) || ShellPlayers::getMe()->isStealthMode()) return;
    auto head = make<SpriteHeadshot>(entry.getImageUrl(true));
    if (Ref<Player> player = ShellPlayers::getPlayer(entry.getUserID())) head->registerForUpdates(*player);
    m_headsOnTheirWay.push_back(head);
    const auto isHere = [id = entry.getUserID(), name = entry.getName()] {
        const Friend* friendly = ShellPlayers::getFriend(id);
        return friendly && friendly->isOnline() && friendly->getName() == name;
    };
    head->load(
        {this, [this, isHere, name = entry.getName()](SpriteHeadshot& picture, bool fLoaded) {
             std::erase(m_headsOnTheirWay, &picture);
             if (!fLoaded || !m_toasts) return;
             SpriteHelper::scaleToFit(picture, kPicture, kPicture);
             m_toasts->showToast(
                 {.text = LS("toaster.friendonline", name), .image = Ref<DisplayObject>(&picture), .isTrue = isHere},
                 kShort);
         }});
}

// --- language ---

void ShellUIBase::changeLocale(const std::string& asked) {
    const std::string locale = asked.empty() ? GlobalStringResources::getLocale() : asked;
    ShellLocalStorage::write("locale", locale);
    SharedObjectHelper::write("locale", locale);
    SharedObjectHelper::write("changedLocale", false);
    if (!m_topBar) return;
    const bool fVisible = m_topBar->isVisible();
    createTopBar();
    const ShellWorld& world = getWorld();
    m_shell.setCurrentPlace(
        world.getGame(), world.getCurrentRoom(), world.getCurrentRoomOwner(), world.getCurrentRoomDetails());
    m_topBar->update();
    updateLockedFeatures();
    updatePlayerState();
    if (fVisible) showTopBar(true);
}

// --- players' cards ---

MiniProfile* ShellUIBase::showMiniProfile(Player& player, const MiniProfileAt& at) {
    if (!m_bottomBar) return nullptr;
    return m_cards->showMiniProfile(Ref<Player>(&player), at, m_shell);
}

void ShellUIBase::updateMiniProfiles(Player* player, PlayerLocation* location) {
    m_cards->updateMiniProfiles(player, location);
}

void ShellUIBase::hideMiniProfile() { m_cards->hideMiniProfile(); }

bool ShellUIBase::isCardOpen() const { return m_cards->isCardOpen(); }

void ShellUIBase::enableCrewInvites(bool fOn) { m_cards->enableCrewInvites(fOn); }

void ShellUIBase::capturePicture(const Rect& part) {
    if (m_camera) m_camera->capturePicture(part);
}

}  // namespace zantalia
