#include "client/profile/ProfileActions.h"

#include "client/account/PlayerSave.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/boot/Interface.h"
#include "client/boot/Kdazmora.h"
#include "client/boot/Kworld.h"
#include "client/core/web/SystemLink.h"
#include "client/model/CacheFamily.h"
#include "client/model/CacheFriends.h"
#include "client/model/CrewRanks.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/profile/DialogEditBackground.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/SpriteContents.h"
#include "client/profile/crew/HelperCrews.h"
#include "client/protocol/ClientSocket.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/social/SocialShare.h"
#include "client/shellui/DialogReportUser.h"
#include "client/shopping/DialogBuyItemsBase.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/ToolTip.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kMark = ProfileMessageHandler::kMarkCrush, kReportLevel = 5, kPlaceHeight = 28;

ProfileActions::ProfileActions(Profile& profile) : profile_(profile) {
    profile.getMessageHandler().listen(EventLeavingCrew::TYPE, this, &ProfileActions::onLeftCrew);
    ClientSocket::addLostListener({this, &ProfileActions::onLost});
}

std::string ProfileActions::name() const { return profile_.playerProfilee->getName(); }

// --- which there are ---

Ref<ProfileButton> ProfileActions::add(const char* name, const char* icon, const FString& label,
                                       void (ProfileActions::*action)(), double iconScale) {
    // A finger's tap is heard a little later: by then somebody else's page may be open.
    const auto doIt = [this, action, userid = profile_.getUserID()] {
        if (profile_.getUserID() == userid) (this->*action)();
    };
    auto button = make<ProfileButton>(icon, label, ProfileButton::Function(this, doIt), iconScale);
    button->setName(name);
    buttons_.push_back(button);
    return button;
}

// What another feature does. Its button comes with that feature.
void ProfileActions::addDialog(const char* dialog, const char* icon, const char* label) {
    if (!ShellDialogs::find(dialog)) return;
    const auto open = [dialog, userid = profile_.getUserID()] { ShellSingleton::shell()->showDialog(dialog, userid); };
    buttons_.push_back(make<ProfileButton>(icon, LS(label), ProfileButton::Function(this, open)));
    buttons_.back()->setName(dialog);
}

void ProfileActions::build() {
    fill();
    show();
}

void ProfileActions::show() {
    layout();
    const bool fMayAsk = friend_ && profile_.krelationProfilee != &Krelation::Friend;
    if (fMayAsk) QuestHint::register_(QuestHint::kHintProfileFriends, friend_.get(), Point{-17, 10}, true);
}

std::string ProfileActions::describe() const {
    std::string all;
    for (const Ref<ProfileButton>& button : buttons_) all += button->name() + " " + button->text() + "|";
    for (const Things* things : {&features_, &places_}) {
        for (const Ref<DisplayObject>& thing : *things) all += thing->name() + "|";
    }
    return all;
}

void ProfileActions::renew() {
    auto shown = std::tie(buttons_, features_, places_, heart_, block_, friend_);
    const auto before = std::tuple(buttons_, features_, places_, heart_, block_, friend_);
    const std::string said = describe();
    fill();
    if (describe() != said) return show();
    shown = before;
}

void ProfileActions::fill() {
    buttons_.clear();
    features_.clear();
    places_.clear();
    heart_.reset();
    block_.reset();
    friend_.reset();
    if (profile_.playerProfilee->isCrew()) {
        buildForCrew();
    } else if (profile_.isMe(profile_.getUserID())) {
        addEditBackground();
        addFeature("wishlist", "Icon_WishlistStar", "profile.wishlist");
        addFeature("bragbag", "Icon_BragBag", "profile.bragbag");
    } else {
        buildForPlayer();
    }
}

