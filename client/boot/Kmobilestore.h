#pragma once
#include <string>
#include <string_view>

namespace zantalia {

// An app store and the id of payments through it.
class Kmobilestore {
public:
    static const Kmobilestore GooglePlayStore, iOSAppStore, KindleAppStore, PlayphoneAppStore, DisableStore;

    constexpr Kmobilestore(std::string_view name, int idPaymentMethod)
        : name_(name), idPaymentMethod_(idPaymentMethod) {}
    Kmobilestore(const Kmobilestore&) = delete;

    std::string stStoreName() const { return std::string(name_); }
    int idPaymentMethod() const { return idPaymentMethod_; }
    std::string toString() const { return "[KmobileStore: " + stStoreName() + "]"; }
    // None for a name that no store has.
    static const Kmobilestore* fromName(std::string_view name);
    bool operator==(const Kmobilestore& other) const { return this == &other; }

private:
    std::string_view name_;
    int idPaymentMethod_;
};

}  // namespace zantalia
