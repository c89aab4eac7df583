#include "runtime/Cursor.h"

#include <map>
#include <stdexcept>

#include "runtime/GpuStage.h"
#include "runtime/Stage.h"
#include "runtime/TextClient.h"

namespace runtime {

namespace {

struct CursorState {
    std::string name = "auto";
    bool fVisible = true;
    std::map<std::string, Cursor::Picture> pictures;
    int lastVersion = 0;
};

CursorState& cursorState() {
    static CursorState state;
    return state;
}

}  // namespace

const std::string& Cursor::name() { return cursorState().name; }
void Cursor::setName(const std::string& name) { cursorState().name = name; }
void Cursor::setVisible(bool fVisible) { cursorState().fVisible = fVisible; }

void Cursor::registerPicture(const std::string& name, Picture picture) {
    if (picture.frames.empty()) throw std::invalid_argument("No picture for the cursor \"" + name + "\"");
    for (const PixelsPtr& frame : picture.frames) {
        if (!frame || frame->width() > 32 || frame->height() > 32) {
            throw std::invalid_argument("The cursor \"" + name + "\" is larger than 32 x 32");
        }
    }
    picture.version = ++cursorState().lastVersion;
    cursorState().pictures[name] = std::move(picture);
}

const Cursor::Picture* Cursor::picture() {
    auto found = cursorState().pictures.find(cursorState().name);
    return found == cursorState().pictures.end() ? nullptr : &found->second;
}

Cursor::Shape Cursor::shapeOn(const Stage& stage) {
    const std::string& name = cursorState().name;
    if (!cursorState().fVisible) return Shape::Hidden;
    if (picture()) return Shape::Picture;
    if (name == "arrow") return Shape::Arrow;
    if (name == "hand" || name == "button") return Shape::Hand;
    if (name == "ibeam") return Shape::Text;

    const DisplayObject* over = stage.pointerTarget();
    if (auto* text = dynamic_cast<const TextClient*>(over)) {
        if (text->isLinkAt(over->globalToLocal(stage.pointer()))) return Shape::Hand;
        if (text->takesFocus()) return Shape::Text;
    }
    const DisplayObject* below = stage.gpuStage() ? stage.gpuStage()->pointerTarget() : nullptr;
    for (const DisplayObject* o : {over, below}) {
        for (; o; o = o->parent()) {
            if (o->buttonMode()) return Shape::Hand;
        }
    }
    return Shape::Arrow;
}

}  // namespace runtime
