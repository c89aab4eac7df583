#pragma once
#include <string_view>

namespace zantalia {

struct ProductTabEnum {
    int id;
    std::string_view productTypes[2];  // what callers may ask for
    const char* localeLabelToken;

    static const ProductTabEnum MEMBERSHIP, GEMS;
};

inline constexpr ProductTabEnum ProductTabEnum::MEMBERSHIP{
    0, {"resident", "devuzavi"}, "paymentcenter.tab.membership_label"};
inline constexpr ProductTabEnum ProductTabEnum::GEMS{1, {"gems"}, "paymentchoice2.tab.gems.label"};

}  // namespace zantalia
