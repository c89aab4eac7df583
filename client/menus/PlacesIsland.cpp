#include "client/menus/PlacesIsland.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/HelperString.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Popover.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Meant.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTitleSize = 24, kEntrySize = 14, kEntryHeight = 18, kEntryLeft = 10;
static constexpr double kTitleTop = 10, kPictureMiddle = 175, kListMiddle = 390, kLockTop = 140, kLockWordsTop = 320;
static constexpr std::uint32_t kSilhouette = 0x8FCBF0;

// For fingers.
static constexpr double kLettersForFingers = 24, kRowForFingers = 76, kTitleForFingers = 70, kRowPadding = 12,
                        kInset = 8, kRowWidth = 228;

// --- words ---

PlaceTextButton::PlaceTextButton(Place& place, const FString& text, double size, double room)
    : place_(&place),
      label_(
          addChild(TextHelper::buildDialogText(text, TextHelper::setFormat(size, Klocalefont::BOLD, Colors::Cream)))) {
    for (; label_->width() > room && size > 10; --size) {
        label_->setTextFormat({.size = size});
        label_->setDefaultTextFormat({.size = size});
    }
    label_->setMouseEnabled(false);
    setName(place.getName());
    setButtonMode(true);
    DrawUtils::fillRect(graphics(), 0, 0, label_->width(), label_->height(), 0, 0);
    const double blur = size * 2 / 3;
    listen("rollOver", this, [this, blur] { label_->setFilters({Filter::glow(0x88AAFF, 0.8, blur, blur)}); });
    listen("rollOut", this, [this] { label_->setFilters({}); });
    if (!place.isNew()) return;
    auto badge = addChild(ArtLibrary::create("IconNew"));
    badge->setTouchable(false);
    badge->setScale(size / kEntrySize);
    badge->setX(label_->width() + 2);
}

void PlaceTextButton::makeRow(const Rect& box) {
    constexpr double kGap = 2, kShade = 0.45;
    box_ = box;
    graphics().clear();
    DrawUtils::fillRect(graphics(), box.x, box.y, box.width, box.height, 0, 0);
    DrawUtils::fillRoundRect(
        graphics(), box.x, box.y + kGap, box.width, box.height - 2 * kGap, Colors::Ink, 20, kShade);
}

void PlaceTextButton::makeTitle(const Rect& box) {
    setPosition(box.center().x - label_->width() / 2, box.center().y - label_->height() / 2);
    makeRow({box.x - x(), box.y - y(), box.width, box.height});
}

void PlaceTextButton::addInside(const Ref<PlaceTextButton>& entry) {
    constexpr double kArrowRoom = 16, kPadding = 5, kNarrowest = 120;
    const bool fForFingers = PlacesIsland::isForFingers();
    if (!inside_) {
        auto arrow = addChild(ArtLibrary::create("MC_dropdown_arrow"));
        arrow->setTouchable(false);
        arrow->setRotation(-90);
        if (fForFingers) arrow->setScale(1.6);
        arrow->setPosition(
            fForFingers ? kRowWidth - 3 * kRowPadding : label_->width() + 3, label_->height() / 2 + arrow->width() / 2);
        inside_ = make<Sprite>();
        inside_->setX(label_->width() + kArrowRoom);
        if (!fForFingers) {
            listen("rollOver", this, &PlaceTextButton::unfold);
            listen("rollOut", this, &PlaceTextButton::fold);
        }
    }
    const double pitch = fForFingers ? kRowForFingers : entry->height(), above = (pitch - entry->height()) / 2;
    entry->setPosition(kPadding + (fForFingers ? kRowPadding : 0), 2 + pitch * double(entries_.size()) + above);
    entries_.push_back(inside_->addChild(entry));
    double width = fForFingers ? kRowWidth : kNarrowest;
    if (fForFingers) entry->makeRow({-kRowPadding, -above, width, pitch});
    for (const Ref<PlaceTextButton>& one : entries_) width = std::max(width, one->width() + 2 * kPadding);
    inside_->graphics().clear();
    DrawUtils::fillRoundRect(inside_->graphics(), 0, 0, width, pitch * double(entries_.size()) + 4, 0, 12, 0.92);
}

