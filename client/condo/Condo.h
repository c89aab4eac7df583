#pragma once
#include <functional>
#include <set>
#include <vector>

#include "client/boot/Component.h"
#include "client/condo/FurnitureItem.h"
#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/quests/IQuestHintDisplay.h"
#include "client/world/WorldEvent.h"
#include "runtime/InputEvents.h"
#include "runtime/Sprite.h"

namespace zantalia {

class CondoDrawer;
class CondoEditor;
class CondoEditorEvent;
class CondoGarden;
class CondoInfoMessageHandler;
class CondoRater;
class CondoRefusedEvent;
class CondoToolBar;
class CondoTownMessageHandler;
class DialogBase2;
class EventInventoryItemAction;
class FurnitureEvent;
class FurnitureObject;
class HelperTotemParty;
class IFurnitureObject;
class Item;
class Player;
class RoomObject;
struct OutfitEntry;
class SittableFurnitureObject;
class SpriteModal;
class WorldClientInterface;

// What makes a room a home: it loads the owner's furniture, lets him move it, keeps it, and shows visitors what
// happens. One class in several files, a subject each.
class Condo : public runtime::Sprite, public IWorldClientInit, public IQuestHintDisplay {
public:
    enum Mode { kModeNormal, kModeInspect, kModeEdit };

    Condo();
    ~Condo() override;
    void worldClientInit(const Ref<WorldClientInterface>& world) override;

    const Ref<WorldClientInterface>& getWorldInterface() const { return world_; }
    int getUserID() const { return userID_; }
    Player* getPlayer() const;  // who plays here
    CondoEditor* getEditor() const { return editor_.get(); }
    CondoInfoMessageHandler* getInfoMessageHandler() const { return infoHandler_.get(); }
    CondoToolBar* getToolBar() const { return toolBar_.get(); }
    CondoGarden* getGarden() const { return garden_.get(); }  // only there
    runtime::Container* getUIParent() const { return uiParent_.get(); }
    // A tool's window over the room, the middle of its upper edge there. A second tap on the tool closes it,
    // and so does another tool.
    void toggleWindow(const std::string& name, const std::function<Ref<SpriteModal>()>& make, runtime::Point top);

    // --- rights, modes, what lies over the room (Condo.cpp) ---
    void enableEdit(bool fCan);
    void changeRight(bool fMay);  // to move a crew's furniture, while its member is here
    void onMyDetails(int crew);
    void setMode(Mode mode);
    Mode getMode() const { return mode_; }
    bool canOpenUI() const { return bool(drawer_); }
    void openUI(bool fNavigateToNew = false);
    void showUI(bool fVisible);
    void enableToolbar(bool fEnable);
    bool placeHint(const Ref<runtime::DisplayObject>& hint, const std::string& text) override;
    bool doLink(const std::string& link, const SystemLink::Parameter& parameter);
    void onReceivedRating(int owner, int hundredths);
    void onBuyRoom(int itemid);  // 0: only the offers changed

    // --- the furniture list (CondoFurniture.cpp) ---
    void requestFurniture(bool fRoomOnly = false, bool fReadRoom = false);
    void onHomeChanged();  // by its owner, elsewhere or in a way that his program doesn't tell
    void onReceivedFurniture(std::vector<Ref<FurnitureItem>> items);
    void onReceivedFurnitureUpdate(const std::vector<Ref<FurnitureItem>>& items);
    void updateFurniture(bool fBroadcast = true);
    void setItemStatus(FurnitureItem& item, const std::string& status);
    void forgetItem(const Ref<FurnitureItem>& item);  // it is no more
    void placeAllItemsInRoom(const std::optional<Position>& position = {});
    const std::vector<Ref<FurnitureItem>>& getFurniture() const { return items_; }
    // Arrangements: how a room was furnished, kept and put back.
    void wearOutfit(const std::vector<OutfitEntry>& entries);
    bool isOutfitEmpty() const;
    void removeAll(bool fSave = true);

    // --- seats (CondoSeating.cpp) ---
    void updateSlot(int userid, int slot, bool fTaken);

    // --- shopping (CondoShopping.cpp) ---
    void onBuyFromQuickShop(const Ref<Item>& item, bool fPlace = true);
    void onBuyItems();
    void openGiftShop();
    void takeInHand(const Ref<FurnitureItem>& item);

private:
    struct Snapshot {
        std::string type;
        int width = 0, height = 0, offset = 20;
    };

