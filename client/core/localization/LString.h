#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace zantalia {

// A text to show. One made from a text shows it as it is: names, numbers, words of servers. One made as an LString
// keeps its key, and follows a change of language.
class FString {
public:
    FString() = default;
    FString(std::string text) : text_(std::move(text)) {}
    FString(std::string_view text) : text_(text) {}
    FString(const char* text) : text_(text ? text : "") {}

    std::string toString() const;
    // As markup: what the program's texts say is markup, everything else is escaped.
    std::string toHtml() const;
    int length() const;  // in 16-bit units
    bool isLocalized() const { return localized_ != nullptr; }
    // Both are empty for a plain text.
    const std::string& key() const;
    std::vector<std::string> params() const;  // their wording now

    static const FString Empty;
    // Equal when they will always say the same.
    bool operator==(const FString& other) const;

protected:
    struct Localized {
        std::string key;
        std::vector<FString> params;
    };
    std::string text_;
    std::shared_ptr<const Localized> localized_;
};

// A text by its key in the string bundle, looked up whenever it is read.
class LString : public FString {
public:
    explicit LString(std::string key);
    LString(std::string key, std::vector<FString> params);

    std::string getRawString() const;  // before the parameters are put in
    static std::string locale();
};

namespace detail {
std::string numberParameter(double number);

template <class T>
FString textParameter(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return value ? "true" : "false";
    } else if constexpr (std::is_integral_v<T>) {
        return std::to_string(value);
    } else if constexpr (std::is_floating_point_v<T>) {
        return numberParameter(value);
    } else {
        return value;
    }
}
template <class T>
FString textParameter(const std::optional<T>& value) {
    return value ? textParameter(*value) : FString("null");
}
template <class T>
FString textParameter(const std::vector<T>& values) {
    std::string joined;
    for (const T& value : values) joined += (joined.empty() ? "" : ",") + textParameter(value).toString();
    return joined;
}
}  // namespace detail

// LS("dialog.hello", player->name(), 5)
template <class... P>
LString LS(std::string key, const P&... params) {
    return LString(std::move(key), {detail::textParameter(params)...});
}
inline FString FS(std::string_view text) { return text; }

}  // namespace zantalia
