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
    if (!player || !bottomBar_) return;
    const Ref<Player> hold(player);
    if (player->isMe()) {
        MoneyMeUI::showBalance();
        topBar_->update();
        chat_->update();
        friends_->update();
        if (chatWindow_->module()) chatWindow_->module()->update();
        updateLockedFeatures();
        updateLiveHelpButton(*player);
        addVolunteersTab(*player);
    } else if (ShellPlayers::isFriend(player->getUserID())) {
        friends_->updateFriendDetails(*player);
    }
    nameCondo(*player);
}

void ShellUIBase::updateTopBar(const Ref<NamedValues>& options) {
    if (topBar_) topBar_->update(options);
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
    topBar_->setGoButton(homeText(owner), placeIcon(place.get()));
}

void ShellUIBase::updateLiveHelpButton(const Player& me) {
    const bool fNew = me.level < kHelpUntilLevel && !me.isGuest && me.shard == 0;
    if (fNew == bool(liveHelpButton_)) return;
    liveHelpButton_ = fNew ? make<LiveHelpButton>(Btncontrol::Function(this, &ShellUIBase::onLiveHelpButton)) : nullptr;
    updateLayout();
}

void ShellUIBase::updateLockedFeatures() {
    const Ref<Player> me = ShellPlayers::getMe();
    if (!bottomBar_) return;
    updatePlacesMenu();
    moves_->update();
    if (me->canSetChatFont()) {
        chat_->enableFontSettings(true);
        if (chatWindow_->module()) chatWindow_->module()->showChatSettingsButton();
    }
    const Place* game = Places::getPlace("voririzezor");  // takes pictures by itself
    if (game && !game->isLocked()) topBar_->addAlbum();
    if (me->canUseCamera() && camera_) {
        if (getWorld().isPhotosAllowed()) camera_->enable(true);
        camera_->getButton()->setVisible(true);
        topBar_->addAlbum();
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

void ShellUIBase::namePlace(const Ref<Place>& place, int owner, const std::string& game) {
    topBar_->setGoButton(placeText(place, owner, game), placeIcon(place.get()));
}

void ShellUIBase::updatePlace(const Ref<Place>& place, int owner, const std::string& game) {
    if (!topBar_) return;
    const bool fGame = place && place->isGameWrapper();
    ShellMenuButton::setHoverTime(fGame ? kHoverTimeInGame : kHoverTime);
    friends_->setMinY(fGame ? ShellSettings::kGameMaxY : 0);
    if (topBar_->isVisible()) toasts_->setMinPriority(fGame ? 1 : 0);
    namePlace(place, owner, game);
    bottomBar_->incentives->setPlace(place.get(), owner);
    if (!moves_) return;
    moves_->cancelThrow();
    if (!fGame) moves_->addGoldenKeyTab(getServerTime());
}

// --- news ---

void ShellUIBase::updatePlayerState() {
    if (!topBar_) return;
    const PlayerState& state = ShellPlayers::getMyState();
    topBar_->updateCount("comments", state.newComments);
    topBar_->updateCount("email", state.unreadEmails);
    updateAlbum();
    if (toasts_->getMinPriority() == kNoToasts) return;  // told when the top bar comes
    // The player may have read them on the open page, before the notice had room.
    if (state.newComments == 0) toasts_->forget("profile/comments");
    if (state.unreadEmails < mailTold_) toasts_->forget("profile/email");
    // The counts last told are kept here: the bar is made anew with every language.
    if (state.newComments > std::exchange(commentsTold_, state.newComments)) {
        showToast({.text = LS("toaster.newcomment"), .icon = "Profile_Comments", .link = "profile/comments"});
        showToasterTip(ToasterTips::kTipComments);
    }
    const int mailTold = std::exchange(mailTold_, state.unreadEmails);
    if (state.unreadEmails > mailTold) {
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
    if (me && me->fNewTransmutationsReady() && !std::exchange(fShownNewTransmute_, true)) {
        showToast({.text = LS("toaster.new_transmute"), .link = "profile/inventory"});
    }
}

void ShellUIBase::updateAlbum() {
    if (topBar_) topBar_->updateCount("album.upload", int(PhotoCache::instance().pictures().size()));
}

void ShellUIBase::updateGroup() {
    if (friends_) friends_->updateGroup();
}

void ShellUIBase::updatePlayersInRoom() {
    if (chat_) chat_->updatePlayers();
    updateFriendCounts();
}

// --- a friend comes ---

void ShellUIBase::friendCame(Friend& entry) {
    constexpr double kPicture = 64, kShort = 2000;
    if (!friends_ || friends_->isInGroup(entry.getUserID()) || ShellPlayers::getMe()->isStealthMode()) return;
    auto head = make<SpriteHeadshot>(entry.getImageUrl(true));
    if (Ref<Player> player = ShellPlayers::getPlayer(entry.getUserID())) head->registerForUpdates(*player);
    headsOnTheirWay_.push_back(head);
    const auto isHere = [id = entry.getUserID(), name = entry.getName()] {
        const Friend* friendly = ShellPlayers::getFriend(id);
        return friendly && friendly->isOnline() && friendly->getName() == name;
    };
    head->load(
        {this, [this, isHere, name = entry.getName()](SpriteHeadshot& picture, bool fLoaded) {
             std::erase(headsOnTheirWay_, &picture);
             if (!fLoaded || !toasts_) return;
             SpriteHelper::scaleToFit(picture, kPicture, kPicture);
             toasts_->showToast(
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
    if (!topBar_) return;
    const bool fVisible = topBar_->isVisible();
    createTopBar();
    const ShellWorld& world = getWorld();
    shell_.setCurrentPlace(
        world.getGame(), world.getCurrentRoom(), world.getCurrentRoomOwner(), world.getCurrentRoomDetails());
    topBar_->update();
    updateLockedFeatures();
    updatePlayerState();
    if (fVisible) showTopBar(true);
}

// --- players' cards ---

MiniProfile* ShellUIBase::showMiniProfile(Player& player, const MiniProfileAt& at) {
    if (!bottomBar_) return nullptr;
    return cards_->showMiniProfile(Ref<Player>(&player), at, shell_);
}

void ShellUIBase::updateMiniProfiles(Player* player, PlayerLocation* location) {
    cards_->updateMiniProfiles(player, location);
}

void ShellUIBase::hideMiniProfile() { cards_->hideMiniProfile(); }

bool ShellUIBase::isCardOpen() const { return cards_->isCardOpen(); }

void ShellUIBase::enableCrewInvites(bool fOn) { cards_->enableCrewInvites(fOn); }

void ShellUIBase::capturePicture(const Rect& part) {
    if (camera_) camera_->capturePicture(part);
}

}  // namespace zantalia
