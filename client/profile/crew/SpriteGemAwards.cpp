#include "client/profile/crew/SpriteGemAwards.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/model/CacheFriends.h"
#include "client/model/CrewRanks.h"
#include "client/model/Item.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/crew/HelperCrews.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kGemLifts[] = {
    {"gemelevator", [](Profile& profile) { return make<SpriteGemAwards>(profile); }},
    {"friendelevator", [](Profile& profile) { return make<SpriteGemAwards>(profile); }},
};

static constexpr int kPageWidth = ProfileSettings::kContentWidth;
static constexpr int kLiftWidth = 156, kBottomBar = 40, kHeadings = 22, kListRow = 40;
static constexpr int kListWidth = kPageWidth - kLiftWidth, kLevelColumn = 420, kStarColumn = 520;

static Ref<LocaleTextField> liftText(const FString& words, double size, std::uint32_t color, bool fBold = false) {
    return TextHelper::buildDialogText(
        words, TextHelper::setFormat(size, fBold ? Klocalefont::BOLD : Klocalefont::NORMAL, color));
}

// --- a row of the list ---

class SpriteMember : public Sprite {
public:
    using Function = Callback<void(const Friend&)>;
    SpriteMember(const Ref<Friend>& who, int width, bool fStriped) : friend_(who) {
        const std::uint32_t color = who->isMe() ? Colors::Gold : Colors::Cream;
        DrawUtils::fillRect(graphics(), 0, 0, width, kListRow, Colors::Ink, fStriped ? 0.12 : 0.3);
        DrawUtils::fillRect(graphics(), kStarColumn - 8, 0, width - kStarColumn + 8, kListRow, Colors::White, 0.06);
        auto head = addChild(make<RoundHead>(kListRow / 2 - 4));
        head->setPosition(88, kListRow / 2);
        head->show(RoundHead::urlOf(*who));
        name_ = addChild(ButtonUtils::buildHyperlink(
            FS(who->getName()), {this, [this] { Profile::instance->switchUser(friend_->getUserID()); }},
            TextHelper::setFormat(14, Klocalefont::BOLD, color), std::nullopt, color, color));
        name_->setPosition(114, (kListRow - name_->height()) / 2);
        auto level = addChild(liftText(FS(std::to_string(std::min(who->getLevel(), Player::levelMax()))), 14, color));
        level->setPosition(kLevelColumn, (kListRow - level->height()) / 2);
        for (int i = 0; i < starsForGems(who->getCrewGemsPerMonth()); ++i) {
            auto star = addChild(ArtLibrary::create("Icon_GemStar"));
            SpriteHelper::centerUsingImageBounds(*star, kStarColumn + 12 + i * 21, kListRow / 2);
        }
    }

    void addButton(const Ref<Kbutton>& look, const char* name, const char* tip, double x, Function function) {
        auto button = addChild(make<SpriteButton>(
            look, Btncontrol::Function(this, [this, function = std::move(function)] { function(*friend_); })));
        button->setName(name);
        SpriteHelper::scaleToFit(*button, 22, 22);
        button->setPosition(x, (kListRow - button->height()) / 2);
        ToolTip::addTooltipToObject(button.get(), LS(tip));
    }

private:
    Ref<Friend> friend_;
    Ref<DisplayObject> name_;
};

// --- the page ---

SpriteGemAwards::SpriteGemAwards(Profile& profile)
    : SpriteProfileContent(
          profile.playerProfilee->isCrew() ? "profile.gem_elevator.title" : "profile.friend_elevator.title"),
      profile_(profile),
      fCrew_(profile.playerProfilee->isCrew()) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, kPageWidth, ProfileSettings::contentHeight(), Colors::Ink, 12, 0.25);
    buildList();
}

void SpriteGemAwards::visit(const Ref<Npath>&, const Npath*) { load(); }

