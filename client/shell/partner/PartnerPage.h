#pragma once
#include <functional>
#include <string>

#include "runtime/Json.h"

namespace zantalia {

// The page around the game, where a partner's portal shows it: both call each other's functions by name. On this
// platform there is none, but a world can play it (WorldPartnerPage), as tests do. A partner's own code never runs
// here.
class PartnerPage {
public:
    using Function = std::function<void(const runtime::Json& argument)>;
    using Page = std::function<void(const std::string& function, const runtime::Json& argument)>;

    static void play(Page page);  // none: it is gone, with all that was registered
    static bool fThere();
    static void call(const std::string& function, const runtime::Json& argument = {});

    // What the page answers with the function's name when the call never reached it.
    static constexpr char kUnreached[] = "unreached";
    // The same once the player had agreed: nobody knows what became of it.
    static constexpr char kUnanswered[] = "unanswered";
    static void registerCallback(const std::string& name, Function function);
    // The page calls the game. Names that nobody registered are noted.
    static void answer(const std::string& name, const runtime::Json& argument = {});
};

}  // namespace zantalia