void ProfileActions::buildForPlayer() {
    const Player& player = *profile_.playerProfilee;
    const Player& me = *Pcache::playerMe();
    add("adopt", "Icon_Parent", LS("profile.button.adopt"), &ProfileActions::adopt);
    heart_ = add("heart", "Icon_Heart", heartWords(), &ProfileActions::heart, 0.7);
    add("gift", "Icon_Gifting", LS("profile.button.gift"), &ProfileActions::gift);
    if (ShellDialogs::find("letter")) {
        add("letter", "Profile_Icon_Inbox", LS("profile.send_message_short"), &ProfileActions::sendMessage);
    }
    const Krelation* relation = profile_.krelationProfilee;
    if (relation == &Krelation::Friend) {
        friend_ = add("removeFriend", "Icon_Friends", LS("profile.remove_friend"), &ProfileActions::removeFriend);
    } else if (player.isCanBeAsked() && relation != &Krelation::RequestedFriend &&
               relation != &Krelation::RequestedFriendDenied) {
        friend_ = add("addFriend", "Icon_Friends", LS("profile.add_to_friends"), &ProfileActions::addFriend);
    }
    block_ = add("block", "Icon_Block", blockWords(), &ProfileActions::block);
    if (!player.isGuest && int(me.level) >= kReportLevel) {
        add("report", "Icon_Report", LS("profile.button.report"), &ProfileActions::report);
    }
    if (me.canForceDisconnect()) {
        add("disconnect", "Icon_Report", LS("profile.button.disconnect"), &ProfileActions::disconnect);
    }
    if (player.isMember) addDialog("playermarket", "Icon_Marketplace", "shell.shop.market.name");
    if (player.hasCondo() && !(Kdazmora::current() == Kdazmora::Tumblegate))
        addVisit(LS("profile.visit_condo"), player.getFloor());
    addFeature("wishlist", "Icon_WishlistStar", "profile.wishlist");
    if (!player.isFeatureLocked(LockedFeatures::kBragBag)) addFeature("bragbag", "Icon_BragBag", "profile.bragbag");
    addFeature("buyoutfit", "Icon_Slot_Outfit", "profile.current_outfit", {this, &ProfileActions::buyOutfit});
}

void ProfileActions::buildForCrew() {
    const bool fMember = Pcache::playerMe()->crewID == profile_.getUserID();
    add("gift", "Icon_Gifting", LS("profile.button.gift"), &ProfileActions::gift);
    if (fMember) add("leaveCrew", "Icon_Block", LS("profile.button.leave_crew"), &ProfileActions::leaveCrew);
    addVisit(LS(Kworld::current().fZantalia() ? "profile.visit_clubhouse" : "profile.visit_hideout"));
    if (fMember && profile_.fMay(CrewRanks::EDIT_ABOUT)) addEditBackground();
}

// In the sister world the homes lie on the floors of a hotel.
void ProfileActions::addVisit(const FString& label, const std::string& floor) {
    const FString words = floor.empty() ? label : FS(label.toString() + ", " + floor);
    const int width = !floor.empty() ? 150 : TextHelper::isOnPhone() ? 130 : 105;
    auto button = make<SpriteButtonIcon>(
        Kbutton::SmallClear(), nullptr, ProfileSettings::kCondoIcon, &words, true,
        Btncontrol::Function(this, &ProfileActions::visit), width, kPlaceHeight);
    button->setName("visit");
    ToolTip::addTooltipToObject(button.get(), label);
    places_.push_back(button);
}

void ProfileActions::addEditBackground() {
    auto button = make<SpriteButton>(Kbutton::Edit(), Btncontrol::Function(this, &ProfileActions::editBackground));
    button->setName("editBackground");
    button->setScale(kPlaceHeight / button->height());
    ToolTip::addTooltipToObject(button.get(), LS("profile.button_background.tooltip"));
    places_.push_back(button);
}

void ProfileActions::addFeature(const char* dialog, const char* icon, const char* tip) {
    if (!ShellDialogs::find(dialog)) return;
    addFeature(
        dialog, icon, tip,
        {this, [dialog, userid = profile_.getUserID()] { ShellSingleton::shell()->showDialog(dialog, userid); }});
}

void ProfileActions::addFeature(const char* name, const char* icon, const char* tip, const Callback<void()>& open) {
    auto button = make<SpriteButtonIcon>(
        Kbutton::SmallClear(), nullptr, icon, nullptr, true, Btncontrol::Function(this, [open] { open(); }), 54,
        ProfileSettings::buttonHeight() - 4);
    button->setName(name);
    ToolTip::addTooltipToObject(button.get(), LS(tip));
    features_.push_back(button);
}

