#pragma once
#include <string>
#include <string_view>

namespace zantalia {

// Which edition of the casino world runs.
class Kdazmora {
public:
    static const Kdazmora Not, Default, Bexmoor, QuessexCasino, Tumblegate, Pemberlit;
    static const Kdazmora& Quessex;  // the same as QuessexCasino

    // Fixed by its first reading, so world and environment are set before.
    static const Kdazmora& current();
    static void reset();

    constexpr Kdazmora(std::string_view text, int partnerid) : text_(text), partnerid_(partnerid) {}
    Kdazmora(const Kdazmora&) = delete;
    bool operator==(const Kdazmora& other) const { return this == &other; }
    int partnerid() const { return partnerid_; }
    std::string toString() const { return std::string(text_); }

private:
    std::string_view text_;
    int partnerid_;
};

}  // namespace zantalia
