#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/avatar/PersonAttributes.h"
#include "client/avatar/PersonEvent.h"
#include "client/rooms/Camera3D.h"
#include "runtime/Sprite.h"
#include "runtime/Xml.h"

namespace zantalia {

class Animation3D;
class Animation3DSequence;
class ClothesItemLoader;
class IPersonPart;
class PersonAnimationLibrary;
class PersonEffect;
class PersonFace;
class PersonOffset;
class PersonPart;
class PersonPartGroup;
class PersonView;
class Skeleton;
struct FigureFrame;
using runtime::Callback;

// The drawn figure of one player. It wears items, known by their addresses, loads what they are drawn with, keeps what
// was taken off for a while, and moves. Raises the events of PersonEvent. It needs no room: on its own it stands where
// its camera sees its position.
class Person : public runtime::Container {
public:
    enum BodyType : unsigned { kUnknown = 0, kFemale = 1, kMale = 2, kMale2 = 4 };
    enum DisplayMode : unsigned { kModeNormal = 0, kModeHeadOnly = 1 };
    using Parts = std::vector<Ref<PersonPart>>;
    using PartFunction = std::function<void(PersonPart&)>;
    using Markers = std::vector<std::string>;

    static inline bool kPauseAllAnimation = false;
    static inline bool kForceHairdecOnTopOfHat = true;
    static inline double bitmapAnimationScale = 2;
    static inline unsigned kCacheLimit = 50;  // of taken-off items, for each figure
    static void usePackageModules(bool fOn);

    explicit Person(unsigned bodyType = kUnknown, int userid = 0);
    ~Person() override;
    void destroy();
    void copyFrom(const Person& other);
    std::string toString() const;
    int getUserID() const { return userid_; }
    // As the player's pictures (PersonImageCapture). Calls when the server has them, or will not.
    void saveImageToServer(const Callback<void()>& done = nullptr) const;
    std::nullptr_t personGpu() const { return nullptr; }
    void removeGpu() {}

    // --- items ---
    void addItem(const std::string& url, bool fBypassCache = false, int itemid = 0);
    void removeItem(const std::string& url, bool fCache = true);
    void removeAllItems(bool fCache = true);
    void removePart(PersonPart& part, bool fCache);
    void cacheItem(const std::string& url, int itemid = 0);
    void holdItem(const std::string& url);  // as cached: somebody is about to make its parts
    void removeCachedItem(const std::string& url, bool fDestroy = true);
    void clearCache();
    bool isWearingItem(const std::string& url) const;
    bool isCachedItem(const std::string& url) const;
    std::vector<std::string> getWornItems() const { return wornItems_; }
    // From a description that somebody has already, and art by its file below "i/".
    void createPartsForItem(const std::string& url, const runtime::Xml& description, int itemid = 0,
                            runtime::Container* partsClip = nullptr);
    void setItemVisible(const std::string& url, bool fVisible);
    bool isTattoo(const std::string& url) const;
    std::string findItemUrl(const std::string& text) const;  // of the last part whose item's address has it

    void wearEffect(const Ref<PersonEffect>& effect);
    void onEffectLoaded(const Ref<PersonEffect>& effect);
    void removeAllEffects();
    bool hasEffects() const { return !effects_.empty(); }
    PersonEffect* getEffect(const std::string& url) const;
    bool isEffect(const std::string& url) const { return getEffect(url); }

    bool isItemLoaded(const std::string& url) const;
    bool isCachedItemLoaded(const std::string& url) const;
    bool isAllWornItemsLoaded() const;
    bool isAllCachedItemsLoaded() const;
    static bool hasFailed(const std::string& url);  // when somebody last asked for it
    bool isAllPartsLoaded() const { return !wornItems_.empty() && isAllWornItemsLoaded(); }
    unsigned getPercentLoaded() const;
    void setItemLoadCallback(Callback<void(const std::string& url)> callback) { itemLoadCallback_ = callback; }