// Unfolding takes a moment, so that a pointer on its way elsewhere opens nothing.
void PlaceTextButton::unfold() {
    constexpr double kFrom = -2, kUnfold = 500;
    if (parent()) parent()->addChild(this);
    addChild(inside_);
    if (PlacesIsland::isForFingers()) {
        const double height = double(entries_.size()) * kRowForFingers + 4, middle = y() + label_->height() / 2;
        const double lowest = PlacesIsland::kOpenHeight - kInset - height;
        inside_->setPosition(box_.right() + kInset, std::max(kInset, std::min(middle - height / 2, lowest)) - y());
    }
    const auto step = ValueTween::Function(this, [this](double value) { inside_->setScaleY(std::max(0.0, value)); });
    unfolding_ = make<ValueTween>(step, step, kFrom, 1, kUnfold);
    inside_->setScaleY(0);
}

void PlaceTextButton::fold() {
    open_ = nullptr;
    if (unfolding_) unfolding_->stop();
    inside_->removeFromParent();
}

bool PlaceTextButton::unfoldsForFinger() {
    if (!inside_ || inside_->parent() || !PlacesIsland::isForFingers()) return false;
    unfold();
    open_ = make<Popover>(*inside_, *this, Popover::Function(this, &PlaceTextButton::fold));
    return true;
}

// --- light ---

void ButtonTween::start(DisplayObject& target, bool fShow) {
    constexpr double kGlowTime = 300;
    stop();
    if (!fShow && target_ && target_ != &target) target_->setFilters({});
    target_ = Weak<DisplayObject>(&target);
    const bool fLit = !target.filters().empty();
    if (!fShow && !fLit) return;
    const auto step = ValueTween::Function(this, [this](double glow) {
        if (!target_) return;
        target_->setFilters(
            glow > 0 ? std::vector{Filter::glow(Colors::White, glow, 10, 10, 3)} : std::vector<Filter>());
    });
    tween_ = make<ValueTween>(step, step, fLit ? target.filters()[0].alpha : 0, fShow ? 1 : 0, kGlowTime);
}

void ButtonTween::stop(const DisplayObject* target) {
    if (tween_ && (!target || target_ == target)) std::exchange(tween_, nullptr)->stop();
}

// --- the island ---

PlacesIsland::PlacesIsland(Place& district, const char* picture, double calloutX)
    : district_(&district),
      calloutX_(calloutX),
      panel_(addChild(ArtLibrary::create("Island_Panel_noFocus"))),
      panelOver_(addChild(ArtLibrary::create("Island_Panel_Focus"))),
      picture_(as<Container>(ArtLibrary::movie("screens/places.svg")->create(picture))),
      sign_(TextHelper::buildDialogText(
          district.getDisplayName(), TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Cream))),
      list_(make<Sprite>()) {
    setName(district.getName());
    panelOver_->setVisible(false);
    if (picture_) {
        addChild(picture_);
        picture_->setPosition(kWidth / 2, kPictureMiddle);
        // What is no place of its own leads to the district: its ground, a lighthouse.
        picture_->setButtonMode(true);
        picture_->listen("click", this, [this] { dispatchEvent(PlaceEvent(PlaceEvent::CHOSEN, *district_)); });
    }
    sign_->setTextFormat({.align = TextAlign::Center});
    sign_->setMouseEnabled(false);
    sign_->setAlpha(0.8);
    if (isForFingers()) {
        addChild(sign_);
        about_ = addChild(TextHelper::buildDialogText(
            district.getDescription(), TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream)));
        about_->setTextFormat({.align = TextAlign::Center});
        about_->setMultiline(true);
        about_->setWordWrap(true);
        about_->setMouseEnabled(false);
    }
    addChild(list_);
    if (lists(district) || district.isFuture()) {
        const double width = isForFingers() ? kOpenWidth - kRowWidth - 2 * kInset : kWidth;
        title_ =
            addChild(make<PlaceTextButton>(district, district.getDisplayName(), kTitleSize, width - 2 * kEntryLeft));
        title_->setPosition((width - title_->width()) / 2, kTitleTop);
        title_->listen("click", this, [this] { dispatchEvent(PlaceEvent(PlaceEvent::CHOSEN, *district_)); });
    }
    update();
}

bool PlacesIsland::isForFingers() { return Plat::current().fSupportsTouchInput(); }

bool PlacesIsland::lists(const Place& place) {
    return !place.excludeFromMenu() && (!place.isFuture() || ShellSettings::isFutureOn());
}

void PlacesIsland::update() {
    const bool fBuilt = lists(*district_);
    if (const auto names = namesOf(*district_); !names_ || *names_ != names) {
        names_ = names;
        list();
    }
    if (fBuilt && !district_->isLocked()) {
        enable();
    } else {
        disable();
    }
}

std::vector<std::string> PlacesIsland::namesOf(const Place& place) {
    std::vector<std::string> names;
    if (!lists(place)) return names;
    names.push_back(place.getDisplayName().toString());
    for (const Ref<Place>& inside : place.getPlacesInside()) {
        const auto more = namesOf(*inside);
        names.insert(names.end(), more.begin(), more.end());
    }
    return names;
}

