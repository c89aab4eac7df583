#include "runtime/InspectorView.h"

#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Inspector.h"
#include "runtime/Log.h"
#include "runtime/Screen.h"
#include "runtime/TextField.h"

namespace runtime {

namespace {

constexpr double kGraphWidth = 240;  // two pixels a frame
constexpr double kGraphHeight = 60;
constexpr double kGraphTop = 33;  // milliseconds

Ref<TextField> inspectorText() {
    auto field = make<TextField>();
    TextFormat format;
    format.font = "FFF_LT55";
    format.size = 12;
    format.color = 0xFFFFFF;
    field->setDefaultTextFormat(format);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setMultiline(true);
    field->setBackground(true);
    field->setBackgroundColor(0x1C1338);
    return field;
}

std::string pathOf(const DisplayObject& object) {
    std::string path = object.className() + (object.name().empty() ? "" : " \"" + object.name() + "\"");
    int steps = 0;
    for (const Container* p = object.parent(); p && p->parent() && ++steps <= 4; p = p->parent()) {
        path = (p->name().empty() ? p->className() : "\"" + p->name() + "\"") + " > " + path;
    }
    return path;
}

}  // namespace

InspectorView::InspectorView(Screen& screen) : screen_(screen) {
    outline_ = addChild(make<Sprite>());
    times_ = addChild(make<Sprite>());
    label_ = addChild(inspectorText());
    numbers_ = addChild(inspectorText());
    times_->setPosition(8, 8);
    numbers_->setPosition(8, 8 + kGraphHeight);
    for (bool fCapture : {true, false}) {  // the stage itself is the target when nothing has the focus
        screen.stage().addEventListener("keyDown", {this, &InspectorView::keyPressed}, fCapture, 0x7FFFFFFF);
    }
}

void InspectorView::keyPressed(KeyboardEvent& event) {
    if (event.keyCode() != key::F1 + 11) return;
    event.stopImmediatePropagation();
    event.shiftKey() ? save() : show(!fShown_);
}

void InspectorView::show(bool fShown) {
    fShown_ = fShown;
    updatedAt_ = 0;
    outlined_ = nullptr;
    setTicking(fShown);
    if (fShown) tick();
    screen_.setOverlay(fShown ? Ref<DisplayObject>(this) : nullptr);
}

void InspectorView::tick() {
    const DisplayObject* under = screen_.stage().pointerTarget();
    if (under && (outlined_ != under || !(under->bounds(nullptr) == box_))) drawOutline(under);
    if (Clock::now() - updatedAt_ >= 250) drawTimes();
}

void InspectorView::drawOutline(const DisplayObject* object) {
    outlined_ = const_cast<DisplayObject*>(object);
    box_ = object->bounds(nullptr);
    Graphics& g = outline_->graphics();
    g.clear();
    g.lineStyle(2, 0xFF3366);
    g.drawRect(box_.x, box_.y, box_.width, box_.height);
    const std::string text = Inspector::tree(*object);
    label_->setText(pathOf(*object) + "\n" + text.substr(0, std::min<std::size_t>(text.find('\n'), 200)));
    const Stage& stage = screen_.stage();
    label_->setPosition(
        std::clamp(box_.x, 0.0, std::max(0.0, stage.stageWidth() - label_->width())),
        std::clamp(box_.y - label_->height(), 0.0, std::max(0.0, stage.stageHeight() - label_->height())));
}

void InspectorView::drawTimes() {
    updatedAt_ = Clock::now();
    Graphics& g = times_->graphics();
    g.clear();
    g.beginFill(0x1C1338, 0.85);
    g.drawRect(0, 0, kGraphWidth, kGraphHeight);
    double x = 0;
    for (const Screen::FrameTimes& f : screen_.frames()) {
        const double height = std::min(1.0, f.total() / kGraphTop) * kGraphHeight;
        g.beginFill(f.total() > 1000.0 / 60 ? 0xFF3366 : 0x35D0C5);
        g.drawRect(x, kGraphHeight - height, 2, height);
        x += 2;
    }
    numbers_->setText(Inspector::frameTimes(screen_));
}

void InspectorView::save() {
    Files::write("inspector.txt", Inspector::tree(screen_.stage()), Files::Access::Private);
    std::string where = Files::fullPath("inspector.txt").value_or("");
    if (DisplayObject* under = screen_.stage().pointerTarget()) {
        if (auto file = Files::fullPath("inspector.png")) {
            savePng(Inspector::picture(*under), *file);
            where += " and " + *file;
        }
    }
    log(LogLevel::Info, "Inspector: saved " + where);
}

}  // namespace runtime
