#include "client/menus/TopBarMenus.h"

#include "client/boot/Plat.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Player.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellSettings.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/DrawUtils.h"
#include "client/world/WorldSounds.h"

namespace zantalia {

using namespace runtime;

static FString number(double value) { return FS(StringUtils::formatInteger(value)); }

// --- account ---

AccountMenu::AccountMenu(bool fSignOut, bool fPlatinumPurchase, const Xml& helpOptions)
    : DropDownMenu(190), fPlatinumPurchase_(fPlatinumPurchase) {
    addMenuItem({.name = "settings", .text = LS("shell.menu.settings")});
    addMenuItem({.name = "help", .text = LS("shell.menu.help")});
    for (const Xml& option : helpOptions.children()) {
        addMenuItem({.name = option["url"], .link = option["url"], .text = LString(option["text"])});
    }
    addMenuItem({.name = "sound", .text = {}});
    if (fSignOut) addMenuItem({.name = "signout", .text = LS("shell.menu.signout")});
}

bool AccountMenu::isSoundOn() const { return WorldSounds::enabled(); }

void AccountMenu::update(const Player& me) {
    getItem("sound")->setText(isSoundOn() ? LS("shell.menu.soundoff") : LS("shell.menu.soundon"));
    const bool fSaves = HelperLoginData::canBeSaved(me);
    DropDownMenuItem* save = getItem("save");
    if (fSaves && !save) {
        addMenuItem({.name = "save", .link = "dialog/save", .text = LS("shell.menu.save")}, getItem("settings"));
    } else if (!fSaves && save) {
        removeMenuItem(*save);
    }
    const bool fMayRise = Plat::current().fSupportsResidencyPurchase() &&
                          (!me.isMember || (fPlatinumPurchase_ && me.isPlatinumInvited() && !me.isPlatinum));
    DropDownMenuItem* upgrade = getItem("upgrade");
    if (fMayRise && !upgrade) {
        addMenuItem({.name = "upgrade", .text = LS("shell.menu.upgrade")}, getItem("help"));
    } else if (!fMayRise && upgrade) {
        removeMenuItem(*upgrade);
    }
    // Residents can join the club.
    if (fMayRise) getItem("upgrade")->setText(LS(me.isMember ? "shell.menu.club" : "shell.menu.upgrade"));
}

// --- coins ---

CoinsMenu::CoinsMenu() : DropDownMenu(190) { addMenuItem({.name = "balance"}); }

void CoinsMenu::update(const Player& me) {
    getItem("balance")->setText(LS("shell.coins.balance", number(me.money.toNumber())));
}

void CoinsMenu::showIncome(const char* name, const char* text, int coins) {
    if (!getItem(name)) {
        if (coins <= 0) return;
        addMenuItem({.name = name}, getItem(kEarn));
    }
    getItem(name)->setText(LS(text, number(coins)));
}

void CoinsMenu::addHatchlingIncome(int coins) {
    showIncome("hatchlings", "shell.coins.hatchlings", hatchlings_ += coins);
}

void CoinsMenu::setRezuriIncome(int coins) { showIncome("income", "shell.coins.income", coins); }

// --- level ---

LevelMenu::LevelMenu() : DropDownMenu(200) { addMenuItem({.name = "experience"}); }

void LevelMenu::setVeskToLevelUp(int experience, int tokens, bool fHighest) {
    getItem("experience")->setText(fHighest ? LS("shell.level.highest") : LS("shell.level.next", number(experience)));
    DropDownMenuItem* way = getItem("tokens");
    if (!fHighest) {
        if (!way) way = addMenuItem({.name = "tokens"}, getItem("boost")).get();
        way->setText(LS("shell.level.tokens", number(tokens)));
    } else if (way) {
        removeMenuItem(*way);
    }
}

void LevelMenu::setVeskBoost(const Ref<VeskBoost>& boost) {
    const int percent = boost ? boost->total : 0;
    DropDownMenuItem* row = getItem("boost");
    if (percent <= 0) {
        if (row) removeMenuItem(*row);
        return;
    }
    if (!row) row = addMenuItem({.name = "boost"}).get();
    row->setText(LS("shell.level.boost", percent));
}

// --- gems ---

// The partners' offers join with what opens them.
static constexpr std::pair<const char*, const char*> kGemWays[] = {
    {"onIAP", "payment/buygems"},          {"onBuyGems", "payment/buygems"},
    {"onGemCentral", "dialog/gemcentral"}, {"onTapjoy", "dialog/oddjobs"},
    {"onMobile", "payment/mobile"},        {"onFacebook", "account/promotions"},
    {"onCoupon", "account/promotions"},    {"onInviteFriends", "profile/friends.invite"}};

static std::string linkOfGemWay(const std::string& handler) {
    for (const auto& [name, link] : kGemWays) {
        if (handler == name) return link;
    }
    return {};
}

GemChoiceMenu::GemChoiceMenu(bool fShowFree) : DropDownMenu(200) {
    listen("addedToStage", this, [] { onOpened(); });
    for (const Xml& way : ShellSettings::getInstance()->getGemsMenuXML().children()) {
        const std::string link = linkOfGemWay(way["handler"]);
        const bool fFree = way.name() != "purchase";
        if (link.empty() || (fFree && !fShowFree)) continue;
        const RowColor color = way["highlight"] == "true" ? RowColor::Yellow : RowColor::None;
        addMenuItem(
            {.name = link, .link = link, .text = LString(way["header"]), .icon = way["icon"], .highlightColor = color});
        if (way["young"] == "false") forGrownUps_.push_back(link);
    }
}

void GemChoiceMenu::update(const Player& me) {
    if (!me.isYoung()) return;
    for (const std::string& link : std::exchange(forGrownUps_, {})) {
        if (DropDownMenuItem* row = getItem(link)) removeMenuItem(*row);
    }
}

void GemChoiceMenu::showBestOffer(const std::string& title, int gems) {
    constexpr const char* kLink = "dialog/bestoffer";
    if (!ShellSettings::getInstance()->gemChoiceShowFreeCount()) return;
    const FString about = LS("shell.gems.offer", title, gems);
    if (DropDownMenuItem* row = getItem(kLink)) return title.empty() ? removeMenuItem(*row) : row->setText(about);
    if (title.empty()) return;
    addMenuItem(
        {.name = kLink, .link = kLink, .text = about, .icon = "Icon_GemCentral", .highlightColor = RowColor::Gray},
        getItem("payment/buygems"));
}

void GemChoiceMenu::showHouseAd(const Ref<DisplayObject>& ad) {
    constexpr double kMargin = 8, kBelowRows = 1000;
    if (ShellSettings::getInstance()->getGemsMenuXML().child("bottomAd")["provider"] != "ztAd") return;
    if (houseAd_) houseAd_->removeFromParent();
    ad->setScale(1);
    const double scale = (DropDownMenu::width() / scaleX() - 2 * kMargin) / ad->width(), height = ad->height() * scale;
    houseAd_ = make<Sprite>();
    houseAd_->setTouchable(false);
    DrawUtils::fillRect(houseAd_->graphics(), 0, 0, 1, height + kMargin, 0, 0);
    ad->setScale(scale);
    ad->setPosition(kMargin, kMargin);
    houseAd_->addChild(ad);
    houseAd_->setY(kBelowRows);
    addChild(houseAd_);
    updateLayout();
}

}  // namespace zantalia
