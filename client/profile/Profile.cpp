#include "client/profile/Profile.h"

#include <stdexcept>

#include "client/account/PlayerSave.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/PersonImageCapture.h"
#include "client/avatar/PersonPartView.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/inventory/SpriteInventory2.h"
#include "client/mail/referral/SpriteReferralPanel.h"
#include "client/model/CacheInventory.h"
#include "client/model/CrewRanks.h"
#include "client/model/Pcache.h"
#include "client/payment/SpriteUpsell.h"
#include "client/profile/ProfileActions.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/SpriteContents.h"
#include "client/profile/SpriteNpath.h"
#include "client/profile/SpriteTitlebar.h"
#include "client/profile/about/SpriteAboutMe.h"
#include "client/profile/appearance/AppearancePage.h"
#include "client/profile/comments/CommentsTab.h"
#include "client/profile/friends/FriendsTab.h"
#include "client/protocol/ClientSocket.h"
#include "client/shell/Shell.h"
#include "client/shopping/DialogBuyGift.h"
#include "client/signin/Startup.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteNav.h"
#include "client/ui/ask.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

// The bottom bar begins at 612: five units higher than the frame would stand by itself.
static constexpr int kFrameX = 5, kFrameY = 35;
static constexpr int kCloseX = 947, kCloseY = 38, kCloseHeight = 36;

static const PlayerReset::Entry kForgetOwnProfile([] {
    Profile::trackpath = {};
    Profile::myBoost = nullptr;
    Profile::isHeadShotUpdateNeeded = false;
});

Profile::Profile() : inventory_(make<CacheInventory>()) {}

Profile::~Profile() {
    if (instance == this) instance = nullptr;
}

bool Profile::initComponent(const Ref<NamedValues>&) {
    instance = this;
    trackpath = {};
    buildNav();
    handler_ = make<ProfileMessageHandler>(*this, InfoMessageHandler::Accepted(this, &Profile::onAcceptedConnection));
    handler_->listen(EventReceivedMarks::RECEIVED_MARKS, this, &Profile::onReceivedMarks);
    startup_ = make<Startup>(handler_.get());
    // Without a connection it opens, too, and what is asked for comes later.
    if (ClientSocket::isAway(ClientSocket::kTypeInfo)) Delayer::nextFrame({this, &Profile::onAcceptedConnection});
    actions_ = make<ProfileActions>(*this);
    listen("removedFromStage", this, [this] {
        leave();
        trackpath = {};
    });
    // Phones end a program that nobody looks at without a word.
    stageGlobal()->listen("background", this, &Profile::leave);
    listen("escape", this, &Profile::close);
    Pcache::changed().registerObserver({this, &Profile::onNews});
    CacheFriends::changed().registerObserver({this, &Profile::onNews});
    return true;
}

void Profile::buildNav() {
    nav_ = make<SpriteNav>(false, ProfileSettings::kNavWidth, true);
    nav_->setPosition(ProfileSettings::kNavX, ProfileSettings::kNavY);
    nav_->listen(EventNpathNav::NPATH_NAVIGATION, this, [this](EventNpathNav& event) { navigate(event.npath); });
}

void Profile::onAcceptedConnection() {
    if (std::exchange(fAccepted_, true)) return;  // connected again
    useridMe_ = Interface::userID();
    if (!useridProfilee_) useridProfilee_ = useridMe_;
    if (!useridTarget_) useridTarget_ = useridMe_;
    Pcache::ensurePlayer({useridMe_}, Pcache::Function(this, [this] { switchUser(useridTarget_); }));
}

// --- whose profile it is ---

