#include "client/menus/ShellTopBar.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
#include "client/menus/DialogGetHelp.h"
#include "client/menus/ShellMenuParent.h"
#include "client/menus/TopBarMenus.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/model/VeskBoost.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellSettings.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellSaveCharacter.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/ShellAddCoinsAnimation.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldSounds.h"
#include "runtime/Codec.h"

namespace zantalia {

using namespace runtime;

static constexpr double kRowIconScale = 0.8;
static constexpr double kHelpDialogForFingers = 0.8;  // it is larger than most

// Shows a number of the player's record. While a game counts it itself, it shows what the game does.
class NumberButton : public TopBarButton {
public:
    using Number = double (*)(const Player&);
    using Counted = NumberLocked& (*)();
    NumberButton(const char* icon, Number number, Counted counted, const Function& onClick)
        : TopBarButton(100, false, onClick), number_(number), counted_(counted) {
        setIcon(ArtLibrary::movie("ui/icons.svg")->create(icon));
    }
    void setFEnableUpdate(bool fEnable) {
        fEnableUpdate_ = fEnable;
        counted_().removeEventListener("change", counting_);
        if (!fEnable) counted_().addEventListener("change", counting_);
        if (!fEnable && !label_) show(counted_().valueTweening());
    }
    void update(Player& player) override {
        if (fEnableUpdate_) show(number_(player));
    }

private:
    void show(double number) {
        setLabel(FS(StringUtils::formatInteger(number)));
        if (!label_->isWhole()) setLabel(FS(TextHelper::abbreviateNumber(number)));
        const double unit = number < 1e6 ? 1e3 : number < 1e9 ? 1e6 : 1e9;
        if (!label_->isWhole()) setLabel(FS(TextHelper::abbreviateNumber(std::floor(number / unit) * unit)));
    }

    Number number_;
    Counted counted_;
    Listener counting_{this, [this] { show(counted_().valueTweening()); }};
    bool fEnableUpdate_ = true;
};

namespace {

class NameButton : public TopBarButton {
public:
    using TopBarButton::TopBarButton;
    void update(Player& player) override { setLabel(FS(player.getName())); }
};

// The level, and below it how far the next one is.
class LevelButton : public TopBarButton {
public:
    explicit LevelButton(const Function& onClick) : TopBarButton(100, false, onClick), bar_(addChild(make<Sprite>())) {
        setIcon(ArtLibrary::movie("ui/icons.svg")->create("star"));
    }
    void update(Player& player) override {
        percent_ = player.getLevelPercentComplete();
        setLabel(LS("shell.miniprofile.level", std::min(int(player.level), ShellSettings::kMaxLevelCap)));
    }

protected:
    void layout() override {
        TopBarButton::layout();
        if (!bar_) return;
        const double width = std::max(10.0, width_ - labelLeft() - 14);
        if (label_) {
            label_->setY(1);
            showNumber();
        }
        bar_->graphics().clear();
        DrawUtils::fillRoundRect(bar_->graphics(), labelLeft(), 23, width, 6, Colors::Ink, 6);
        const double done = std::clamp(percent_, 0.0, 1.0) * width;
        if (done > 3) DrawUtils::fillRoundRect(bar_->graphics(), labelLeft(), 23, done, 6, Colors::Gold, 6);
    }

private:
    // The number comes last: a long word becomes smaller, and nothing is cut.
    void showNumber() {
        constexpr double kAll = 1e4;
        label_->setScale(1);
        label_->setWidth(kAll);
        const double needed = label_->textWidth() + 8;
        label_->setWidth(needed);
        label_->setScale(std::min(1.0, (labelRight() - labelLeft() + 4) / needed));
    }

