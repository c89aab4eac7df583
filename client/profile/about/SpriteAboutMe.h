#pragma once
#include "client/profile/SpriteProfileContent.h"

namespace zantalia {

class Profile;

// The first page of a profile: the figure, and what he says about himself.
class SpriteAboutMe : public SpriteProfileContent {
public:
    explicit SpriteAboutMe(Profile& profile);

    bool fResizeable() const override { return false; }
    bool fUsesAvatar() const override { return fAvatar_; }

private:
    bool fAvatar_;
};

}  // namespace zantalia
