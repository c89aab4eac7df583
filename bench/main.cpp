/*
 * Builds one scene on a stage of 1280 by 800 and either times its frames or saves one as a
 * picture. A scene puts its objects on the stage when it is made, and afterwards its update() gets
 * only a frame number, from which it works out positions and shapes. Screen::frame() leads each
 * frame through update, record and paint, and notes the time in between for measure(). Frames have
 * to be run in order from 0, because some scenes change only a part of themselves, or nothing, in
 * a later frame. Chance is seeded with fixed numbers, so a scene looks the same in every run.
 */
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <numbers>

#include "runtime/Painter.h"
#include "runtime/Recorder.h"
#include "runtime/Sprite.h"
#include "runtime/Stage.h"

// Draws the scenes that other programs are compared on, through the display tree and the painter.
//   bench SCENE SECONDS                  writes `first`, `mark` and one line of figures
//   bench SCENE --picture=FILE [--frame=60]

using namespace runtime;

namespace {

constexpr double kTurn = 2 * std::numbers::pi;
constexpr std::uint32_t kColors[] = {0xE4572E, 0x17BEBB, 0xFFC914, 0x2E86AB, 0x76B041, 0xA23B72, 0xF18F01, 0x5C4D7D};

class Random {
public:
    explicit Random(std::uint32_t seed) : state_(seed) {}
    // Mulberry32, which counts on unsigned numbers wrapping at 32 bits. The division by 2 to the
    // 32nd gives values from 0 to just below 1. Every call moves the state on, so adding, dropping
    // or reordering calls in a scene changes all that follows in it.
    double operator()() {
        state_ += 0x6D2B79F5;
        std::uint32_t t = (state_ ^ state_ >> 15) * (state_ | 1);
        t ^= t + (t ^ t >> 7) * (t | 61);
        return (t ^ t >> 14) / 4294967296.0;
    }

private:
    std::uint32_t state_;
};

// Stays within 0 and n for negative values too, as things also move left and up: wrapped(-24,
// 1328) is 1304, where fmod would leave -24.
double wrapped(double a, double n) { return a - std::floor(a / n) * n; }

struct Scene {
    virtual ~Scene() = default;
    virtual void update(int frame) = 0;
};

// A picture that is placed and turned by its middle.
class Token : public DisplayObject {
public:
    // Only a reference is kept, so the picture has to outlive all drawing of the token.
    explicit Token(const Pixels& pixels) : pixels_(pixels) {}

protected:
    void draw(Recorder& recorder) const override {
        // A disc of 48 is shifted by -24 both ways, so its middle lies on the origin, around which
        // the rotation turns.
        recorder.picture(pixels_, Matrix::translation(-pixels_.width() / 2.0, -pixels_.height() / 2.0));
    }

private:
    const Pixels& pixels_;
};

class Crowd : public Scene {
public:
    Crowd(Stage& stage, int count) {
        for (std::uint32_t color : kColors) discs_.push_back(disc(48, color));
        Random random(1);
        for (int i = 0; i < count; ++i) {
            Member m;
            // The range is the stage plus one disc of 48 each way: 1280 + 48 and 800 + 48. Speeds
            // are from -3 to 3 pixels a frame.
            m.x = random() * 1328, m.y = random() * 848;
            m.vx = random() * 6 - 3, m.vy = random() * 6 - 3;
            m.angle = random() * kTurn, m.spin = random() * 0.2 - 0.1;
            m.token = stage.addChild(make<Token>(*discs_[i % 8]));
            members_.push_back(std::move(m));
        }
    }

    void update(int f) override {
        for (Member& m : members_) {
            // Worked out from the frame number and not added up, so no rounding errors gather. The
            // 24 taken off let a disc leave the stage wholly before it comes in on the other side:
            // 1330 wraps to 2, which places the middle at -22.
            m.token->setPosition(wrapped(m.x + m.vx * f, 1328) - 24, wrapped(m.y + m.vy * f, 848) - 24);
            m.token->setRotation((m.angle + m.spin * f) * 360 / kTurn);
        }
    }