// What he wears, for whoever looks at him.
void ProfileActions::buyOutfit() {
    const SpriteAvatar* avatar = profile_.spriteAvatar.get();
    const std::vector<int> worn =
        avatar && avatar->clothingmanager() ? avatar->clothingmanager()->getWornClothingItemids() : std::vector<int>();
    if (!worn.empty()) make<DialogQuickShop>(*Pcache::playerMe(), worn)->showFor(profile_);
}

// Where the words have no room, the last ones keep their icon only, except for what tells that somebody is blocked.
void ProfileActions::layout() {
    constexpr int kGap = 5, kWholeRow = 873;
    double room = kWholeRow;
    for (const Ref<DisplayObject>& button : features_) room -= button->width();
    for (const Ref<ProfileButton>& button : buttons_) {
        button->hideLabel(false);
        room -= button->width() + kGap;
    }
    const bool fBlocked = CacheFriends::fMeBlocking(profile_.getUserID());
    for (std::size_t i = buttons_.size(); i-- > 0 && room < 0;) {
        if (fBlocked && buttons_[i] == block_) continue;
        room += buttons_[i]->width();
        buttons_[i]->hideLabel(true);
        room -= buttons_[i]->width();
    }
    ProfileDisplay& display = *profile_.getDisplay();
    display.addFeaturesToSlot(ProfileDisplay::BUTTONS_SLOT, Things(buttons_.begin(), buttons_.end()));
    display.addFeaturesToSlot(ProfileDisplay::FEATURES_SLOT, features_);
    display.addFeaturesToSlot(ProfileDisplay::X_SLOT, places_);
    display.fitTitle();
}

// --- family ---

// Here as below, a yes is for whom the question names: a search that has its answer meanwhile shows somebody else.
void ProfileActions::adopt() {
    const auto request = make<SreqChildRequest>(profile_.getUserID(), KfamilyAction::SendingRequest);
    const auto answered = [this, whom = name()](SretvalChildRequest& reply) { onAdoption(whom, reply.kserror); };
    const auto ask = [this, request, answered] { WaitBox::send(request, {this, answered}); };
    auto send = make<Dlb>(LS("profile.adopt.invite_title"), Dlb::Function(this, ask));
    make<DialogMessageBox>(LS("profile.adopt.title"), LS("profile.adopt.invite", name()),
                           DialogBase2::Dlbs{send, DialogBase2::createDlbCancel()})
        ->showFor(profile_);
}

// There is room for one child, and for one more at each of these levels.
static FString familyFull(int level) {
    for (int next : kLevelsForChildren) {
        const bool fFirst = next == kLevelsForChildren[0];
        if (level < next) return LS(fFirst ? "profile.adopt.error" : "profile.adopt.error.max", next);
    }
    return LS("profile.adopt.error.max_basic");
}

void ProfileActions::onAdoption(const std::string& whom, Kserror status) {
    if (status.fSuccess()) {
        CacheFamily::removeFamily(Interface::userID());
        return inform(LS("dialog.title_success"), LS("profile.adopt.success"));
    }
    inform(LS("dialog.title_error"),
           status == Kserror::TooSoon      ? FString(LS("profile.adopt.error.too_soon"))
           : status == Kserror::Full       ? familyFull(int(Pcache::playerMe()->level))
           : status == Kserror::Blocked    ? FString(LS("profile.adopt.error.blocked"))
           : status == Kserror::AlreadyHas ? FString(LS("profile.adopt.error.already"))
           : status == Kserror::WrongUser  ? FString(LS("profile.adopt.error.elder", whom))
                                           : FString(LS("profile.adopt.error.unexpected")));
}

void ProfileActions::gift() { profile_.sendGift(); }

// --- the heart ---

FString ProfileActions::heartWords() const {
    const bool fHis = profile_.useridMeCrush == profile_.getUserID();
    return LS(fHis ? "profile.button.remove_heart" : "profile.button.send_heart");
}