// Only when there is something new: what is made anew while one presses it would lose its click.
void PlacesIsland::list() {
    list_->removeChildren();
    entries_.clear();
    if (lists(*district_)) {
        for (const Ref<Place>& place : district_->getPlacesInside()) {
            if (!lists(*place)) continue;
            auto entry = entries_.emplace_back(list_->addChild(makeEntry(*place, place->getDisplayName())));
            for (const Ref<Place>& inside : place->getPlacesInside()) {
                if (lists(*inside)) entry->addInside(makeEntry(*inside, nameInside(*inside, *place)));
            }
        }
    }
    placeEntries();
}

void PlacesIsland::placeEntries() {
    const double count = double(entries_.size());
    if (!isForFingers()) {
        double y = kListMiddle - kEntryHeight * count / 2;
        for (const Ref<PlaceTextButton>& entry : entries_) {
            entry->setPosition(kEntryLeft, y);
            y += kEntryHeight;
        }
        return;
    }
    const double pitch = std::min(kRowForFingers, (kOpenHeight - 2 * kInset) / count);
    double y = (kOpenHeight - pitch * count) / 2;
    for (const Ref<PlaceTextButton>& entry : entries_) {
        const double above = (pitch - entry->height()) / 2;
        entry->setPosition(kRowPadding, y + above);
        entry->makeRow({-kRowPadding, -above, kRowWidth, pitch});
        y += pitch;
    }
}

// "Spark Lane Arcade" reads "Arcade" below "Spark Lane".
FString PlacesIsland::nameInside(const Place& place, const Place& group) {
    const std::string whole = place.getDisplayName().toString(), name = group.getDisplayName().toString();
    const std::size_t at = name.empty() ? whole.npos : whole.find(name);
    if (at == whole.npos) return place.getDisplayName();
    const std::string rest = HelperString::trim(whole.substr(0, at) + whole.substr(at + name.size()));
    return rest.empty() ? group.getDisplayName() : FString(rest);
}

Ref<PlaceTextButton> PlacesIsland::makeEntry(Place& place, const FString& text) {
    auto made = isForFingers() ? make<PlaceTextButton>(place, text, kLettersForFingers, kRowWidth - 2 * kRowPadding)
                               : make<PlaceTextButton>(place, text, kEntrySize, kWidth - 2 * kEntryLeft);
    PlaceTextButton* entry = made.get();
    entry->listen("rollOver", this, [this, place = &place] { setGlow(*place, true); });
    entry->listen("rollOut", this, [this, place = &place] { setGlow(*place, false); });
    entry->listen("click", this, [this, place = &place, entry](Event& event) {
        event.stopPropagation();
        if (place->getName().empty() || entry->unfoldsForFinger()) return;
        dispatchEvent(PlaceEvent(PlaceEvent::CHOSEN, *place));
    });
    addPictureButton(place);
    return made;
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
    button->listen("rollOver", this, [this, place = &place] { setGlow(meantBy(*place), true); });
    button->listen("rollOut", this, [this, place = &place] { setGlow(meantBy(*place), false); });
    button->listen("click", this, [this, place = &place](Event& event) {
        event.stopPropagation();
        dispatchEvent(PlaceEvent(PlaceEvent::CHOSEN, meantBy(*place)));
    });
}

// A finger can't choose among small houses: it means the ground on which they stand.
Place& PlacesIsland::meantBy(Place& building) const {
    const Rect box = getPictureButton(building)->bounds(nullptr);
    return stage() && std::min(box.width, box.height) < stage()->fingerSize() ? *district_ : building;
}

void PlacesIsland::setGlow(const Place& place, bool fOn) {
    if (DisplayObject* button = getPictureButton(place)) {
        (fOn ? dimming_ : lighting_)->stop(button);
        (fOn ? lighting_ : dimming_)->start(*button, fOn);
    }
    dispatchEvent(PlaceEvent(fOn ? PlaceEvent::OVER : PlaceEvent::OUT, const_cast<Place&>(place)));
}

void PlacesIsland::select(bool fSelected) {
    setMeant(*this, Meant::Far, !fSelected && !isForFingers());
    panel_->setVisible(!fSelected);
    panelOver_->setVisible(fSelected);
    fSelected_ = fSelected;
    showPlaces();
}

