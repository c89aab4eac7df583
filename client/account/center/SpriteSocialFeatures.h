#pragma once
#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class DialogMessageBox;

// The player's account with the social network: what he can do with it now, drawn anew whenever that changes.
class SpriteSocialFeatures : public runtime::Sprite {
public:
    SpriteSocialFeatures();

    void build();  // nothing when it is drawn already
    void clear();

private:
    using Action = void (SpriteSocialFeatures::*)();

    void redraw();
    void add(const Ref<runtime::DisplayObject>& part);
    void addText(const FString& text);
    Ref<runtime::DisplayObject> button(const char* stkey, Action action);
    void drawPartner();
    void drawNetwork();
    // The card of somebody there, with what can be done about him.
    Ref<runtime::DisplayObject> buildProfileWithControls(const std::string& id);

    void showUntilDone(const Ref<DialogMessageBox>& dialog);
    void link();
    void onLinked(bool fLinked);
    void unlink();
    void logout();
    void goHome();
    void registerPlayer();

    bool fDrawn_ = false;
    double y_ = 0;
};

}  // namespace zantalia