    static std::unique_ptr<Pixels> disc(int size, std::uint32_t color) {
        auto pixels = std::make_unique<Pixels>(size, size);
        for (int y = 0; y < size; ++y) {
            for (int x = 0; x < size; ++x) {
                // Distances are doubled to stay whole, since the middle of an even size lies
                // between two pixels. With 48 they run from -47 to 47, and the limit of 46 makes a
                // radius of 23.
                const int dx = 2 * x - (size - 1), dy = 2 * y - (size - 1);
                if (dx * dx + dy * dy > (size - 2) * (size - 2)) continue;
                const bool fDark = ((x >> 3) + (y >> 3)) & 1;
                // Halves all three channels at once. The mask removes the bit that each channel
                // shifts into the next: 0xE4572E becomes 0x722B97 and then 0x722B17.
                pixels->row(y)[x] = 0xFF000000 | (fDark ? color >> 1 & 0x7F7F7F : color);
            }
        }
        return pixels;
    }

private:
    struct Member {
        Ref<Token> token;
        double x, y, vx, vy, angle, spin;
    };

    // The tokens refer to these pictures. Each is held by a pointer, so its address stays when the
    // vector grows.
    std::vector<std::unique_ptr<Pixels>> discs_;
    std::vector<Member> members_;
};

// A room of people with 20 parts each, all of which swing while they walk.
class People : public Scene {
public:
    People(Stage& stage, int count) {
        for (std::uint32_t color : kColors) discs_.push_back(Crowd::disc(48, color));
        auto room = stage.addChild(make<Sprite>());
        // Added before the people, so that they are drawn over it. The two rectangles, 300 and 500
        // high, fill the stage.
        room->graphics().beginFill(kColors[7]);
        room->graphics().drawRect(0, 0, 1280, 300);
        room->graphics().beginFill(kColors[4]);
        room->graphics().drawRect(0, 300, 1280, 500);
        Random random(3);
        for (int i = 0; i < count; ++i) {
            Person p;
            p.home = stage.addChild(make<Sprite>());
            // Later people stand lower and are larger, as if nearer. Of 50, number 25 has scale
            // 0.8 and y = 490.
            p.home->setScaleX(0.6 + 0.4 * i / count);
            p.home->setScaleY(0.6 + 0.4 * i / count);
            p.y = 200 + 580.0 * i / count;
            p.x = random() * 1328, p.v = random() * 6 - 3, p.phase = random() * kTurn;
            for (int k = 0; k < 20; ++k) {
                Ref<Token> part = p.home->addChild(make<Token>(*discs_[k % 8]));
                // Parts spread 20 to either side and up to 130 above the origin of the home, so y
                // of a person is where the feet are.
                const double x = random() * 40 - 20, y = -random() * 130;
                part->setPosition(x, y);
                part->setScaleX(0.4 + 0.5 * random());
                p.parts.push_back(std::move(part));
            }
            people_.push_back(std::move(p));
        }
    }

    void update(int f) override {
        for (Person& p : people_) {
            p.home->setPosition(wrapped(p.x + p.v * f, 1328) - 24, p.y);
            // Each part swings half a radian either way, about 29 degrees, and is one radian ahead
            // of the part before it, so they don't move as one. setRotation takes degrees.
            for (int k = 0; k < 20; ++k) p.parts[k]->setRotation(0.5 * std::sin(0.2 * f + p.phase + k) * 360 / kTurn);
        }
    }

private:
    struct Person {
        Ref<Sprite> home;
        std::vector<Ref<Token>> parts;
        double x, y, v, phase;
    };
    std::vector<std::unique_ptr<Pixels>> discs_;
    std::vector<Person> people_;
};

class Shapes : public Scene {
public:
    explicit Shapes(Stage& stage) {
        Random random(5);
        for (int i = 0; i < 500; ++i) {
            Shape s;
            s.sprite = stage.addChild(make<Sprite>());
            // Drawn in a statement of its own, because C++ leaves open in which order arguments
            // are evaluated. With both calls inside setPosition, x and y could change places
            // between compilers.
            const double x = 40 + random() * 1200;
            s.sprite->setPosition(x, 40 + random() * 720);
            for (double& r : s.radii) r = 20 + random() * 20;
            s.color = kColors[i % 8];
            shapes_.push_back(std::move(s));
            // build() looks the shape up by index, so it has to be in the vector already.
            build(i, 0);
        }
    }

