#include "client/shell/social/SocialSdk.h"

#include "client/model/Props.h"

namespace zantalia {

static Ref<SocialSdk>& installedSdk() {
    static Ref<SocialSdk> sdk;
    return sdk;
}

SocialSdk* SocialSdk::installed() { return installedSdk().get(); }

void SocialSdk::install(Ref<SocialSdk> sdk) {
    installedSdk() = std::move(sdk);
    Props::Social::setFHasNetwork(installedSdk() != nullptr);
}

}  // namespace zantalia
