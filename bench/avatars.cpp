// How long a frame takes with so many dressed people walking in the plaza, and while others arrive.
//   bench_avatars [PEOPLE] [SECONDS] [PICTURE.png]     with `taskset -c 0` before it: on one core
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <random>

#include "client/avatar/Person.h"
#include "client/avatar/PersonPartView.h"
#include "client/gallery/AvatarsPage.h"
#include "client/gallery/GalleryContent.h"
#include "client/gallery/PlazaPage.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"

using namespace runtime;
using namespace zantalia;

namespace {

std::minstd_rand dice{7};
double between(double low, double high) { return std::uniform_real_distribution<double>(low, high)(dice); }
int pick(int count) { return int(dice() % unsigned(count)); }

struct Walker {
    Ref<Person> person;
    double a, b, speed;
};

class Plaza {
public:
    Plaza() : stage_(make<Stage>(1280, 800)), page_(stage_->addChild(make<PlazaPage>())), camera_(make<Camera3D>()) {
        page_->setSize(1280, 800);
        page_->childByName("dialog")->setVisible(false);
        auto* room = dynamic_cast<Sprite*>(page_->childByName("plaza"));
        people_ = room->addChild(make<Sprite>());
        people_->setX(800);
        camera_->setPosition(0, -2970, 2145);
        camera_->setFocalPoint(0, -100);
    }

    void arrive() {
        static constexpr const char* tops[] = {
            "tee_001", "tee_002", "stripes_001", "hoodie_001", "knit_001", "shirt_001"};
        static constexpr const char* bottoms[] = {"jeans_001", "joggers_001", "flares_001", "shorts_001", "skirt_001"};
        static constexpr const char* shoes[] = {
            "trainers_001", "boots_001", "loafers_001", "hightops_001", "pumps_001"};
        AvatarsPage::Look look = AvatarsPage::looks()[walkers_.size() % AvatarsPage::looks().size()];
        look.skin = pick(10);
        look.hair = pick(12);
        look.clothes = {tops[pick(6)], bottoms[pick(5)], shoes[pick(5)]};
        if (pick(3) == 0) look.clothes.push_back("bomber_001");
        if (pick(3) == 0) look.clothes.push_back(pick(2) ? "cap_001" : "glasses_001");
        Walker& w = walkers_.emplace_back(
            Walker{people_->addChild(AvatarsPage::makePerson(look)), between(-1100, 1100), between(0, 1000), 0});
        w.speed = pick(2) ? 600 : -600;
        w.person->setCamera(camera_);
        w.person->setCameraAngle(PersonPartView::getAngleForView(w.speed > 0 ? 5 : 1));
        w.person->startAnimation("walk_001", false, true);
    }

    bool isReady() const {
        return std::all_of(
            walkers_.begin(), walkers_.end(), [](const Walker& w) { return w.person->isAllPartsLoaded(); });
    }

    void walk(double milliseconds) {
        for (Walker& w : walkers_) {
            w.a += w.speed * milliseconds / 1000;
            if (std::abs(w.a) > 1200 && w.a * w.speed > 0) {
                w.speed = -w.speed;
                w.person->rotateTo(PersonPartView::getAngleForView(w.speed > 0 ? 5 : 1));
            }
            w.person->setPosition(w.a, w.b, 0);
        }
        DisplayObject::tickAll();
    }

    void draw() {
        updated_ = std::chrono::steady_clock::now();
        stage_->record(list_);
        recorded_ = std::chrono::steady_clock::now();
        painter_.paint(list_, pixels_, 0xFF101820);
    }

    const Pixels& pixels() const { return pixels_; }
    std::size_t commands() const { return list_.commands.size(); }
    std::chrono::steady_clock::time_point updated_, recorded_;

private:
    Ref<Stage> stage_;
    Ref<PlazaPage> page_;
    Ref<Sprite> people_;
    Ref<Camera3D> camera_;
    std::vector<Walker> walkers_;
    DrawList list_;
    Painter painter_;
    Pixels pixels_{1280, 800};
};

double at(std::vector<double> values, double part) {
    std::sort(values.begin(), values.end());
    return values.empty() ? 0 : values[std::min(values.size() - 1, std::size_t(double(values.size()) * part))];
}

}  // namespace

int main(int count, char** arguments) {
    const int people = count > 1 ? std::atoi(arguments[1]) : 60;
    const double seconds = count > 2 ? std::atof(arguments[2]) : 5;
    serveGalleryContent();
    Plaza plaza;
    plaza.draw();  // the room is there already
    for (int i = 0; i < people; ++i) plaza.arrive();

    std::vector<double> all, update, record, turns;
    using Steady = std::chrono::steady_clock;
    const auto milliseconds = [](Steady::duration d) { return std::chrono::duration<double, std::milli>(d).count(); };
    double last = Clock::now();
    Steady::time_point start, turn;
    Loop::Display display;
    bool fFrame = false;
    display.input = [&] { turn = Steady::now(); };
    display.frame = [&] {  // then the program has its tick
        start = Steady::now();
        const double now = Clock::now();
        plaza.walk(now - std::exchange(last, now));
        fFrame = true;
    };
    display.draw = [&] {
        const bool fDraw = std::exchange(fFrame, false);
        if (fDraw) plaza.draw();
        turns.push_back(milliseconds(Steady::now() - turn));
        if (!fDraw) return;
        all.push_back(milliseconds(Steady::now() - start));
        update.push_back(milliseconds(plaza.updated_ - start));
        record.push_back(milliseconds(plaza.recorded_ - plaza.updated_));
    };
    Loop::get().setDisplay(display);
    const auto report = [&](const char* what) {
        std::printf(
            "%-22s %4zu frames, ms: median %.2f (figures %.2f, list %.2f), 95%% %.2f, longest %.2f; "
            "longest turn %.2f\n",
            what, all.size(), at(all, 0.5), at(update, 0.5), at(record, 0.5), at(all, 0.95), at(all, 1), at(turns, 1));
        all.clear(), update.clear(), record.clear(), turns.clear();
    };
    const auto run = [&](double time) {
        const double end = Clock::now() + time * 1000;
        Loop::get().runUntil([&] { return Clock::now() >= end; }, time + 10);
    };
    Loop::get().runUntil([&] { return plaza.isReady(); }, 60);
    report("All arrive at once:");
    run(2);
    report("They get moving:");  // pictures of both sides
    run(seconds);
    report("They walk:");
    std::printf("%zu commands\n", plaza.commands());
    for (int i = 0; i < 10; ++i) {
        plaza.arrive();
        run(0.5);
    }
    report("Ten more arrive:");
    if (count > 3) savePng(plaza.pixels(), arguments[3]);
    return 0;
}
