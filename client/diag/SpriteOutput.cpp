#include "client/diag/SpriteOutput.h"

#include <map>

#include "client/boot/LaunchParameters.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/time/Delayer.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static Ref<TextField> developerText(const char* font, double size, std::uint32_t color) {
    auto field = make<TextField>();
    field->setDefaultTextFormat({.font = font, .size = size, .color = color});
    return field;
}

SpriteOutput::SpriteOutput() : field_(addChild(developerText("courier", 11, 0x1C1338))) {
    setName("log");
    field_->setMultiline(true);
    field_->setWordWrap(true);
    field_->setSelectable(true);
    field_->setBackground(true);
    field_->setBackgroundColor(0xFFF8EA);
    setSize(SpriteStage2d::designWidth, 200);
    sink_ = Output::addSink([this](OutputLevel level, std::string_view text) { add(level, text); });
}

SpriteOutput::~SpriteOutput() { Output::removeSink(sink_); }

bool SpriteOutput::enabled() { return LaunchParameters::current()->number("trace").value_or(0) > 0; }

void SpriteOutput::setSize(double width, double height) { field_->setSize(width, height); }

void SpriteOutput::add(OutputLevel level, std::string_view text) {
    lines_.push_back(std::string(1, "TEWID"[int(level)]) + " " + std::string(text));
    if (lines_.size() > 500) lines_.pop_front();
    // Laid out once a frame, however much is logged.
    if (!std::exchange(fWaiting_, true)) Delayer::nextFrame({this, &SpriteOutput::show});
}

void SpriteOutput::show() {
    fWaiting_ = false;
    std::string all;
    for (const std::string& line : lines_) all += line + "\n";
    field_->setText(all);
    field_->setScrollV(field_->maxScrollV());
}

void AlertBox::show(OutputLevel level, std::string_view text) {
    if (!stage2d()) return;
    auto box = make<Sprite>();
    box->setName("alertBox");
    auto field = developerText(Klocalefont::NORMAL, 14, 0x1C1338);
    field->setWordWrap(true);
    field->setMultiline(true);
    field->setWidth(400);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText((level == OutputLevel::Info ? "ⓘ  " : "⚠  ") + std::string(text));
    field->setMouseEnabled(false);
    field->setPosition(20, 16);
    box->graphics().lineStyle(2, level == OutputLevel::Info ? 0x138A93 : 0xE2395F);
    box->graphics().beginFill(0xFFF8EA);
    box->graphics().drawRoundRect(0, 0, 440, field->height() + 32, 24, 24);
    box->addChild(field);
    box->setPosition((SpriteStage2d::designWidth - 440) / 2, 200);
    box->listen("click", box, [b = box.get()] { b->removeFromParent(); });
    stage2d()->addChild(box);
}

void DebugClickTouch::trace(const std::string& text) {
    static std::vector<Weak<TextField>> shown;
    static double y = 0, last = 0;
    constexpr double bottom = 660, lineHeight = 20, pause = 1000;
    if (!stage2d()) return;
    double now = Clock::now();
    if (now - std::exchange(last, now) > pause && !shown.empty()) y += lineHeight;
    if (y + lineHeight > bottom) {
        for (const auto& field : shown) {
            if (field) field->removeFromParent();
        }
        shown.clear();
        y = 0;
    }
    auto field = developerText(Klocalefont::NORMAL, 14, 0x00FF00);
    field->setBackground(true);
    field->setBackgroundColor(0);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setMouseEnabled(false);
    field->setText(text);
    field->setY(y);
    y += lineHeight;
    stage2d()->addChild(field);
    shown.emplace_back(field);
}

namespace {

struct ToggleEntry {
    std::deque<std::string> statuses;
    std::string detail;
};

std::map<std::string, ToggleEntry>& toggleEntries() {
    static std::map<std::string, ToggleEntry> entries;
    return entries;
}

}  // namespace

void ToggleData::updateToggleData(const std::string& entry, const std::string& status, std::string detail) {
    ToggleEntry& data = toggleEntries()[entry];
    data.statuses.push_front(status);
    if (data.statuses.size() > 100) data.statuses.pop_back();
    if (!detail.empty()) data.detail = std::move(detail);
    Output::trace(entry + ": " + status);
}

std::string ToggleData::text() {
    std::string text;
    for (const auto& [name, entry] : toggleEntries()) {
        text += name + "\n";
        for (const std::string& status : entry.statuses) text += "  " + status + "\n";
        if (!entry.detail.empty()) text += "  | " + entry.detail + "\n";
    }
    return text;
}

}  // namespace zantalia
