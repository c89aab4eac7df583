/*
 * Brings the player to a card table, either through a menu of stakes or by a choice made from his
 * coins. Once the player is loaded, start goes to buildUI or determineDefaultRoom, and both lead
 * to choose. Those who may gamble pass a check of the buy-in there, which ends in a popup if the
 * coins fall short; others go to the free-chip room of the same level. Both the menu and the popup
 * appear through show, and close ends the component's hold on itself.
 */
#include "client/poker/PokerGameMenu.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/poker/PokerRoomData.h"
#include "client/poker/ZantaliaPokerGameUI.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldDataStore.h"

namespace zantalia {

using runtime::Clip;
using runtime::make;
using Stakes = PokerRoomData;

// Decides between tables for coins and tables for free chips, and with it the pictures on the
// doors and whether the purse is checked.
static bool mayGambleAtTables() { return Pcache::playerMe()->canGamble(); }

// The order matters: determineDefaultRoom takes the first entry as the least buy-in and uses the
// number of thresholds reached as an index. The menu has room for three levels at most.
std::vector<PokerGameMenu::Level> PokerGameMenu::levels() {
    if (Kworld::current().fDazmora()) {
        return {{Stakes::QV_SMALL_STAKES_ID, Stakes::QV_SMALL_STAKES_MIN_BUYIN, Stakes::QV_SMALL_STAKES_BLIND},
                {Stakes::QV_LARGE_STAKES_ID, Stakes::QV_LARGE_STAKES_MIN_BUYIN, Stakes::QV_LARGE_STAKES_BLIND}};
    }
    return {{Stakes::ZT_TUNA_STAKES_ID, Stakes::ZT_TUNA_STAKES_MIN_BUYIN, Stakes::ZT_TUNA_STAKES_BLIND},
            {Stakes::ZT_SHARK_STAKES_ID, Stakes::ZT_SHARK_STAKES_MIN_BUYIN, Stakes::ZT_SHARK_STAKES_BLIND},
            {Stakes::ZT_WHALE_STAKES_ID, Stakes::ZT_WHALE_STAKES_MIN_BUYIN, Stakes::ZT_WHALE_STAKES_BLIND}};
}

bool PokerGameMenu::initComponent(const Ref<NamedValues>& params) {
    // Without parameters the flag is false, so the room is chosen without a menu.
    const bool fShowMenu = params && params->get("fShowMenu").flag();
    // The component holds itself from here until close() lets go. A path that ends without close()
    // would keep it alive for good.
    self_ = Ref<PokerGameMenu>(this);
    modal_ = make<SpriteModal>();
    Pcache::waitForPlayerMe({this, [this, fShowMenu] { start(fShowMenu); }});
    return true;
}

void PokerGameMenu::start(bool fShowMenu) { fShowMenu ? buildUI() : determineDefaultRoom(); }

void PokerGameMenu::show(const Ref<runtime::DisplayObject>& content) {
    modal_->removeChildren();
    modal_->addChild(content);
    modal_->listen("escape", this, &PokerGameMenu::close);
    modal_->showModal();
}

void PokerGameMenu::close() {
    modal_->removeChildren();
    modal_->close();
    removeFromParent();
    // Comes last because this may be the final reference; no member may be touched after it.
    self_.reset();
}

void PokerGameMenu::buildUI() {
    constexpr double kDoor = 200;
    const Ref<Clip> menu = ArtLibrary::create<Clip>("PokerLobby");
    const std::vector<Level> all = levels();
    // With two levels everything moves right by 200 / 2 = 100, half a door.
    const double aside = all.size() < 3 ? kDoor / 2 : 0;  // two doors stand in the middle
    for (std::size_t i = 0; i < 3; ++i) {
        // Finding a part also shows or hides it and shifts it, so each name may be asked for only
        // once per door; a second call would shift it twice.
        const auto part = [&](const char* name) {
            runtime::DisplayObject* found = menu->childByName(name + std::to_string(i));
            if (!found) throw std::logic_error(std::string("The lobby's drawing has no ") + name);
            found->setVisible(i < all.size());
            found->setX(found->x() + aside);
            return found;
        };
        auto* button = dynamic_cast<Clip*>(part("buttonType"));
        auto* buyin = dynamic_cast<runtime::TextField*>(part("txtBuyin"));
        auto* blind = dynamic_cast<runtime::TextField*>(part("txtBlind"));
        auto* blinds = dynamic_cast<runtime::TextField*>(part("lblBlind"));
        // part() makes both pictures visible, then the wrong one is hidden. The call for the other
        // one is there for its showing and shifting, though its result is not used.
        part(mayGambleAtTables() ? "chip" : "coin")->setVisible(false);
        part(mayGambleAtTables() ? "coin" : "chip");
        // A door without a level has been hidden by now and must not reach all[i], which would lie
        // past the end.
        if (i >= all.size()) continue;
        blinds->setText(LS("poker.blinds").toString());
        buyin->setText(StringUtils::formatInteger(all[i].buyin));
        // The small blind and twice that: 50 gives 50 and 100.
        blind->setText(TextHelper::abbreviateNumber(all[i].blind, true) + "/" +
                       TextHelper::abbreviateNumber(2 * all[i].blind, true));
        // The level is copied into the handler, since the list is gone when the click comes.
        const auto chosen = [this, level = all[i]](runtime::MouseEvent&) { choose(level); };
        mimics_.push_back(make<SimpleButtonMimic>(button, SimpleButtonMimic::Function(this, chosen)));
    }
    auto heading = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = 24, .color = Colors::Ink}, LS("poker.chooseRoom"), 380);
    heading->setPosition(120, 18);
    menu->addChild(heading);
    const auto closes = [this](runtime::MouseEvent&) { close(); };
    mimics_.push_back(make<SimpleButtonMimic>(
        dynamic_cast<Clip*>(menu->childByName("buttonClose")), SimpleButtonMimic::Function(this, closes)));
    show(menu);
}

