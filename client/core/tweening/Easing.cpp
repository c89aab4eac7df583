#include "client/core/tweening/Easing.h"

#include <numbers>

namespace zantalia {

using std::numbers::pi;

// Every curve ends exactly at b + c, also when there was no time.
template <class Curve>
static double alongCurve(double t, double b, double c, double d, Curve f) {
    return t >= d ? b + c : b + c * f(t / d);
}

double Easing::linear(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return p; });
}
double Easing::sineInOut(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return (std::sin(pi * (p - 0.5)) + 1) / 2; });
}
double Easing::quadraticIn(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return p * p; });
}
double Easing::cubicIn(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return p * p * p; });
}
double Easing::exponentialIn(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return p <= 0 ? 0 : std::pow(2, 10 * (p - 1)); });
}
double Easing::backIn(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return p * p * (2.70158 * p - 1.70158); });
}
double Easing::cubicOut(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return 1 - std::pow(1 - p, 3); });
}
double Easing::elasticOut(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) {
        return p <= 0 ? 0 : std::pow(2, -10 * p) * std::sin((p - 0.075) * 2 * pi / 0.3) + 1;
    });
}
double Easing::bounceOut(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) {
        double q = p * 2.75, shift = 0, rise = 0;  // each hop is a parabola around its own middle
        if (q >= 2.5) {
            shift = 2.625, rise = 0.984375;
        } else if (q >= 2) {
            shift = 2.25, rise = 0.9375;
        } else if (q >= 1) {
            shift = 1.5, rise = 0.75;
        }
        return (q - shift) * (q - shift) + rise;
    });
}

EasingFunction Easing::out(EasingFunction in) {
    return [in](double t, double b, double c, double d) {
        return alongCurve(t, b, c, d, [&](double p) { return 1 - in(1 - p, 0, 1, 1); });
    };
}

EasingFunction Easing::inOut(EasingFunction in) {
    return [in](double t, double b, double c, double d) {
        return alongCurve(
            t, b, c, d, [&](double p) { return p < 0.5 ? in(2 * p, 0, 1, 1) / 2 : 1 - in(2 - 2 * p, 0, 1, 1) / 2; });
    };
}

double EasingSine::easeIn(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return 1 - std::cos(p * pi / 2); });
}
double EasingSine::easeOut(double t, double b, double c, double d) {
    return alongCurve(t, b, c, d, [](double p) { return std::sin(p * pi / 2); });
}
double EasingSine::easeInOut(double t, double b, double c, double d) { return Easing::sineInOut(t, b, c, d); }

static double parabolaGradient(double rise, double run) { return rise == 0 ? 0 : run == 0 ? rise : rise / run; }

static EasingFunction parabolaThrough(std::function<double(double b, double c)> value,
                                      std::function<double(double d)> time) {
    struct Parabola {
        double begin, a, b;
    };
    return [value, time, fixed = std::optional<Parabola>()](double t, double b, double c, double d) mutable {
        if (!fixed) {
            double ctrlTime = time(d), g1 = parabolaGradient(value(b, c) - b, ctrlTime), g2 = parabolaGradient(c, d);
            double a = (g1 - g2) / (ctrlTime - d);
            fixed = Parabola{b, a, g1 - a * ctrlTime};
        }
        return fixed->a * t * t + fixed->b * t + fixed->begin;
    };
}

EasingFunction ParabolaEasing::ease(double ctrlValuePerc, double ctrlTimePerc) {
    return parabolaThrough(
        [=](double b, double c) { return b + c * ctrlValuePerc; }, [=](double d) { return d * ctrlTimePerc; });
}

EasingFunction ParabolaEasing::easeCtrl(double ctrlValue, double ctrlTime) {
    return parabolaThrough([=](double b, double c) { return ctrlValue != 0 ? ctrlValue : b + c * 0.75; },
                           [=](double d) { return ctrlTime != 0 ? ctrlTime : d * 0.5; });
}

}  // namespace zantalia
