#pragma once
#include <functional>

namespace zantalia {

// The value at time t of a movement from b by c that takes d.
using EasingFunction = std::function<double(double t, double b, double c, double d)>;

// The standard curves in their "in" form; out() and inOut() make the others.
class Easing {
public:
    static double linear(double t, double b, double c, double d);
    static double sineInOut(double t, double b, double c, double d);  // the default of all tweens
    static double quadraticIn(double t, double b, double c, double d);
    static double cubicIn(double t, double b, double c, double d);
    static double exponentialIn(double t, double b, double c, double d);
    static double backIn(double t, double b, double c, double d);
    static double cubicOut(double t, double b, double c, double d);
    static double elasticOut(double t, double b, double c, double d);
    static double bounceOut(double t, double b, double c, double d);
    static EasingFunction out(EasingFunction in);
    static EasingFunction inOut(EasingFunction in);
};

class EasingSine {
public:
    static double easeIn(double t, double b, double c, double d);
    static double easeOut(double t, double b, double c, double d);
    static double easeInOut(double t, double b, double c, double d);
};

// Along a parabola through a control point, given as fractions of the change and the duration. A function that it hands
// out serves one movement: the first call fixes the parabola.
class ParabolaEasing {
public:
    static EasingFunction easeOut() { return ease(0.75); }
    static EasingFunction easeIn() { return ease(0.25); }
    static EasingFunction bounceAtStart() { return ease(0.35, 0.7); }
    static EasingFunction ease(double ctrlValuePerc, double ctrlTimePerc = 0.5);
    static EasingFunction easeCtrl(double ctrlValue, double ctrlTime);  // absolute, 0 for the usual fraction
};

}  // namespace zantalia
