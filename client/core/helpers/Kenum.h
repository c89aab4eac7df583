#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

namespace zantalia {

// Base of enumerations whose members are objects, each with the value that servers and files use for it. Members are
// constants, compared by identity, held as `const Kfoo*`:
//
//     class Kfoo : public Kenum {                                    constinit const Kfoo Kfoo::Unknown{0};
//     public:                                                        constinit const Kfoo Kfoo::Blue{1};
//         using Kenum::Kenum;                                        const Kfoo& Kfoo::fromValue(int value) {
//         static const Kfoo Unknown, Blue;                               return lookup<Kfoo>(value, {&Unknown, &Blue});
//         static const Kfoo& fromValue(int value);                   }
//         int value() const { return number(); }
//     };
class Kenum {
public:
    constexpr Kenum(std::int64_t value) : number_(value) {}
    constexpr Kenum(std::string_view value) : text_(value) {}
    Kenum(const Kenum&) = delete;
    bool operator==(const Kenum& other) const { return this == &other; }

protected:
    std::int64_t number() const { return number_; }
    std::string text() const { return text_.empty() ? std::to_string(number_) : std::string(text_); }

    // The member with that value, a number or a text; for an unknown one the first member, and in developer mode an
    // error.
    template <class T, class V>
    static const T& lookup(const V& value, std::initializer_list<const T*> table) {
        for (const T* member : table) {
            if (static_cast<const Kenum*>(member)->has(value)) return *member;
        }
        if constexpr (std::is_arithmetic_v<V>) {
            reportUnknown(typeid(T).name(), std::to_string(value));
        } else {
            reportUnknown(typeid(T).name(), value);
        }
        return **table.begin();
    }

private:
    bool has(std::int64_t value) const { return text_.empty() ? number_ == value : text_ == std::to_string(value); }
    bool has(std::string_view value) const { return text() == value; }
    static void reportUnknown(const char* type, std::string_view value);

    std::int64_t number_ = 0;
    std::string_view text_;
};

}  // namespace zantalia
