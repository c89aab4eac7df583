#include "client/shellui/MiniProfile.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/model/CacheFriends.h"
#include "client/model/Game.h"
#include "client/model/Pcache.h"
#include "client/protocol/ServerLine.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellPlayers.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFadeTime = 300;
static constexpr double kLocatePause = 3000;
static constexpr double kCardWidth = 232, kFirstRow = 80, kSideMargin = 9, kBelowRows = 6;
static constexpr double kTouchScale = 1.3, kSmallText = 11.5;
static constexpr int kColumns = 4;
static constexpr double kCompactHeight = 56, kCompactPitch = 42;

MiniProfile::MiniProfile(Ref<Player> player, bool fFriendBar, bool fIsOnPublicTab)
    : content_(addChild(make<Sprite>())),
      player_(std::move(player)),
      fFriendBar_(fFriendBar),
      fPublicTab_(fIsOnPublicTab),
      profile_(
          make<MiniProfileItemPlayer>(player_, MiniProfileItem::Handler(this, [this] { openProfile(getUserID()); }))),
      crew_(make<MiniProfileItemCrew>(MiniProfileItem::Handler(this, [this] { openProfile(player_->crewID); }))),
      whisper_(item("Icon_Whisperchat", "shell.miniprofile.whisper_chat", MiniProfileEvent::STEVENT_WHISPER_CHAT)),
      block_(item("Icon_Block", "shell.miniprofile.block", MiniProfileEvent::STEVENT_BLOCK_PLAYER)),
      group_(item("Icon_Grouping", "shell.miniprofile.group", MiniProfileEvent::STEVENT_GROUP, 1)),
      danceOff_(item("Icon_DanceOff", "shell.miniprofile.danceoff", MiniProfileEvent::STEVENT_DANCE_OFF)),
      locate_(make<MiniProfileItem>(ArtLibrary::create("Icon_Locate"), LS("shell.miniprofile.locate"),
                                    MiniProfileItem::Handler(this, &MiniProfile::locate))),
      crewInvite_(item("crew_icon", "shell.miniprofile.crew", MiniProfileEvent::STEVENT_CREW)),
      friend_(item("Icon_Friends", "shell.miniprofile.friend", MiniProfileEvent::STEVENT_FRIEND)),
      gift_(make<MiniProfileItem>(ArtLibrary::create("Icon_Gifting"), LS("shell.miniprofile.gift"),
                                  MiniProfileItem::Handler(this, &MiniProfile::give))),
      close_(make<ShapedButton>("ui/button-close.svg", "close", Btncontrol::Function(this, [this](MouseEvent& event) {
                                    event.stopPropagation();
                                    close();
                                }))) {
    if (Plat::current().fSupportsTouchInput())
        content_->setScale(std::max(kTouchScale, TextHelper::legible(kSmallText) / kSmallText));
    const bool fDazmora = Kworld::current().fDazmora();
    own_ = {page("Profile_Gear", "profile.path.inventory", "inventory"),
            page("Profile_Looks", "profile.path.appearance", "appearance"),
            page("Profile_Friends", "profile.path.friends", "friends"),
            page("Profile_Comments", "profile.path.comments", "comments"),
            page("UC_Album", "profile.path.album", "album.upload"),
            page("UC_Inbox", "profile.path.email", "email"),
            fDazmora || !Plat::current().fSupportsFeature("challenge")
                ? page("UC_Challenges", "profile.path.achieve", "achievements")
                : page("UC_Challenges", "profile.path.challenge", "challenge")};
    for (const Extra* extra : Extra::all()) extras_.push_back(extraItem(*extra));
    SpriteHelper::keepTaps(*this, 1);
    Pcache::changed().registerObserver({this, &MiniProfile::onNews});
    CacheFriends::changed().registerObserver({this, &MiniProfile::onNews});
}

MiniProfile::~MiniProfile() = default;

Ref<MiniProfileItem> MiniProfile::item(const char* icon, const char* key, const char* event, int groupType) {
    return make<MiniProfileItem>(
        ArtLibrary::create(icon), LString(key), MiniProfileItem::Handler(this, [this, event, groupType] {
            raise(event, groupType);
            if (!ServerLine::isJustRefused()) close();
        }));
}

