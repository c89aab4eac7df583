#include "client/menus/PlacesIsland.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTitleSize = 24, kEntrySize = 14, kEntryHeight = 18, kEntryLeft = 10;
static constexpr double kTitleTop = 10, kPictureMiddle = 175, kListMiddle = 390, kLockTop = 140, kLockWordsTop = 320;
static constexpr std::uint32_t kSilhouette = 0x8FCBF0;

PlaceTextButton::PlaceTextButton(Place& place, double size, double indent)
    : place_(&place),
      label_(addChild(TextHelper::buildDialogText(place.getDisplayName(),
                                                  TextHelper::setFormat(size, Klocalefont::BOLD, 0xFFFFFF)))) {
    const double room = PlacesIsland::kWidth - 2 * kEntryLeft - indent;
    for (; label_->width() > room && size > 10; --size) {
        label_->setTextFormat({.size = size});
        label_->setDefaultTextFormat({.size = size});
    }
    setName(place.getName());
    setButtonMode(true);
    setMouseChildren(false);
    const double blur = size * 2 / 3;
    addEventListener("rollOver",
                     {this, [this, blur] { label_->setFilters({Filter::glow(0x88AAFF, 0.8, blur, blur)}); }});
    addEventListener("rollOut", {this, [this] { label_->setFilters({}); }});
    if (!place.isNew()) return;
    auto badge = addChild(ArtLibrary::create("IconNew"));
    badge->setScale(size / kEntrySize);
    badge->setX(label_->width() + 2);
}

PlacesIsland::PlacesIsland(Place& district, const char* picture, double calloutX)
    : district_(&district),
      calloutX_(calloutX),
      panel_(addChild(ArtLibrary::create("Island_Panel_noFocus"))),
      panelOver_(addChild(ArtLibrary::create("Island_Panel_Focus"))),
      picture_(as<Container>(ArtLibrary::movie("screens/places.svg")->create(picture))),
      list_(make<Sprite>()) {
    setName(district.getName());
    panelOver_->setVisible(false);
    if (picture_) {
        addChild(picture_);
        picture_->setPosition(kWidth / 2, kPictureMiddle);
    }
    addChild(list_);
    if (lists(district) || district.isFuture()) {
        title_ = addChild(make<PlaceTextButton>(district, kTitleSize));
        title_->setPosition((kWidth - title_->width()) / 2, kTitleTop);
        title_->addEventListener("click",
                                 {this, [this] { dispatchEvent(PlaceEvent(PlaceEvent::CHOSEN, *district_)); }});
    }
    update();
}

bool PlacesIsland::lists(const Place& place) {
    return !place.excludeFromMenu() && (!place.isFuture() || ShellSettings::isFutureOn());
}

// Places in a place stand below it, a little to the right.
void PlacesIsland::update() {
    list_->removeChildren();
    entries_.clear();
    const bool fBuilt = lists(*district_);
    if (fBuilt) {
        addPictureButton(*district_);
        for (const Ref<Place>& place : district_->getPlacesInside()) {
            if (!lists(*place)) continue;
            addEntry(*place, kEntrySize, 0);
            for (const Ref<Place>& inside : place->getPlacesInside()) {
                if (lists(*inside)) addEntry(*inside, kEntrySize, kEntryLeft);
            }
        }
    }
    double y = kListMiddle - kEntryHeight * double(entries_.size()) / 2;
    for (const Ref<PlaceTextButton>& entry : entries_) {
        entry->setY(y);
        y += kEntryHeight;
    }
    if (fBuilt && !district_->isLocked()) {
        enable();
    } else {
        disable();
    }
}

void PlacesIsland::addEntry(Place& place, double size, double indent) {
    Ref<PlaceTextButton> entry = entries_.emplace_back(list_->addChild(make<PlaceTextButton>(place, size, indent)));
    entry->setX(kEntryLeft + indent);
    entry->addEventListener("rollOver", {this, [this, place = &place] { setGlow(*place, true); }});
    entry->addEventListener("rollOut", {this, [this, place = &place] { setGlow(*place, false); }});
    entry->addEventListener("click", {this, [this, place = &place] {
                                          if (!place->getName().empty()) {
                                              dispatchEvent(PlaceEvent(PlaceEvent::CHOSEN, *place));
                                          }
                                      }});
    addPictureButton(place);
}

PlaceTextButton* PlacesIsland::getEntry(int placeID) const {
    if (title_ && district_->getID() == placeID) return title_.get();
    for (const Ref<PlaceTextButton>& entry : entries_) {
        if (entry->getPlace().getID() == placeID) return entry.get();
    }
    return nullptr;
}

// --- the picture ---

DisplayObject* PlacesIsland::getPictureButton(const Place& place) const {
    return picture_ && !place.getMapSymbol().empty() ? picture_->childByName(place.getMapSymbol()) : nullptr;
}

void PlacesIsland::addPictureButton(Place& place) {
    auto button = dynamic_cast<Sprite*>(getPictureButton(place));
    if (!button || std::ranges::find(onPicture_, &place) != onPicture_.end()) return;
    onPicture_.push_back(&place);
    button->setButtonMode(true);
    button->setMouseChildren(false);
    button->addEventListener("rollOver", {this, [this, place = &place] { setGlow(*place, true); }});
    button->addEventListener("rollOut", {this, [this, place = &place] { setGlow(*place, false); }});
    button->addEventListener("click",
                             {this, [this, place = &place] { dispatchEvent(PlaceEvent(PlaceEvent::CHOSEN, *place)); }});
}

void PlacesIsland::setGlow(const Place& place, bool fOn) {
    DisplayObject* button = getPictureButton(place);
    // The ground of the whole island does not glow.
    if (button && &place != district_.get()) {
        button->setFilters(fOn ? std::vector{Filter::glow(0xFFFFFF, 0.9, 10, 10, 3)} : std::vector<Filter>());
    }
    dispatchEvent(PlaceEvent(fOn ? PlaceEvent::OVER : PlaceEvent::OUT, const_cast<Place&>(place)));
}

void PlacesIsland::select(bool fSelected) {
    panel_->setVisible(!fSelected);
    panelOver_->setVisible(fSelected);
}

// --- closed districts ---

void PlacesIsland::enable() {
    if (lock_) lock_->removeFromParent();
    lock_.reset();
    setMouseChildren(true);
    list_->setVisible(true);
    if (picture_) picture_->setColorTransform({});
}

void PlacesIsland::disable() {
    setMouseChildren(false);
    list_->setVisible(false);
    if (picture_) picture_->setColorTransform(ColorTransform::tint(kSilhouette));
    if (lock_) lock_->removeFromParent();
    lock_ = addChild(make<Sprite>());
    auto icon = lock_->addChild(ArtLibrary::create("Icon_Lock"));
    icon->setScale(2);
    icon->setPosition((kWidth - icon->width()) / 2, kLockTop);
    const bool fOpens = district_->hasLock() && lists(*district_);
    auto words = lock_->addChild(TextHelper::buildDialogText(
        fOpens ? LS("shell.place.unlock", district_->getUnlockLevel()) : LS("shell.place.comingsoon"),
        TextHelper::setFormat(20, Klocalefont::BOLD, 0xFFFFFF)));
    words->setPosition((kWidth - words->width()) / 2, kLockWordsTop);
}

}  // namespace zantalia
