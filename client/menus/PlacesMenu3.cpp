#include "client/menus/PlacesMenu3.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/model/Game.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

// From left to right.
struct DistrictOnMap {
    const char *name, *picture;
    double calloutX;
};
static constexpr DistrictOnMap kDistrictsOnMap[] = {
    {"arcadia-boardwalk-exterior", "District_Boardwalk", 230},
    {"pier", "District_Pier", 110},
    {"districts/soho/exterior", "District_Velvet", 230},
    {"districts/electric_avenue/exterior", "District_Spark", 280},
    {"districts/wonderland/exterior", "District_Meadow", 350},
    {"districts/nevermore/exterior", "District_Gloam", 380},
    {"districts/beat_street/exterior", "District_Drum", 520},
    {"districts/dazmora/exterior", "District_Comet", 640},
};
static constexpr double kCalloutY = 60, kCalloutAfter = 300, kCalloutFade = 200;
static constexpr double kSameTouch = 250;  // a touch enters and presses in one

PlacesMenu3::PlacesMenu3(const Place* currentPlace)
    : NavMenuWithPanels(kMenuWidth, kMenuHeight),
      callout_(make<PlacesMenuCallout>()),
      hover_(make<Timer>(kCalloutAfter, 1, Listener(this, &PlacesMenu3::showCallout))) {
    sky_ = addChild(make<Sprite>());
    sky_->setTouchable(false);
    sky_->addChild(ArtLibrary::create("PlacesMenu_Sea"));
    auto clouds = sky_->addChild(ArtLibrary::create("PlacesMenu_Clouds"));
    clouds->setScrollRect(Rect{3, 0, kMenuWidth - 6, clouds->height()});
    addTitleBar(FS(ShellSettings::getDisplayName()), LS("shell.place.title"));
    sky_->setPosition(3, titlebar->height());
    for (const DistrictOnMap& row : kDistrictsOnMap) {
        Place* district = Places::getPlace(row.name);
        if (!district || district->excludeFromMenu()) continue;
        auto island = islands_.emplace_back(make<PlacesIsland>(*district, row.picture, row.calloutX));
        for (const char* type : {PlaceEvent::CHOSEN, PlaceEvent::OVER, PlaceEvent::OUT}) {
            island->listen(type, this, &PlacesMenu3::onPlace);
        }
        addPanel(island, PlacesIsland::isForFingers() ? "click" : "rollOver");
    }
    if (PlacesIsland::isForFingers()) stageGlobal()->listen("resize", this, &PlacesMenu3::fill);
    addEventListener("mouseDown", {this, &PlacesMenu3::onPress}, true);
    if (islands_.empty()) return;
    const auto islandOf = [this](const Place* district) {
        return std::ranges::find_if(islands_, [=](const auto& island) { return &island->getDistrict() == district; });
    };
    auto found = islandOf(currentPlace ? Places::getPlaceDistrict(currentPlace->getName()) : nullptr);
    if (found == islands_.end()) found = islandOf(Places::getPlace(ShellSettings::defaultRoom()));
    selectPanel(found == islands_.end() ? *islands_[0] : **found);
    selectedAt_ = 0;  // by nobody's touch
    if (PlacesIsland::isForFingers()) fill();
}

// A phone's screen is wider than the other menus.
void PlacesMenu3::fill() {
    constexpr double kWidest = 1420;
    const double width = std::clamp(SpriteStage2d::window().width - 2 * kMenuX, kMenuWidth, kWidest);
    resize(width, kMenuHeight);
    sky_->setScaleX((width - 6) / (kMenuWidth - 6));
    titlebar->childAt(0)->setWidth(width);
    buttonClose->setX(width - buttonClose->width() - 8);
    setX((SpriteStage2d::designWidth - width) / 2);
    if (getSelectedPanel()) selectPanel(*getSelectedPanel());
}

void PlacesMenu3::update() {
    for (const Ref<PlacesIsland>& island : islands_) island->update();
}

void PlacesMenu3::close(bool fAnimate) {
    callout_->hide();
    hover_->reset();
    NavMenu::close(fAnimate);
}

