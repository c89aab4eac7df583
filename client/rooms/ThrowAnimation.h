#pragma once
#include <string>

namespace zantalia {

// How a kind of thrown thing flies and lands.
struct ThrowAnimation {
    enum Flight { kLob, kFlutter, kShot };      // over heads, slowly and swaying, or straight
    enum Landing { kSplat, kSplash, kBounce };  // sticks, leaves a puddle, or stays whole

    const char* key;  // in the thing's address
    const char* art;  // with the frames "fly" and "land"
    Flight flight = kLob;
    double turns = 1;  // on the way
    Landing landing = kBounce;
    bool fReturns = false;  // whoever is hit throws it back
};

}  // namespace zantalia