void Profile::switchUser(int userid, bool fRecordInHistory) {
    if (userid <= 0) throw std::invalid_argument("Invalid User ID: " + std::to_string(userid));
    if (fRecordInHistory && useridProfilee_ && userid != useridProfilee_) history_.push_back({useridProfilee_});
    leave();
    privacyNotice_.reset();
    buildNav();
    clean();
    useridTarget_ = userid;
    if (!fAccepted_) return;
    // Whoever is asked for twice is shown once: the first answers of an earlier way would begin anew.
    Pcache::ensurePlayer({userid}, Pcache::Function(this, [this, userid, way = ++ways_] {
                             if (way == ways_) onPlayer(userid);
                         }));
}

static bool isNobody(const Player& player) {
    return player.getName() == "invalid" + std::to_string(player.getUserID());
}

void Profile::onPlayer(int userid) {
    Player* player = Pcache::getPlayer(userid);
    if (!player || userid != useridTarget_) return;
    if (isNobody(*player)) return tellNobody();
    playerProfilee = player;
    completeUserSwitch();
}

// Back to where the player was, or out of here.
void Profile::tellNobody() {
    inform(LS("profile.user_not_found"), LS("profile.user_not_found.link"));
    fBuilt_ = false;
    const bool fShown = useridTarget_ == useridProfilee_;  // a crew that has ended meanwhile
    if (!display_ || (fShown && history_.empty())) return close();
    if (fShown) return back();
    if (!history_.empty()) history_.pop_back();
    switchUser(useridProfilee_, false);
}

void Profile::completeUserSwitch() {
    useridProfilee_ = useridTarget_;
    rguseridAdmirers.reset();
    useridProfileeCrush = -1;
    clean();
    if (isMe(useridProfilee_)) return onRelation({&Krelation::Self});
    refresh();
    CacheFriends::ensureRelationInfo(
        useridMe_, useridProfilee_,
        {this,
         [this, way = ways_](ParamsEnsureRelationInfo& info) {
             if (way == ways_) onRelation(info.relation);
         }},
        true);
}

void Profile::onRelation(const Relation& relation) {
    krelationProfilee = relation.krelation;
    rights_.clear();
    const int userid = useridProfilee_;
    if (!playerProfilee->isCrew() || Pcache::playerMe()->crewID != userid) return build();
    CacheCrewRanks::ensureUserRankAndCrew({this, [this, way = ways_](ParamsCrewRanks* mine) {
                                               if (way != ways_) return;
                                               rights_ = rightsHere(mine);
                                               build();
                                           }});
}

void Profile::build() {
    if (Shell* shell = ShellSingleton::shell()) shell->updateCrewJoinDialog(true, useridProfilee_);
    crews_ = crews();
    buildAvatar();
    buildDisplay();
    buildPages();
    actions_->build();
    updateCrush();
    if (isMe(useridProfilee_)) {
        handler_->requestGetLastItemRank();
        lookForRareThings();
        CacheFriends::getFriendCount(
            useridMe_, false, {this, [this](ParamsGetFriendCount& count) { cfriendMe = count.cfriend; }});
    }
    start();
}

void Profile::clean() {
    fBuilt_ = false;
    if (contents_) {
        contents_->destroy();
        contents_->removeFromParent();
        contents_.reset();
        // What stood around the page would still take taps until the next one comes.
        if (display_) {
            for (std::string_view slot : {ProfileDisplay::CONTENT_SLOT, ProfileDisplay::BUTTONS_SLOT,
                                          ProfileDisplay::FEATURES_SLOT, ProfileDisplay::X_SLOT}) {
                display_->addFeaturesToSlot(slot, {});
            }
            display_->syncDisplayWithContent(nullptr);
        }
    }
    if (spriteAvatar) spriteAvatar->setVisible(false);
}

// --- the frame ---

void Profile::clearAvatar() {
    if (!spriteAvatar) return;
    spriteAvatarHolder->removeFromParent();
    spriteAvatarHolder.reset();
    spriteAvatar->destroy();
    spriteAvatar.reset();
}

