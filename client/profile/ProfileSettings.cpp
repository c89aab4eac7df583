#include "client/profile/ProfileSettings.h"

#include "client/ui/TextHelper.h"

namespace zantalia {

static constexpr int kButton = 32, kButtonOnPhones = 50, kContent = 477;

int ProfileSettings::buttonHeight() { return TextHelper::isOnPhone() ? kButtonOnPhones : kButton; }

int ProfileSettings::contentHeight() { return kContent - (buttonHeight() - kButton); }

}  // namespace zantalia
