/*
 * Shows the worn charms in a bar at the edge of the screen and all owned ones in a dialog.
 * SpriteTotemSidebar::update() decides whether the bar exists; the bar then redraws itself when
 * Eqtotem reports "change" and again on a timer. A tap opens DialogCharms, which groups the cached
 * charms by item and passes wearing or taking off to Eqtotem. That list's "change" event brings
 * both views up to date, so neither alters the other directly.
 */
#include "client/catalog/SpriteTotemSidebar.h"

#include <map>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/catalog/Eqtotem.h"
#include "client/catalog/SpriteCharmStars.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Ktutorial.h"
#include "client/model/Pcache.h"
#include "client/shell/EdgeColumn.h"
#include "client/shell/PlaceNews.h"
#include "client/shell/Shell.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kPlace = 42, kSide = 50, kPicture = 28, kRow = 52;
static constexpr double kX = 4, kY = 344;  // between the room's own buttons and the prize meter

// 25 percent used gives 0.75, and 130 percent gives 0. A charm that lasts for good counts as 0
// percent used, so its line stays full.
static double leftOf(const Totem& totem) { return std::clamp(1 - totem.percentFull() / 100, 0.0, 1.0); }

// How much of a charm is left, as a line below it.
static void drawLeft(Graphics& g, double left, double x, double y, double width) {
    constexpr double kHeight = 4;
    DrawUtils::fillRoundRect(g, x, y, width, kHeight, Colors::Ink, 2, 0.6);
    // The line does not get shorter than it is high: with a width of 28 and 0.05 left, 1.4 becomes
    // 4. Only a charm with nothing left shows no gold.
    if (left > 0) DrawUtils::fillRoundRect(g, x, y, std::max(width * left, kHeight), kHeight, Colors::Gold, 2);
}

// --- the bar ---

SpriteTotemSidebar::SpriteTotemSidebar() : places_(addChild(make<Sprite>())) {
    constexpr int kHeight = Eqtotem::ctotemMax * kPlace + 10;
    setName("charms");
    setPosition(kX, kY);
    EdgeColumn::add(*this);
    DrawUtils::fillRoundRect(graphics(), 0, 0, kSide, kHeight, Colors::PlumDeep, 16, 0.8);
    DrawUtils::drawRoundRect(graphics(), 0, 0, kSide, kHeight, Colors::VioletLight, 16, 1, 1.5);
    setButtonMode(true);
    // The pictures take no taps themselves, so the whole bar acts as one button.
    setMouseChildren(false);
    TouchButtonHelper::addClickAndHighlight(this, {this, [] { make<DialogCharms>()->showModal(); }});
    Eqtotem::instance().listen("change", this, &SpriteTotemSidebar::build);
    build();
}

SpriteTotemSidebar::~SpriteTotemSidebar() = default;

// Draws all places anew. Circles and lines live in the graphics of places_ and pictures are its
// children, so both have to be cleared, or old ones would remain below the new.
void SpriteTotemSidebar::build() {
    constexpr double kAgain = 30000, kMiddle = kSide / 2.0;
    places_->removeChildren();
    Graphics& g = places_->graphics();
    g.clear();
    const Totems& worn = Eqtotem::instance().rgtotem();
    for (int i = 0; i < Eqtotem::ctotemMax; ++i) {
        // The third place, i = 2, starts at 5 + 2 * 42 = 89.
        const double y = 5 + i * kPlace;
        DrawUtils::fillCircle(g, kMiddle, y + 18, 17, i < int(worn.size()) ? Colors::PlumLight : Colors::Plum);
        // An empty place keeps its darker circle and gets nothing more.
        if (i >= int(worn.size())) continue;
        const Totem& charm = *worn[std::size_t(i)];
        auto picture = places_->addChild(make<SpriteLoader>(kPicture, kPicture, charm.def->picture));
        picture->setPosition(kMiddle - kPicture / 2.0, y + 3);
        if (charm.fSpent()) picture->setAlpha(0.3);
        drawLeft(g, leftOf(charm), kMiddle - 14, y + 34, 28);
    }
    // Time uses up a charm without any "change" event, so the bar has to call itself again to keep
    // the lines right.
    next_ = Delayer::call(kAgain, {this, &SpriteTotemSidebar::build});
}