// The viewer's own figure is kept while he looks at himself.
void Profile::buildAvatar() {
    if (spriteAvatar && !(isMe(useridProfilee_) && spriteAvatar->userid == useridMe_)) clearAvatar();
    if (spriteAvatar || playerProfilee->isCrew()) return;
    spriteAvatarHolder = make<Sprite>();
    spriteAvatar =
        make<SpriteAvatar>(*spriteAvatarHolder, ProfileSettings::kAvatarX, ProfileSettings::kAvatarY, useridProfilee_);
    spriteAvatar->setVisible(false);
    spriteAvatar->spritePerson->rotateTo(PersonPartView::getAngleForView(ProfileSettings::kDefaultPersonAngle));
}

void Profile::buildDisplay() {
    display_ = make<ProfileDisplay>(*playerProfilee, nav_);
    display_->setPosition(kFrameX, kFrameY);
    display_->setAvatarHolder(spriteAvatarHolder);
    removeChildren();
    addChild(display_);
    display_->updateBackgroundColor();
}

void Profile::buildPages() {
    titlebar_ = make<SpriteTitlebar>(*this, Btncontrol::Function(this, &Profile::back));
    titlebar_->showBack(!history_.empty());
    titlebar_->setPlayer(*playerProfilee);
    contents_ = make<SpriteContents>(*this);
    contents_->spriteRoot->listen(
        EventNpathNav::NPATH_NAVIGATION, this, [this](EventNpathNav& event) { navigate(event.npath); });
    hideFromStrangers();
    display_->addFeaturesToSlot(ProfileDisplay::TITLE_SLOT, {titlebar_});
    display_->addFeaturesToSlot(ProfileDisplay::NAV_SLOT, {nav_});
    closeButton_ = addChild(make<SpriteButton>(Kbutton::X(), Btncontrol::Function(this, &Profile::close)));
    closeButton_->setName("closeProfile");
    closeButton_->setScale(kCloseHeight / closeButton_->height());
    closeButton_->setPosition(kCloseX, TextHelper::isOnPhone() ? kCloseY + 3 : kCloseY);  // apart from the bar above
    fBuilt_ = true;
}

// Moderators see and show everything.
bool Profile::isHidden() const {
    const Player& player = *playerProfilee;
    if (isMe(useridProfilee_) || player.isCrew() || player.isModeratorModerator()) return false;
    if (Pcache::playerMe()->isModeratorAdmin()) return false;
    const int audience = player.whoCanViewMyProfile();
    return audience == Player::kAccessNone ||
           (audience == Player::kAccessFriends && krelationProfilee != &Krelation::Friend);
}

void Profile::hideFromStrangers() {
    if (!isHidden()) return;
    auto notice = make<Sprite>();
    DrawUtils::fillRect(
        notice->graphics(), 0, 0, ProfileSettings::kContentWidth, ProfileSettings::contentHeight(), 0, 0);
    const bool fFriends = playerProfilee->whoCanViewMyProfile() == Player::kAccessFriends;
    const char* key = fFriends ? "profile.view_friends_only" : "profile.view_nobody";
    auto text = notice->addChild(TextHelper::buildCenteredLabel(
        TextHelper::setFormat(18, Klocalefont::NORMAL, Colors::Cream), LS(key, playerProfilee->getName()), 500));
    text->setPosition((notice->width() - 500) / 2, (notice->height() - text->height()) / 2);
    privacyNotice_ = notice;
}

// Until the player's record has come anew, his pages show everything on the figure that they have.
void Profile::renew() {
    if (auto* page = appearancePage()) page->onGenderChanged();
    PersonImageCapture::setDue(true);  // the room takes them, once he stands there anew
    const auto buildAnew = [this] {
        if (!spriteAvatar || spriteAvatar->userid != useridMe_) return;  // he looks at somebody else
        const std::string tab = page().tab;
        const bool fShown = stage() && !isSwitchingUser();
        clean();  // what he has chosen since was for the old figure
        clearAvatar();
        if (!fShown) return;
        switchUser(useridMe_, false);
        gotoTab(tab);
    };
    Pcache::ensurePlayer({useridMe_}, Pcache::Function(this, buildAnew), true);
}