Ref<MiniProfileItem> MiniProfile::page(const char* icon, const char* key, const char* tab) {
    return make<MiniProfileItem>(ArtLibrary::create(icon), LString(key), MiniProfileItem::Handler(this, [this, tab] {
                                     close();
                                     SystemLink::navigateTo(std::string("profile/") + tab);
                                 }));
}

int MiniProfile::getUserID() const { return player_->getUserID(); }
std::string MiniProfile::getName() const { return player_->getName(); }

// --- coming and going ---

void MiniProfile::show() {
    if (parent()) return;
    location_.reset();
    rebuild();
    fade_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 0, 1, kFadeTime);
    fade_->start();
}

void MiniProfile::close(bool fFadeOut) {
    if (!parent()) return;
    if (fade_) fade_->stop(false, true);
    if (!fFadeOut) return removeFromParent();
    fade_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", alpha(), 0, kFadeTime);
    fade_->start(0, true);
}

// --- what the player does ---

void MiniProfile::raise(const char* type, int groupType) {
    dispatchEvent(MiniProfileEvent(type, getUserID(), groupType));
}

void MiniProfile::openProfile(int userid) {
    close();
    SystemLink::navigateTo("profile?userid=" + std::to_string(userid));
}

void MiniProfile::locate() {
    if (Clock::now() < lastLocate_ + kLocatePause) return;
    lastLocate_ = Clock::now();
    raise(MiniProfileEvent::STEVENT_LOCATE);
}

void MiniProfile::give() {
    close();
    if (Shell* shell = ShellSingleton::shell()) shell->showDialog("gift", getUserID());
}

// --- news of him ---

void MiniProfile::look() {
    if (player_->isMe()) return;
    Pcache::ensurePlayer({getUserID()}, nullptr, true);
    if (location_) raise(MiniProfileEvent::STEVENT_LOCATE);
}

void MiniProfile::onNews() {
    const Ref<Player> known = parent() ? ShellPlayers::getPlayer(getUserID()) : nullptr;
    if (known) updatePlayer(known);
}

void MiniProfile::updatePlayer(const Ref<Player>& player) {
    player_ = player;
    profile_->update(player);
    rebuild();
}

static FString placeText(const PlayerLocation& location) {
    if (const Game* game = location.getGame()) return FS(game->getDisplayName());
    std::string name = location.isSlotMachine() ? PlayerLocation::getSlotMachineDisplayName() : location.getPlaceName();
    return name.empty() || name == "unknown" ? FString(LS("shell.miniprofile.unknown")) : FS(name);
}

void MiniProfile::setLocation(const PlayerLocation& location) {
    location_ = location;
    if (!fFriendBar_) return;
    const FString text = placeText(location);
    if (text == LS("shell.miniprofile.unknown")) location_->setCanJoin(false);
    Player* me = Pcache::playerMe();
    const bool fClosed = location.getPlace() == "vip_room" && !(me && me->isMember);
    MiniProfileItem::Handler go;
    if (location_->canJoin() && !fClosed) {
        go = {this, [this] {
                  raise(MiniProfileEvent::STEVENT_GOTO);
                  if (!ServerLine::isJustRefused()) close();
              }};
    }
    profile_->setLocation(text, go);
    rebuild();
}

void MiniProfile::setMode(const std::string& mode) {
    if (mode == mode_) return;
    mode_ = mode;
    shown_.clear();
    rebuild();
}

void MiniProfile::removeLocate() {
    locate_.reset();
    rebuild();
}

void MiniProfile::enableProfile(bool fOn) {
    profile_->enable(fOn);
    crew_->enable(fOn);
}

// --- layout ---

Ref<MiniProfileItem> MiniProfile::extraItem(const Extra& extra) {
    return make<MiniProfileItem>(
        ArtLibrary::create(extra.icon), LS(extra.key), MiniProfileItem::Handler(this, [this, &extra] {
            const Ref<Player> player = player_;
            const auto act = extra.act;
            close();  // and with it what is captured here
            act(*player);
        }));
}