    // --- parts, the topmost first ---
    void forEachPart(const PartFunction& function) const;
    void forEachPartOfItem(const std::string& url, const PartFunction& function) const;
    void forEachCachedPart(const PartFunction& function) const;
    void forEachPartOfCachedItem(const std::string& url, const PartFunction& function) const;
    void addPartToDisplayList(const Ref<PersonPart>& part, bool fAddToGroup = true);
    PersonFace* getFace() const { return face_.get(); }  // none before the first part
    void hideParts(const Markers* markers = nullptr, const std::string& excludeItemURL = {});
    void unhideParts(const Markers* markers = nullptr);
    template <class T>
    T* getPartOfType() const {
        T* found = nullptr;
        forEachPart([&](PersonPart& part) {
            if (T* wanted = dynamic_cast<T*>(&part)) found = wanted;
        });
        return found;
    }
    void hideCar(bool fHide);
    int getAnimationMode() const { return animationMode_; }
    PersonPart* getPartAtPoint(runtime::Point stage) const;
    void removeDynamicParts();
    void enableItemAnimationAll(bool fOn);
    void addFxToItem(const std::string& effectURL, const std::string& itemURL, const std::string& name);
    void updateItemAura(const std::string& url, int itemid);

    // --- body and display ---
    void setDisplayMode(unsigned mode);
    unsigned getDisplayMode() const { return displayMode_; }
    bool isHeadOnly() const { return displayMode_ == kModeHeadOnly; }
    bool isFemale() const { return getBodyType() == kFemale; }
    bool isMale() const { return getBodyType() == kMale || getBodyType() == kMale2; }
    unsigned getBodyType() const { return attributes_.bodyType; }
    void setBodyType(unsigned type);
    bool hasEmbeddedSound() const;
    const PersonAttributes& attributes() const { return attributes_; }

    // --- frames ---
    void update();
    void forceRedraw();
    void enableAnimationDebug(bool fOn);  // shows the joints, too
    bool render(bool fForce = false);     // whether the order changed
    // Whether there is something to see: it takes a moment to draw a new figure.
    bool isDrawn() const { return shownView_ != 0; }
    bool isSettled() const;  // it shows all that it wears, from the side that it should
    void setVisible(bool fVisible);

    // --- facing, in radians ---
    double getViewAngle(double angle) const;
    void rotate(double angle, double rate = 3.141592653589793, bool fShortestPath = false);
    void rotateTo(double angle, double rate = 6.283185307179586);
    void setCameraAngle(double angle);
    double getCameraAngle() const;
    bool isRotating() const;
    PersonView& getView() const { return *view_; }

    // --- colours, 0xRRGGBB; 4294967295 while there is none ---
    void setSkinColor(std::uint32_t color, int alpha = 255, bool fTemporary = false);
    void setHairColor(std::uint32_t color, int alpha = 255, bool fTemporary = false);
    void setEyeColor(std::uint32_t color, int alpha = 255, bool fTemporary = false);
    void setEyebrowColor(std::uint32_t color, int alpha = 255);
    void resetSkinColor() { setSkinColor(getSkinColor()); }
    void resetHairColor() { setHairColor(getHairColor()); }
    void resetEyeColor() { setEyeColor(getEyeColor()); }
    std::uint32_t getSkinColor(bool fSaved = true) const;
    std::uint32_t getHairColor(bool fSaved = true) const;
    std::uint32_t getEyeColor(bool fSaved = true) const;
    std::uint32_t getEyebrowColor(bool fSaved = true) const;
    void setBitmapFill(const std::shared_ptr<runtime::Pixels>& pattern, const std::string& fillType);