// What is known of him may be old: he earns popularity while one looks.
void Profile::refresh() { Pcache::ensurePlayer({useridProfilee_}, nullptr, true); }

void Profile::updateTitlebar() {
    if (!titlebar_) return;
    titlebar_->setPlayer(*playerProfilee);
    display_->fitTitle();
}

void Profile::updateNumberOfCrewMembers() {
    if (titlebar_ && playerProfilee->isCrew()) titlebar_->updateNumberOfMembers(*playerProfilee);
}

// --- pages ---

void Profile::gotoTab(const std::string& tab) {
    if (tab.empty()) return;
    const Ref<Npe> npe = ProfilePages::npe(lowerCase(tab));
    if (!npe) throw std::invalid_argument("unknown tab");
    npeStart_ = npe;
    if (fBuilt_) start();
}

Profile::Page Profile::page() const {
    const Ref<Npath>& path = nav_->npath;
    return {useridProfilee_, path ? ProfilePages::tabOf(path->npeAt(1)) : ""};
}

void Profile::showFriendBenefits() { SpriteReferralPanel::showFriendBenefits(); }

// A page that the tree lacks joins it on one's own profile. On others' "about" stands in for it.
void Profile::start() {
    auto path = make<Npath>(Npath::Nodes{contents_->npeRoot});
    if (Ref<Npe> npe = std::exchange(npeStart_, nullptr)) {
        const Ref<Npe> page = ProfilePages::npeOfPage(npe);
        if (!contents_->npeRoot->hasChild(page.get())) {
            const bool fOfCrews = page == ProfilePages::npe("members");
            if (isMe(useridProfilee_) && ProfilePages::find(page.get()) && !fOfCrews) {
                contents_->npeRoot->addChild(page);
            } else {
                npe = ProfilePages::npe("about");
            }
        }
        path->add(npe);
    }
    navigate(path);
}

void Profile::navigate(const Ref<Npath>& npath) {
    if (!fBuilt_ || !npath) return;
    const int navigation = ++navigation_;
    saveLooks();
    const Ref<Npath> from = nav_->npath;
    const Ref<IProfileContent> page = contents_->page(*npath);
    contents_->show(page);
    page->visit(npath, from.get());
    if (navigation == navigation_) sync(page, page->crumbs(npath));  // or the page has led on
}

void Profile::sync(const Ref<IProfileContent>& page, const Ref<Npath>& crumbs) {
    page->setVisible(!privacyNotice_);
    const Ref<Npath> bar = crumbs->clone();
    if (privacyNotice_) {
        display_->addFeaturesToSlot(ProfileDisplay::CONTENT_SLOT, {privacyNotice_, page});
        nav_->navigate(bar, false);
        return display_->syncDisplayWithContent(make<SpriteProfileContent>());
    }
    const Ref<Npe> tail = crumbs->npeTail();
    const bool fParts = page->fAutoSubNav() && crumbs->cnpe() > 2;
    const bool fNewThings = SpriteInventory2::isNewCategory(*crumbs);  // they have no parts
    if (fParts && !fNewThings) bar->trimTail();
    ProfileDisplay::Things things = page->beside();
    things.insert(things.begin(), page);
    display_->addFeaturesToSlot(ProfileDisplay::CONTENT_SLOT, things);
    nav_->navigate(bar, false, page->fUsesSubNav() && !fNewThings, fParts && !fNewThings && page->fUpperSubNav());
    display_->syncDisplayWithContent(page, fParts ? tail.get() : nullptr);
}

// --- whom the actions concern ---

bool Profile::blockGuestAction() {
    if (Pcache::playerMe()->isGuest) return PlayerSave::save(), true;
    if (playerProfilee->isGuest) return PlayerSave::notifyCannotPerformActionOnGuest(), true;
    return false;
}

