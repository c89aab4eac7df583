#pragma once
#include <map>

#include "client/core/data_structures/Value.h"

namespace zantalia {

// A shared record of named values: the launch parameters, what a module or an internal link is given.
class NamedValues : public Shared {
public:
    NamedValues() = default;
    NamedValues(std::initializer_list<std::pair<const std::string, Value>> values) : values_(values) {}

    bool has(std::string_view name) const { return values_.contains(name); }
    const Value& get(std::string_view name) const;  // none when missing
    void set(std::string_view name, Value value) { values_.insert_or_assign(std::string(name), std::move(value)); }
    void remove(std::string_view name);

    std::optional<std::string> text(std::string_view name) const { return get(name).text(); }
    std::optional<double> number(std::string_view name) const { return get(name).number(); }
    bool flag(std::string_view name) const { return get(name).flag(); }
    template <class T>
    Ref<T> object(std::string_view name) const {
        return get(name).template object<T>();
    }

    const std::map<std::string, Value, std::less<>>& values() const { return values_; }

private:
    std::map<std::string, Value, std::less<>> values_;
};

}  // namespace zantalia
