#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/ValueTween.h"
#include "client/shell/Place.h"
#include "runtime/Clip.h"

namespace zantalia {

class Popover;
using runtime::DisplayObject;

// The words of one place on its island. Places that hold others show them beside their words, in a list that unfolds
// under the pointer. Raises "click".
class PlaceTextButton : public runtime::Sprite {
public:
    PlaceTextButton(Place& place, const FString& text, double size, double room);
    // For fingers: all of this box takes the tap, and not only the words, which stand at (0, 0).
    void makeRow(const runtime::Rect& box);
    void makeTitle(const runtime::Rect& box);  // the same, its words in the middle
    void addInside(const Ref<PlaceTextButton>& entry);

    Place& getPlace() const { return *place_; }
    // A finger's first tap only shows what is inside. True: it did.
    bool unfoldsForFinger();
    double height() const override { return label_->height(); }

private:
    void unfold();
    void fold();

    Ref<Place> place_;
    runtime::Rect box_;
    Ref<LocaleTextField> label_;
    Ref<runtime::Sprite> inside_;
    std::vector<Ref<PlaceTextButton>> entries_;
    Ref<ValueTween> unfolding_;
    Ref<Popover> open_;
};

// Lights one thing, or lets it go dark again.
class ButtonTween : public runtime::Shared {
public:
    void start(DisplayObject& target, bool fShow);
    void stop(const DisplayObject* target = nullptr);  // of that one, or whatever it works on

private:
    runtime::Weak<DisplayObject> target_;
    Ref<ValueTween> tween_;
};

// A district on the map of the world: its picture, in which every place is a button, and the list of its places. Raises
// PlaceEvents.
class PlacesIsland : public runtime::Sprite {
public:
    static constexpr double kWidth = 220, kHeight = 492;

    // `picture` is the name of the district's drawing.
    PlacesIsland(Place& district, const char* picture, double calloutX);

    void update();
    void select(bool fSelected);
    // For fingers the chosen one is at least so wide, with its places beside its picture; the others are only pictures.
    static bool isForFingers();
    static constexpr double kOpenWidth = 424, kOpenHeight = 512;
    void setBox(const runtime::Rect& box);
    double getPictureWidth() const;
    runtime::Rect getBox() const { return {x(), y(), size_.x, size_.y}; }
    // Its name, for whoever shows the island: far away its own words are too small.
    const Ref<LocaleTextField>& getSign() const { return sign_; }
    void placeSign(double menuWidth, bool fNearerAtRight);
    Place& getDistrict() const { return *district_; }
    double getCalloutX() const { return calloutX_; }
    PlaceTextButton* getEntry(int placeID) const;
    DisplayObject* getPictureButton(const Place& place) const;
    bool isEnabled() const { return !lock_; }
    double width() const override { return size_.x * scaleX(); }
    double height() const override { return size_.y * scaleY(); }

private:
    static bool lists(const Place& place);
    static std::vector<std::string> namesOf(const Place& place);
    void list();
    Ref<PlaceTextButton> makeEntry(Place& place, const FString& text);
    void placeEntries();
    void placePicture();
    void placeLock();
    static FString nameInside(const Place& place, const Place& group);
    void addPictureButton(Place& place);
    Place& meantBy(Place& building) const;
    void setGlow(const Place& place, bool fOn);
    void enable();
    void disable();
    void showPlaces();

    Ref<Place> district_;
    double calloutX_;
    runtime::Point size_{kWidth, kHeight};
    bool fSelected_ = false;
    Ref<DisplayObject> panel_, panelOver_;
    Ref<runtime::Container> picture_;
    Ref<PlaceTextButton> title_;
    Ref<LocaleTextField> sign_, about_;
    Ref<runtime::Sprite> list_;
    std::optional<std::vector<std::string>> names_;  // of all that is listed
    std::vector<Ref<PlaceTextButton>> entries_;
    std::vector<const Place*> onPicture_;
    Ref<ButtonTween> lighting_ = runtime::make<ButtonTween>(), dimming_ = runtime::make<ButtonTween>();
    Ref<runtime::Sprite> lock_;
};

// What happens to a place on the map.
class PlaceEvent : public runtime::Event {
public:
    static constexpr char CHOSEN[] = "placeChosen", OVER[] = "placeOver", OUT[] = "placeOut";

    PlaceEvent(runtime::EventType type, Place& place) : Event(type), place(&place) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<PlaceEvent>(*this); }

    Ref<Place> place;
};

}  // namespace zantalia