bool Profile::blockUnverified() {
    const Player& me = *Pcache::playerMe();
    if (me.whoCanICommunicateWith() != Player::kAccessNone || me.isEmailVerified() || !me.isYoung()) return false;
    ShellSingleton::shell()->showEmailVerifyPopup();
    return true;
}

// Residents have more room: whoever could become one is told how.
bool Profile::checkOkayToAddFriends() {
    const Player& me = *Pcache::playerMe();
    const int most = me.maxFriends, over = cfriendMe - most + 1;
    if (over <= 0) return true;
    const std::string key = std::string("profile.friend_max.message.") + (over == 1 ? "singular" : "plural") +
                            (me.isMember ? "" : ".nonresident");
    const auto offer = [] {
        auto upsell = make<SpriteUpsell>();
        upsell->setContext(LS("profile.upsell_friend"));
        upsell->showModal();
    };
    auto okay = make<Dlb>(LS("profile.button.ok"));
    if (!me.isMember && Plat::current().fSupportsResidencyPurchase()) {
        okay->listen(EventDlbClick::DLB_CLICK, okay, offer);
    }
    make<DialogMessageBox>(
        LS("profile.friend_max.title"), over == 1 ? LS(key, most) : LS(key, most, over), DialogBase2::Dlbs{okay})
        ->showFor(*this);
    return false;
}

void Profile::askToRemoveFriend(const std::string& name, const Callback<void()>& remove) {
    ask(LS("profile.friends.dialog.remove.title"), LS("profile.friends.dialog.remove.message", name), remove);
}

void Profile::removeFriend(int userid) {
    --cfriendMe;
    CacheFriends::removeFriend(userid);
}

void Profile::look() {
    if (!fBuilt_ || isMe(useridProfilee_)) return;
    refresh();
    if (!playerProfilee->isCrew()) {
        return CacheFriends::ensureRelationInfo(useridMe_, useridProfilee_, nullptr, true);
    }
    updateNumberOfCrewMembers();
    CacheCrewRanks::ensureUserRankAndCrew({this, [this, way = ways_](ParamsCrewRanks* mine) {
                                               if (way == ways_) onRights(rightsHere(mine));
                                           }});
}

Profile::Rights Profile::rightsHere(const ParamsCrewRanks* mine) const {
    const Ref<CrewRanks> ranks = mine ? mine->crewRanks : nullptr;
    if (!ranks || ranks->crewID != useridProfilee_) return {};
    const auto rank = ranks->ranks.find(mine->userRank);
    return rank == ranks->ranks.end() ? Rights() : rank->second.may;
}

// Whoever is sent away has lost them before the ranks are asked for again.
bool Profile::fMay(const std::string& right) const {
    const auto known = rights_.find(right);
    return known != rights_.end() && known->second && Pcache::playerMe()->crewID == useridProfilee_;
}

// Somebody has given him another rank in the crew, changed what his may do, or sent him away. What he writes there goes
// on, as long as he may write.
void Profile::onRights(const Rights& rights) {
    const bool fWrote = fMay(CrewRanks::EDIT_ABOUT);
    if (!fBuilt_ || std::exchange(rights_, rights) == rights) return;
    actions_->renew();
    if (fMay(CrewRanks::EDIT_ABOUT) != fWrote) return renewAbout();
    if (auto* page = dynamic_cast<SpriteAboutMe*>(contents_->findPage("about"))) page->showCrew();
}

// Who is in a crew reads and sees there what others don't.
void Profile::renewAbout() {
    crews_ = crews();
    const bool fShown = contents_->shown() == contents_->findPage("about");
    contents_->dropPage("about");
    if (fShown) navigate(nav_->npath);
}

std::pair<int, int> Profile::crews() const { return {Pcache::playerMe()->crewID, playerProfilee->crewID}; }

