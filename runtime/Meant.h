#pragma once

namespace runtime {

class DisplayObject;

// What looks like a fault and is meant to be so. It is said where it is drawn, and holds for all inside that object;
// the evenings find fault with everything else.
enum class Meant : unsigned {
    Pale = 1,                                        // words with little contrast to what is behind them
    Cut = 2,                                         // words that don't show wholly
    Mixed = 4,                                       // words on other words
    Outside = 8,                                     // words over the edge of their box, or right at it
    Covered = 16,                                    // a button or field of which others take a part
    Small = 32,                                      // one that is small for a finger, with another close by
    Away = 64,                                       // one that reaches beyond the screen
    Loose = Cut | Mixed | Outside | Covered | Away,  // it stands wherever it happens to
    Far = Loose | Pale | Small,                      // it waits farther back until it is chosen
    Layers = 128,  // what it holds are things of their own, which may cover each other
};
void setMeant(const DisplayObject& object, Meant what, bool fMeant = true);
// Of the object or of what holds it; Layers only of itself.
bool isMeant(const DisplayObject& object, Meant what);

}  // namespace runtime