void ProfileActions::heart() {
    if (profile_.blockGuestAction()) return;
    const int mine = profile_.useridMeCrush;
    const Ref<Player> him = profile_.playerProfilee;
    if (mine == profile_.getUserID()) {
        return ask(LS("profile.crush.dialog_set.title"), LS("profile.crush.dialog_set.remove", name()),
                   {this, [this, him] { takeHeartBack(*him); }});
    }
    const Player* other = mine > 0 ? Pcache::getPlayer(mine) : nullptr;
    ask(LS("profile.crush.dialog_set.title"),
        mine > 0 ? LS("profile.crush.dialog_set.another_player",
                      other ? other->getName() : LS("profile.crush.dialog_set.somebody").toString(), name())
                 : LS("profile.crush.dialog_set.new_player", name()),
        {this, [this, him] { sendHeart(him); }});
}

void ProfileActions::sendHeart(const Ref<Player>& him) {
    profile_.useridMeCrush = him->getUserID();
    WaitBox::send(make<SreqChangeMark>(Interface::userID(), him->getUserID(), kMark),
                  {this, [this, him](SretvalChangeMark& reply) { onHeart(him, reply.kserror); }},
                  {.failed = {this, [this] { readHeart(false); }}});
}

// Refused or not, the marks are read again: the button says what is true.
void ProfileActions::readHeart(bool fGiven) {
    if (!fGiven) profile_.useridMeCrush = -1;
    profile_.updateCrush();
    profile_.refresh();
}

void ProfileActions::onHeart(const Ref<Player>& him, Kserror status) {
    readHeart(status.fSuccess());
    if (status.fSuccess()) {
        SocialShare::playerProfilee = him;
        SocialShare::successDialog(
            LS("profile.crush.dialog_set.sent", him->getName()), {this, [] { SocialShare::shareCrush(); }});
        if (him == profile_.playerProfilee) profile_.gotoTab("about");
    } else if (status == Kserror::Blocked) {
        inform(LS("dialog.title_error"), LS("profile.crush.error.1"));
    } else {
        inform(LS("dialog.title_error"), LS("profile.adopt.error.unexpected"));
    }
}

void ProfileActions::takeHeartBack(const Player& him) {
    profile_.useridMeCrush = 0;
    make<SreqChangeMark>(Interface::userID(), him.getUserID(), kMark, false)->send();
    profile_.updateCrush();
}

// --- letters and friends ---

enum Audience { kForNobody = 1, kForFriends = 3 };

std::optional<FString> ProfileActions::refusalToWrite(const Player& player) {
    const int mine = Pcache::playerMe()->whoCanICommunicateWith(), his = player.whoCanICommunicateWith();
    const auto known = CacheFriends::getRelationInfo(Interface::userID(), player.getUserID());
    const bool fFriend = known && known->krelation == &Krelation::Friend;
    const std::string name = player.getName();
    if (mine == kForNobody) return LS("profile.send_com_settings");
    if (CacheFriends::fBlockingMe(player.getUserID())) return LS("profile.blocked_by.1", name);
    if (mine == kForFriends && !fFriend) return LS("profile.send_friends_only", name);
    if (his == kForNobody) return LS("profile.send_nobody", name);
    if (his == kForFriends && !fFriend) return LS("profile.send_friends_only", name);
    return std::nullopt;
}

void ProfileActions::tellNotSent(int to, const char* title, const std::string& subject, const std::string& text) {
    if ((subject + text).find("<bad>") != std::string::npos) {
        make<DialogBadWords>(FS(subject), FS(text))->showModal();
        return;
    }
    const auto say = [=](ParamsGetPlayerInfo* params) {
        if (!params) return WaitBox::tell(WaitBox::End::ConnectionLost);
        const Player* player = params->getPlayer(to);
        if (player && CacheFriends::fMeBlocking(to))
            return inform(LS(title), LS("shell.friend.block2", player->getName()));
        if (player && player->isCrew()) {
            const int fee = NativeProperties::ccoinCrewMessageFee;
            const bool fPoor = Pcache::playerMe()->money.toNumber() < fee;
            return inform(
                LS(title), fPoor ? LS("profile.crew_send_message.nomoney", fee) : LS("profile.send_undelivered.crew"));
        }
        const auto why = player ? refusalToWrite(*player) : std::nullopt;
        inform(LS(title), why ? *why : FString(LS("profile.send_undelivered")));
    };
    Pcache::ensurePlayer({to}, {ShellSingleton::shell(), say}, true);  // he may have changed his mind since
}

