#pragma once
#include <string>

#include "runtime/Geometry.h"
#include "runtime/Ref.h"

namespace runtime {

class DisplayObject;
class Stage;

// What takes the pointer there, in either of the stage's trees: the stage itself where nothing else does.
const DisplayObject* takerAt(const Stage& stage, Point at);

// Each tap on the object, or on what it holds, is a wish of its own, however quickly they come: "+", throws, games.
void countEachTap(const DisplayObject& object);

// In this scene things and people move by themselves: a tap is meant for what it began on, whoever comes there or has
// walked on before the finger is lifted.
void movesUnderTaps(const DisplayObject& scene);
bool isInOneScene(const DisplayObject& one, const DisplayObject& other);
bool isScene(const DisplayObject& object);  // itself, not what it holds: the floor of a room

// What a tap has begun and isn't done yet, for as long as somebody holds this.
class Wish : public Shared {
public:
    static Ref<Wish> ofThisTap();  // none while nothing is tapped

    // What is done meanwhile belongs to it.
    class Doing {
    public:
        explicit Doing(Ref<Wish> wish);
        ~Doing();

    private:
        const Ref<Wish> before_;
    };
};

// Two quick taps are one wish, for all that is shown: what the last tap was on takes no other there for half a second
// or until its wish is done, and neither does what has come there within half a second. Whoever has scrolled, typed or
// pointed elsewhere in between has looked.
class LastTap {
public:
    static LastTap& of(const Stage& stage);

    void begin(const Stage& stage, Point at);
    void end();
    void forget() { fKnown_ = false; }
    void pointed(const Stage& stage, Point at);
    // Something else has come there by itself, as when the soft keyboard goes: who still writes would tap on that.
    void uncovered(const Rect& area);
    // Keys in it have just moved, come or gone. Unless a tap has led to it, whoever is about to tap hasn't seen them.
    static void changed(const DisplayObject& shown);
    // This has just opened, and may close under a finger, too.
    static void opened(DisplayObject& shown);
    bool isNew(const DisplayObject* shown) const;  // it, or what it belongs to, opened a moment ago
    void look(const Stage& stage);                 // in each frame: whether something else has come there
    // Whether another one would count there, now.
    bool isFree(const Stage& stage, Point at);

    Ref<Wish> wish();

private:
    bool isNear(const Stage& stage, Point at) const;
    bool isSame() const;
    bool isUnseen(const Stage& stage, Point at) const;

    bool fKnown_ = false;
    Point at_;
    Weak<const DisplayObject> on_, now_;
    std::string name_;  // of what it was on, if that counts each
    double since_ = 0;  // that has been there
    double lookedAt_ = 0;
    Rect uncovered_;
    double uncoveredAt_ = 0;
    Weak<const DisplayObject> opened_;
    double openedAt_ = 0;
    Weak<Wish> wish_;
};

}  // namespace runtime
