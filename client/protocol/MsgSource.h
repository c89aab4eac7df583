#pragma once

namespace zantalia {

// Who asked: the number travels in a request's header and comes back with the reply. 1 to 32767; 0 is nobody.
struct MsgSource {
    static constexpr int kSourceUserCenterInbox = 1;
    static constexpr int kSourceDialogBuyItem = 2;
    static constexpr int kSourceProfile = 3;
    static constexpr int kSourceDialogMysteryBox = 4;
    static constexpr int kSourceCondoInventory = 5;
    static constexpr int kSourceShell = 6;
    static constexpr int kSourceCatwalk = 7;
    static constexpr int kSourceCaches = 8;
    static constexpr int kSourceMysteryShop = 9;
    static constexpr int kSourceOutletShop = 10;
    static constexpr int kSourceCondoInfoHandler = 11;
    static constexpr int kSourceWorldClient = 12;
    static constexpr int kSourceNestShop = 13;
    static constexpr int kSourceCleanText = 14;
    static constexpr int kSourcePlatinumStore = 16;
    static constexpr int kSourceAboutMe = 17;
    static constexpr int kSourceSreqInfo = 21;
    static constexpr int kSourceSreqTown = 22;
    static constexpr int kSourceCachesSpecial = 24;
    static inline int kSourceStore = 10000;  // each store takes the present number and leaves the next one
};

}  // namespace zantalia
