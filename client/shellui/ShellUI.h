#pragma once
#include <map>

#include "client/model/ActionItem.h"
#include "client/shellui/ShellUIBase.h"

namespace zantalia {

class NavMenu;
class ToasterUpsells;
class VeskMeter;

// The screen of this world: its menus over the whole screen, the meter of prize tokens, the things to throw.
class ShellUI : public ShellUIBase {
public:
    static const ActionItem::Ids kThrowItemIDs;

    explicit ShellUI(Shell& shell);
    ~ShellUI() override;

    void destroy() override;
    void fitLetters() override;
    void setHeight(double height) override;
    void closeAll() override;
    void enableUI(const Ref<RoomUISettings>& settings) override;
    bool isNavigationEnabled() override;
    void updatePlayer(Player* player) override;
    void updatePlace(const Ref<Place>& place, int owner, const std::string& game) override;
    void updatePlayerState() override;

    // Those of ShellMenus, and "gems", "throwables" of the bars.
    void openMenu(const std::string& key, const std::string& submenu = {}) override;
    void choosePlace(const Ref<Place>& place) override;
    void updatePlacesMenu() override;  // and the others with places

    void showChatPlayers(bool fShow) override;
    bool fChatPlayersHidden() override;

    runtime::DisplayObject* meter() const override;

private:
    void addWorldParts() override;
    void placeMeter();
    void onPrizeWheel();
    bool mayShowTopBar(const std::string& room) const;
    void sayNotReady();
    void openOwnMenu(const std::string& key, const std::string& submenu);
    void openPlaceMenu(const Place& place);
    void closePlaceMenu();

    bool enablePrizePrompt_ = true;  // the room allows it

    Ref<DisplayObject> placeMenu_;  // in the room
    Ref<VeskMeter> veskMeter_;
    Ref<ToasterUpsells> toasterUpsells_;
    std::map<std::string, Ref<NavMenu>> ownMenus_;  // that were opened, by key
};

}  // namespace zantalia