    void update(int f) override {
        // A twentieth of the shapes is built anew in each frame: 0 to 24 in frame 0, 25 to 49 in
        // frame 1, and from 0 again in frame 20. The others keep the outline they had.
        for (int k = 0; k < 25; ++k) build((25 * f + k) % 500, f);
    }

private:
    struct Shape {
        Ref<Sprite> sprite;
        double radii[20];
        std::uint32_t color;
    };

    void build(int i, int f) {
        Graphics& g = shapes_[i].sprite->graphics();
        g.clear();
        g.beginFill(shapes_[i].color);
        if (i % 2 == 0) {
            // Between 40 and 80 wide.
            const double width = 60 + 20 * std::sin(0.1 * f + i);
            g.lineStyle(2, 0xFFFFFF);
            g.drawRoundRect(-width / 2, -25, width, 50, 24, 24);
            return;
        }
        Point points[20];
        for (int k = 0; k < 20; ++k) {
            // The drawn radius of 20 to 40 is scaled by 0.6 to 1, each corner with its own phase.
            const double r = shapes_[i].radii[k] * (0.8 + 0.2 * std::sin(0.1 * f + k)), angle = kTurn * k / 20;
            points[k] = {r * std::cos(angle), r * std::sin(angle)};
        }
        // The curves run from the middle of one side to the middle of the next, with the corner as
        // control point. Neighbours thus meet in the same direction, without a kink, and the last
        // one ends at this start.
        const Point start = (points[19] + points[0]) * 0.5;
        g.moveTo(start.x, start.y);
        for (int k = 0; k < 20; ++k) {
            const Point end = (points[k] + points[(k + 1) % 20]) * 0.5;
            g.curveTo(points[k].x, points[k].y, end.x, end.y);
        }
    }

    std::vector<Shape> shapes_;
};

// The same picture all the time.
class Still : public Crowd {
public:
    explicit Still(Stage& stage) : Crowd(stage, 1000) {}
    void update(int f) override {
        // The first update is needed, as the constructor gives the tokens no position. After it
        // nothing is touched.
        if (f == 0) Crowd::update(0);
    }
};

// Shadows and glows around things that turn, so that none can be kept.
class Glows : public Scene {
public:
    explicit Glows(Stage& stage) {
        for (int i = 0; i < 40; ++i) {
            auto sprite = stage.addChild(make<Sprite>());
            // Eight columns and five rows, 160 apart: number 13 is at 880, 240.
            sprite->setPosition(80 + i % 8 * 160, 80 + i / 8 * 160);
            sprite->graphics().beginFill(kColors[i % 8]);
            sprite->graphics().drawRoundRect(-50, -30, 100, 60, 20, 20);
            sprite->setFilters(
                {i % 2 ? Filter::glow(0xFFFFFF, 1, 10, 10, 2, 2) : Filter::dropShadow(6, 90, 0, 0.6, 16, 16, 1, 2)});
            sprites_.push_back(sprite);
        }
    }
    void update(int f) override {
        for (const Ref<Sprite>& sprite : sprites_) sprite->setRotation(f * 1.7);
    }

private:
    std::vector<Ref<Sprite>> sprites_;
};

// Null for an unknown name, which Screen::isReady() reports. The name has to end with a zero byte,
// as arguments of main do, because atoi reads on from its data.
std::unique_ptr<Scene> makeScene(std::string_view name, Stage& stage) {
    if (name == "shapes") return std::make_unique<Shapes>(stage);
    if (name == "still") return std::make_unique<Still>(stage);
    if (name == "glows") return std::make_unique<Glows>(stage);
    if (name.substr(0, 7) == "people-") return std::make_unique<People>(stage, std::atoi(name.data() + 7));
    if (name.substr(0, 6) == "crowd-") return std::make_unique<Crowd>(stage, std::atoi(name.data() + 6));
    return nullptr;
}

class Screen {
public:
    explicit Screen(std::string_view scene) : stage_(make<Stage>(1280, 800)), scene_(makeScene(scene, *stage_)) {}

