#include "client/menus/ShellTopBar.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/SystemLink.h"
#include "client/core/helpers/URLHelper.h"
#include "client/menus/DialogGetHelp.h"
#include "client/menus/ShellMenuParent.h"
#include "client/menus/TopBarMenus.h"
#include "client/model/Pcache.h"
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
    // It comes last: a long word becomes smaller, and nothing is cut.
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
    : SpriteTopBar(menus),
      _shell(shell),
      told_(make<NamedValues>()),
      _mainMenu(make<DropDownMenu>(200)),
      _profileMenu(make<DropDownMenu>(190)),
      _gamesMenu(make<DropDownMenu>(190)),
      saveMenu_(make<DropDownMenu>(240)),
      _accountMenu(make<AccountMenu>(Kenv::current().fSignOut(), Plat::current().fSupportsPlatinumPurchase(),
                                     ShellSettings::getInstance()->getHelpOptions())),
      _gemsMenu3(make<GemChoiceMenu>(ShellSettings::getInstance()->gemChoiceShowFree())),
      _coinsMenu(make<CoinsMenu>()),
      _levelMenu(make<LevelMenu>()) {
    fillMenus();
    makeButtons();
    listen();
    answerQuestHints();
    setButtons({_mainButton, _gamesButton, _profileButton}, {_accountButton, _gemsButton, _coinsButton}, _levelButton);
}