void PlacesMenu3::selectPanel(Container& panel, bool fTween) {
    if (getSelectedPanel() != &panel) selectedAt_ = Clock::now();
    for (const Ref<PlacesIsland>& island : islands_) island->select(island == &panel);
    NavMenuWithPanels::selectPanel(panel, fTween);
    if (PlacesIsland::isForFingers()) {
        addChild(&panel);  // what unfolds there covers the others
    } else {
        for (const Ref<PlacesIsland>& island : islands_) addChild(island->getSign());
    }
    callout_->hide();
}

// For fingers the chosen island stands at the left with its places, and the others in rows beside it.
void PlacesMenu3::layOut(int selected, bool fTween) {
    if (!PlacesIsland::isForFingers()) return NavMenuWithPanels::layOut(selected, fTween);
    constexpr double kLeft = 10, kTop = 56, kGap = kSpaceBetweenPanels, kOpenShare = 0.43, kNarrowest = 190;
    const double width = background_->width() - 2 * kLeft;
    const double open = std::max(PlacesIsland::kOpenWidth, kOpenShare * width), left = width - open;
    const int columns = left / 4 < kNarrowest ? 2 : 4, rows = (int(islands_.size()) + columns - 2) / columns;
    const Point cell{left / columns, (PlacesIsland::kOpenHeight + kGap) / std::max(1, rows)};
    std::vector<std::pair<Rect, Rect>> ways;
    for (int i = 0; i < int(islands_.size()); ++i) {
        const int place = i < selected ? i : i - 1;
        Rect box{kLeft, kTop, open, PlacesIsland::kOpenHeight};
        if (i != selected) {
            box.x += open + kGap + place % columns * cell.x;
            box.y += place / columns * cell.y;
            box.width = cell.x - kGap;
            box.height = cell.y - kGap;
        }
        ways.emplace_back(fTween ? islands_[i]->getBox() : box, box);
    }
    const auto step = [this, ways](double part) {
        const auto between = [part](double a, double b) { return a + (b - a) * part; };
        for (std::size_t i = 0; i < ways.size(); ++i) {
            const auto& [from, to] = ways[i];
            islands_[i]->setBox({between(from.x, to.x), between(from.y, to.y), between(from.width, to.width),
                                 between(from.height, to.height)});
        }
    };
    if (row_) row_->stop();
    row_.reset();
    if (!fTween) return step(1);
    row_ = make<ValueTween>(ValueTween::Function(this, step), ValueTween::Function(this, step), 0, 1, kPanelMove);
}

void PlacesMenu3::panelMoved(Container& panel) {
    const auto at = [this](const Container* one) { return std::ranges::find(islands_, one, &Ref<PlacesIsland>::get); };
    static_cast<PlacesIsland&>(panel).placeSign(kMenuWidth, at(&panel) < at(getSelectedPanel()));
}

// --- choosing ---

// The first tap on a small island brings it nearer, the next one goes there.
void PlacesMenu3::onPress() { fOnlySelects_ = Clock::now() - selectedAt_ < kSameTouch; }

void PlacesMenu3::onPlace(PlaceEvent& event) {
    if (event.type() == PlaceEvent::CHOSEN) {
        if (!fOnlySelects_) choose(event.place);
        return;
    }
    callout_->hide();
    hover_->reset();
    mouseOverPlace_ = event.type() == PlaceEvent::OVER ? event.place : nullptr;
    if (mouseOverPlace_) hover_->start();
}

void PlacesMenu3::choose(const Ref<Place>& place) {
    // Some numbers stand for the same place twice.
    selectedPlace_ = Places::getPlaceByID(place->getID());
    const Ref<Place> here = Places::currentPlace();
    if (here && selectedPlace_ && here->getID() == selectedPlace_->getID()) return close();
    itemSelected();
}

// --- what a place is like ---

void PlacesMenu3::showCallout() {
    auto island = dynamic_cast<PlacesIsland*>(getSelectedPanel());
    const DisplayObject* button = island && mouseOverPlace_ ? island->getPictureButton(*mouseOverPlace_) : nullptr;
    if (!button) return;
    addChild(callout_);
    if (PlacesIsland::isForFingers()) {  // below the picture
        callout_->setPosition(island->x() + (island->getPictureWidth() - PlacesMenuCallout::kWidth) / 2, 380);
    } else {
        callout_->setPosition(island->getCalloutX(), kCalloutY);
    }
    callout_->show(*mouseOverPlace_);
    const Rect place = button->bounds(callout_.get());
    const double across = island == islands_[0] ? 2.0 / 3 : 1.0 / 3;
    callout_->addLine({place.x + place.width * across, place.y + place.height / 4});
}