    bool isReady() const { return bool(scene_); }
    void frame(int f) {
        scene_->update(f);
        updated_ = Clock::now();
        // Without a change the pixels keep the picture of the frame before.
        if (!stage_->isChanged()) return;
        stage_->record(list_);
        recorded_ = Clock::now();
        painter_.paint(list_, pixels_, 0xFF101820);
    }
    const Pixels& pixels() const { return pixels_; }

    using Clock = std::chrono::steady_clock;
    Clock::time_point updated_, recorded_;

private:
    // Has to be declared before the scene, since members are made in this order and the scene is
    // built on the stage.
    Ref<Stage> stage_;
    std::unique_ptr<Scene> scene_;
    DrawList list_;
    Painter painter_;
    Pixels pixels_{1280, 800};
};

double milliseconds(Screen::Clock::duration d) { return std::chrono::duration<double, std::milli>(d).count(); }

// Takes a copy, so the sorting leaves the caller's order alone. Of 15 values, 0.5 gives index 7
// and 0.95 index 14. The cap is for a part of 1, and there has to be at least one value.
double at(std::vector<double> values, double part) {
    std::sort(values.begin(), values.end());
    return values[std::min(values.size() - 1, std::size_t(values.size() * part))];
}

void say(const char* line) {
    std::puts(line);
    // Into a pipe the output would otherwise wait in a buffer, and a program that listens for the
    // word would get it too late.
    std::fflush(stdout);
}

int measure(Screen& screen, double seconds) {
    int f = 0;
    screen.frame(f++);
    say("first");
    auto until = [](double ms) { return Screen::Clock::now() + std::chrono::duration<double, std::milli>(ms); };
    // Warms up for 700 ms and at least until five frames are done, so that slow scenes get some
    // too.
    for (auto end = until(700); Screen::Clock::now() < end || f < 5;) screen.frame(f++);
    say("mark");
    // Processor time of the whole process, so with several threads at work the figure can be
    // larger than the time of a frame.
    const std::clock_t processor = std::clock();
    std::vector<double> all, update, record;
    for (auto end = until(seconds * 1000); Screen::Clock::now() < end || all.size() < 15;) {
        const auto start = Screen::Clock::now();
        screen.frame(f++);
        all.push_back(milliseconds(Screen::Clock::now() - start));
        update.push_back(milliseconds(screen.updated_ - start));
        record.push_back(milliseconds(screen.recorded_ - screen.updated_));
    }
    // Under "js" stands the median time of update(). Painting has no figure of its own.
    std::printf("{\"frames\":%zu,\"ms\":%.4f,\"p10\":%.4f,\"p95\":%.4f,\"js\":%.4f,\"record\":%.4f,\"cpu\":%.4f}\n",
                all.size(), at(all, 0.5), at(all, 0.1), at(all, 0.95), at(update, 0.5), at(record, 0.5),
                (std::clock() - processor) * 1000.0 / CLOCKS_PER_SEC / all.size());
    std::fflush(stdout);
    char byte;
    // Stays alive until standard input is closed, so whoever started the program decides when it
    // ends.
    while (read(0, &byte, 1) > 0) {
    }
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        std::fputs("bench people-N|crowd-N|shapes|still|glows SECONDS | --picture=FILE [--frame=N]\n", stderr);
        return 1;
    }
    Screen screen(arguments[1]);
    if (!screen.isReady()) {
        std::fprintf(stderr, "No scene %s\n", arguments[1]);
        return 1;
    }
    if (std::strncmp(arguments[2], "--picture=", 10) != 0) return measure(screen, std::atof(arguments[2]));
    const int last = count > 3 && std::strncmp(arguments[3], "--frame=", 8) == 0 ? std::atoi(arguments[3] + 8) : 60;
    // All frames up to the last are run, not just that one: "still" places its tokens in frame 0
    // only, and "shapes" shows outlines from the last twenty frames.
    for (int f = 0; f <= last; ++f) screen.frame(f);
    savePng(screen.pixels(), arguments[2] + 10);
    return 0;
}