// News of him, of the player, or of what they are to each other: whoever says yes while his profile is open is a friend
// there, too, and shows what friends may see.
void Profile::onNews() {
    if (!fBuilt_ || !Pcache::playerMe()) return;
    if (display_->fPressed()) return Delayer::nextFrame({this, &Profile::onNews});
    if (isNobody(*playerProfilee)) return tellNobody();
    const Krelation* before = krelationProfilee;
    if (!playerProfilee->isCrew() && !isMe(useridProfilee_)) {
        const auto known = CacheFriends::getRelationInfo(useridMe_, useridProfilee_);
        krelationProfilee = known ? known->krelation : &Krelation::Other;
    }
    updateTitlebar();
    actions_->renew();
    if (crews() != crews_) renewAbout();
    if (krelationProfilee != before) {
        if (auto* page = dynamic_cast<SpriteAboutMe*>(contents_->findPage("about"))) page->updateCrush();
        if (auto* page = dynamic_cast<CommentsTab*>(contents_->findPage("comments"))) page->askAnew();
    }
    if (isHidden() == (privacyNotice_ != nullptr)) return;
    privacyNotice_ = nullptr;
    hideFromStrangers();
    start();
}

void Profile::sendGift() {
    if (Pcache::playerMe()->isGuest) return PlayerSave::save(), void();
    showGifts(Kgift::Profile, *playerProfilee, {this, [this, userid = useridProfilee_](const Ref<Item>&) {
                                                    if (userid != useridProfilee_) return;
                                                    refresh();
                                                    gotoTab("about");  // where his presents are
                                                }});
}

// --- hearts ---

void Profile::updateCrush() {
    if (playerProfilee->isCrew()) return;
    constexpr int mark = ProfileMessageHandler::kMarkCrush;
    handler_->requestMark(useridMe_, true, mark);
    handler_->requestMark(useridProfilee_, false, mark);
    if (!isMe(useridProfilee_)) handler_->requestMark(useridProfilee_, true, mark);
    actions_->renew();
}

void Profile::onReceivedMarks(EventReceivedMarks& event) {
    if (event.mark != ProfileMessageHandler::kMarkCrush) return;
    const int first = event.rguserid.empty() ? 0 : event.rguserid[0];
    if (event.userid == useridProfilee_ && event.fFrom) {
        if (std::exchange(useridProfileeCrush, first) != first) dispatchEvent(Event(RECEIVED_CRUSH));
    } else if (event.userid == useridProfilee_ && rguseridAdmirers != event.rguserid) {
        rguseridAdmirers = event.rguserid;
        dispatchEvent(Event(RECEIVED_ADMIRERS));
    }
    if (event.userid != useridMe_ || !event.fFrom || first == useridMeCrush) return;
    useridMeCrush = first;
    if (first) Pcache::ensurePlayer({first});  // whoever sends it on is told his name
    onNews();
}

// --- what the server sends ---

void Profile::onReceivedComments(const Comments& comments, int total) {
    auto* page = contents_ ? dynamic_cast<CommentsTab*>(contents_->findPage("comments")) : nullptr;
    if (page) page->updateComments(comments, total);
}

AppearancePage* Profile::appearancePage() const {
    return contents_ ? dynamic_cast<AppearancePage*>(contents_->findPage("appearance")) : nullptr;
}

void Profile::onLevelUp(int level) {
    if (!fBuilt_ || !isMe(useridProfilee_)) return;
    playerProfilee->level = std::uint32_t(level);
    updateTitlebar();
    if (auto* page = appearancePage()) page->showGenderButton();
}

void Profile::onReceivedFeatures(const Item::List& features) {
    if (auto* page = appearancePage()) page->addItems(features);
}
// Something else than these pages has changed his clothes: a thing has lasted its time, or he was in a shop. What he is
// choosing right now counts more.
void Profile::onChangedClothes(const Item::List& worn) {
    if (isSwitchingUser() || !isMe(useridProfilee_)) return;
    if (auto* page = appearancePage()) page->updateFeatures(worn);
    updateClothes(worn);
}

