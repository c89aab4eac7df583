#pragma once
#include <array>
#include <cstdint>
#include <numbers>
#include <string_view>

namespace zantalia {

// The six sides from which a figure is drawn. Angles are radians: 0 looks at the viewer, a quarter turn to the right
// side of the screen.
class PersonPartView {
public:
    static constexpr int kViewLeft = 1, kViewFrontLeft = 2, kViewFront = 3, kViewFrontRight = 4, kViewRight = 5,
                         kViewBack = 6, kNumViews = 6;
    static constexpr double TWOPI = 2 * std::numbers::pi;
    static constexpr double kFrontRightThresh = 0.3141592653589793;
    static constexpr double kRightThresh = 0.9599310885968813;
    static constexpr double kBackThresh = 2.356194490192345;
    static constexpr double kLeftThresh = 3.9269908169872414;
    static constexpr double kFrontLeftThresh = 5.323254218582705;
    static constexpr double kFrontThresh = 5.986479334340551;

    // By the number of the view.
    static constexpr std::array<std::string_view, 7> ViewStrings = {
        "", "left_", "left34_", "front_", "right34_", "right_", "back_"};
    static constexpr std::array<double, 7> ViewAngles = {
        0, 1.5 * std::numbers::pi, 5.672320068981571, 0, 0.6108652381980153, std::numbers::pi / 2, std::numbers::pi};
    static constexpr std::array<std::uint32_t, 8> ViewColors = {
        0x000000, 0x0000FF, 0x00FFFF, 0x00FF00, 0xFFFF00, 0xFF0000, 0xFF00FF, 0xFFFFFF};

    static double normalizeAngle(double angle);  // into one turn, from 0 on
    static int getViewForAngle(double angle);
    static int getClosestSideViewForAngle(double angle);  // left or right
    static double getAngleForView(int view) { return view < 0 || view > kNumViews ? 0 : ViewAngles[view]; }
    static double getClosestViewAngle(double angle) { return getAngleForView(getViewForAngle(angle)); }
};

}  // namespace zantalia
