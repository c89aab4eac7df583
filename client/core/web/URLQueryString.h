#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace zantalia {

// The launch parameters, or a query text, as pairs of name and value. Values are as they stand, not decoded.
class URLQueryString {
public:
    URLQueryString();  // the launch parameters
    explicit URLQueryString(std::string_view qs) { parse(qs); }

    void parse(std::string_view qs);
    std::optional<std::string> getParameter(std::string_view name) const;
    bool hasParameter(std::string_view name) const { return getParameter(name).has_value(); }
    // Wins over every other source for the whole run.
    static void setParameter(std::string_view name, std::string value);
    static void reset();

private:
    std::map<std::string, std::string, std::less<>> pairs_;
};

}  // namespace zantalia
