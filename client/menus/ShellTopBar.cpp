#include "client/menus/ShellTopBar.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/catalog/Game.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/URLHelper.h"
#include "client/menus/DialogGetHelp.h"
#include "client/menus/GamesMenu2.h"
#include "client/menus/ShellMenuParent.h"
#include "client/model/Pcache.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellSaveCharacter.h"
#include "client/shellui/ShellUI.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteStage2d.h"
#include "client/world/WorldSounds.h"
#include "runtime/Codec.h"

namespace zantalia {

using namespace runtime;

struct ShellTopBar::Row {
    const char *name, *icon, *text;
    double scale = 0.8;
    bool fNew = false;
};

namespace {

// Shows a number of the player's record.
class NumberButton : public TopBarButton {
public:
    using Number = double (*)(const Player&);
    NumberButton(double width, const char* icon, Number number, Function onClick)
        : TopBarButton(width, false, std::move(onClick)), number_(number) {
        setIcon(ArtLibrary::movie("ui/icons.svg")->create(icon));
    }
    void update(Player& player) override { setLabel(FS(StringUtils::formatInteger(number_(player)))); }

private:
    Number number_;
};

class NameButton : public TopBarButton {
public:
    using TopBarButton::TopBarButton;
    void update(Player& player) override { setLabel(FS(player.getName())); }
};

// The level, and below it how far the next one is.
class LevelButton : public TopBarButton {
public:
    explicit LevelButton(Function onClick)
        : TopBarButton(100, false, std::move(onClick)), bar_(addChild(make<Sprite>())) {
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
        const double width = std::max(10.0, m_width - labelLeft() - 14);
        if (m_label) m_label->setY(1);
        bar_->graphics().clear();
        DrawUtils::fillRoundRect(bar_->graphics(), labelLeft(), 23, width, 6, 0x1C1338, 6);
        const double done = std::clamp(percent_, 0.0, 1.0) * width;
        if (done > 3) DrawUtils::fillRoundRect(bar_->graphics(), labelLeft(), 23, done, 6, 0xFFC547, 6);
    }

private:
    Ref<Sprite> bar_;
    double percent_ = 0;
};

}  // namespace

// --- what stands on it ---

ShellTopBar::ShellTopBar(Shell& shell, ShellMenuParent& menus)
    : SpriteTopBar(menus),
      _shell(shell),
      _mainMenu(make<DropDownMenu>(200)),
      _profileMenu(make<DropDownMenu>(190)),
      _accountMenu(make<DropDownMenu>(160)),
      _gemsMenu(make<DropDownMenu>(190)),
      _coinsMenu(make<DropDownMenu>(190)),
      _levelMenu(make<DropDownMenu>(190)),
      _gamesMenu(make<DropDownMenu>(190)) {
    fill(*_gamesMenu, {{"zt", "Nav_Game", "shell.game.exclusive"}, {"games", "Nav_Game", "shell.menu.allgames"}});
    fill(*_mainMenu, {{"places", "Nav_Places_Icon2", "shell.menu.places"},
                      {"shop", "Nav_Shopping_Icon", "shell.menu.shop"},
                      {"condos", "Nav_Condo_Icon", "shell.menu.condos"},
                      {"contests", "Nav_Contests", "shell.menu.contests"},
                      {"events", "events_icon", "shell.menu.events", 0.8, true}});
    _mainMenu->addDivider();
    fill(*_mainMenu, {{"mycondo", "Nav_Condo_Icon", "shell.menu.mycondo"}});
    fill(*_profileMenu, {{"about", "Profile_AboutMe", "profile.path.about"},
                         {"challenge", "UC_Challenges", "profile.path.challenge"},
                         {"inventory", "Profile_Gear", "profile.path.inventory"},
                         {"appearance", "Profile_Looks", "profile.path.appearance"},
                         {"friends", "Profile_Friends", "profile.path.friends"},
                         {"comments", "Profile_Comments", "profile.path.comments"},
                         {"email", "UC_Inbox", "profile.path.email"},
                         {"badges", "Profile_Badges", "profile.path.badges"}});
    fill(*_accountMenu, {{"settings", "", "shell.menu.settings"},
                         {"upgrade", "", "shell.menu.upgrade"},
                         {"help", "", "shell.menu.help"},
                         {"sound", "", "shell.menu.soundoff"}});
    if (Kenv::current().fSignOut()) fill(*_accountMenu, {{"signout", "", "shell.menu.signout"}});
    fill(*_gemsMenu, {{"buygems", "", "shell.gems.buy"}, {"upsell", "", "shell.gems.resident"}});
    fill(*_coinsMenu, {{"balance", "", "shell.coins.balance"}, {"income", "", "shell.coins.income"}});
    fill(*_levelMenu, {{"experience", "", "shell.level.next"}, {"boost", "", "shell.level.boost"}});

    auto opens = [this](const Ref<DropDownMenu>& menu, Ref<TopBarButton>& button) {
        return TopBarButton::Function(
            this, [this, menu = menu.get(), &button] { openDropDownMenu(Ref<DropDownMenu>(menu), *button); });
    };
    auto word = [](const Ref<TopBarButton>& button, const char* icon) {
        button->setIcon(ArtLibrary::movie("ui/icons.svg")->create(icon));
        return button;
    };
    _mainButton = word(make<TopBarButton>(200, true, opens(_mainMenu, _mainButton)), "places");
    _mainButton->setTop(LS("shell.top.here"));
    _gamesButton = word(make<TopBarButton>(130, true, opens(_gamesMenu, _gamesButton)), "games");
    _gamesButton->setLabel(LS("shell.menu.games"));
    _profileButton = word(make<NameButton>(190, true, opens(_profileMenu, _profileButton)), "profile");
    _profileButton->setTop(LS("shell.top.profile"));
    _accountButton = word(make<TopBarButton>(120, true, opens(_accountMenu, _accountButton)), "settings");
    _accountButton->setLabel(LS("shell.menu.account"));
    _gemsButton = make<NumberButton>(
        100, "gem", [](const Player& player) { return double(player.getGems()); },
        TopBarButton::Function(this, &ShellTopBar::showGemCentral));
    _coinsButton = make<NumberButton>(
        100, "coin", [](const Player& player) { return player.money.toNumber(); }, opens(_coinsMenu, _coinsButton));
    _levelButton = make<LevelButton>(opens(_levelMenu, _levelButton));
    const std::pair<Ref<DropDownMenu>, Ref<TopBarButton>> pairs[] = {
        {_mainMenu, _mainButton},  {_profileMenu, _profileButton}, {_accountMenu, _accountButton},
        {_gemsMenu, _gemsButton},  {_coinsMenu, _coinsButton},     {_levelMenu, _levelButton},
        {_gamesMenu, _gamesButton}};
    for (const auto& [menu, button] : pairs) menu->setMenuButton(button.get());
    badge_ = make<ItemCounter>();
    badge_->setPosition(32, 27);

    _mainMenu->addEventListener(NavMenu::MENU_SELECT, {this, &ShellTopBar::onMain});
    _profileMenu->addEventListener(NavMenu::MENU_SELECT, {this, &ShellTopBar::onProfile});
    _profileMenu->addEventListener(DropDownMenu::UPDATE_COUNT, {this, &ShellTopBar::updateProfileBadge});
    _accountMenu->addEventListener(NavMenu::MENU_SELECT, {this, &ShellTopBar::onAccount});
    _gemsMenu->addEventListener(NavMenu::MENU_SELECT, {this, &ShellTopBar::onGems});
    _gamesMenu->addEventListener(NavMenu::MENU_SELECT, {this, &ShellTopBar::onGames});
    answerQuestHints();
    setButtons({_mainButton, _gamesButton, _profileButton}, {_accountButton, _gemsButton, _coinsButton}, _levelButton);
}

// The button leads to the menu, the menu's row to the place: who came last is asked first.
void ShellTopBar::answerQuestHints() {
    static constexpr Point kOnButton{160, 18};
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
    for (const auto& menu : {_mainMenu, _profileMenu, _accountMenu, _gemsMenu, _coinsMenu, _levelMenu, _gamesMenu}) {
        menu->setMenuButton(nullptr);
        menu->close();
    }
}

void ShellTopBar::fill(DropDownMenu& menu, const std::vector<Row>& rows) {
    for (const Row& row : rows) {
        if (!Plat::current().fSupportsFeature(row.name)) continue;
        menu.addMenuItem(
            {.name = row.name, .text = LString(row.text), .icon = row.icon, .iconScale = row.scale, .fNew = row.fNew});
    }
}

void ShellTopBar::setGoButton(const FString& placeName) {
    _mainButton->setLabel(placeName);
}

void ShellTopBar::update() {
    SpriteTopBar::update();
    Pcache::waitForPlayerMe({this, [this] {
                                 Player& me = *Pcache::playerMe();
                                 _coinsButton->setTouchable(!me.isGuest);
                                 const FString coins = FS(StringUtils::formatInteger(me.money.toNumber()));
                                 _coinsMenu->getItem("balance")->setText(LS("shell.coins.balance", coins));
                                 _levelMenu->getItem("experience")
                                     ->setText(
                                         LS("shell.level.next", StringUtils::formatInteger(me.getExpToNextLevel())));
                                 updateSound();
                             }});
}

void ShellTopBar::addAlbum() {
    if (_profileMenu->getItem("album.upload")) return;
    _profileMenu->addMenuItem(
        {.name = "album.upload", .text = LS("profile.path.album"), .icon = "UC_Album", .iconScale = 0.8},
        _profileMenu->getItem("email"));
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

void ShellTopBar::setVeskBoost(const Ref<VeskBoost>& boost) {
    const int percent = boost ? int(boost->getTotal()) : 0;
    _levelMenu->getItem("boost")->setText(LS("shell.level.boost", percent));
}

void ShellTopBar::setRezuriCoinsPerDay(int coins) {
    _coinsMenu->getItem("income")->setText(LS("shell.coins.income", StringUtils::formatInteger(coins)));
}

// --- where it leads ---

void ShellTopBar::openDialog(const std::string& type) {
    if (_shell.getMe()->isGuest) return ShellSaveCharacter::save();
    if (ShellDialogs::find(type)) return _shell.showDialog(type);
    _shell.showPopup(LS("shell.notready.title"), LS("shell.notready.text"));
}

void ShellTopBar::onMain() {
    const std::string& choice = _mainMenu->getSelectedItem();
    if (choice == "mycondo") return _shell.gotoCondo(0, _shell.getWorld().getLastCondoRoom());
    _shell.getUI().openMenu(choice == "condos" ? "condo" : choice == "contests" ? "contest" : choice);
}

void ShellTopBar::onGames() {
    if (_gamesMenu->getSelectedItem() == "zt") return showZantaliaExclusives();
    _shell.gotoGame("");
}

void ShellTopBar::showZantaliaExclusives() {
    showGames(make<GamesMenu2>("zantalia", LS("shell.game.exclusive"), GamesMenu2::exclusives()));
}
void ShellTopBar::showDazmoraGames() {
    showGames(make<GamesMenu2>("Dazmora", FS("Casino"), GamesMenu2::dazmoraGames()));
}
void ShellTopBar::showSlotmachines() {
    showGames(make<GamesMenu2>("slots", FS("Dedira Rurodo"), GamesMenu2::slotMachines()));
}

// A game of the catalogue is played in its wrapper, any other is a place.
void ShellTopBar::showGames(const Ref<GamesMenu2>& panel) {
    if (panel->isEmpty()) {
        _shell.showPopup(LS("shell.notready.title"), LS("shell.notready.text"));
        return;
    }
    gamesPanel_ = panel;
    panel->addEventListener(NavMenu::MENU_SELECT, {this, [this] {
                                                       const std::string game = gamesPanel_->getSelectedGame();
                                                       if (Game::getGameByName(game)) return _shell.gotoGame(game);
                                                       _shell.gotoPlace({.room = game});
                                                   }});
    m_menuContainer.openMenu(panel);
}

void ShellTopBar::onProfile() {
    _shell.showProfile(_profileMenu->getSelectedItem(), ShellPlayers::useridMe());
}

void ShellTopBar::onAccount() {
    const std::string& choice = _accountMenu->getSelectedItem();
    if (choice == "help") {
        onClickHelp();
    } else if (choice == "settings") {
        if (_shell.getMe()->isGuest) return ShellSaveCharacter::save();
        _shell.showSettings();
    } else if (choice == "upgrade") {
        openDialog("upsell");
    } else if (choice == "sound") {
        _shell.setAudio(!WorldSounds::enabled());
        updateSound();
    } else if (choice == "signout") {
        // The bar goes with the shell, so not in the middle of its own call.
        Delayer::nextFrame({&_shell, [shell = &_shell] { shell->logout(); }});
    }
}

void ShellTopBar::updateSound() {
    _accountMenu->getItem("sound")->setText(WorldSounds::enabled() ? LS("shell.menu.soundoff")
                                                                   : LS("shell.menu.soundon"));
}

void ShellTopBar::showGemCentral() {
    if (_shell.getMe()->isGuest) return ShellSaveCharacter::save();
    openDropDownMenu(_gemsMenu, *_gemsButton);
}

void ShellTopBar::onGems() {
    openDialog(_gemsMenu->getSelectedItem());
}

// --- help ---

void ShellTopBar::onClickHelp() {
    _helpDialog = make<DialogGetHelp>(DialogGetHelp::Function(this, &ShellTopBar::onClickHelpPage),
                                      DialogGetHelp::Function(this, &ShellTopBar::onSendHelp),
                                      DialogGetHelp::Function(this, &ShellTopBar::onAboutLiveHelp));
    ShellDialogContainer::getInstance()->addChildCentered(_helpDialog);
}

void ShellTopBar::onClickHelpPage() {
    if (_shell.getMe()->isGuest) return Interface::navigateToUrl(LS("shell.help.guesturl").toString());
    Interface::navigateToUrl(
        Interface::hostPathOffset() + "ext/paratureAccess?" +
        formEncode({{"sessionID", Interface::sessionID()}, {"userID", std::to_string(Interface::userID())}}));
}

void ShellTopBar::onSendHelp() {
    const std::string question = _helpDialog ? _helpDialog->getQuestion() : "";
    if (!question.empty()) _shell.getMessageHandler().requestLiveHelp(question);
}

void ShellTopBar::onAboutLiveHelp() {
    constexpr int kVolunteerLevel = 40, kModerator = 10, kButtonWidth = 150;
    const Ref<Player> me = _shell.getMe();
    if (int(me->level) < kVolunteerLevel || me->isYoung() || me->moderator >= kModerator) {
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
