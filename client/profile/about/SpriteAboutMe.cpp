#include "client/profile/about/SpriteAboutMe.h"

#include "client/model/Player.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kAboutPage("about", [](Profile& profile) { return make<SpriteAboutMe>(profile); });

SpriteAboutMe::SpriteAboutMe(Profile& profile)
    : SpriteProfileContent("profile.path.about"), fAvatar_(!profile.playerProfilee->isCrew()) {
    DrawUtils::fillRect(graphics(), 0, 0, ProfileSettings::kContentWidth, ProfileSettings::kContentHeight, 0, 0);
}

}  // namespace zantalia
