#pragma once
#include <string>
#include <string_view>

namespace zantalia {

// How a failed load is reported, beside its line in the log.
class Kloadfail {
public:
    static const Kloadfail Silent, Warning, Error;

    std::string toString() const { return name_; }
    void showError(std::string_view text) const;

private:
    explicit constexpr Kloadfail(const char* name) : name_(name) {}
    const char* name_;
};

}  // namespace zantalia