void ProfileActions::sendMessage() {
    if (profile_.blockGuestAction() || profile_.blockUnverified()) return;
    unlessRefused(
        "profile.send_not_allowed", [this] { return refusalToWrite(*profile_.playerProfilee); },
        [this] { ShellSingleton::shell()->showDialog("letter", profile_.getUserID()); });
}

// Where the reason lies with the other one, he may have changed his mind since this page was opened.
void ProfileActions::unlessRefused(const char* title, const std::function<std::optional<FString>()>& refusal,
                                   const std::function<void()>& go) {
    if (!refusal()) return go();
    const auto look = [=, this, userid = profile_.getUserID()](ParamsGetPlayerInfo*) {
        if (profile_.getUserID() != userid) return;
        const auto why = refusal();
        why ? inform(LS(title), *why) : go();
    };
    Pcache::ensurePlayer({profile_.getUserID()}, {this, look}, true);
}

void ProfileActions::addFriend() {
    if (profile_.blockGuestAction()) return;
    if (profile_.meIsBlocked()) return inform(LS("shell.miniprofile.friend"), LS("profile.blocked_by.1", name()));
    if (CacheFriends::fMeBlocking(profile_.getUserID())) {
        return inform(LS("shell.miniprofile.friend"), LS("shell.friend.block2", name()));
    }
    if (!profile_.checkOkayToAddFriends()) return;
    if (ShellDialogs::find("friendrequest")) {
        return ShellSingleton::shell()->showDialog("friendrequest", profile_.getUserID());
    }
    if (!profile_.getMessageHandler().requestAddFriend(
            profile_.getUserID(), LS("profile.friend_request.subject").toString(),
            LS("profile.friend_request.message", name(), Pcache::playerMe()->getName()).toString()))
        return;
}

void ProfileActions::removeFriend() {
    Profile::askToRemoveFriend(
        name(), {this, [this, userid = profile_.getUserID()] { profile_.removeFriend(userid); }});
}

// --- against trouble ---

FString ProfileActions::blockWords() const {
    return LS(CacheFriends::fMeBlocking(profile_.getUserID()) ? "profile.button.unblock" : "profile.button.block");
}

void ProfileActions::block() {
    if (profile_.krelationProfilee == &Krelation::Friend) {
        return inform(LS("profile.block_user.dialog_friend.title"), LS("profile.block_user.dialog_friend.message"));
    }
    const int userid = profile_.getUserID();
    ShellSingleton::instance()->blockUser(userid, !CacheFriends::fMeBlocking(userid));
}

void ProfileActions::report() {
    if (Props::Social::isAlone()) return inform(LS("profile.button.report"), LS("shell.block14"));
    if (profile_.krelationProfilee == &Krelation::Friend) {
        return inform(LS("profile.report_user.dialog_friend.title"), LS("profile.report_user.dialog_friend.message"));
    }
    // Whoever is sent out by the one he writes about writes on.
    Shell* shell = ShellSingleton::shell();
    const auto send = [shell](int userid, const std::string& text, const Kreportcat& category) {
        shell->reportUser(userid, text, category.value());
    };
    make<DialogReportUser>(profile_.getUserID(), name(), DialogReportUser::Function(shell, send))->showModal();
}

void ProfileActions::disconnect() {
    ask(LS("profile.disconnect.title"), LS("profile.disconnect.message"),
        {this, [this, userid = profile_.getUserID()] { profile_.getMessageHandler().disconnectUser(userid); }});
}

void ProfileActions::leaveCrew() {
    ifLastInCrew([this](bool fLast) { askToLeaveCrew(fLast); });
}

void ProfileActions::ifLastInCrew(std::function<void(bool)> then) {
    const int crew = Pcache::playerMe()->crewID;
    if (!crew) return then(false);  // he has been sent away meanwhile
    CacheFriends::getFriendCount(
        crew, true, {this, [then = std::move(then)](ParamsGetFriendCount& members) { then(members.cfriend <= 1); }});
}

