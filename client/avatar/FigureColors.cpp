#include "client/avatar/FigureColors.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <unordered_map>

#include "runtime/Json.h"

namespace zantalia {

using runtime::Drawing;
using runtime::DrawingPtr;
using runtime::Figure;
using runtime::Json;
using runtime::Paint;

namespace {

struct KeyColor {
    int FigureColors::* channel;
    double multiply[3], add[3];

    // Skin and its shade, not lips, cheeks and lines.
    bool isBare() const { return channel == &FigureColors::skin && multiply[0] > 0.9 && add[0] == 0; }
    std::uint32_t shade(std::uint32_t rgb) const {
        std::uint32_t shaded = 0;
        for (int i = 0; i < 3; ++i) {
            const double value = (rgb >> (16 - 8 * i) & 255) * multiply[i] + add[i];
            shaded = shaded << 8 | std::uint32_t(std::clamp(std::lround(value), 0L, 255L));
        }
        return shaded;
    }
};
using KeyColors = std::unordered_map<std::uint32_t, KeyColor>;

// Replaced, never changed: workers may be reading.
std::shared_ptr<const KeyColors>& keyColors() {
    static auto& colors = *new std::shared_ptr<const KeyColors>;
    return colors;
}

class Recoloring {
public:
    explicit Recoloring(const FigureColors& colors) : colors_(colors), keys_(std::atomic_load(&keyColors())) {}

    DrawingPtr apply(const DrawingPtr& drawing) const {
        if (!keys_ || !drawing ||
            !std::any_of(drawing->figures().begin(), drawing->figures().end(), [&](const Figure& figure) {
                return concerns(figure);
            })) {
            return drawing;
        }
        std::vector<Figure> figures;
        for (Figure figure : drawing->figures()) {
            const bool fPattern = colors_.skinFill && figure.fill && isBare(*figure.fill);
            if (figure.fill) change(*figure.fill);
            if (figure.stroke) change(figure.stroke->paint);
            if (figure.group) figure.group = apply(figure.group);
            if (fPattern) {  // the pattern has holes, and the line goes over it
                figures.push_back(figure);
                figures.back().stroke.reset();
                figure.fill = pattern();
            }
            figures.push_back(std::move(figure));
        }
        return std::make_shared<Drawing>(std::move(figures));
    }

    std::uint32_t changed(std::uint32_t argb) const {
        if (!keys_) return argb;
        auto key = keys_->find(argb & 0xFFFFFF);
        if (key == keys_->end()) return argb;
        const int own = colors_.*key->second.channel;
        return own < 0 ? argb : (argb & 0xFF000000) | key->second.shade(std::uint32_t(own));
    }

private:
    bool isBare(const Paint& paint) const {
        auto key = keys_->find(paint.argb & 0xFFFFFF);
        return paint.kind == Paint::Solid && key != keys_->end() && key->second.isBare();
    }
    Paint pattern() const {
        Paint paint;
        paint.kind = Paint::Picture;
        paint.spread = Paint::Repeat;
        paint.picture = colors_.skinFill;
        paint.matrix = runtime::Matrix::scaling(1 / FigureColors::kFillPixels, 1 / FigureColors::kFillPixels);
        return paint;
    }
    void change(Paint& paint) const {
        paint.argb = changed(paint.argb);
        for (runtime::GradientStop& stop : paint.stops) stop.argb = changed(stop.argb);
    }
    bool concerns(const Paint& paint) const {
        return colors_.skinFill || changed(paint.argb) != paint.argb ||
               std::any_of(paint.stops.begin(), paint.stops.end(), [&](const auto& stop) {
                   return changed(stop.argb) != stop.argb;
               });
    }
    bool concerns(const Figure& figure) const {
        return figure.group || (figure.fill && concerns(*figure.fill)) ||
               (figure.stroke && concerns(figure.stroke->paint));
    }

    const FigureColors& colors_;
    std::shared_ptr<const KeyColors> keys_;
};

}  // namespace

DrawingPtr FigureColors::applyTo(const DrawingPtr& drawing) const { return Recoloring(*this).apply(drawing); }
std::uint32_t FigureColors::applyTo(std::uint32_t color) const { return Recoloring(*this).changed(color); }

static constexpr int FigureColors::* kChannels[] = {
    &FigureColors::skin, &FigureColors::hair, &FigureColors::eye, &FigureColors::brow};

void FigureColors::keepUsedBy(std::uint32_t channels) {
    for (std::size_t i = 0; i < std::size(kChannels); ++i) {
        if (!(channels >> i & 1)) this->*kChannels[i] = -1;
    }
    if (!(channels & 1)) skinFill = nullptr;
}

std::uint32_t FigureColors::channelsOf(const Drawing& drawing) {
    const auto keys = std::atomic_load(&keyColors());
    if (!keys || keys->empty()) return kNotKnown;
    std::uint32_t channels = 0;
    const auto add = [&](std::uint32_t argb) {
        auto key = keys->find(argb & 0xFFFFFF);
        for (std::size_t i = 0; key != keys->end() && i < std::size(kChannels); ++i) {
            channels |= std::uint32_t(key->second.channel == kChannels[i]) << i;
        }
    };
    const auto addPaint = [&](const Paint& paint) {
        add(paint.argb);
        for (const runtime::GradientStop& stop : paint.stops) add(stop.argb);
    };
    for (const Figure& figure : drawing.figures()) {
        if (figure.fill) addPaint(*figure.fill);
        if (figure.stroke) addPaint(figure.stroke->paint);
        if (figure.group) channels |= channelsOf(*figure.group);
    }
    return channels;
}

void FigureColors::set(std::string_view description) {
    static const std::pair<std::string_view, int FigureColors::*> channels[] = {
        {"skin", &FigureColors::skin},
        {"hair", &FigureColors::hair},
        {"eye", &FigureColors::eye},
        {"brow", &FigureColors::brow}};
    auto colors = std::make_shared<KeyColors>();
    const Json file = Json::parse(description);
    for (const Json::Member& member : file["keys"].members()) {
        KeyColor color{nullptr, {}, {}};
        for (const auto& [name, channel] : channels) {
            if (member.value["channel"].text() == name) color.channel = channel;
        }
        for (int i = 0; i < 3; ++i) {
            color.multiply[i] = member.value["multiply"][i].number(1);
            color.add[i] = member.value["add"][i].number();
        }
        if (member.name.starts_with('#') && color.channel) {
            colors->emplace(std::uint32_t(std::strtoul(member.name.c_str() + 1, nullptr, 16)), color);
        }
    }
    std::atomic_store(&keyColors(), std::shared_ptr<const KeyColors>(std::move(colors)));
}

}  // namespace zantalia
