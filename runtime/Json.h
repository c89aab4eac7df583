#pragma once
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace runtime {

// A value whose kind is known at run time only: replies, manifests, stored values. Asking for what is not there gives
// an empty value, 0, "" or the fallback, so that replies from outside can be read straight through:
//     Json reply = Json::parse(text);
//     for (const Json& offer : reply["offers"]) show(offer["name"].text(), offer["price"].number());
class Json {
public:
    enum class Kind { Null, Flag, Number, Text, List, Object };
    struct Member;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool flag) : value_(flag) {}
    template <class N>
        requires(std::is_arithmetic_v<N> && !std::is_same_v<N, bool>)
    Json(N number) {
        if constexpr (std::is_floating_point_v<N>) {
            value_ = double(number);
        } else {
            value_ = std::int64_t(number);
        }
    }
    Json(std::string text) : value_(std::move(text)) {}
    Json(std::string_view text) : value_(std::string(text)) {}
    Json(const char* text) : value_(std::string(text)) {}

    static Json list(std::vector<Json> items = {});
    // Json::object({{"id", 5}, {"name", "Ann"}})
    static Json object(std::initializer_list<Member> members = {});

    // Null and a text in `error` when it is no JSON, or nested more than 200 deep.
    static Json parse(std::string_view text, std::string* error = nullptr);
    // One line, or with `indent` blanks a level.
    std::string write(int indent = 0) const;

    Kind kind() const;
    bool isNull() const { return kind() == Kind::Null; }
    bool isFlag() const { return kind() == Kind::Flag; }
    bool isNumber() const { return kind() == Kind::Number; }
    bool isText() const { return kind() == Kind::Text; }
    bool isList() const { return kind() == Kind::List; }
    bool isObject() const { return kind() == Kind::Object; }

    // A text that spells a number or flag counts as one, and the other way round.
    bool flag(bool fallback = false) const;
    double number(double fallback = 0) const;
    std::int64_t integer(std::int64_t fallback = 0) const;  // exact for 64 bits; fractions are cut
    std::string text(std::string_view fallback = {}) const;

    // Lists and objects.
    std::size_t size() const;
    bool has(std::string_view key) const;
    const Json& operator[](std::string_view key) const;
    const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Json& operator[](std::size_t index) const;
    const Json& operator[](int index) const { return (*this)[std::size_t(index)]; }
    const std::vector<Member>& members() const;  // in the order of the text
    const Json* begin() const;
    const Json* end() const;

    // Turn a value that is null into an object or list.
    void set(std::string_view key, Json value);
    void remove(std::string_view key);
    void append(Json value);

    bool operator==(const Json& other) const;

private:
    struct Object;
    const Object* asObject() const;
    // Copies share lists and objects until one of them is changed.
    std::variant<std::monostate, bool, std::int64_t, double, std::string, std::shared_ptr<std::vector<Json>>,
                 std::shared_ptr<Object>>
        value_;
};

struct Json::Member {
    std::string name;
    Json value;
    bool operator==(const Member&) const = default;
};

}  // namespace runtime