// The screen owns the bar. This weak reference only finds it again, and is empty once the bar is
// gone.
static Weak<SpriteTotemSidebar>& shownBar() {
    static auto& bar = *new Weak<SpriteTotemSidebar>;
    return bar;
}

// Can be called at any time and as often as wanted: it does nothing without a shell or outside
// Dazmora, and leaves a bar alone that already sits in the present UI.
void SpriteTotemSidebar::update() {
    static bool fListening = false;
    Shell* shell = ShellSingleton::shell();
    if (!shell || !Kworld::current().fDazmora()) return;
    Eqtotem& charms = Eqtotem::instance();
    // Listens once for the whole run. The flag is set only after the checks above, so an early
    // call does not use it up.
    if (!std::exchange(fListening, true)) charms.listen("change", &charms, [] { update(); });
    const Ref<SpriteTotemSidebar> bar = shownBar().lock();
    // What he owns counts here, not what he wears: with charms but none worn, the bar shows empty
    // places.
    if (CacheTotemsOwned::getMyTotemsFromCache().empty()) {
        if (bar) bar->removeFromParent();
    } else if (!bar || bar->parent() != &shell->getUI()) {
        // Index 0 puts the bar below everything else in the UI.
        shownBar() = Weak<SpriteTotemSidebar>(shell->getUI().addChildAt(make<SpriteTotemSidebar>(), 0));
    }
}

static const PlaceNews::Entry kUpdate(&SpriteTotemSidebar::update);

void SpriteTotemSidebar::showTutorial(const Callback<void()>& onComplete) {
    constexpr int kNewcomers = 5;
    const Player* me = Pcache::playerMe();
    // Whoever needs no lesson goes on at once. A player of level 5 or more is passed over without
    // the tutorial being marked complete.
    if (Ktutorial::FirstCharm.fComplete() || !me || int(me->level) >= kNewcomers) return onComplete();
    auto lesson = make<DialogMessageBox>(LS("charms.title"), LS("charms.tutorial"));
    // The callback is copied into the listener, since it runs long after this function has
    // returned. The tutorial is completed first, so a callback that asks again does not bring the
    // lesson back.
    lesson->listen("close", lesson, [onComplete] {
        Ktutorial::FirstCharm.setComplete();
        onComplete();
    });
    lesson->showModal();
    if (const Ref<SpriteTotemSidebar> bar = shownBar().lock()) {  // beside it
        // With a stage 600 high, a lesson 240 high and the bar at 344, the lesson goes to 344 - 80
        // = 264, and 344 is the lowest allowed. For a lesson taller than the stage, the inner max
        // keeps the upper limit at 0, as std::clamp must not get limits in reverse.
        const double lowest = stage2d()->height() - lesson->height() - 16;
        lesson->setPosition(
            bar->x() + kSide + 16, std::clamp(bar->y() - lesson->height() / 3, 0.0, std::max(0.0, lowest)));
    }
}

// --- all charms ---

static constexpr int kLine = 56;

