#pragma once
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace zantalia {

// The edition of the program: the world's own, or that of a partner. KenvTable.def holds the settings.
class Kenv {
public:
    template <class T>
    using Stored = std::conditional_t<std::is_same_v<T, std::string>, std::string_view, T>;
    struct Settings {
#define ENV(type, name, home) Stored<type> name = home;
#include "client/boot/KenvTable.def"
#undef ENV
        // Words that the edition replaces in display texts, in order.
        std::span<const std::string_view> search = {};
        std::span<const std::string_view> replace = {};
    };

    static const Kenv Home, Affiliate, Slots, Facebook, TollimarMobile, TollimarSallowmere, Drummock, Yarrick, Caddelow,
        Harrowfield, Bexmoor, QuessexCasino, Tumblegate, Pemberlit, Orrinhall, Farrowline, Wistmoor, Viduzi;

    // Home until set.
    static const Kenv& current();
    // An unknown key is a warning and gives Home.
    static void set(std::string_view key);
    static void use(const Kenv& env);

    constexpr Kenv(std::string_view key, Settings settings) : key_(key), settings_(settings) {}
    Kenv(const Kenv&) = delete;
    std::string toString() const { return std::string(key_); }
    bool operator==(const Kenv& other) const { return this == &other; }

#define ENV(type, name, home) \
    type name() const { return type(settings_.name); }
#include "client/boot/KenvTable.def"
#undef ENV
    std::span<const std::string_view> getStringSearch() const { return settings_.search; }
    std::span<const std::string_view> getStringReplace() const { return settings_.replace; }

private:
    std::string_view key_;
    Settings settings_;
};

}  // namespace zantalia