    // Condo.cpp
    void readDescription();
    void onRoomLoaded();
    void onAcceptedConnection();
    void onReturn();
    void completeInit();
    void addRater();
    void askForOwner();
    void showParty();
    void showSigns();
    void onLeaveCondo();
    void captureScreenShot();
    void cleanup();
    void makeDrawer();
    void removePopupDialogs();
    void showPopup(const FString& title, const FString& text, runtime::Point middle);

    // CondoFurniture.cpp
    std::vector<Ref<FurnitureItem>> readRoomFurniture() const;
    void mergeKnown(FurnitureItem& known, FurnitureItem& now);
    void showItem(const Ref<FurnitureItem>& item, bool fReplace = false);
    void furnitureChanged();
    void updateMusicPacks();
    void removeDeadFlowers();
    void removeFurnitureItem(const Ref<FurnitureItem>& item);
    void takePlace(FurnitureItem& item, const FurnitureObject& piece) const;
    void showToOthers(FurnitureObject& inHand);
    void onFurnitureObjectPlaced(CondoEditorEvent& event);
    void onFurnitureObjectRemoved(CondoEditorEvent& event);
    void onFurnitureObjectChanged(CondoEditorEvent& event);
    void onEnterEditMode();
    void onExitEditMode();
    void onSurfaceChanged();
    void onFurnitureRefused(CondoRefusedEvent& event);
    void onFurnitureChangeState(FurnitureEvent& event);
    FString lostWith(const FurnitureItem& item) const;
    void onFurnitureItemPlace(EventInventoryItemAction& event);
    void onFurnitureItemRemove(EventInventoryItemAction& event);
    void onFurnitureItemSell(EventInventoryItemAction& event);

    // CondoSeating.cpp
    void onUserEnter(WorldEvent& event);
    void onUserExit(WorldEvent& event);
    void onUserWalk(WorldEvent& event);
    void onSlotWalkStop(WorldEvent& event);
    void onPathBlocked() { pathBlocked_ = true; }
    void onClickToSit(runtime::MouseEvent& event);
    void onMouseDownOnSeat(runtime::MouseEvent& event);
    void enableSlots(FurnitureObject& piece);
    void disableSlots(FurnitureObject& piece);
    void letStandUp(SittableFurnitureObject& piece);
    void listenToSeat(SittableFurnitureObject& piece, bool fOn);
    void updateTaken(SittableFurnitureObject& piece);
    bool isOnMyWay(const SittableFurnitureObject& piece) const;
    void sit(int slot, int userid);
    bool isAtSeat(int slot, int userid) const;
    void walkToSeat(SittableFurnitureObject& piece, int slot);
    std::optional<Position> floorBefore(const SittableFurnitureObject& piece, int slot) const;

    // CondoShopping.cpp
    void onClickToBuy(runtime::MouseEvent& event);
    void onClickRoom(runtime::MouseEvent& event);
    bool isInspecting(const runtime::MouseEvent& event) const;
    void showGiver(const FurnitureItem& item, const Ref<FurnitureObject>& piece, const Ref<DialogBase2>& shop);
    void onBuyGift(const Ref<Item>& item);
    bool enableGiftEdit(const Ref<FurnitureItem>& item);

    Ref<WorldClientInterface> world_;
    Ref<CondoTownMessageHandler> townHandler_;
    Ref<CondoEditor> editor_;
    Ref<CondoInfoMessageHandler> infoHandler_;
    int userID_ = 0;
    Ref<runtime::Sprite> uiParent_;  // over the room
    Ref<CondoDrawer> drawer_;
    Ref<CondoToolBar> toolBar_;
    Ref<CondoRater> rater_;
    runtime::Weak<SpriteModal> toolWindow_;
    Ref<HelperTotemParty> party_;  // of the sister world
    runtime::Weak<RoomObject> garland_;
    Ref<CondoGarden> garden_;
    Mode mode_ = kModeNormal;
    Snapshot snapshot_;
    bool hideUI_ = false, accepted_ = false, questHintActive_ = false;
    runtime::Weak<runtime::DisplayObject> room_;  // that it is in

    std::vector<Ref<FurnitureItem>> items_;
    std::set<int> soldRanks_;
    bool firstList_ = false;
    Ref<Cancellable> saveSoon_, extendSoon_;

    std::vector<int> users_;  // in the room, in the order in which they came
    bool pathBlocked_ = false;

    int newGiftItemID_ = 0;
    Ref<FurnitureItem> newGift_;
};

}  // namespace zantalia