bool PlacesMenu3::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    const std::size_t colon = text.find_first_of("0123456789");
    if (!isOpen() || !stage() || colon == std::string::npos) return false;
    int number = 0;
    std::from_chars(text.data() + colon, text.data() + text.size(), number);
    if (text.starts_with("game")) {
        constexpr int kSisterGames = 4;  // one place stands for them all
        const Game* game = Game::getGameByID(number);
        if (!game || !game->isDazmoraGame()) return false;
        number = kSisterGames;
    }
    for (const Ref<PlacesIsland>& island : islands_) {
        PlaceTextButton* entry = island->getEntry(number);
        if (!entry) continue;
        selectPanel(*island);
        hint->setPosition(entry->x() - 12, entry->y() + entry->height() / 2);
        entry->parent()->addChild(hint);
        return true;
    }
    return false;
}

PlacesMenuCallout::PlacesMenuCallout() {
    setTouchable(false);
    setFilters({Filter::dropShadow(2, 90, 0, 0.5, 6, 6)});
}

void PlacesMenuCallout::show(Place& place) {
    constexpr double kInner = 92, kUsualTop = 34, kIconHeight = 50;
    removeChildren();
    const auto write = [&](const FString& text, double size, std::uint32_t color, std::string font) {
        auto field = addChild(TextHelper::buildDialogText({}, TextHelper::setFormat(size, std::move(font), color)));
        field->setAutoSize(TextField::AutoSize::None);
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setDefaultTextFormat({.align = TextAlign::Center});
        field->setWidth(kInner);
        field->setText(text);
        field->setHeight(field->textHeight() + 4);
        return field;
    };
    auto title = write(place.getDisplayName(), 12, Colors::VioletDeep, Klocalefont::BOLD);
    title->setPosition(10, title->height() < 24 ? 12 : 3);
    iconTop_ = PlacesIsland::isForFingers() ? std::max(kUsualTop, title->y() + title->height()) : kUsualTop;
    const double wordsTop = iconTop_ + kIconHeight;
    auto words = write(place.getDescription(), 10, Colors::Ink, Klocalefont::NORMAL);
    height_ = std::max(kHeight, wordsTop + words->height() + 6);
    words->setPosition(10, wordsTop + (height_ - wordsTop - words->height()) / 2 - 2);
    graphics().clear();
    DrawUtils::fillRoundRect(graphics(), 0, 0, kWidth, height_, Colors::White, 24, 0.9);
    icon_ = place.getIcon({this, &PlacesMenuCallout::placeIcon});
    if (icon_) addChild(icon_);
    placeIcon();
    setAlpha(0);
    const auto fade = ValueTween::Function(this, [this](double alpha) { setAlpha(alpha); });
    fade_ = make<ValueTween>(fade, fade, 0, 1, kCalloutFade);
}

void PlacesMenuCallout::placeIcon() {
    if (!icon_ || icon_->width() <= 0) return;
    SpriteHelper::scaleToFit(*icon_, 90, 50);
    SpriteHelper::centerUsingImageBounds(*icon_, int(10 + 45), int(iconTop_ + 25));
}

void PlacesMenuCallout::addLine(Point to) {
    Graphics& g = graphics();
    g.lineStyle(2, Colors::White);
    const double x = std::clamp(to.x, 0.0, kWidth);
    const double y = to.x > 0 && to.x < kWidth ? (to.y < 0 ? 0 : height_) : std::clamp(to.y, 24.0, height_ - 24);
    g.moveTo(x, y);
    g.lineTo(to.x, to.y);
    g.noLine();
}

void PlacesMenuCallout::hide() {
    if (fade_) fade_->stop();
    removeFromParent();
}

static const ShellMenus::Entry kPlacesMenu("places", [](Shell& shell) -> Ref<NavMenu> {
    auto menu = make<PlacesMenu3>(Places::currentPlace().get());
    PlacesMenu3* map = menu.get();
    map->listen(NavMenu::MENU_SELECT, &shell, [&shell, map] { shell.getUI().choosePlace(map->getSelectedPlace()); });
    QuestHint::register_(QuestHint::kHintPlace, map);
    QuestHint::register_(QuestHint::kHintGame, map);
    return menu;
});

}  // namespace zantalia