// A finger that taps a small island means the island.
void PlacesIsland::showPlaces() {
    const bool fNear = fSelected_ || !isForFingers();
    setButtonMode(!fNear);
    setMouseChildren(fNear && !lock_);
    list_->setVisible(fNear && !lock_);
    if (!isForFingers()) return;
    for (const Ref<DisplayObject>& part : std::initializer_list<Ref<DisplayObject>>{title_, list_, about_, sign_}) {
        if (!part) continue;
        (part == sign_) != fSelected_ ? void(addChild(part)) : part->removeFromParent();
    }
}

void PlacesIsland::setBox(const Rect& box) {
    setPosition(box.x, box.y);
    size_ = {box.width, box.height};
    for (const Ref<DisplayObject>& panel : {panel_, panelOver_}) {
        panel->setWidth(box.width);
        panel->setHeight(box.height);
    }
    placePicture();
    if (lock_) placeLock();
}

double PlacesIsland::getPictureWidth() const {
    constexpr double kLeast = 0.4;  // also while it grows
    return fSelected_ ? std::max(kLeast * size_.x, size_.x - kRowWidth - kInset) : size_.x;
}

// Between the title and a few words, or above the name.
void PlacesIsland::placePicture() {
    const double width = getPictureWidth(), inside = width - 2 * kInset;
    const Ref<LocaleTextField>& words = fSelected_ ? about_ : sign_;
    about_->setWidth(inside);
    list_->setX(width);
    if (title_) title_->makeTitle({kInset, kInset, inside, kTitleForFingers});
    const double top = kInset + (fSelected_ ? kTitleForFingers + kInset : 0);
    double bottom = size_.y - kInset - words->height();
    if (picture_) {
        picture_->setPosition(0, 0);
        picture_->setScale(1);
        const Rect art = picture_->bounds(this);
        const double scale = std::min(inside / art.width, std::max(0.0, bottom - top) / art.height);
        const double above = (bottom - top - art.height * scale) / 2;
        picture_->setScale(scale);
        picture_->setPosition(width / 2 - art.center().x * scale, top + above - art.y * scale);
        if (fSelected_) bottom -= above;
    }
    words->setPosition((width - words->width()) / 2, bottom);
}

// It stands on the line on which the title would, and not on the next island, which is nearer.
void PlacesIsland::placeSign(double menuWidth, bool fNearerAtRight) {
    constexpr double kReadable = 0.6, kTitleBottom = kTitleTop + 32, kMargin = 12;
    const bool fFar = scaleX() < kReadable;
    if (title_) title_->setAlpha(fFar ? 0 : 1);
    list_->setAlpha(fFar ? 0 : 1);
    sign_->setVisible(fFar && visible());
    const double room = width() - sign_->width(), middle = x() + room / 2;
    const double left = fNearerAtRight ? std::min(middle, x() + room) : std::max(middle, x());
    sign_->setPosition(std::clamp(left, kMargin, menuWidth - sign_->width() - kMargin),
                       y() + kTitleBottom * scaleY() - sign_->height());
}

// --- closed districts ---

void PlacesIsland::enable() {
    if (lock_) lock_->removeFromParent();
    lock_.reset();
    showPlaces();
    if (picture_) picture_->setColorTransform({});
}

void PlacesIsland::disable() {
    if (picture_) picture_->setColorTransform(ColorTransform::tint(kSilhouette));
    if (lock_) lock_->removeFromParent();
    lock_ = addChild(make<Sprite>());
    auto icon = lock_->addChild(ArtLibrary::create("Icon_Lock"));
    icon->setScale(2);
    icon->setPosition((kWidth - icon->width()) / 2, kLockTop);
    const bool fOpens = district_->hasLock() && lists(*district_);
    auto words = lock_->addChild(TextHelper::buildDialogText(
        fOpens ? LS("shell.place.unlock", district_->getUnlockLevel()) : LS("shell.place.comingsoon"),
        TextHelper::setFormat(isForFingers() ? kLettersForFingers : 20, Klocalefont::BOLD, Colors::Cream)));
    words->setPosition((kWidth - words->width()) / 2, kLockWordsTop);
    if (isForFingers()) placeLock();
    showPlaces();
}

void PlacesIsland::placeLock() {
    const Ref<DisplayObject> icon = lock_->children()[0], words = lock_->children()[1];
    if (picture_) {
        const Point middle = picture_->bounds(this).center();
        icon->setScale(2 * std::min(1.0, picture_->scaleX()));
        icon->setPosition(middle.x - icon->width() / 2, middle.y - icon->height() / 2);
    }
    words->setPosition(getPictureWidth() + (kRowWidth - words->width()) / 2, (size_.y - words->height()) / 2);
    words->setVisible(fSelected_);
}

}  // namespace zantalia
