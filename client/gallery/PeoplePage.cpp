// Lists of people, as friends, guests, bidders, winners and letters have them, and clocks.
#include "client/boot/Interface.h"
#include "client/gallery/WidgetPages.h"
#include "client/model/Kcurrency.h"
#include "client/ui/ClockTimer.h"
#include "client/ui/PersonRow.h"
#include "client/ui/RecordList.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/Styles.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

namespace {

struct Soul {
    std::string name, picture, place;
    int number;
};
const std::vector<Soul> kSouls = {
    {"Marlo", "marlo", "Lantern Square", 480},
    {"Ebba", "ebba", "Gull Pier", 355},
    {"Professor Umber of the Upper Observatory", "umber", "looking at a comet that nobody else can see yet", 120},
    {"Pim", "pim", "Spark Lane", 95},
    {"Odile", "odile", "Velvet Hill", 60},
    {"Juno", "", "Comet Point", 20},
    {"Bram", "bram", "asleep", 5}};

using Souls = RecordList<Soul>;

PersonRow::Options rowOf(const Soul& soul) {
    const std::string folder = Interface::imagePathOffset() + "personal/";
    return {.url = soul.picture.empty() ? "" : folder + soul.picture + "/head2.png", .name = FS(soul.name)};
}

Ref<DisplayObject> makeGuest(const Soul& soul, const LazyimgDob& cell) {
    PersonRow::Options row = rowOf(soul);
    row.note = FS(soul.place);
    row.fOnline = soul.number > 50;
    row.right = make<SpriteButtonText>(Kbutton::Negative(), FS("Join"), nullptr, 64, 28);
    return make<PersonRow>(cell, row);
}
Ref<DisplayObject> makeWinner(const Soul& soul, const LazyimgDob& cell) {
    PersonRow::Options row = rowOf(soul);
    row.right = make<SpriteMoney>(soul.number, Kcurrency::Coin, 16, Styles::colorStoreTitle, true);
    return make<PersonRow>(cell, row);
}

}  // namespace

Ref<DisplayObject> buildPeoplePage() {
    auto page = make<Sprite>();
    const auto put = [&](const Ref<Sprite>& widget, double x, double y) {
        widget->setPosition(x, y);
        page->addChild(widget);
    };
    auto guests = make<Souls>(360, 240, Souls::Rows{.none = FS(""), .make = &makeGuest});
    guests->show(kSouls);
    put(guests, 20, 20);
    auto winners = make<Souls>(260, 240, Souls::Rows{.height = 36, .none = FS(""), .make = &makeWinner});
    winners->show(kSouls);
    winners->setLazyimgSelected(winners->rglazyimg()[1]);
    put(winners, 400, 20);
    auto nobody = make<Souls>(260, 100, Souls::Rows{.none = FS("Nobody has come yet."), .make = &makeWinner});
    nobody->show({});
    put(nobody, 680, 20);
    auto failed = make<Souls>(260, 100, Souls::Rows{.none = FS(""), .make = &makeWinner});
    failed->showFailed();
    put(failed, 680, 140);

    auto wait = make<WaitBox>(WaitBox::Options());
    put(wait, 680, 480);

    double x = 20;
    for (double spent : {0, 20, 50, 85, 100}) {
        for (const ClockTimer::Face& face : {ClockTimer::kJobClock, ClockTimer::kPlainClock}) {
            auto clock = make<ClockTimer>(face);
            clock->start(100000);
            clock->decrement(spent * 1000);
            clock->stop();
            put(clock, x, face.radius > 20 ? 300 : 440);
        }
        x += 150;
    }
    return page;
}

}  // namespace zantalia
