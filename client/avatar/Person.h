#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/avatar/PersonAttributes.h"
#include "client/avatar/PersonEvent.h"
#include "client/core/helpers/Camera3D.h"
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

    explicit Person(unsigned bodyType = kUnknown, std::int32_t userid = 0);
    ~Person() override;
    void destroy();
    void copyFrom(const Person& other);
    std::string toString() const;
    std::int32_t getUserID() const { return m_userid; }
    // As the player's pictures (PersonImageCapture). Calls when the server has them, or will not.
    void saveImageToServer(const Callback<void()>& done = nullptr) const;
    std::nullptr_t personGpu() const { return nullptr; }
    void removeGpu() {}

    // --- items ---
    void addItem(const std::string& url, bool fBypassCache = false, std::int32_t itemid = 0);
    void removeItem(const std::string& url, bool fCache = true);
    void removeAllItems(bool fCache = true);
    void removePart(PersonPart& part, bool fCache);
    void cacheItem(const std::string& url, std::int32_t itemid = 0);
    void holdItem(const std::string& url);  // as cached: somebody is about to make its parts
    void removeCachedItem(const std::string& url, bool fDestroy = true);
    void clearCache();
    bool isWearingItem(const std::string& url) const;
    bool isCachedItem(const std::string& url) const;
    std::vector<std::string> getWornItems() const { return m_wornItems; }
    // From a description that somebody has already, and art by its file below "i/".
    void createPartsForItem(const std::string& url, const runtime::Xml& description, std::int32_t itemid = 0,
                            runtime::Container* partsClip = nullptr);
    void setItemVisible(const std::string& url, bool fVisible);
    bool isTattoo(const std::string& url) const;
    std::string findItemUrl(const std::string& text) const;  // of the last part whose item's address has it

    void wearEffect(const Ref<PersonEffect>& effect);
    void onEffectLoaded(const Ref<PersonEffect>& effect);
    void removeAllEffects();
    bool hasEffects() const { return !m_effects.empty(); }
    PersonEffect* getEffect(const std::string& url) const;
    bool isEffect(const std::string& url) const { return getEffect(url); }

    bool isItemLoaded(const std::string& url) const;
    bool isCachedItemLoaded(const std::string& url) const;
    bool isAllWornItemsLoaded() const;
    bool isAllCachedItemsLoaded() const;
    static bool hasFailed(const std::string& url);  // when somebody last asked for it
    bool isAllPartsLoaded() const { return !m_wornItems.empty() && isAllWornItemsLoaded(); }
    unsigned getPercentLoaded() const;
    void setItemLoadCallback(Callback<void(const std::string& url)> callback) { m_itemLoadCallback = callback; }

    // --- parts, the topmost first ---
    void forEachPart(const PartFunction& function) const;
    void forEachPartOfItem(const std::string& url, const PartFunction& function) const;
    void forEachCachedPart(const PartFunction& function) const;
    void forEachPartOfCachedItem(const std::string& url, const PartFunction& function) const;
    void addPartToDisplayList(const Ref<PersonPart>& part, bool fAddToGroup = true);
    PersonFace* getFace() const { return m_face.get(); }  // none before the first part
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
    int getAnimationMode() const { return m_animationMode; }
    PersonPart* getPartAtPoint(runtime::Point stage) const;
    void removeDynamicParts();
    void enableItemAnimationAll(bool fOn);
    void addFxToItem(const std::string& effectURL, const std::string& itemURL, const std::string& name);
    void updateItemAura(const std::string& url, std::int32_t itemid);

    // --- body and display ---
    void setDisplayMode(unsigned mode);
    unsigned getDisplayMode() const { return m_displayMode; }
    bool isHeadOnly() const { return m_displayMode == kModeHeadOnly; }
    bool isFemale() const { return getBodyType() == kFemale; }
    bool isMale() const { return getBodyType() == kMale || getBodyType() == kMale2; }
    unsigned getBodyType() const { return m_attributes.m_bodyType; }
    void setBodyType(unsigned type);
    bool hasEmbeddedSound() const;
    const PersonAttributes& attributes() const { return m_attributes; }

    // --- frames ---
    void update();
    void forceRedraw();
    void enableAnimationDebug(bool fOn);  // shows the joints, too
    bool render(bool fForce = false);     // whether the order changed
    // Whether there is something to see: it takes a moment to draw a new figure.
    bool isDrawn() const { return m_shownView != 0; }
    bool isSettled() const;  // it shows all that it wears, from the side that it should
    void setVisible(bool fVisible);

    // --- facing, in radians ---
    double getViewAngle(double angle) const;
    void rotate(double angle, double rate = 3.141592653589793, bool fShortestPath = false);
    void rotateTo(double angle, double rate = 6.283185307179586);
    void setCameraAngle(double angle);
    double getCameraAngle() const;
    bool isRotating() const;
    PersonView& getView() const { return *m_view; }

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
    double getPartScale(const std::string& marker) const { return m_attributes.partScale(marker); }
    const std::map<std::string, double>& getScale() const { return m_attributes.m_scaleParts; }
    double getOverallScale(bool fSaved = true) const;
    double getHeightScale(bool fSaved = true) const { return getOverallScale(fSaved); }
    double getWidthScale(bool fSaved = true) const;
    double getScaleUpperLeg() const { return getPartScale("leg_upper_left_marker"); }
    double getScaleLowerLeg() const { return getPartScale("leg_lower_left_marker"); }
    double getScaleUpperArm() const { return getPartScale("arm_upper_left_marker"); }
    double getScaleLowerArm() const { return getPartScale("arm_lower_left_marker"); }
    void setEyeScale(double scale);
    double getEyeScale() const { return m_attributes.m_eyeScale; }
    void setEyeOffset(runtime::Point offset);
    runtime::Point getEyeOffset() const { return {m_attributes.m_eyeOffsetX, m_attributes.m_eyeOffsetY}; }
    void forceEyesOpen(bool fOpen);

    // --- place ---
    void setPosition(double a, double b, double c);
    void setPosition(const Position& p) { setPosition(p.m_a, p.m_b, p.m_c); }
    void setScreenPosition(double x, double y, double depth = 0);
    // Whoever holds the figure puts it on the screen: it only takes its size from the camera.
    void setHeldInPlace(bool fHeld);
    void setCamera(const Ref<Camera3D>& camera);
    const Ref<Camera3D>& getCamera() const { return m_camera; }
    const Position& getBasePosition() const { return m_basePosition; }
    Position getOffsetBasePosition() const;
    const Position& getAdjustedBasePosition() const { return m_animationBasePosition; }
    runtime::Point getScreenPosition() const { return m_screenPoint; }
    runtime::Point getStagePosition() const;
    void setOffset(double height, double duration = 0);
    double getOffset() const;
    int updateShoeOffsetY();
    int getVehicleOffset() const { return m_vehicleOffset; }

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
    PersonAnimationLibrary& getAnimationLibrary() const { return *m_library; }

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
    void startLoader(const std::string& url, std::int32_t itemid);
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
    void setColor(std::int32_t& current, std::int32_t* saved, ColorSetter setter, std::uint32_t color, int alpha);
    void customizePart(PersonPart& part);
    void takeShoeOffset(PersonPart& part);
    void takeVehicleOffset(PersonPart& part);
    void glide();
    void onCameraChange();
    void placeOnScreen();
    void drawJoints();

    std::int32_t m_userid;
    unsigned m_displayMode = kModeNormal;
    int m_animationMode = 0;
    bool m_fDestroyed = false;
    std::vector<std::string> m_wornItems;    // in the order they were put on
    std::vector<std::string> m_cachedItems;  // the oldest first
    Parts m_cachedParts;
    Parts m_loadQueue;  // the first one is loading
    Parts m_tattoos, m_masks;
    std::vector<Ref<PersonEffect>> m_effects;
    std::vector<Ref<ClothesItemLoader>> m_loaders;
    static inline std::vector<std::string> m_failedItemURLs;

    Ref<PersonFace> m_face;
    std::map<std::string, Ref<PersonPartGroup>> m_groups;          // by marker
    std::map<std::string, Ref<PersonPartGroup>> m_optionalGroups;  // by name
    Ref<PersonView> m_view;
    Ref<PersonAnimationLibrary> m_library;
    PersonAttributes m_attributes;
    std::int32_t m_skinColor = -1, m_hairColor = -1, m_eyeColor = -1, m_eyebrowColor = -1;
    std::shared_ptr<runtime::Pixels> m_skinFill;
    double m_overallScale = 1, m_widthScale = 1;

    Position m_basePosition, m_animationBasePosition;
    runtime::Point m_screenPoint;
    bool m_fHeldInPlace = false;
    Ref<Camera3D> m_camera;
    Ref<PersonOffset> m_offset;
    int m_shoeOffset = 0, m_vehicleOffset = 0;

    Callback<void(const std::string& url)> m_itemLoadCallback;
    bool m_fForceRender = false;
    bool m_fPaused = false;
    int m_shownView = 0;  // 0: none yet
    Ref<runtime::Sprite> m_animationDebug;
    std::unique_ptr<FigureFrame> m_frame;  // as it is drawn
};

}  // namespace zantalia
