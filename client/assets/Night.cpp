#include "client/assets/Night.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

#include "client/boot/Kworld.h"

namespace zantalia {

using namespace runtime;

namespace {

struct Tone {
    double lightness;
    std::uint32_t color;
};
// As by_night() in tools/art/shared/pen.py.
constexpr Tone kTones[] = {{0, 0x03101A},    {0.17, 0x071B2A}, {0.2, 0x0A2233},  {0.27, 0x0C2C3B}, {0.37, 0x0E3A44},
                           {0.45, 0x1D5763}, {0.57, 0x37808A}, {0.82, 0xB5DAD9}, {1, 0xFFFFFF}};

std::uint32_t mix(std::uint32_t one, std::uint32_t other, double part) {
    std::uint32_t mixed = 0;
    for (const int shift : {16, 8, 0}) {
        const int from = one >> shift & 0xFF, to = other >> shift & 0xFF;
        mixed |= std::uint32_t(std::lround(from + (to - from) * part)) << shift;
    }
    return mixed;
}

// 0 to 6, from red by way of green and blue.
double hueOf(double red, double green, double blue, double most, double range) {
    if (most == red) return (green - blue) / range + (green < blue ? 6 : 0);
    return most == green ? (blue - red) / range + 2 : (red - green) / range + 4;
}

std::uint32_t toned(double lightness) {
    const Tone* above = std::ranges::lower_bound(kTones + 1, std::end(kTones), lightness, {}, &Tone::lightness);
    const Tone& below = above[-1];
    return mix(below.color, above->color, (lightness - below.lightness) / (above->lightness - below.lightness));
}

struct Look {
    double lightness, saturation, hue;
};
Look lookOf(std::uint32_t color) {
    const std::array part{(color >> 16 & 0xFF) / 255.0, (color >> 8 & 0xFF) / 255.0, (color & 0xFF) / 255.0};
    const auto [least, most] = std::ranges::minmax(part);
    const double lightness = (most + least) / 2, range = most - least;
    if (range == 0) return {lightness, 0, 0};
    return {lightness, range / (1 - std::abs(2 * lightness - 1)), hueOf(part[0], part[1], part[2], most, range)};
}

constexpr double kDusk = 0.55;

// Only the evening sky and its light on the sea have these, wherever they show: in a window, a door, on a card.
bool isSunset(std::uint32_t color) {
    static constexpr std::uint32_t kSunset[] = {
        0xDD6B7C, 0xE8747C, 0xE8747A, 0xE27C7E, 0xE27A7C, 0xE3707C, 0xD96F7C, 0xD96F84, 0xC4627E, 0xD0627E,
        0xC0607F, 0xF28A78, 0xF08A78, 0xFFB07C, 0xFFB57E, 0xFFB985, 0xFFB984, 0xFFB888, 0xFFB084, 0xC4708C,
        0xF2A07C, 0xC46A86, 0xF0967F, 0xC45A86, 0xF08E83, 0xF5A582, 0xF0906F, 0xE8A070, 0xE27C86, 0xE08A7C,
        0xF0A070, 0xF0856F, 0xC0607E, 0xC8647C, 0xE98A78, 0xF09C7C, 0xF2907C, 0xF0A05C, 0xF29A7C, 0xB0608C};
    return std::ranges::find(kSunset, color) != std::end(kSunset);
}

std::uint32_t byNight(std::uint32_t color) {
    constexpr double kBlue = 3.84, kPink = 5.61, kGrey = 0.08;
    const Look look = lookOf(color);
    if (isSunset(color)) return toned(look.lightness * kDusk);
    return look.saturation >= kGrey && look.hue > kBlue && look.hue < kPink ? toned(look.lightness) : color;
}

// The sunset is over: its rose and orange are dark, too. Moon and stars are paler than that.
std::uint32_t skyByNight(std::uint32_t color) {
    constexpr double kYellow = 0.7, kPink = 5.61, kPale = 0.9;
    const Look look = lookOf(color);
    const bool fSunset = look.lightness < kPale && (look.hue > kPink || look.hue < kYellow);
    return fSunset && look.saturation > 0 ? toned(look.lightness * kDusk) : byNight(color);
}

// What one has at home keeps its colours; through its glass one sees the night.
std::uint32_t throughGlass(std::uint32_t color) {
    constexpr std::uint32_t kHorizon = 0xFFC08A;
    return isSunset(color) || color == kHorizon ? toned(lookOf(color).lightness * kDusk) : color;
}

bool contains(std::string_view address, std::initializer_list<const char*> parts) {
    return std::ranges::any_of(
        parts, [address](const char* part) { return address.find(part) != std::string_view::npos; });
}

// All but people, what they own, the bakery's cakes and frostings, which one tells by their colours, and what was drawn
// for the sister world alone.
bool changes(std::string_view address) {
    return Kworld::current().fDazmora() &&
           contains(address, {"/i/world/", "/i/zt/", "/i/shared/dialog/", "/i/assets/textures/", "/art/"}) &&
           !contains(address, {"/art/people/", "/cakes/", "-frosting.svg", "-dazmora.svg"});
}

}  // namespace

MoviePtr Night::movie(MoviePtr drawn, std::string_view address) {
    if (Kworld::current().fDazmora() &&
        contains(address, {"/furniture/window/", "/furniture/home_door/", "/furniture/view_"})) {
        return drawn->recolored(&throughGlass);
    }
    if (!changes(address)) return drawn;
    const bool fSky = contains(address, {"-sky.", "-harbour.", "-evening."});
    return drawn->recolored(fSky ? &skyByNight : &byNight);
}

void Night::picture(Pixels& pixels, std::string_view address) {
    if (!changes(address)) return;
    for (int y = 0; y < pixels.height(); ++y) {
        for (std::uint32_t& pixel : std::span(pixels.row(y), std::size_t(pixels.width()))) {
            const std::uint32_t plain = unpremultiplied(pixel);
            pixel = premultiplied((plain & 0xFF000000) | byNight(plain & 0xFFFFFF));
        }
    }
    pixels.touch();
}

std::uint32_t Night::color(std::uint32_t color) { return Kworld::current().fDazmora() ? byNight(color) : color; }

}  // namespace zantalia