    // --- proportions ---
    void setScale(double upperLeg, double lowerLeg, double upperArm, double lowerArm, double height, double width);
    using runtime::DisplayObject::setScale;
    void resetScale(bool fApplyScaleEffects = false);
    void setOverallScale(double scale, bool fTemporary = false);
    void setHeightScale(double scale, bool fTemporary = false);
    void setWidthScale(double scale, bool fTemporary = false);
    void setPartScale(const std::string& marker, double scale);
    double getPartScale(const std::string& marker) const { return attributes_.partScale(marker); }
    const std::map<std::string, double>& getScale() const { return attributes_.scaleParts; }
    double getOverallScale(bool fSaved = true) const;
    double getHeightScale(bool fSaved = true) const { return getOverallScale(fSaved); }
    double getWidthScale(bool fSaved = true) const;
    double getScaleUpperLeg() const { return getPartScale("leg_upper_left_marker"); }
    double getScaleLowerLeg() const { return getPartScale("leg_lower_left_marker"); }
    double getScaleUpperArm() const { return getPartScale("arm_upper_left_marker"); }
    double getScaleLowerArm() const { return getPartScale("arm_lower_left_marker"); }
    void setEyeScale(double scale);
    double getEyeScale() const { return attributes_.eyeScale; }
    void setEyeOffset(runtime::Point offset);
    runtime::Point getEyeOffset() const { return {attributes_.eyeOffsetX, attributes_.eyeOffsetY}; }
    void forceEyesOpen(bool fOpen);

    // --- place ---
    void setPosition(double a, double b, double c);
    void setPosition(const Position& p) { setPosition(p.a, p.b, p.c); }
    void setScreenPosition(double x, double y, double depth = 0);
    // Whoever holds the figure puts it on the screen: it only takes its size from the camera.
    void setHeldInPlace(bool fHeld);
    void setCamera(const Ref<Camera3D>& camera);
    const Ref<Camera3D>& getCamera() const { return camera_; }
    const Position& getBasePosition() const { return basePosition_; }
    Position getOffsetBasePosition() const;
    const Position& getAdjustedBasePosition() const { return animationBasePosition_; }
    runtime::Point getScreenPosition() const { return screenPoint_; }
    runtime::Point getStagePosition() const;
    void setOffset(double height, double duration = 0);
    double getOffset() const;
    int updateShoeOffsetY();
    int getVehicleOffset() const { return vehicleOffset_; }

    // --- animations ---
    Animation3D* addAnimation(const std::string& url, const std::string& name = {}, bool fLoadNow = true);
    void addAnimationSequence(const std::string& url, const std::string& name = {});
    bool startAnimation(const std::string& name, bool fMayQueue = false, bool fLoop = false, bool fAtOnce = false,
                        bool fCache = false);
    bool queueAnimation(const std::string& name, bool fLoop = false, bool fCache = false);
    void unqueueAnimation(const std::string& name);
    void clearAnimationQueue();
    bool stopAnimation(const std::string& name = {}, bool fInterrupt = false);
    void pauseAnimation(bool fPause);
    void setDefaultPose(const std::string& name, bool fLoop = false, bool fReturnToDefault = false);
    std::string getDefaultPose() const;
    Animation3D* getAnimation(const std::string& name) const;
    Animation3D* getAnimationByURL(const std::string& url) const;
    Animation3DSequence* getAnimationSequence(const std::string& name) const;
    bool hasAnimation(const std::string& name) const;
    const std::map<std::string, Ref<Animation3D>>& getAnimations() const;  // by name
    Animation3D* getActiveAnimation() const;
    bool isAnimating() const;
    void clipAnimations(const std::optional<runtime::Rect>& rect);
    PersonAnimationLibrary& getAnimationLibrary() const { return *library_; }

    // --- bounds, in the space given ---
    std::optional<runtime::Rect> getHeadBounds(const DisplayObject* space) const;  // none without a head
    runtime::Rect getPartBounds(const DisplayObject* space, const std::string& location) const;
    unsigned getHeight(const DisplayObject* space) const;

    void placeBehind(const std::string& marker, const std::string& other, bool fForceNext = false);
    void placeAfter(const std::string& marker, const std::string& other);

private:
    struct Description;  // of an item, while its parts are made