void PokerGameMenu::determineDefaultRoom() {
    const std::vector<Level> all = levels();
    const std::int64_t coins = Pcache::playerMe()->money.to64();
    // Whoever cannot pay the cheapest level gets the popup at once. Players with free chips are
    // not held back by their coins.
    if (mayGambleAtTables() && coins < all[0].buyin) return showNotEnough(all[0].buyin);
    std::size_t level = 0;
    if (Kworld::current().fDazmora()) {
        // The comparison serves as the index: 0 below the threshold, 1 from it upwards.
        level = coins >= Stakes::QV_DEFAULT_THRESHOLD_TO_LARGE_STAKES;
    } else {
        // Adds up two comparisons: no threshold reached gives 0, one gives 1 and both give 2.
        level = (coins >= Stakes::ZT_DEFAULT_THRESHOLD_TO_TUNA) + (coins >= Stakes::ZT_DEFAULT_THRESHOLD_TO_WHALE);
    }
    choose(all[level]);
}

void PokerGameMenu::choose(const Level& level) {
    if (ZantaliaPokerGameUI::sitsFor(level.buyin)) return close();  // who came anew would lose his chips in the pot
    if (mayGambleAtTables()) return sendToPokerRoom(level);
    // A free-chip room has the ID of its level plus a fixed offset.
    gotoRoom(level.id + Stakes::FREE_CHIPS);
}

void PokerGameMenu::sendToPokerRoom(const Level& level) {
    // Needed although determineDefaultRoom compares coins too: a click in the menu comes here
    // unchecked, and the default level may cost more than the cheapest.
    if (Pcache::playerMe()->money.to64() < level.buyin) return showNotEnough(level.buyin);
    // Only the way to a coin table leaves this entry; free tables skip it.
    WorldDataStore::addItem("pokerbuyin", Pcache::useridMe());
    gotoRoom(level.id);
}

void PokerGameMenu::gotoRoom(int mode) {
    // close() drops the component's own reference, so this one keeps it alive until the call is
    // done.
    const Ref<PokerGameMenu> keep(this);
    close();
    SystemLink::navigateTo("place/card_game?details=kTagCustomGame2,INTEGER," + std::to_string(mode));
}

void PokerGameMenu::showNotEnough(int coins) {
    const Ref<Clip> popup = ArtLibrary::create<Clip>("classNotEnoughCoins");
    const auto label = [&](const char* key, runtime::Rect box, double size, std::uint32_t color) {
        auto text = TextHelper::buildCenteredLabel(
            {.font = Klocalefont::BOLD, .size = size, .color = color}, LS(key), box.width);
        text->setPosition(box.x, box.y);
        // The labels lie above the drawing, and the last one belongs to the button; they must let
        // the clicks through.
        text->setTouchable(false);
        popup->addChild(text);
    };
    label("poker.youNeed", {12, 8, 276, 24}, 16, Colors::Cream);
    label("poker.toJoin", {20, 98, 260, 20}, 14, Colors::Ink);
    // A drawing without this field still gives a popup, only without the amount.
    if (auto* amount = dynamic_cast<runtime::TextField*>(popup->childByName("txtCoins")))
        amount->setText(StringUtils::formatInteger(coins));
    const auto closes = [this](runtime::MouseEvent&) { close(); };
    mimics_.push_back(make<SimpleButtonMimic>(
        dynamic_cast<Clip*>(popup->childByName("buttonOK")), SimpleButtonMimic::Function(this, closes)));
    label("poker.ok", {84, 131, 132, 22}, 15, Colors::Ink);
    // The old modal, perhaps with the menu in it, has to go before show() fills the new one.
    modal_->close();
    modal_ = make<SpriteModal>();  // of its own size
    show(popup);
}

// Two names lead to the same component; the parameters, not the name, decide whether the menu
// appears.
static const Components::Entry<PokerGameMenu> kPokerGameMenuModule("pokermenu");
static const Components::Entry<PokerGameMenu> kPokerGameMenuModule2("pokerdialog");

}  // namespace zantalia
