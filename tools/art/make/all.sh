#!/bin/sh
# Draws every file anew: interface, rooms, avatars and both libraries. What did not change stays the same to the byte.
cd "$(dirname "$0")"
# front.py draws what hangs over the plaza and writes its layout.json; cafe.py and tailor.py write those of their rooms; what comes from the drawings follows in content/.
for f in plaza things front cafe tailor icons ui brand upsell ../avatar/make ../screens/all ../toolkit/all; do
    python3 -B "$f.py" || exit 1
done
for f in rooms items figures pictures textures names; do
    python3 -B "../../content/$f.py" || exit 1
done
