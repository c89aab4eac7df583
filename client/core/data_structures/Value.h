#pragma once
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;
using runtime::Shared;

// A value of any kind, for parts that hand values on without knowing their type.
class Value {
public:
    using List = std::vector<Value>;

    Value() = default;
    Value(std::nullptr_t) {}
    template <class T>
        requires std::is_arithmetic_v<T>
    Value(T value) {
        if constexpr (std::same_as<T, bool>) {
            value_ = value;
        } else {
            value_ = double(value);
        }
    }
    Value(std::string value) : value_(std::move(value)) {}
    Value(std::string_view value) : value_(std::string(value)) {}
    Value(const char* value) : value_(std::string(value)) {}
    Value(List value) : value_(std::move(value)) {}
    template <class T>
    Value(const Ref<T>& object) {
        if (object) value_ = Ref<Shared>(const_cast<Shared*>(object.object()));
    }

    bool isNone() const { return value_.index() == 0; }
    // None when there is no such reading: numbers and flags have a text, and texts that say a number have one.
    std::optional<std::string> text() const;
    std::optional<double> number() const;
    bool flag() const;  // true, or the text "true"
    const List* list() const { return std::get_if<List>(&value_); }
    template <class T>
    Ref<T> object() const {
        auto object = std::get_if<Ref<Shared>>(&value_);
        return object ? runtime::as<T>(*object) : nullptr;
    }

    // A number equals its text, not-a-number equals nothing, objects are compared by identity.
    bool operator==(const Value& other) const;

    bool isFlag() const { return std::holds_alternative<bool>(value_); }
    bool isNumber() const { return std::holds_alternative<double>(value_); }
    bool isText() const { return std::holds_alternative<std::string>(value_); }

private:
    std::variant<std::monostate, bool, double, std::string, List, Ref<Shared>> value_;
};

}  // namespace zantalia