// The others may have left while he was making up his mind: the crew doesn't end before he has read that it would.
void ProfileActions::askToLeaveCrew(bool fLast) {
    const DialogBase2::DlbFunction leave(this, [this, fLast] {
        ifLastInCrew([this, fLast](bool fLastNow) {
            if (fLastNow && !fLast) return askToLeaveCrew(true);
            fLeavesCrew_ = true;
            profile_.getMessageHandler().requestLeaveCrew();
        });
    });
    make<DialogMessageBox>(
        LS("profile.leave_crew.title"),
        LS(fLast ? "profile.leave_crew.confirmation.last" : "profile.leave_crew.confirmation.message"),
        DialogBase2::Dlbs{make<Dlb>(LS("profile.leave_crew.confirmation.button_yes"), leave),
                          DialogBase2::createDlbNegative(LS("profile.leave_crew.confirmation.button_no"))})
        ->showFor(profile_);
}

// Whether the answer got lost or the question: he has no crew any more, or leaves it again.
void ProfileActions::onLost(const std::string& connectionType) {
    if (connectionType != ClientSocket::kTypeInfo || !fLeavesCrew_) return;
    const auto look = [this](ParamsGetPlayerInfo* me) {
        if (!me || !fLeavesCrew_) return;
        if (me->player()->crewID) return profile_.getMessageHandler().requestLeaveCrew();
        fLeavesCrew_ = false;
        profile_.switchUser(Interface::userID(), false);
    };
    Pcache::ensurePlayer({Interface::userID()}, {this, look}, true);
}

void ProfileActions::onLeftCrew(EventLeavingCrew& event) {
    fLeavesCrew_ = false;
    if (!event.kserror.fSuccess()) return inform(LS("profile.leave_crew.title"), LS("profile.leave_crew.error"));
    Pcache::playerMe()->crewID = 0;
    profile_.switchUser(Interface::userID(), false);
}

// --- his home ---

std::optional<FString> ProfileActions::refusalToVisit() const {
    const Player& player = *profile_.playerProfilee;
    const int audience = player.whoCanEnterMyCondo();
    if (player.isCrew() && !ShellSingleton::shell()->canEnterCondo(player)) {
        return LS("profile.enter_clubhouse_no_invitation");
    }
    if (audience == kForNobody) return LS("profile.enter_condo_nobody_allowed", name());
    if (audience == kForFriends && profile_.krelationProfilee != &Krelation::Friend) {
        return LS("profile.enter_condo_friends_only", name());
    }
    return profile_.meIsBlocked() ? std::optional<FString>(LS("profile.blocked_by.1", name())) : std::nullopt;
}

void ProfileActions::visit() {
    unlessRefused(
        "profile.cannot_enter_condo", [this] { return refusalToVisit(); },
        [this] {
            const int userid = profile_.getUserID();
            profile_.close();
            SystemLink::navigateTo("condo?userid=" + std::to_string(userid));
        });
}

// --- colour ---

void ProfileActions::editBackground() {
    const Player& player = *profile_.playerProfilee;
    const auto apply = [this, whose = profile_.playerProfilee](int color) { applyColor(whose, color); };
    make<DialogEditBackground>(Pcache::playerMe()->isMember, player.profileColor, Callback<void(int)>(this, apply))
        ->showFor(profile_);
}

// A crew may have taken the right from him meanwhile.
void ProfileActions::applyColor(const Ref<Player>& player, int color) {
    if (color == player->profileColor) return;
    const auto apply = [this, player, color](bool fMay) {
        if (!fMay) return HelperCrews::tellNoRight(profile_);
        player->profileColor = color;
        if (player == profile_.playerProfilee) profile_.getDisplay()->updateBackgroundColor(color);
        profile_.getMessageHandler().sendUpdatedDetails(*player, false);
    };
    if (!player->isCrew()) return apply(true);
    CrewRanks::getMyBooleanProperty(CrewRanks::EDIT_ABOUT, {this, apply});
}

}  // namespace zantalia
