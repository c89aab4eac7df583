#pragma once
#include <map>
#include <vector>

#include "client/condo/CondoEditorEvent.h"
#include "client/condo/FurnitureFactory.h"
#include "client/condo/FurnitureObject.h"
#include "runtime/InputEvents.h"

namespace runtime {
class Timer;
}

namespace zantalia {

class BackgroundFurnitureObject;
class Cancellable;
class CondoTheme;
class DecalFurnitureObject;
class PlaneObject3D;
class PositionTween;
class Room;
class SittableFurnitureObject;
class TextureFurnitureObject;

// Shows the furniture of one room of a home, and lets the owner move it: one piece at a time is in hand, follows the
// pointer and shows whether it may be put down. Raises CondoEditorEvent.
class CondoEditor : public runtime::EventDispatcher {
public:
    CondoEditor(runtime::Container& uiParent, const Ref<WorldClientInterface>& world);
    ~CondoEditor() override;
    void makeCondo();  // the wide form of the living room
    void cleanup();

    // --- what stands here ---
    void addFurnitureItem(const Ref<FurnitureItem>& item, bool fEdit = false, bool fReplace = false);
    void loadMissing();  // what failed while there was no connection
    void removeFurnitureItem(const Ref<FurnitureItem>& item);
    void removeFurniture(const Ref<FurnitureObject>& piece);  // it can be shown again
    // What stood on a table that is gone, or has another height now, goes to the top of what is below it. This comes by
    // itself a second after others' last news; who puts a table away himself needn't wait.
    void dropWhatHangs();
    void updateFurnitureCursor(FurnitureObject* piece = nullptr);
    IFurnitureObject* getFurnitureObjectForItem(const FurnitureItem& item) const;
    Ref<FurnitureItem> getFurnitureItemForObject(const IFurnitureObject* object) const;
    SittableFurnitureObject* getFurnitureObjectForSlot(int slot) const;
    bool isWall(const runtime::DisplayObject* object) const;
    bool isFloor(const runtime::DisplayObject* object) const;
    static bool isTheme(const runtime::DisplayObject* object);

    // --- by hand ---
    void enableInteractiveEdit(bool fOn, runtime::DisplayObject& room);
    void enableEditMode(bool fOn, bool fInspects = false);  // with the lens, all pieces are at rest
    bool isEditing() const { return placingFurniture_ || exitEditMode_; }
    FurnitureObject* getPlacingFurniture() const { return placingFurniture_.get(); }
    bool canPlace(FurnitureObject& piece);  // it may climb onto a table by that
    bool isNewInHand() const { return placingFurniture_ && !exitEditMode_ && !stoodAt_; }  // never put down yet
    bool isGliding(const FurnitureObject& piece) const;  // to where somebody else has put it
    void remove();  // back to the drawer with what is in hand; asks first when something would be lost
    void letGo();   // of it: back to the drawer, where it stood, or where a finger has brought it

private:
    struct Entry {
        runtime::Weak<FurnitureItem> item;
        Ref<IFurnitureObject> object;
    };
    struct Floor {
        double left, right, front, back;
    };

    // CondoEditor.cpp
    void readFloor();
    void addClouds();
    std::vector<PlaneObject3D*> planes() const;
    PlaneObject3D* plane(std::string_view name) const;
    std::vector<Ref<FurnitureObject>> pieces() const;
    void onMade(const Ref<IFurnitureObject>& object, const Ref<FurnitureItem>& item, bool fEdit);
    void apply(const Ref<IFurnitureObject>& object, const Ref<FurnitureItem>& item, bool fEdit);
    void report(const char* type, const Ref<IFurnitureObject>& object = nullptr);

    // CondoEditorSurfaces.cpp
    void applyBackground(BackgroundFurnitureObject& background);
    void showOwnView();
    void applyTexture(TextureFurnitureObject& texture, const FurnitureItem& item);
    bool removeTexture(TextureFurnitureObject& texture, const std::string& location);
    void applyTheme(CondoTheme& theme);
    void removeThemes();
    template <class T>
    std::vector<Ref<T>> registered() const;

