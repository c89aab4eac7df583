#pragma once
#include <string>

#include "runtime/Json.h"
#include "runtime/Ref.h"

namespace zantalia {

class NamedValues;

// The page of a partner's portal, as far as a world plays it: each call of the game goes to the address in the launch
// parameters, which says what the page would have answered. Where money is meant, a box asks first.
class WorldPartnerPage : public runtime::Shared {
public:
    // Nothing happens when the world has none.
    static void install(const NamedValues& parameters);

    explicit WorldPartnerPage(std::string url) : url_(std::move(url)) {}
    void call(const std::string& function, const runtime::Json& argument, bool fAgreed = false);

private:
    void onReply(const std::string& function, const runtime::Json& argument, const runtime::Json& reply);
    void ask(const std::string& function, const runtime::Json& argument, const runtime::Json& question);

    const std::string url_;
};

}  // namespace zantalia
