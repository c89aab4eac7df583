#pragma once

namespace zantalia {

// Sizes and places that the profile's parts share, in units of the 2D stage.
struct ProfileSettings {
    static constexpr int kWidth = 990;
    static constexpr int kContentX = 98, kContentY = 68, kContentWidth = 877;
    static int contentHeight();  // what the buttons below the page leave
    static int buttonHeight();   // of these buttons; on phones a finger needs more
    static constexpr int kNavX = 0, kNavY = 42, kNavWidth = 92;
    static constexpr int kTitleBarX = 17, kTitleBarY = 0;
    static constexpr int kAvatarX = 280, kAvatarY = 160;
    static constexpr int kCrewLogoX = 120, kCrewLogoY = 110;
    static constexpr int kCrewInviteX = 124, kCrewInviteY = 460, kCrewInviteWidth = 327, kCrewInviteHeight = 110;
    static constexpr int kInventoryWidth = 430;
    static constexpr int kIconButtonWidth = 32;
    static constexpr int kDefaultPersonAngle = 3;  // the view in which a figure is first shown
    static constexpr const char* kCondoIcon = "Nav_Condo_Icon";
    static constexpr const char* kAssetProfileContentBox = "Profile_ContentBox";
    static constexpr const char* kSystemEmailBGClass = "system_email_bg";

    // What may be given to friends who are invited.
    static constexpr int rgInviteGiftID[] = {17339, 17577, 17318, 17218, 2004800, 2012195, 17229, 2003466, 17547};
};

}  // namespace zantalia
