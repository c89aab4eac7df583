#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class EventCrewInvitation;
class Player;
class Profile;

// What a crew has for a face, "small" or "large". It follows whoever changes it.
class CrewPicture : public runtime::Sprite {
public:
    CrewPicture(Ref<Player> crew, const char* size, int side);

private:
    void look();

    const Ref<Player> crew_;
    const std::string file_;
    const int side_;
    std::string url_;
};

// The crew's picture in a frame. Members who may change it find a button there.
class SpriteCrewLogo : public runtime::Sprite {
public:
    static constexpr int kHeight = 350;
    explicit SpriteCrewLogo(Profile& profile);

private:
    void addUpload();
    void upload();

    Profile& profile_;
};

// Stands below the picture: members bring others in, and others read how they can join.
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