void ShellTopBar::fillMenus() {
    fill(*_gamesMenu, {{"zt", "Nav_Game", "shell.game.exclusive", "menu/zantalia"},
                       {"games", "Nav_Game", "shell.menu.allgames", "menu/games"}});
    if (ShellMenus::fReady("casino")) fill(*_gamesMenu, {{"casino", "Nav_Game", "shell.menu.casino", "menu/casino"}});
    fill(*_mainMenu,
         {{"places", "Nav_Places_Icon2", "shell.menu.places", "menu/places"},
          {"shop", "Nav_Shopping_Icon", "shell.menu.shop", "menu/shop"},
          {"condos", "Nav_Condo_Icon", "shell.menu.condos", "menu/condo"},
          {"contests", "Nav_Contests", "shell.menu.contests", "menu/contest"},
          {"events", "events_icon", "shell.menu.events", "menu/events", true}});
    _mainMenu->addDivider();
    fill(*_mainMenu, {{"mycondo", "Nav_Condo_Icon", "shell.menu.mycondo", "home"}});
    fill(*_profileMenu,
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
    fill(*_mainMenu, TopBarRow::of(TopBarRow::Places));
    fill(*_gamesMenu, TopBarRow::of(TopBarRow::Games));
    fill(*_profileMenu, TopBarRow::of(TopBarRow::Profile));
    fill(*_coinsMenu, {{CoinsMenu::kEarn, "Nav_Game", "shell.coins.earn", "menu/games"}});
    fill(*_coinsMenu, TopBarRow::of(TopBarRow::Coins));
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
    _mainButton = word(make<TopBarButton>(200, true, opens(_mainMenu, _mainButton)), "places");
    _mainButton->setTop(LS("shell.top.here"));
    _gamesButton = word(make<TopBarButton>(130, true, opens(_gamesMenu, _gamesButton)), "games");
    _profileButton = word(make<NameButton>(190, true, opens(_profileMenu, _profileButton)), "profile");
    _profileButton->setTop(LS("shell.top.profile"));
    _accountButton = word(make<TopBarButton>(120, true, opens(_accountMenu, _accountButton)), "settings");
    // Some languages need longer words than the bar was drawn for.
    const std::pair<Ref<TopBarButton>, const char*> words[] = {
        {_gamesButton, "shell.menu.games"}, {_accountButton, "shell.menu.account"}};
    for (const auto& [button, text] : words) {
        button->setAutosize(true);
        button->setLabel(LS(text));
    }
    _gemsButton = make<NumberButton>(
        "gem", [](const Player& player) { return double(player.getGems()); }, &MoneyMeUI::gem,
        TopBarButton::Function(this, &ShellTopBar::onClickGems));
    _coinsButton = make<NumberButton>(
        "coin", [](const Player& player) { return player.money.toNumber(); }, &MoneyMeUI::coin,
        opens(_coinsMenu, _coinsButton));
    ShellAddCoinsAnimation::setTarget(_coinsButton.get());
    _levelButton = make<LevelButton>(opens(_levelMenu, _levelButton));
    const std::pair<TopBarButton*, const char*> names[] = {
        {_mainButton.get(), "mainButton"},       {_gamesButton.get(), "gamesButton"},
        {_profileButton.get(), "profileButton"}, {_accountButton.get(), "accountButton"},
        {_gemsButton.get(), "gemsButton"},       {_coinsButton.get(), "coinsButton"},
        {_levelButton.get(), "levelButton"}};
    for (const auto& [button, name] : names) button->setName(name);
    badge_ = make<ItemCounter>();
    badge_->setPosition(9, 27);  // beside the words
}

std::vector<Ref<DropDownMenu>> ShellTopBar::menus() const {
    return {_mainMenu, _profileMenu, _accountMenu, _gemsMenu3, _coinsMenu, _levelMenu, _gamesMenu, saveMenu_};
}

void ShellTopBar::listen() {
    const std::vector<TopBarButton*> buttons = {
        _mainButton.get(),  _profileButton.get(), _accountButton.get(), _gemsButton.get(),
        _coinsButton.get(), _levelButton.get(),   _gamesButton.get(),   _gemsButton.get()};
    const std::vector<Ref<DropDownMenu>> all = menus();
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->setMenuButton(buttons[i]);
    _profileMenu->listen(DropDownMenu::UPDATE_COUNT, this, &ShellTopBar::updateProfileBadge);
    _accountMenu->listen(NavMenu::MENU_SELECT, this, &ShellTopBar::onAccount);
}

// The button leads to the menu, the menu's row to the place: who came last is asked first.
void ShellTopBar::answerQuestHints() {
    constexpr Point kOnButton{18, 18};  // its picture: names take all the room beside it
    const auto row = [](const Ref<DropDownMenu>& menu, const char* name, const HintPattern& pattern) {
        if (DropDownMenuItem* item = menu->getItem(name)) QuestHint::register_(pattern, item);
    };
    for (const HintPattern& pattern : {QuestHint::kHintPlace, QuestHint::kHintShop}) {
        QuestHint::register_(pattern, _mainButton.get(), kOnButton);
    }
    for (const HintPattern& pattern : {QuestHint::kHintProfileLooks, QuestHint::kHintProfileInventory,
                                       QuestHint::kHintProfileFriends, QuestHint::kHintProfileChallenge}) {
        QuestHint::register_(pattern, _profileButton.get(), kOnButton);
    }
    row(_mainMenu, "places", QuestHint::kHintPlace);
    row(_mainMenu, "places", "game(299)");
    row(_mainMenu, "shop", QuestHint::kHintShop);
    row(_mainMenu, "mycondo", QuestHint::kHintCondo);
    row(_profileMenu, "challenge", QuestHint::kHintProfileChallenge);
    row(_profileMenu, "inventory", QuestHint::kHintProfileInventory);
    row(_profileMenu, "appearance", QuestHint::kHintProfileLooks);
    row(_profileMenu, "friends", QuestHint::kHintProfileFriends);
}

// The menus outlive it in their layer, and no longer know their buttons then.
ShellTopBar::~ShellTopBar() {
    for (const Ref<DropDownMenu>& menu : menus()) {
        menu->close();
        menu->setMenuButton(nullptr);
    }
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
    _mainButton->setIcon(ArtLibrary::create(icon));
    _mainButton->setLabel(placeName);
}

void ShellTopBar::remember(const NamedValues& options) {
    const double income = told_->number("hatchlings").value_or(0) + options.number("hatchlings").value_or(0);
    for (const auto& [name, value] : options.values()) told_->set(name, value);
    told_->set("hatchlings", income);
}

void ShellTopBar::update(const Ref<NamedValues>& options) {
    if (options) {
        remember(*options);
        if (auto coins = options->number("hatchlings")) _coinsMenu->addHatchlingIncome(int(*coins));
        if (auto offer = options->text("bestoffer")) {
            _gemsMenu3->showBestOffer(*offer, int(options->number("bestoffergems").value_or(0)));
        }
        if (auto ad = options->object<DisplayObject>("housead")) _gemsMenu3->showHouseAd(ad);
        if (options->has("coinupdate")) _coinsButton->setFEnableUpdate(options->text("coinupdate") != "false");
        if (options->has("gemupdate")) _gemsButton->setFEnableUpdate(options->text("gemupdate") != "false");
    }
    SpriteTopBar::update();
    Pcache::waitForPlayerMe({this, [this] { updateMenus(*Pcache::playerMe()); }});
}

void ShellTopBar::updateMenus(const Player& me) {
    const int missing = int(me.getExpToNextLevel());
    const int tokens = (missing + kExperienceOfToken - 1) / kExperienceOfToken;
    _coinsButton->setTouchable(!me.isGuest);
    _levelMenu->setVeskToLevelUp(missing, tokens, int(me.level) >= ShellSettings::kMaxLevelCap);
    offerCrew(me.crewID);
    _coinsMenu->update(me);
    _accountMenu->update(me);
    _gemsMenu3->update(me);
}

void ShellTopBar::offerCrew(int crewID) {
    const std::string link = "profile/about?userid=" + std::to_string(crewID);
    DropDownMenuItem* row = _mainMenu->getItem("mycrew");
    if (row && row->getLink() == link) return;
    if (row) _mainMenu->removeMenuItem(*row);
    if (crewID > 0) fill(*_mainMenu, {{"mycrew", "crew_icon", "shell.menu.mycrew", link}});
}

void ShellTopBar::addAlbum() {
    if (_profileMenu->getItem("album.upload")) return;
    _profileMenu->addMenuItem(
        {.name = "album.upload",
         .link = "profile/album.upload",
         .text = LS("profile.path.album"),
         .icon = "UC_Album",
         .iconScale = kRowIconScale},
        _profileMenu->getItem("email"));
    QuestHint::register_(QuestHint::kHintProfileAlbum, _profileMenu->getItem("album.upload"));
}

int ShellTopBar::updateCount(const std::string& name, int count) {
    DropDownMenuItem* row = _profileMenu->getItem(name);
    const int before = row ? row->getCount() : 0;
    _profileMenu->setCount(name, count);
    return before;
}

void ShellTopBar::updateProfileBadge() {
    const int total = _profileMenu->getTotalCount();
    badge_->set(total);
    badge_->removeFromParent();
    if (total > 0) _profileButton->addChild(badge_);
}

void ShellTopBar::setVeskBoost(const Ref<VeskBoost>& boost) { _levelMenu->setVeskBoost(boost); }

void ShellTopBar::setRezuriCoinsPerDay(int coins) { _coinsMenu->setRezuriIncome(coins); }

// --- where it leads ---

void ShellTopBar::onAccount() {
    const std::string& choice = _accountMenu->getSelectedItem();
    if (choice == "help") {
        onClickHelp();
    } else if (choice == "settings") {
        if (_shell.getMe()->isGuest) return ShellSaveCharacter::save();
        if (!_shell.hideSettings()) _shell.showSettings();
    } else if (choice == "upgrade") {
        upgrade();
    } else if (choice == "sound") {
        _shell.setAudio(!WorldSounds::enabled());
        _accountMenu->update(*_shell.getMe());
    } else if (choice == "signout") {
        // The bar goes with the shell, so not in the middle of its own call.
        Delayer::nextFrame({&_shell, [shell = &_shell] { shell->logout(); }});
    }
}

void ShellTopBar::upgrade() {
    const Ref<Player> me = _shell.getMe();
    if (!me->isMember) return _shell.showDialog("paymentUpsell");
    if (!me->isPlatinum && me->isPlatinumInvited()) _shell.showDialog("devuzavi");
}

void ShellTopBar::onClickGems(Event& event) {
    if (_shell.getMe()->isGuest) return openDropDownMenu(event, saveMenu_, *_gemsButton);
    openDropDownMenu(event, _gemsMenu3, *_gemsButton);
}

void ShellTopBar::showGemCentral() {
    if (_shell.getMe()->isMember) return _shell.showDialog("gemcentral");
    Event wish("menu");
    onClickGems(wish);
}

void ShellTopBar::showCoins() { openDropDownMenu(Event("menu"), _coinsMenu, *_coinsButton); }

// --- help ---

void ShellTopBar::onClickHelp() {
    _helpDialog = make<DialogGetHelp>(
        DialogGetHelp::Function(this, &ShellTopBar::onClickHelpPage),
        DialogGetHelp::Function(this, &ShellTopBar::onSendHelp),
        DialogGetHelp::Function(this, &ShellTopBar::onAboutLiveHelp));
    _helpDialog->setScale(std::max(1.0, kHelpDialogForFingers * Plat::current().pctDialogScale()));
    ShellDialogContainer::getInstance()->addChildCentered(_helpDialog);
}

void ShellTopBar::onClickHelpPage() {
    if (Kenv::current().fIsFacebookEnv()) {
        _shell.showPopup(LS("shell.help.facebook"), LS("shell.help.notthere"));
    } else if (_shell.getMe()->isGuest) {
        URLHelper::openWindow(Interface::hostPathOffset() + LS("shell.help.guesturl").toString());
    } else if (_shell.getMe()->isEmailVerified()) {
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
    if (!_helpDialog || !_shell.getMessageHandler().requestLiveHelp(_helpDialog->getQuestion())) return;
    _helpDialog->waitForAnswer();
}

void ShellTopBar::onAboutLiveHelp() {
    constexpr int kButtonWidth = 150;
    const Ref<Player> me = _shell.getMe();
    if (int(me->level) < kVolunteerFrom || me->isYoung() || me->isModerator()) {
        _shell.showPopup(LS("shell.livehelp.about"), LS("shell.livehelp.info"));
        return;
    }
    const DialogBase2::DlbFunction volunteer(this, [this] { _shell.getMessageHandler().becomeVolunteer(); });
    auto box = make<DialogMessageBox>(
        LS("shell.livehelp.about"), LS("shell.livehelp.info"),
        DialogBase2::Dlbs{make<Dlb>(LS("shell.livehelp.become_volunteer"), volunteer, true, kButtonWidth)}, 300, true);
    box->showModal();
}

}  // namespace zantalia