void SpriteGemAwards::load() {
    const int userid = profile_.getUserID();
    const MsgTag lift = fCrew_ ? MsgTag::kTagMessageCrewPrizes : MsgTag::kTagMessageInvitedFriendsPrizes;
    make<SreqAsk<GemLift>>(lift, AboutUser{userid})->send({this, &SpriteGemAwards::onLift});
    if (fCrew_) {
        CacheFriends::ensureFriendList(
            userid, true, {this, [this](ParamsEnsureFriendList& list) { updateMembers(list.rgfriend); }}, true);
    } else {
        make<SreqInvitedFriends>(userid)->send(
            {this, [this](SretvalInvitedFriends& friends) { updateMembers(friends.rgfriend); }});
    }
}

std::vector<TabItem> SpriteGemAwards::getTabMap() {
    auto help = make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, &SpriteGemAwards::showHelp));
    help->setName("aboutGemLift");
    return {{help, TextHelper::isOnPhone() ? 64 : 20}};  // not below the key that closes all
}

void SpriteGemAwards::inviteFriends() { SystemLink::navigateTo("profile/friends.invite"); }

void SpriteGemAwards::showHelp() {
    const std::string lift = fCrew_ ? "profile.gem_elevator" : "profile.friend_elevator";
    DialogBase2::Dlbs buttons = {DialogBase2::createDlbClose()};
    if (!fCrew_)
        buttons.insert(buttons.begin(),
                       make<Dlb>(LS("dialog.button_invite"), Dlb::Function(this, &SpriteGemAwards::inviteFriends)));
    make<DialogMessageBox>(LS(lift + ".title"), LS(lift + ".help.message"), buttons, 380)->showFor(*this);
}

void SpriteGemAwards::onLift(SretvalOf<GemLift>* lift) {
    if (!lift) return;
    GemLift now = *lift;
    std::ranges::sort(now.rgcrewprize, {}, &Crewprize::rank);
    if (now.rgcrewprize.size() > kMostFloors) now.rgcrewprize.resize(kMostFloors);
    if (frame_ && now == lift_) return;
    lift_ = std::move(now);
    if (frame_) frame_->removeFromParent();
    frame_ = make<Sprite>();
    addChildAt(frame_, 0);
    if (!lift_.rgcrewprize.empty()) {
        buildBars();
        buildLift();
    }
    if (!members_.empty()) showAlone();
}

void SpriteGemAwards::buildBars() {
    auto top = frame_->addChild(ArtLibrary::create("GemMeter_TopBar"));
    top->setPosition(kLiftWidth, 0);
    auto bottom = frame_->addChild(ArtLibrary::create("GemMeter_BottomBar"));
    bottom->setPosition(0, ProfileSettings::contentHeight() - kBottomBar);
    const char* words = fCrew_ ? "profile.gem_elevator.total_gems" : "profile.friend_elevator.total_gems";
    auto label = liftText(LS(words), 17, Colors::Lilac, true);
    auto total = liftText(FS(StringUtils::formatInteger(lift_.cgemEarned)), 17, Colors::Cream, true);
    total->setName("liftTotal");
    auto gem = make<Sprite>();
    gem->addChild(ArtLibrary::create("Gem"))->setScale(0.45);
    Layr::listH(Layr::Left, kLiftWidth + 25, {label, 15, gem, 8, total}, frame_.get());
    const int middle = ProfileSettings::contentHeight() - kBottomBar / 2;
    for (DisplayObject* part : {static_cast<DisplayObject*>(label.get()), static_cast<DisplayObject*>(total.get()),
                                static_cast<DisplayObject*>(gem.get())}) {
        SpriteHelper::centerYUsingImageBounds(*part, middle);
    }
    if (fCrew_) return;
    auto ask = frame_->addChild(make<SpriteButtonText>(
        Kbutton::Positive(), LS("dialog.button_invite"), Btncontrol::Function(this, &SpriteGemAwards::inviteFriends),
        120, 28));
    ask->setPosition(kPageWidth - ask->width() - 8, middle - 14);
}

// --- the lift ---

