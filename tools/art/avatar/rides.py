"""How people stand on what carries them, and sit in it: make.py takes these movements into skeleton.json.

What they ride hangs from their left foot, so that one is always level; legs() finds how thighs and shins must turn for it.
"""
import math

THIGH, SHIN = 35.5, 36.0


def leg(side, forward, down, out=0):
    """A leg whose ankle is so far before its hip and below it, with a level foot."""
    far = min(math.hypot(forward, down), THIGH + SHIN - .1)
    thigh = math.atan2(forward, down) + math.acos((THIGH ** 2 + far ** 2 - SHIN ** 2) / (2 * THIGH * far))
    shin = math.asin(max(-1, min(1, (forward - THIGH * math.sin(thigh)) / SHIN)))
    thigh, shin = math.degrees(thigh), math.degrees(shin)
    s = 1 if side == "left" else -1
    return {"leg_upper_" + side: (thigh, out * s, 0), "leg_lower_" + side: (shin - thigh, -out * s, 0), "shoe_lower_" + side: (-shin, 0, 0)}


def movements(add, pose):
    def stand(sink, left=(2, 0), right=(-16, 0), **more):
        """So much lower than upright; each foot: how far before the hip, and how high above where both stand."""
        turns = dict(arm_upper=(4, 24, 0), arm_lower=(26, -10, 0), torso_lower=(-5, 0, 0), head=(4, 0, 0), skirt=(4, 0, 0))
        return pose((0, 0, -sink), **{**turns, **leg("left", left[0], 71.5 - sink - left[1]), **leg("right", right[0], 71.5 - sink - right[1]), **more})

    # On wheels: one push with the right foot, then it rolls.
    roll, tilt = stand(5), stand(6.4, arm_upper=(0, 30, 0), torso_upper=(0, 3, 0), head=(3, -3, 0))
    add("ride_board", True, "ease", [(0, roll), (1300, tilt), (2600, roll)])
    push = [(0, roll), (180, stand(12, right=(14, 4), arm_upper_left=(-20, 18, 0), arm_upper_right=(24, -18, 0))), (320, stand(15, right=(6, -12), torso_lower=(-12, 0, 0))),
            (520, stand(13, right=(-34, -10), torso_lower=(-14, 0, 0), arm_upper_left=(30, 20, 0), arm_upper_right=(-26, -20, 0))), (700, stand(8, right=(-38, 16), torso_lower=(-9, 0, 0))), (900, roll), (1500, tilt), (1900, roll)]
    add("ride_push", True, "ease", push)
    grip = dict(arm_upper_left=(30, 26, 0), arm_lower_left=(46, -6, 0), arm_upper_right=(34, -6, 0), arm_lower_right=(42, 4, 0))     # seen from the front, the left one holds it
    hold = lambda *a, **k: stand(*a, **{**grip, **k})
    add("ride_scooter", True, "ease", [(0, hold(4)), (1500, hold(5, head=(3, 4, 0))), (3000, hold(4))])
    add("ride_kick", True, "ease", [(0, hold(4)), (180, hold(11, right=(14, 4))), (320, hold(14, right=(6, -10), torso_lower=(-10, 0, 0))), (520, hold(12, right=(-34, -8), torso_lower=(-12, 0, 0))),
                                    (700, hold(7, right=(-38, 16))), (900, hold(4)), (1900, hold(4))])

    # In the air: all of it goes up and down.
    def float_(z, sway=0, **more):
        k = stand(6, **{"torso_upper": (0, sway, 0), "head": (3, -sway, 0), **more})
        return {**k, "move": (0, 0, k["move"][2] + z)}
    lean = dict(torso_lower=(-14, 0, 0), arm_upper=(-16, 26, 0), head=(12, 0, 0))
    add("ride_hover", True, "ease", [(0, float_(0)), (1200, float_(4, 3)), (2400, float_(0)), (3600, float_(4, -3)), (4800, float_(0))])
    add("ride_glide", True, "ease", [(0, float_(1, **lean)), (700, float_(4, 2, **lean)), (1400, float_(1, **lean))])

    # Low down, the hands before one: in a car, on a dragon.
    def low(sink=49, **more):
        return stand(sink, right=(2, 0), **{**dict(arm_upper=(26, 14, 0), arm_lower=(58, -16, 0), torso_lower=(-2, 0, 0), head=(0, 0, 0), skirt=(70, 0, 0)), **more})
    add("ride_low", True, "ease", [(0, low()), (1500, low(48.4, torso_upper=(1, 0, 0), head=(-1, 4, 0))), (3000, low())])
    add("ride_drive", True, "ease", [(0, low()), (220, low(46.6, head=(-3, 0, 0))), (440, low(49.6, head=(2, 0, 0))), (660, low(47.6, torso_upper=(0, 2, 0))), (880, low())])

    # Carried by the shoulders.
    def hang(z, swing, **more):
        return pose((0, 0, z), **{**dict(arm_upper=(-4, 30, 0), arm_lower=(24, -12, 0), leg_upper_left=(16 + swing, 5, 0), leg_lower_left=(-34, -4, 0), shoe_lower_left=(-16, 0, 0),
                                         leg_upper_right=(2 - swing, -3, 0), leg_lower_right=(-16, 2, 0), shoe_lower_right=(-26, 0, 0), skirt=(6, 0, 0)), **more})
    trail = dict(torso_lower=(-8, 0, 0), leg_upper=(-16, 4, 0), leg_lower=(-26, -3, 0), head=(8, 0, 0), arm_upper=(-24, 26, 0), arm_lower=(20, -8, 0), shoe_lower=(-24, 0, 0), skirt=(-10, 0, 0))
    fly = lambda z: pose((0, 0, z), **trail)
    add("ride_hang", True, "ease", [(0, hang(0, 0)), (900, hang(5, 5)), (1800, hang(0, 0)), (2700, hang(5, -5)), (3600, hang(0, 0))])
    add("ride_fly", True, "ease", [(0, fly(0)), (500, fly(5)), (1000, fly(0))])
