#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class EventCrewInvitation;
class Profile;

// A crew's picture, in a frame. Members who may change it find a button there.
class SpriteCrewLogo : public runtime::Sprite {
public:
    static constexpr int kHeight = 350;
    explicit SpriteCrewLogo(Profile& profile);

private:
    void load();
    void addUpload();
    void upload();

    Profile& profile_;
    Ref<runtime::DisplayObject> logo_;
};

// Below it: members bring others in, and others read how they can join.
class SpriteCrewInvite : public runtime::Sprite {
public:
    explicit SpriteCrewInvite(Profile& profile);

private:
    void addRecruiting(bool fMay);
    void askNetwork();
    void onPass(EventCrewInvitation& event);
    void addJoining();
    Ref<runtime::DisplayObject> addLine(const char* key, double y, bool fTitle, double width);

    Profile& profile_;
};

}  // namespace zantalia