// Builds one row of the list. The kind must hold at least one charm, with the worn ones in front,
// as show() arranges them.
Ref<DisplayObject> DialogCharms::makeKind(const Kind& kind, const LazyimgDob& cell) {
    const Totems& charms = kind.charms;
    const DefTotem& def = *charms.front()->def;
    auto row = make<Sprite>();
    const int width = int(cell.dxWidth());
    DrawUtils::fillRoundRect(row->graphics(), 0, 2, width, kRow - 4, Colors::PaperShade, 10);
    row->addChild(make<SpriteLoader>(36, 36, def.picture))->setPosition(10, 8);
    const std::string count = charms.size() > 1 ? " x " + std::to_string(charms.size()) : "";
    TextHelper::addDialogText(
        *row, FS(def.name + count), 58, 8, TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Ink));
    drawLeft(row->graphics(), double(kind.left) / kLine, 58, 34, kLine);
    if (kind.worn > 0) {
        TextHelper::addDialogText(*row, LS("charms.worn", kind.worn), 58 + kLine + 6, 24,
                                  TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Ink));
    }
    row->addChild(make<SpriteCharmStars>(def.gems, def.fFoodBox, 16))->setPosition(188, 28);
    double x = width - 8;
    // Places buttons from the right edge inwards: x moves left by each button's width and a gap of
    // 6. The click handler holds its own reference to the charm, so it does not depend on the
    // row's data.
    const auto add = [&](const char* key, const Ref<Totem>& totem, bool fOn) {
        auto button = row->addChild(make<SpriteButtonText>(
            Kbutton::Standard(), LS(key),
            Btncontrol::Function(row,
                                 [totem, fOn] {
                                     Eqtotem& list = Eqtotem::instance();
                                     fOn ? list.equip(totem) : list.unequip(totem, false);
                                 }),
            90, 32));
        x -= button->width();
        button->setPosition(x, (kRow - button->height()) / 2);
        x -= 6;
    };
    // Worn charms come first, so index worn is the first one not worn: with three charms and one
    // worn, that is index 1.
    if (kind.worn < int(charms.size())) add("charms.wear", charms[std::size_t(kind.worn)], true);
    if (kind.worn > 0) add("charms.takeoff", charms.front(), false);
    return row;
}

DialogCharms::DialogCharms()
    : DialogBase2(470, 400, Dlbs{make<Dlb>(LS("buy_food_charms.title"), Dlb::Function([](EventDlbClick&) {
                                               SystemLink::navigateTo("menu/buy_food");
                                           }))},
                  LS("charms.title"), Options{.fCloseX = true}) {
    constexpr int kAbout = 24;
    layout();
    auto about = TextHelper::addDialogText(
        *this, LS("charms.about", Eqtotem::ctotemMax), xLeft(), yTop(),
        TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Lilac));
    TextHelper::scaleToSize(*about, dxWidthInner());
    // Added before the list, so it lies behind it and shows through the list's transparent
    // background.
    addChild(ArtLibrary::create("Charm_Buffet"))->setPosition(xLeft(), yTop() + kAbout);
    list_ = addChild(make<Kinds>(
        dxWidthInner(), dyHeightInner() - kAbout - 6,
        Kinds::Rows{.height = kRow,
                    .none = LS("charms.none"),
                    .make = &makeKind,
                    .id = [](const Kind& kind) { return kind.charms.front()->def->name; }},
        Kinds::Options{.colorBackground = Colors::Plum, .alphaBackground = 0}));
    list_->setPosition(xLeft(), yTop() + kAbout);
    // The list has to exist by now, because show() fills it.
    Eqtotem::instance().listen("change", this, &DialogCharms::show);
    show();
}

// Groups the unspent charms by item number. The map is sorted by that number, so rows keep their
// order when charms are put on or taken off.
void DialogCharms::show() {
    std::map<int, Totems> kinds;
    for (const Ref<Totem>& totem : CacheTotemsOwned::getMyTotemsFromCache()) {
        if (!totem->fSpent()) kinds[totem->def->itemid].push_back(totem);
    }
    std::vector<Kind> rows;
    for (auto& [item, charms] : kinds) {
        std::ranges::stable_partition(charms, &Totem::fEquipped);  // the worn one is the one that goes
        const int worn = int(std::ranges::count_if(charms, &Totem::fEquipped));
        // Rounded up to whole units of the 56 wide line, so a charm with 0.01 left still gets 1.
        // Whole numbers also let a row compare equal until its line visibly shrinks.
        rows.push_back({charms, worn, int(std::ceil(leftOf(*charms.front()) * kLine))});
    }
    list_->show(rows);
}

}  // namespace zantalia
