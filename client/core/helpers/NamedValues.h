#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;
using runtime::Shared;

// A shared record of named values: the launch parameters, what a module or an internal link is given.
class NamedValues : public Shared {
public:
    using Value = std::variant<std::monostate, bool, double, std::string, Ref<Shared>>;

    NamedValues() = default;
    NamedValues(std::initializer_list<std::pair<const std::string, Value>> values) : values_(values) {}

    bool has(std::string_view name) const { return values_.contains(name); }
    void set(std::string_view name, Value value) { values_.insert_or_assign(std::string(name), std::move(value)); }
    void remove(std::string_view name);
    // None when the value is missing or cannot be read so: numbers are read from texts, and the other way round.
    std::optional<std::string> text(std::string_view name) const;
    std::optional<double> number(std::string_view name) const;
    bool flag(std::string_view name) const;  // true, or the text "true"
    template <class T>
    Ref<T> object(std::string_view name) const {
        auto found = values_.find(name);
        const Ref<Shared>* object = found == values_.end() ? nullptr : std::get_if<Ref<Shared>>(&found->second);
        return object ? runtime::as<T>(*object) : nullptr;
    }

    const std::map<std::string, Value, std::less<>>& values() const { return values_; }

private:
    std::map<std::string, Value, std::less<>> values_;
};

}  // namespace zantalia
