#include "evening/Words.h"

#include "client/core/helpers/Escape.h"
#include "client/shell/Shell.h"
#include "evening/Eyes.h"
#include "runtime/GpuStage.h"
#include "runtime/Inspector.h"
#include "runtime/Meant.h"
#include "runtime/Stage.h"
#include "runtime/StateButton.h"
#include "runtime/TextField.h"

using namespace runtime;

namespace {

struct Word {
    std::string text;
    bool fKey;   // he can press it, or could if it weren't switched off
    Rect first;  // letter
};

// The uppermost of the things that it holds, if it only holds them together.
const DisplayObject* frontOf(const DisplayObject* window) {
    while (auto* layers = dynamic_cast<const Container*>(window)) {
        if (!isMeant(*layers, Meant::Layers)) break;
        window = nullptr;
        for (const Ref<DisplayObject>& child : layers->children()) {
            if (child->visible() && !child->localBounds().isEmpty()) window = child.get();
        }
    }
    return window;
}

bool isControl(const DisplayObject& object) {
    return object.hasEventListener("click") || object.hasEventListener("touch");
}

bool hasDeadButton(const Container& group) {
    return std::ranges::any_of(group.children(), [](const Ref<DisplayObject>& child) {
        auto* button = dynamic_cast<const StateButton*>(child.get());
        return button && button->visible() && !button->enabled();
    });
}

// Buttons, and all that holds some, are switched off in several ways.
bool isOff(const DisplayObject& text, const DisplayObject& window) {
    constexpr double kPale = 0.75;
    for (const DisplayObject* o = &text; o && o != &window; o = o->parent()) {
        auto* group = dynamic_cast<const Container*>(o);
        const bool fDead = !o->touchable() || !o->mouseEnabled(), fPale = opacityOf(*o) < kPale * opacityOf(window);
        if (isControl(*o) && (fDead || fPale)) return true;
        if (group && ((fPale && !group->mouseChildren()) || hasDeadButton(*group))) return true;
    }
    return false;
}

// Labels lie beside the button, or in it.
bool isOnKey(const DisplayObject& text, const DisplayObject& window) {
    const auto isUnder = [middle = text.bounds(nullptr).center()](const Ref<DisplayObject>& child) {
        return dynamic_cast<const StateButton*>(child.get()) && child->visible() && child->hitTestPoint(middle);
    };
    for (const DisplayObject* o = &text; o && o != &window; o = o->parent()) {
        auto* group = dynamic_cast<const Container*>(o);
        if (isControl(*o) || (group && std::ranges::any_of(group->children(), isUnder))) return true;
    }
    return false;
}

bool isRead(const DisplayObject& text, const Rect& screen) {
    constexpr double kLine = 20, kFaint = 0.1;
    const Rect whole = text.bounds(nullptr), shown = Stage::shownOf(text).intersected(screen);
    return !shown.isEmpty() && shown.height > std::min(whole.height, kLine) / 2 && opacityOf(text) > kFaint;
}

class Reader {
public:
    Reader(const Stage& stage, const DisplayObject& window)
        : screen_(0, 0, stage.stageWidth(), stage.stageHeight()), window_(window) {
        read(window);
    }

    Reader& onlyKeys() {
        std::erase_if(words_, [](const Word& word) { return !word.fKey; });
        return *this;
    }

    // Line by line.
    std::vector<std::string> all() {
        std::ranges::stable_sort(words_, {}, [](const Word& word) { return word.first.center().y; });
        std::vector<std::string> texts;
        for (auto line = words_.begin(); line != words_.end();) {
            const double end = line->first.center().y + line->first.height / 2;
            const auto next =
                std::find_if(line, words_.end(), [end](const Word& w) { return w.first.center().y > end; });
            std::stable_sort(line, next, [](const Word& a, const Word& b) { return a.first.x < b.first.x; });
            for (; line != next; ++line) texts.push_back(std::move(line->text));
        }
        return texts;
    }

private:
    void read(const DisplayObject& object) {
        if (!object.visible() || object.isMask()) return;
        auto* field = dynamic_cast<const TextField*>(&object);
        if (field && isRead(object, screen_)) {
            const std::string shown = Inspector::shownText(*field);
            const Rect first = object.matrixTo(nullptr) * field->charBounds(0).value_or(object.localBounds());
            const bool fOff = isOff(object, window_);
            if (shown.find_first_not_of(" \n\t") != shown.npos)
                words_.push_back({shown + (fOff ? " (off)" : ""), fOff || isOnKey(object, window_), first});
        }
        auto* group = dynamic_cast<const Container*>(&object);
        if (!group) return;
        for (const Ref<DisplayObject>& child : group->children()) read(*child);
    }

    const Rect screen_;
    const DisplayObject& window_;
    std::vector<Word> words_;
};

}  // namespace

static const DisplayObject* windowInFront(const Stage& stage) {
    const auto open = zantalia::Escape::open(stage);
    const bool fRoom = open.empty() || open.front() == zantalia::ShellSingleton::shell();
    return fRoom ? nullptr : frontOf(open.front());
}

std::vector<std::string> wordsInFront(const Stage& stage) {
    const DisplayObject* window = windowInFront(stage);
    return window ? Reader(stage, *window).all() : std::vector<std::string>();
}

std::vector<std::string> keysInFront(const Stage& stage) {
    const DisplayObject* window = windowInFront(stage);
    return window ? Reader(stage, *window).onlyKeys().all() : std::vector<std::string>();
}
