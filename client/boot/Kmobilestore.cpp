/*
 * Lists the app stores as constant rows and finds one by its exact name.
 */
#include "client/boot/Kmobilestore.h"

namespace zantalia {

constinit const Kmobilestore Kmobilestore::GooglePlayStore{"GooglePlayStore", 47};
constinit const Kmobilestore Kmobilestore::iOSAppStore{"iOSAppStore", 43};
constinit const Kmobilestore Kmobilestore::KindleAppStore{"KindleAppStore", 46};
constinit const Kmobilestore Kmobilestore::PlayphoneAppStore{"PlayphoneStore", 55};
constinit const Kmobilestore Kmobilestore::DisableStore{"StoreDisabled", -1};

const Kmobilestore* Kmobilestore::fromName(std::string_view name) {
    // The text in the row counts, not the constant's name: "PlayphoneStore" finds
    // PlayphoneAppStore, while "PlayphoneAppStore" gives null.
    for (const Kmobilestore* store :
         {&GooglePlayStore, &iOSAppStore, &KindleAppStore, &PlayphoneAppStore, &DisableStore}) {
        if (store->name_ == name) return store;
    }
    return nullptr;
}

}  // namespace zantalia