    // Items and their parts.
    void guessBodyType(const std::string& url);
    void startLoader(const std::string& url, int itemid);
    void onItemLoaded(ClothesItemLoader& loader);
    void onItemFailed(ClothesItemLoader& loader);
    bool takeFromCache(const std::string& url);
    void clearItem(const std::string& url);
    Ref<PersonPart> makePart(const Description& item, const runtime::Xml& part) const;
    void addNewPart(const Ref<PersonPart>& part, bool fGrouped, bool fWorn);
    bool takeArtFrom(runtime::Container* clip, PersonPart& part);
    void queuePart(const Ref<PersonPart>& part);
    void unqueuePart(const PersonPart& part);
    void loadNextPart();
    void onPartLoaded(PersonPart& part) { partLoaded(part, false); }
    void partLoaded(PersonPart& part, bool fFromCache);
    void partFailed(PersonPart& part, bool fFromCache);
    bool showLoadedPart(PersonPart& part);  // whether its item is whole now
    void itemLoaded(const std::string& url);
    void failItem(const std::string& url);
    bool loadsInThisMode(const PersonPart& part) const;

    // Groups and their order.
    using Row = std::vector<DisplayObject*>;  // from the back to the front
    void makeGroups();
    PersonPartGroup* addGroup(const std::string& name, const Markers& markers);
    PersonPartGroup* chooseGroup(PersonPart& part);
    PersonPartGroup* groupOf(const std::string& marker) const;
    PersonPartGroup* optionalGroup(const std::string& name) const;
    void leaveGroup(PersonPart& part);
    void sortByDepth();
    void sortLegs(Row& row) const;
    void sortArms(Row& row) const;
    void placeOptionalGroups(Row& row) const;
    bool preparePictures(const Skeleton& skeleton, int view);
    std::vector<PersonPartGroup*> groups() const;

    // Masks, tattoos, cars.
    void applyMask(PersonPart& mask, PersonPart& part) const;
    void applyMasksAndTattoos(PersonPart& part);
    void removeMasksAndTattoos(PersonPart& part, bool fCache);
    void updateCar();
    void showCar(class PersonPartCar& car);

    // Look and place.
    using ColorSetter = void (PersonPart::*)(std::uint32_t color);
    void setColor(int& current, int* saved, ColorSetter setter, std::uint32_t color, int alpha);
    void customizePart(PersonPart& part);
    void takeShoeOffset(PersonPart& part);
    void takeVehicleOffset(PersonPart& part);
    void glide();
    void onCameraChange();
    void placeOnScreen();
    void drawJoints();

    int userid_;
    unsigned displayMode_ = kModeNormal;
    int animationMode_ = 0;
    bool fDestroyed_ = false;
    std::vector<std::string> wornItems_;    // in the order they were put on
    std::vector<std::string> cachedItems_;  // the oldest first
    Parts cachedParts_;
    Parts loadQueue_;  // the first one is loading
    Parts tattoos_, masks_;
    std::vector<Ref<PersonEffect>> effects_;
    std::vector<Ref<ClothesItemLoader>> loaders_;
    static inline std::vector<std::string> failedItemURLs_;

    Ref<PersonFace> face_;
    std::map<std::string, Ref<PersonPartGroup>> groups_;          // by marker
    std::map<std::string, Ref<PersonPartGroup>> optionalGroups_;  // by name
    Ref<PersonView> view_;
    Ref<PersonAnimationLibrary> library_;
    PersonAttributes attributes_;
    int skinColor_ = -1, hairColor_ = -1, eyeColor_ = -1, eyebrowColor_ = -1;
    std::shared_ptr<runtime::Pixels> skinFill_;
    double overallScale_ = 1, widthScale_ = 1;

    Position basePosition_, animationBasePosition_;
    runtime::Point screenPoint_;
    bool fHeldInPlace_ = false;
    Ref<Camera3D> camera_;
    Ref<PersonOffset> offset_;
    int shoeOffset_ = 0, vehicleOffset_ = 0;

    Callback<void(const std::string& url)> itemLoadCallback_;
    bool fForceRender_ = false;
    bool fPaused_ = false;
    int shownView_ = 0;  // 0: none yet
    Ref<runtime::Sprite> animationDebug_;
    std::unique_ptr<FigureFrame> frame_;  // as it is drawn
};

}  // namespace zantalia