// His looks are saved wherever he goes from here.
void Profile::saveLooks() {
    auto* page = appearancePage();
    if (!page || !page->isUpdateNeeded()) return;
    page->applyUpdates();
    // An answer that was ignored meanwhile also told what else he wears. Among his things it would count as taken off.
    if (spriteAvatar && !spriteAvatar->knowsClothes()) spriteAvatar->askForClothes();
    needHeadShot();
}

void Profile::needHeadShot() {
    isHeadShotUpdateNeeded = true;
    PersonImageCapture::lastChoice = Clock::now();
    PersonImageCapture::setDue(true);
}

// Nobody waits for the pictures: they are taken of a copy.
void Profile::leave() {
    saveLooks();
    keepClothes();
    if (!isHeadShotUpdateNeeded || !playerProfilee || playerProfilee->isGuest) return;
    // The figure here may know nothing yet of what he has put on before: then the room takes the pictures.
    if (spriteAvatar && !spriteAvatar->knowsClothes()) {
        PersonImageCapture::lastChoice = Clock::now();  // those that his things have just taken lack it
        return void(isHeadShotUpdateNeeded = false);
    }
    const auto take = [this] { isHeadShotUpdateNeeded = !updateHeadShot(false); };
    if (spriteAvatar && spriteAvatar->isLoaded()) spriteAvatar->clothingmanager()->whenShown({this, take});
}

FriendsTab* Profile::friendsPage() const {
    if (!contents_) return nullptr;
    return dynamic_cast<FriendsTab*>(contents_->findPage(playerProfilee->isCrew() ? "members" : "friends"));
}

void Profile::requestFriendList() {
    const int userid = useridProfilee_;
    CacheFriends::ensureFriendList(
        userid, playerProfilee->isCrew(),
        {this,
         [this, userid](ParamsEnsureFriendList& list) {
             if (userid != useridProfilee_) return;
             if (auto* page = friendsPage()) page->updateFriends(list.rgfriend, !list.fCrew);
         }},
        true);
}

// One is visited at once, several are shown: not the one who looks.
void Profile::onReceivedFindFriend(std::vector<int> users) {
    FriendsTab* page = friendsPage();
    if (!page || !page->stage()) return;  // he looks at something else by now
    if (users.size() > 1) std::erase(users, useridMe_);
    if (users.size() == 1) return switchUser(users[0]);
    if (users.empty()) {
        inform(LS("profile.user_not_found"), LS("profile.user_not_found_msg", page->getFindText()), this);
        return;
    }
    const auto show = [this, users] {
        Friend::List found;
        for (int userid : users) {
            if (!Pcache::getPlayer(userid)) continue;
            found.push_back(make<Friend>());
            found.back()->updateFromPlayer(Pcache::getPlayer(userid));
        }
        if (FriendsTab* page = friendsPage()) page->updateFriends(found, true, true);
    };
    Pcache::ensurePlayer(users, Pcache::Function(this, show), true);
}

// --- leaving ---

void Profile::back() {
    if (history_.empty()) return;
    const History last = history_.back();
    history_.pop_back();
    npeStart_.reset();
    switchUser(last.userid, false);
}

void Profile::close() { dispatchEvent(Event("close")); }

bool Profile::updateHeadShot(bool fAllClothesLoaded) {
    if (!spriteAvatar || !spriteAvatar->isLoaded() || !isMe(useridProfilee_)) return false;
    Person& person = *spriteAvatar->spritePerson;
    if (fAllClothesLoaded && !person.isAllWornItemsLoaded()) return false;
    person.saveImageToServer();
    return true;
}

static const Components::Entry<Profile> kProfileModule("profile");

}  // namespace zantalia
