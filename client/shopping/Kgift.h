#pragma once
#include <vector>

namespace zantalia {

// What a present is for: somebody, his home, or his garden. Each kind has things of its own, and a store with more.
struct Kgift {
    static const Kgift Profile, Condo, Garden;

    bool operator==(const Kgift& other) const { return this == &other; }

    const char* stkeyBuyOtherGifts;
    const char* stkeySuccess;
    std::vector<int> rgitemid;
};
inline const Kgift Kgift::Profile{
    "profile.gifts.buy_clothing",
    "profile.send_gift.dialog.success",
    {13579, 13570, 13582, 13577, 13578, 13548, 13583, 13584, 13585, 13542}};
inline const Kgift Kgift::Condo{
    "profile.gifts.buy_furniture",
    "profile.send_gift.dialog.success_condo",
    {15763, 15764, 15765, 15766, 15767, 15768, 24714, 24715, 24716, 2037526, 2037527, 2037528, 2037529, 2037530}};
inline const Kgift Kgift::Garden{
    "profile.gifts.buy_furniture",
    "profile.send_gift.dialog.success_condo",
    {2029645, 2029684, 2029685, 24714, 24715, 24716, 15763, 15764, 15765, 15766, 15767, 15768}};

}  // namespace zantalia