    // CondoEditorPlacing.cpp
    void placeFurnitureInRoom(const Ref<FurnitureObject>& piece, const Ref<FurnitureItem>& item, bool fEdit);
    bool isPositionInRoom(const FurnitureItem& item) const;
    bool glide(const Ref<FurnitureObject>& piece, const Ref<FurnitureItem>& item);
    void layDecal(DecalFurnitureObject& decal, const FurnitureItem& item);
    void assignSeats(SittableFurnitureObject& piece, FurnitureItem& item);
    void settle(const Ref<FurnitureObject>& piece);
    void updateWalkableArea(const FurnitureObject& piece, bool fFree);
    void updateStackedItems();
    void dropSoon();

    // CondoEditorDragging.cpp
    void take(const Ref<FurnitureObject>& piece);
    void onMouseDown(runtime::MouseEvent& event);
    void onMouseUp(runtime::MouseEvent& event);
    void onPressOver();
    bool isTap(const runtime::MouseEvent& event);
    void onPinch(runtime::PinchEvent& event);
    void holdAt(Point pointer);
    void onMouseClick(runtime::MouseEvent& event);
    void onMouseMove(runtime::MouseEvent& event);
    void onKeyDown(runtime::KeyboardEvent& event);
    void pickUp(const Ref<FurnitureObject>& piece, runtime::MouseEvent& event);
    void putDown();
    void endEdit();
    void putDownInSight();
    void putAway(const Ref<FurnitureObject>& piece);
    void hold(FurnitureObject& piece);
    void listenToMoves(bool fOn);
    void setPlacingTransform();
    void updateAutoScroll();
    void onEnterFrame();
    void turn(bool fLeft);
    void scale(double by);
    bool isCovered() const;
    bool climbOrFall(FurnitureObject& piece, bool& fDone);
    void leaveBehind(const FurnitureObject& carrier);
    void liftWhatStandsOn(const FurnitureObject& carrier);  // to its top, which is higher or lower now

    // CondoEditorFollowing.cpp
    void updatePlacingPosition(bool fVertical = false);
    void movePlacingTo(Point pointer, bool fVertical = false);  // in the window
    bool isCovered(const FurnitureObject& piece) const;
    void bringIntoSight();
    bool findPlaceNearFinger();
    void followWithDecal(DecalFurnitureObject& decal, Point at, Point pointer);
    Position onWall(FurnitureObject& piece, Point at);
    bool climbAtEdge(FurnitureObject& piece, Point at, const Position& p);
    Position heldInside(const FurnitureObject& piece, Position p) const;

    std::vector<Entry> furniture_;
    std::vector<Ref<FurnitureObject>> goneTables_;  // what stands on one knows it until it has fallen
    Floor floor_{};
    Ref<WorldClientInterface> worldInterface_;
    std::vector<runtime::Weak<RoomObject>> condoElements_;  // what belongs to the room itself
    // What a view has taken the place of.
    std::vector<std::pair<runtime::Weak<RoomObject>, Ref<runtime::DisplayObject>>> ownView_;
    Ref<FurnitureFactory> furnitureFactory_;
    runtime::Container& uiParent_;
    runtime::Weak<TextureFurnitureObject> selectedTexture_;
    bool seatLimitWarningShown_ = false;
    // Where nobody lives, things may stand anywhere: such rooms are furnished with care.
    const bool isFree_;
    std::map<FurnitureObject*, Ref<PositionTween>> moves_;

    Ref<FurnitureObject> placingFurniture_;
    bool exitEditMode_ = false;  // it has been put down: the end of the tap is awaited
    bool editMode_ = false, fInspects_ = false;
    Point dragOffset_;
    std::optional<Point> pickedUpAt_;                  // while it may be a tap
    std::optional<std::pair<Position, int>> stoodAt_;  // and its view; none for what comes from the drawer
    bool fingerHolds_ = false, fPinches_ = false;
    double lastX_ = 0, lastKeyTime_ = 0, pinched_ = 0;
    runtime::Weak<runtime::DisplayObject> moveSource_;
    Ref<runtime::Timer> startEditTimer_, releaseTimer_;
    Ref<Cancellable> fallSoon_;
};

}  // namespace zantalia
