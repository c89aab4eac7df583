#pragma once
#include "client/ui/Btncontrol.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The button that leads to the social network, in its colours.
class SpriteFacebookLogin : public runtime::Sprite {
public:
    SpriteFacebookLogin(int width, int height, const char* stkey, const runtime::Callback<void()>& functionLogin);

private:
    void draw(std::uint32_t color, double outline);

    const int width_, height_;
};

// The player's account on the social network: connect it, disconnect it, sign out there. It follows every change.
class SpriteSocialFeatures : public runtime::Sprite {
public:
    static constexpr int kWidth = 300;
    SpriteSocialFeatures();

    void draw();
    void clear();

private:
    void addText(const char* key);
    void addButton(const char* key, void (SpriteSocialFeatures::*action)());
    // The card of that account, with what can be done with it.
    void addProfileWithControls(const std::string& id, bool fMayLink);
    void link();
    void onLinked(bool fLinked);
    void unlink();
    void logOut();
    void showFullScreen();
    static bool isVerified();  // says why not

    double bottom_ = 0;
};

}  // namespace zantalia