Ref<DisplayObject> SpriteGemAwards::makeFloor(const Crewprize& floor) const {
    constexpr int width = 106, height = 78, pictureSide = 30;
    const bool fReached = lift_.cgemEarned >= floor.cgemRequired;
    auto made = make<Sprite>();
    made->setName("floor" + std::to_string(floor.rank));
    made->addChild(ArtLibrary::create(fReached ? "GemMeter_On" : "GemMeter_Off"));
    auto needed = make<Sprite>();
    auto gem = needed->addChild(ArtLibrary::create("Gem"));
    gem->setScale(0.3);
    auto count =
        needed->addChild(liftText(FS(StringUtils::formatInteger(floor.cgemRequired)), 13, Colors::Cream, true));
    count->setFilters({Filter::glow(Colors::PlumDeep, 1, 4, 4, 4)});  // it stands on a bright curtain
    count->setPosition(gem->width() + 4, (gem->height() - count->height()) / 2);
    made->addChild(needed);
    auto picture = made->addChild(make<SpriteLoader>(
        pictureSide, pictureSide, Item::s_getInventoryImageURL(Interface::imagePathOffset() + floor.url)));
    if (TextHelper::isOnPhone()) {  // three rows of its letters have no room
        picture->setPosition(6, 10);
        needed->setScale(std::min(1.0, (width - pictureSide - 18) / needed->width()));
        needed->setPosition(pictureSide + 8 + (width - pictureSide - 12 - needed->width()) / 2,
                            10 + (pictureSide - needed->height()) / 2);
    } else {
        needed->setPosition((width - needed->width()) / 2, 7);
        picture->setPosition((width - pictureSide) / 2, 24);
    }
    std::string name = LS(floor.name).toString();
    if (floor.citem > 1 && TextHelper::isOnPhone()) {  // nor has the number beside the name
        auto many = made->addChild(make<Sprite>());
        auto number = liftText(FS("x" + std::to_string(floor.citem)), 12, Colors::Cream, true);
        DrawUtils::fillRoundRect(many->graphics(), -2, 0, number->width() + 4, number->height(), Colors::PlumDeep, 8);
        many->addChild(number);
        many->setScale(0.8);
        many->setPosition(
            picture->x() + pictureSide - many->width() + 4, picture->y() + pictureSide - many->height() + 4);
    } else if (floor.citem > 1) {
        name = std::to_string(floor.citem) + " x " + name;
    }
    auto label = made->addChild(liftText(FS(name), 12, Colors::Cream));
    if (label->width() > width - 8) label->setScale((width - 8) / label->width());
    label->setPosition((width - label->width()) / 2, height - label->height() - 10);
    if (fReached) SpriteHelper::centerUsingImageBounds(*made->addChild(ArtLibrary::create("Icon_ItemOwned")), 13, 13);
    return made;
}

void SpriteGemAwards::buildLift() {
    constexpr int top = 3, floorStep = 84;
    auto shaft = frame_->addChild(ArtLibrary::create("GemMeter_Background"));
    shaft->setPosition(4, top);
    for (std::size_t i = 0; i < lift_.rgcrewprize.size(); ++i) {
        auto floor = frame_->addChild(makeFloor(lift_.rgcrewprize[i]));
        floor->setPosition(10, top + 5 + int(lift_.rgcrewprize.size() - 1 - i) * floorStep);
    }
    auto thermometer = frame_->addChild(ArtLibrary::create("GemMeter_Thermometer"));
    thermometer->setPosition(122, 0);
    if (auto* fill = SpriteHelper::getByName(thermometer.get(), "thermometer_fill")) {
        const int height = thermometerHeight(lift_.cgemEarned, lift_.rgcrewprize);
        const Rect before = fill->bounds(thermometer.get());
        fill->setHeight(height);
        fill->setY(fill->y() + before.bottom() - fill->bounds(thermometer.get()).bottom());
    }
}

// --- the list ---

void SpriteGemAwards::buildList() {
    const auto heading = [this](const char* key, double x) {
        auto label = addChild(liftText(LS(key), 13, Colors::Lilac, true));
        label->setPosition(kLiftWidth + x, (kHeadings - label->height()) / 2);
    };
    heading(fCrew_ ? "profile.gem_elevator.column_member" : "profile.gem_elevator.column_friend", 114);
    heading("profile.gem_elevator.column_level", kLevelColumn - 8);
    heading("profile.gem_elevator.column_gems_this_month", kStarColumn);
    using List = RecordList<Member>;
    const auto rowOf = [this](const Member& member, const LazyimgDob& cell) { return makeRow(member, cell.dxWidth()); };
    const auto idOf = [](const Member& member) { return std::to_string(member.who.userid); };
    list_ = addChild(make<List>(
        kListWidth - 6, ProfileSettings::contentHeight() - kBottomBar - kHeadings - 4,
        List::Rows{.height = kListRow, .make = rowOf, .id = idOf},
        List::Options{.fSupportSelection = false, .alphaBackground = 0}));
    list_->setPosition(kLiftWidth, kHeadings + 2);
}