void MiniProfile::askForCrew() {
    Pcache::ensurePlayer({player_->crewID}, {this, [this](ParamsGetPlayerInfo* answer) {
                                                 if (answer) crew_->update(*answer->player());
                                             }});
}

MiniProfile::Items MiniProfile::getButtonsToShow() {
    Ref<Player> me = ShellPlayers::getMe();
    Items items;
    if (player_->isMe()) {
        for (const Ref<MiniProfileItem>& own : own_) {
            if (own != own_[4] || me->canUseCamera()) items.push_back(own);
        }
        return items;
    }
    const bool fMobile = ShellPlayers::isMobilePlayer(getUserID());
    auto add = [&](const Ref<MiniProfileItem>& item, bool fShow = true) {
        if (fShow && item) items.push_back(item);
    };
    if (player_->crewID) askForCrew();
    add(crew_, player_->crewID);
    add(crewInvite_, me->crewID && !player_->crewID && !player_->isGuest && !fMobile && fCrewInviteEnabled);
    add(whisper_);
    add(group_, !fMobile);
    if (fFriendBar_ && !fPublicTab_) {
        add(locate_);
    } else {
        add(danceOff_, !fMobile);
    }
    for (std::size_t i = 0; i < extras_.size(); ++i) add(extras_[i], Extra::all()[i]->fShow());
    add(friend_, !ShellPlayers::isFriend(getUserID()) && !me->isGuest && !player_->isGuest);
    add(block_);
    add(gift_, !me->isGuest);
    return items;
}

// The same keys stay where they are: somebody may be about to tap one.
void MiniProfile::rebuild() {
    const Items items = getButtonsToShow();
    const bool fSameName = std::exchange(shownFor_, profile_->nameWidth()) == profile_->nameWidth();
    if (fSameName && items == shown_) return;
    shown_ = items;
    content_->removeChildren();
    const bool fCompact = mode_ == ST_MODE_HORIZONTAL;
    profile_->setCompact(fCompact);
    if (fCompact) {
        layoutRow(items);
    } else {
        layoutGrid(items);
    }
    drawBackground();
    content_->addChild(profile_);
    for (const Ref<MiniProfileItem>& item : items) content_->addChild(item);
    close_->setScale(0.7);
    close_->setPosition(size_.x - 30, fCompact ? -8 : 8);
    content_->addChild(close_);
    LastTap::changed(*this);
}

void MiniProfile::layoutGrid(const Items& items) {
    const double needed = 74 + profile_->nameWidth() + 34;
    size_.x = std::max(kCardWidth, needed);
    // Rows of the same length, as far as it goes.
    const int count = int(items.size()), rows = std::max(1, (count + kColumns - 1) / kColumns);
    const int columns = std::max(1, (count + rows - 1) / rows);
    const double pitch = (size_.x - 2 * kSideMargin) / columns;
    for (int i = 0; i < count; ++i) {
        items[i]->showLabel();
        items[i]->setPosition(kSideMargin + (i % columns + 0.5) * pitch - MiniProfileItem::kTile / 2,
                              kFirstRow + i / columns * MiniProfileItem::kRow);
        if (i % columns) items[i]->keepOff(*items[i - 1]);
    }
    size_.y = kFirstRow + rows * MiniProfileItem::kRow + kBelowRows;
}

void MiniProfile::layoutRow(const Items& items) {
    double x = std::max(132.0, profile_->nameWidth() + 60);
    for (const Ref<MiniProfileItem>& item : items) {
        item->hideLabel();
        item->setPosition(x, 11);
        x += kCompactPitch;
    }
    size_ = {x + 24, kCompactHeight};
}

void MiniProfile::drawBackground() {
    const bool fCompact = mode_ == ST_MODE_HORIZONTAL;
    background_ = fCompact ? ArtLibrary::movie("ui/panel.svg")->create("panel")
                           : ArtLibrary::movie("ui/player-card.svg")->create("player_card");
    background_->setWidth(size_.x);
    background_->setHeight(size_.y);
    content_->addChild(background_);
}

}  // namespace zantalia
