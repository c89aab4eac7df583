#pragma once
#include "client/shellui/ShellUIBase.h"

namespace zantalia {

class AuctionMenu;
class CondoMenu;
class ContestMenu;
class EventsMenu;
class GamesMenu;
class PlacesMenu3;
class ShopMenu;
class ToasterUpsells;
class VeskMeter;

// The screen of this world: its menus over the whole screen, the meter of prize tokens, the things to throw.
class ShellUI : public ShellUIBase {
public:
    explicit ShellUI(Shell& shell);
    ~ShellUI() override;

    void destroy() override;
    void setHeight(double height) override;
    void closeAll() override;
    void enableUI(const Ref<RoomUISettings>& settings) override;
    bool isNavigationEnabled() override;
    void updatePlayer(Player* player) override;
    void updatePlace(const Ref<Place>& place, int owner, const std::string& game) override;
    void updatePlayerState() override;

    // --- menus: "games", "places", "shop", "condo", "directory", "contest", "auction", "events", "dazmora", "slots",
    // "gems", "throwables" ---
    void openMenu(const std::string& key, const std::string& submenu = {}) override;
    void onClickGames();
    void onClickPlaces();
    void onClickShop();
    void onClickCondo(const std::string& submenu = {});
    void onClickContests();
    void onClickAuctions();
    void onClickEvents(const std::string& submenu = {});
    void updatePlacesMenu() override;

    void showChatPlayers(bool fShow) override;
    bool fChatPlayersHidden() override;

    VeskMeter* getVeskMeter() const { return m_veskMeter.get(); }

private:
    void addWorldParts() override;
    void onPrizeWheel();
    bool mayShowTopBar(const std::string& room) const;
    void sayNotReady();
    void onPlaceChosen();
    void openPlaceMenu(const Place& place);
    void closePlaceMenu();

    bool m_enablePrizePrompt = true;  // the room allows it

    Ref<DisplayObject> m_placeMenu;  // in the room
    Ref<VeskMeter> m_veskMeter;
    Ref<ToasterUpsells> m_toasterUpsells;
    Ref<GamesMenu> m_gamesMenu;
    Ref<PlacesMenu3> m_placesMenu;
    Ref<ShopMenu> m_shopMenu;
    Ref<CondoMenu> m_condoMenu;
    Ref<ContestMenu> m_contestMenu;
    Ref<EventsMenu> m_eventsMenu;
    Ref<AuctionMenu> m_auctionMenu;
};

}  // namespace zantalia