void SpriteGemAwards::updateMembers(Friend::List rgfriend) {
    members_ = std::move(rgfriend);
    std::ranges::stable_sort(
        members_, std::ranges::greater(), [](const Ref<Friend>& one) { return one->getCrewGemsPerMonth(); });
    const auto askForOwn = [this](ParamsCrewRanks*) {
        CacheCrewRanks::ensureUserRankAndCrew({this, &SpriteGemAwards::showRows});
    };
    fCrew_ ? CacheCrewRanks::ensureMyRanks(profile_.getUserID(), {this, askForOwn}) : showRows(nullptr);
}

// Buttons show where they can do something.
void SpriteGemAwards::showRows(ParamsCrewRanks* own) {
    const CrewRanks* ranks = own ? own->crewRanks.get() : nullptr;
    const int rank = own ? own->userRank : 0;
    const int crew = Pcache::playerMe()->crewID;
    std::vector<Member> rows;
    for (const Ref<Friend>& who : members_) {
        const bool fOurs = fCrew_ && ranks && crew && who->getCrewID() == crew && !who->isMe();
        rows.push_back({.who = who->record(),
                        .fStriped = rows.size() % 2 == 1,
                        .fMayBoot = fOurs && ranks->getBooleanProperty(rank, CrewRanks::BOOT_MEMBERS),
                        .fMayChangeRank = fOurs && ranks->getPromotableRanks(rank, who->getCrewRank()).size() > 1});
    }
    const bool fFirst = list_->rglazyimg().empty();
    list_->show(rows);
    const auto mine = std::ranges::find_if(members_, [](const Ref<Friend>& who) { return who->isMe(); });
    if (fFirst && mine != members_.end()) {
        list_->ensureVisible(list_->rglazyimg()[std::size_t(mine - members_.begin())].get());
    }
    showAlone();
}

Ref<DisplayObject> SpriteGemAwards::makeRow(const Member& member, int width) {
    auto row = make<SpriteMember>(make<Friend>(member.who), width, member.fStriped);
    if (member.fMayBoot) {
        row->addButton(Kbutton::DeleteFriend(), "bootMember", "profile.crew_boot.title", 8,
                       {this, &SpriteGemAwards::onBootPlayer});
    }
    if (member.fMayChangeRank) {
        row->addButton(Kbutton::EditSmall(), "changeRank", "profile.crewrank.change_generic", 36,
                       {this, &SpriteGemAwards::onEditRank});
    }
    return row;
}

void SpriteGemAwards::showAlone() {
    if (alone_) std::exchange(alone_, nullptr)->removeFromParent();
    if (fCrew_ || members_.size() > 1) return;
    const bool fPast = !lift_.rgcrewprize.empty() && lift_.cgemEarned > lift_.rgcrewprize[0].cgemRequired;
    alone_ = addChild(buildEmpty(
        "GemLift_Empty", LS(fPast ? "profile.friend_elevator.warning" : "profile.friend_elevator.explanation"),
        kListWidth - 160));
    alone_->setPosition(kLiftWidth + 80, 76);
    auto lock = alone_->addChild(ArtLibrary::create("Icon_Lock"));
    lock->setScale(2);
    SpriteHelper::centerUsingImageBounds(*lock, (kListWidth - 160) / 2, 164);  // at the lift's door
}

void SpriteGemAwards::onBootPlayer(const Friend& member) {
    HelperCrews::bootMember(
        member.getUserID(), member.getName(), {this, [this] { profile_.updateNumberOfCrewMembers(); }});
}

void SpriteGemAwards::onEditRank(const Friend& member) {
    HelperCrews::changeRank(member, {this, [] {}});
}

}  // namespace zantalia
