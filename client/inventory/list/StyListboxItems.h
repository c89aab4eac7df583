#pragma once
#include <string>

#include "client/boot/Kworld.h"
#include "client/model/Kprice.h"
#include "client/ui/Colors.h"

namespace zantalia {

// What an item list and its cells offer. The list only raises events: whoever shows it buys, sells and wears.
//
//     make<ListboxItems>(StyListboxItems{.fLineSelection = true, .kpriceToShow = Kprice::Buy}, player, 400, 300)
struct StyListboxItems {
    bool fCombineItems = false;         // an entry is a whole group, with a price column for each currency
    bool fCharmStars = false;           // below their names
    bool fIncludeAddToCart = false;     // buttons that buy; choosing an entry tries it on
    bool fIncludeDeleteItem = false;    // an X that takes the entry out of the list
    bool fLineSelection = false;        // choosing an entry tries it on
    bool fEntriesAreUnique = false;     // pictures of looks that were shown are kept
    bool fShowOwnedIndicator = false;   // a tick on what the owned test knows
    bool fIncludeTryOnTakeOff = false;  // a tap on a chosen entry's picture puts it on and takes it off
    bool fShowSellButton = false;
    bool fShowExecute = false;  // "use", for what can be used
    bool fMarketplace = false;  // entries are offers of players
    bool fMysteryMart = false;  // how long a special shop sells it
    bool fShowEvolveButton = false;
    bool fAddToWishlistButton = false;
    bool fRemoveWishlistButton = false;
    bool fAddBragButton = false;
    bool fRemoveBragButton = false;
    bool fShowSellbackPrice = false;               // what the store pays for it, below a chosen entry
    bool fShowEquipRemove = false;                 // a button that puts on and takes off
    bool fHideEquipRemoveForEnchantments = false;  // but not for these
    std::uint32_t colorBackground = Colors::Plum;
    bool fShowBackground = true;
    std::string classDisplayObjectScrollGutter = {};  // art of the scroll bar's track, unless it is the usual one
    Kprice kpriceToShow = Kprice::None;               // without one there is neither a sell button nor an X
    bool fEnableDragAndDrop = false;
    bool fSingleColumnPricing = Kworld::current().fDazmora();  // one price column if none is for the other currency
    bool fAlwaysShowItemDetails = false;
    bool fSmallPictures = false;
    double pctDiscount = 0;  // of each price, 0 to 1

    static StyListboxItems createDefault() { return {}; }
};

}  // namespace zantalia