    Ref<Sprite> bar_;
    double percent_ = 0;
};

}  // namespace

// --- what stands on it ---

ShellTopBar::ShellTopBar(Shell& shell, ShellMenuParent& menus)
    : SpriteTopBar(menus), shell_(shell), told_(make<NamedValues>()) {
    build();
}

void ShellTopBar::build() {
    makeMenus();
    fillMenus();
    makeButtons();
    listen();
    answerQuestHints();
    setButtons({mainButton_, gamesButton_, profileButton_}, {accountButton_, gemsButton_, coinsButton_}, levelButton_);
}

void ShellTopBar::makeMenus() {
    const ShellSettings& settings = *ShellSettings::getInstance();
    mainMenu_ = make<DropDownMenu>(200);
    profileMenu_ = make<DropDownMenu>(190);
    gamesMenu_ = make<DropDownMenu>(190);
    saveMenu_ = make<DropDownMenu>(240);
    accountMenu_ = make<AccountMenu>(
        Kenv::current().fSignOut(), Plat::current().fSupportsPlatinumPurchase(), settings.getHelpOptions());
    gemsMenu3_ = make<GemChoiceMenu>(settings.gemChoiceShowFree());
    coinsMenu_ = make<CoinsMenu>();
    levelMenu_ = make<LevelMenu>();
}

void ShellTopBar::fillMenus() {
    fill(*gamesMenu_, {{"zt", "Nav_Game", "shell.game.exclusive", "menu/zantalia"},
                       {"games", "Nav_Game", "shell.menu.allgames", "menu/games"}});
    if (ShellMenus::fReady("casino")) fill(*gamesMenu_, {{"casino", "Nav_Game", "shell.menu.casino", "menu/casino"}});
    fill(*mainMenu_,
         {{"places", "Nav_Places_Icon2", "shell.menu.places", "menu/places"},
          {"shop", "Nav_Shopping_Icon", "shell.menu.shop", "menu/shop"},
          {"condos", "Nav_Condo_Icon", "shell.menu.condos", "menu/condo"},
          {"contests", "Nav_Contests", "shell.menu.contests", "menu/contest"},
          {"events", "events_icon", "shell.menu.events", "menu/events", true}});
    mainMenu_->addDivider();
    fill(*mainMenu_, {{"mycondo", "Nav_Condo_Icon", "shell.menu.mycondo", "home"}});
    fill(*profileMenu_,
         {{"about", "Profile_AboutMe", "profile.path.about", "profile/about"},
          {"challenge", "UC_Challenges", "profile.path.challenge", "profile/challenge"},
          {"inventory", "Profile_Gear", "profile.path.inventory", "profile/inventory"},
          {"appearance", "Profile_Looks", "profile.path.appearance", "profile/appearance"},
          {"friends", "Profile_Friends", "profile.path.friends", "profile/friends"},
          {"comments", "Profile_Comments", "profile.path.comments", "profile/comments"},
          {"email", "UC_Inbox", "profile.path.email", "profile/email"},
          {"badges", "Profile_Badges", "profile.path.badges", "profile/badges"},
          {"rezuri", "Profile_Rezuri", "profile.path.rezuri", "profile/rezuri"},
          {"achievements", "Profile_Icon_Template", "profile.path.achieve", "profile/achievements"},
          {"friendelevator", "Profile_Icon_GemElevator", "profile.path.friendelevator", "profile/friendelevator"}});
    fill(*mainMenu_, TopBarRow::of(TopBarRow::Places));
    fill(*gamesMenu_, TopBarRow::of(TopBarRow::Games));
    fill(*profileMenu_, TopBarRow::of(TopBarRow::Profile));
    fill(*coinsMenu_, {{CoinsMenu::kEarn, "Nav_Game", "shell.coins.earn", "menu/games"}});
    fill(*coinsMenu_, TopBarRow::of(TopBarRow::Coins));
    saveMenu_->addMenuItem(
        {.name = "save", .link = "dialog/save", .text = LS("shell.gems.guest0"), .subtext = LS("shell.gems.guest2")});
}

void ShellTopBar::makeButtons() {
    auto opens = [this](const Ref<DropDownMenu>& menu, const auto& button) {
        return TopBarButton::Function(this, [this, menu = menu.get(), &button](Event& event) {
            openDropDownMenu(event, Ref<DropDownMenu>(menu), *button);
        });
    };
    auto word = [](const Ref<TopBarButton>& button, const char* icon) {
        button->setIcon(ArtLibrary::movie("ui/icons.svg")->create(icon));
        return button;
    };
    mainButton_ = word(make<TopBarButton>(200, true, opens(mainMenu_, mainButton_)), "places");
    mainButton_->setTop(LS("shell.top.here"));
    gamesButton_ = word(make<TopBarButton>(130, true, opens(gamesMenu_, gamesButton_)), "games");
    profileButton_ = word(make<NameButton>(190, true, opens(profileMenu_, profileButton_)), "profile");
    profileButton_->setTop(LS("shell.top.profile"));
    accountButton_ = word(make<TopBarButton>(120, true, opens(accountMenu_, accountButton_)), "settings");
    // Some languages need longer words than the bar was drawn for.
    const std::pair<Ref<TopBarButton>, const char*> words[] = {
        {gamesButton_, "shell.menu.games"}, {accountButton_, "shell.menu.account"}};
    for (const auto& [button, text] : words) {
        button->setAutosize(true);
        button->setLabel(LS(text));
    }
    gemsButton_ = make<NumberButton>(
        "gem", [](const Player& player) { return double(player.getGems()); }, &MoneyMeUI::gem,
        TopBarButton::Function(this, &ShellTopBar::onClickGems));
    coinsButton_ = make<NumberButton>(
        "coin", [](const Player& player) { return player.money.toNumber(); }, &MoneyMeUI::coin,
        opens(coinsMenu_, coinsButton_));
    ShellAddCoinsAnimation::setTarget(coinsButton_.get());
    levelButton_ = make<LevelButton>(opens(levelMenu_, levelButton_));
    const std::pair<TopBarButton*, const char*> names[] = {
        {mainButton_.get(), "mainButton"},       {gamesButton_.get(), "gamesButton"},
        {profileButton_.get(), "profileButton"}, {accountButton_.get(), "accountButton"},
        {gemsButton_.get(), "gemsButton"},       {coinsButton_.get(), "coinsButton"},
        {levelButton_.get(), "levelButton"}};
    for (const auto& [button, name] : names) button->setName(name);
    badge_ = make<ItemCounter>();
    badge_->setPosition(9, 27);  // beside the words
}

std::vector<Ref<DropDownMenu>> ShellTopBar::menus() const {
    return {mainMenu_, profileMenu_, accountMenu_, gemsMenu3_, coinsMenu_, levelMenu_, gamesMenu_, saveMenu_};
}

// Each above its menu.
std::vector<Ref<TopBarButton>> ShellTopBar::buttons() const {
    return {mainButton_,  profileButton_, accountButton_, gemsButton_,
            coinsButton_, levelButton_,   gamesButton_,   gemsButton_};
}

void ShellTopBar::listen() {
    const std::vector<Ref<DropDownMenu>> all = menus();
    const std::vector<Ref<TopBarButton>> above = buttons();
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->setMenuButton(above[i].get());
    profileMenu_->listen(DropDownMenu::UPDATE_COUNT, this, &ShellTopBar::updateProfileBadge);
    accountMenu_->listen(NavMenu::MENU_SELECT, this, &ShellTopBar::onAccount);
}

// The button leads to the menu, the menu's row to the place.
void ShellTopBar::answerQuestHints() {
    constexpr Point kOnButton{18, 18};  // its picture: names take all the room beside it
    const auto row = [](const Ref<DropDownMenu>& menu, const char* name, const HintPattern& pattern) {
        if (DropDownMenuItem* item = menu->getItem(name)) QuestHint::register_(pattern, item);
    };
    for (const HintPattern& pattern : {QuestHint::kHintPlace, QuestHint::kHintShop, HintPattern("game(299)")}) {
        QuestHint::registerWay(pattern, mainButton_.get(), kOnButton);
    }
    QuestHint::registerWay(QuestHint::kHintGame, gamesButton_.get(), kOnButton);
    for (const HintPattern& pattern :
         {QuestHint::kHintProfileLooks, QuestHint::kHintProfileInventory, QuestHint::kHintProfileFriends,
          QuestHint::kHintProfileChallenge, QuestHint::kHintProfileAlbum}) {
        QuestHint::registerWay(pattern, profileButton_.get(), kOnButton);
    }
    row(mainMenu_, "places", QuestHint::kHintPlace);
    row(mainMenu_, "places", "game(299)");
    row(mainMenu_, "shop", QuestHint::kHintShop);
    row(mainMenu_, "mycondo", QuestHint::kHintCondo);
    row(gamesMenu_, "games", QuestHint::kHintGame);
    row(profileMenu_, "challenge", QuestHint::kHintProfileChallenge);
    row(profileMenu_, "inventory", QuestHint::kHintProfileInventory);
    row(profileMenu_, "appearance", QuestHint::kHintProfileLooks);
    row(profileMenu_, "friends", QuestHint::kHintProfileFriends);
}

// The menus outlive it in their layer, and no longer know their buttons then.
ShellTopBar::~ShellTopBar() { leaveMenus(); }

void ShellTopBar::leaveMenus() {
    for (const Ref<DropDownMenu>& menu : menus()) {
        menu->close();
        menu->setMenuButton(nullptr);
    }
}

void ShellTopBar::fitLetters() {
    const std::vector<Ref<DropDownMenu>> before = menus();
    const std::size_t open = std::ranges::find_if(before, &NavMenu::isOpen) - before.begin();
    const bool fAlbum = profileMenu_->getItem("album.upload");
    leaveMenus();
    build();
    if (fAlbum) addAlbum();
    update(std::exchange(told_, make<NamedValues>()));
    if (open < before.size()) openDropDownMenu(Event("menu"), menus()[open], *buttons()[open]);
}

void ShellTopBar::fill(DropDownMenu& menu, const std::vector<TopBarRow>& rows) {
    for (const TopBarRow& row : rows) {
        if (!Plat::current().fSupportsFeature(row.name) || (row.fShows && !row.fShows())) continue;
        menu.addMenuItem(
            {.name = row.name,
             .link = row.link,
             .text = LString(row.text),
             .icon = row.icon,
             .iconScale = kRowIconScale,
             .fNew = row.fNew});
    }
}

void ShellTopBar::setGoButton(const FString& placeName, const std::string& icon) {
    mainButton_->setIcon(ArtLibrary::create(icon));
    mainButton_->setLabel(placeName);
}

void ShellTopBar::remember(const NamedValues& options) {
    const double income = told_->number("hatchlings").value_or(0) + options.number("hatchlings").value_or(0);
    for (const auto& [name, value] : options.values()) told_->set(name, value);
    told_->set("hatchlings", income);
}

void ShellTopBar::update(const Ref<NamedValues>& options) {
    if (options) {
        remember(*options);
        if (auto coins = options->number("hatchlings")) coinsMenu_->addHatchlingIncome(int(*coins));
        if (auto offer = options->text("bestoffer")) {
            gemsMenu3_->showBestOffer(*offer, int(options->number("bestoffergems").value_or(0)));
        }
        if (auto ad = options->object<DisplayObject>("housead")) gemsMenu3_->showHouseAd(ad);
        if (options->has("coinupdate")) coinsButton_->setFEnableUpdate(options->text("coinupdate") != "false");
        if (options->has("gemupdate")) gemsButton_->setFEnableUpdate(options->text("gemupdate") != "false");
    }
    SpriteTopBar::update();
    Pcache::waitForPlayerMe({this, [this] { updateMenus(*Pcache::playerMe()); }});
}

void ShellTopBar::updateMenus(const Player& me) {
    const int missing = int(me.getExpToNextLevel());
    const int tokens = (missing + kExperienceOfToken - 1) / kExperienceOfToken;
    coinsButton_->setTouchable(!me.isGuest);
    levelMenu_->setVeskToLevelUp(missing, tokens, int(me.level) >= ShellSettings::kMaxLevelCap);
    offerCrew(me.crewID);
    coinsMenu_->update(me);
    accountMenu_->update(me);
    gemsMenu3_->update(me);
}

void ShellTopBar::offerCrew(int crewID) {
    const std::string link = "profile/about?userid=" + std::to_string(crewID);
    DropDownMenuItem* row = mainMenu_->getItem("mycrew");
    if (row && row->getLink() == link) return;
    if (row) mainMenu_->removeMenuItem(*row);
    if (crewID > 0) fill(*mainMenu_, {{"mycrew", "crew_icon", "shell.menu.mycrew", link}});
}

void ShellTopBar::addAlbum() {
    if (profileMenu_->getItem("album.upload")) return;
    profileMenu_->addMenuItem(
        {.name = "album.upload",
         .link = "profile/album.upload",
         .text = LS("profile.path.album"),
         .icon = "UC_Album",
         .iconScale = kRowIconScale},
        profileMenu_->getItem("email"));
    QuestHint::register_(QuestHint::kHintProfileAlbum, profileMenu_->getItem("album.upload"));
}

int ShellTopBar::updateCount(const std::string& name, int count) {
    DropDownMenuItem* row = profileMenu_->getItem(name);
    const int before = row ? row->getCount() : 0;
    profileMenu_->setCount(name, count);
    return before;
}

void ShellTopBar::updateProfileBadge() {
    const int total = profileMenu_->getTotalCount();
    badge_->set(total);
    badge_->removeFromParent();
    if (total > 0) profileButton_->addChild(badge_);
}

void ShellTopBar::setVeskBoost(const Ref<VeskBoost>& boost) { levelMenu_->setVeskBoost(boost); }

void ShellTopBar::setRezuriCoinsPerDay(int coins) { coinsMenu_->setRezuriIncome(coins); }

// --- where it leads ---

void ShellTopBar::onAccount() {
    const std::string& choice = accountMenu_->getSelectedItem();
    if (choice == "help") {
        onClickHelp();
    } else if (choice == "settings") {
        if (shell_.getMe()->isGuest) return ShellSaveCharacter::save();
        if (!shell_.hideSettings()) shell_.showSettings();
    } else if (choice == "upgrade") {
        upgrade();
    } else if (choice == "sound") {
        shell_.setAudio(!WorldSounds::enabled());
        accountMenu_->update(*shell_.getMe());
    } else if (choice == "signout") {
        // The bar goes with the shell, so not in the middle of its own call.
        Delayer::nextFrame({&shell_, [shell = &shell_] { shell->logout(); }});
    }
}

void ShellTopBar::upgrade() {
    const Ref<Player> me = shell_.getMe();
    if (!me->isMember) return shell_.showDialog("paymentUpsell");
    if (!me->isPlatinum && me->isPlatinumInvited()) shell_.showDialog("devuzavi");
}

void ShellTopBar::onClickGems(Event& event) {
    if (shell_.getMe()->isGuest) return openDropDownMenu(event, saveMenu_, *gemsButton_);
    openDropDownMenu(event, gemsMenu3_, *gemsButton_);
}

void ShellTopBar::showGemCentral() {
    if (shell_.getMe()->isMember) return shell_.showDialog("gemcentral");
    Event wish("menu");
    onClickGems(wish);
}

void ShellTopBar::showCoins() { openDropDownMenu(Event("menu"), coinsMenu_, *coinsButton_); }

// --- help ---

void ShellTopBar::onClickHelp() {
    helpDialog_ = make<DialogGetHelp>(
        DialogGetHelp::Function(this, &ShellTopBar::onClickHelpPage),
        DialogGetHelp::Function(this, &ShellTopBar::onSendHelp),
        DialogGetHelp::Function(this, &ShellTopBar::onAboutLiveHelp));
    helpDialog_->setScale(std::max(1.0, kHelpDialogForFingers * Plat::current().pctDialogScale()));
    ShellDialogContainer::getInstance()->addChildCentered(helpDialog_);
}

void ShellTopBar::onClickHelpPage() {
    if (Kenv::current().fIsFacebookEnv()) {
        shell_.showPopup(LS("shell.help.facebook"), LS("shell.help.notthere"));
    } else if (shell_.getMe()->isGuest) {
        const std::string page = LS("shell.help.guesturl", GlobalStringResources::getLocale()).toString();
        URLHelper::openWindow(Interface::hostPathOffset() + page);
    } else if (shell_.getMe()->isEmailVerified()) {
        openHelpPage();
    } else {
        // The answer comes by mail.
        const DialogBase2::DlbFunction open(this, &ShellTopBar::openHelpPage);
        const DialogBase2::DlbFunction confirm(this, [] { SystemLink::navigateTo("verifyemail"); });
        make<DialogMessageBox>(
            LS("shell.help.email.title"), LS("shell.help.email.text"),
            DialogBase2::Dlbs{DialogMessageBox::createDlbNegative(LS("shell.help.email.confirm"), confirm),
                              make<Dlb>(LS("shell.help.page"), open)},
            340, true)
            ->showModal();
    }
}

void ShellTopBar::openHelpPage() {
    Interface::navigateToUrl(
        Interface::hostPathOffset() + "ext/paratureAccess?" +
        formEncode({{"sessionID", Interface::sessionID()}, {"userID", std::to_string(Interface::userID())}}));
}

void ShellTopBar::onSendHelp() {
    if (!helpDialog_ || !shell_.getMessageHandler().requestLiveHelp(helpDialog_->getQuestion())) return;
    helpDialog_->waitForAnswer();
}

void ShellTopBar::onAboutLiveHelp() {
    constexpr int kButtonWidth = 150;
    const Ref<Player> me = shell_.getMe();
    if (int(me->level) < kVolunteerFrom || me->isYoung() || me->isModerator() || Props::Social::isAlone()) {
        shell_.showPopup(LS("shell.livehelp.about"), LS("shell.livehelp.info"));
        return;
    }
    const DialogBase2::DlbFunction volunteer(this, [this] { shell_.getMessageHandler().becomeVolunteer(); });
    auto box = make<DialogMessageBox>(
        LS("shell.livehelp.about"), LS("shell.livehelp.info"),
        DialogBase2::Dlbs{make<Dlb>(LS("shell.livehelp.become_volunteer"), volunteer, true, kButtonWidth)}, 300, true);
    box->showModal();
}

}  // namespace zantalia
