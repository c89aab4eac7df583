#include "client/translation/KeyFilter.h"

#include <algorithm>
#include <regex>
#include <string_view>

namespace zantalia {

static constexpr const char* kMiscellaneous = "misc";

const std::vector<KeyFilter::Part> KeyFilter::kFilters = {
    {"translate.part.all", nullptr},
    {"translate.part.account", "^account", true},
    {"translate.part.zaru", "^buzz|^server.buzz|jukebox"},
    {"translate.part.cake", "^cake|^server.cake"},
    {"translate.part.catwalk", "^catwalk"},
    {"translate.part.condo", "^condo", true},
    {"translate.part.contests", "^contests"},
    {"translate.part.crew", "^crew|^melvin"},
    {"translate.part.danceoff", "^danceoff"},
    {"translate.part.directory", "(^directory|^listbrowser)"},
    {"translate.part.error", "^error|error$"},
    {"translate.part.network", kNetwork},
    {"translate.part.finance", "^finance"},
    {"translate.part.diner", "^vinyl|^server.viny|jukeboxl"},
    {"translate.part.games", "^game"},
    {"translate.part.wrapper", "^wrapper"},
    {"translate.part.garage", "^garage"},
    {"translate.part.inbox", "^(msg.|AddGems|UserRights|GemGift|^InviteEmail)"},
    {"translate.part.items", kItems, true},
    {"translate.part.nevermore", "nevermore|dungeon|midcafe"},
    {"translate.part.payment", "^(payment|tendollar|parentlogin|generic_login)"},
    {"translate.part.prizes", "^prizewheel", true},
    {"translate.part.profile", "(^profile|^bragbag|^inventory|^invite|^sellitem|^wishlist)", true},
    {"translate.part.quests", "^quest"},
    {"translate.part.login",
     "^(register|registration|login|frontpage|joinUs|characterPanel|AddUser|forgot|language|Registration|Login)"},
    {"translate.part.reserved", kReservedWordFilter, true},
    {"translate.part.shell", "^(shell|loader|toaster|upsell|beachupsell)", true},
    {"translate.part.shops", "(^store|^quickshop)", true},
    {"translate.part.sideshow", "^sideshow"},
    {"translate.part.skyscope", "^skyscope"},
    {"translate.part.starlight", "^starlight"},
    {"translate.part.dazmora", "^dazmora|server.ship"},
    {"translate.part.whatsnew", "^whatsnew"},
    {"translate.part.web",
     "^(navbar|privacy|parent|Parent|JSP|Forgot|Email|Pages|ChangePassword|ContactSupport|Web|kidsafe)", true},
    {"translate.part.misc", kMiscellaneous}};

int KeyFilter::indexOf(const char* pattern) {
    const auto isIt = [&](const Part& part) { return part.pattern && std::string_view(part.pattern) == pattern; };
    return int(std::ranges::find_if(kFilters, isIt) - kFilters.begin());
}

static const std::vector<std::regex>& patterns() {
    static const std::vector<std::regex> compiled = [] {
        std::vector<std::regex> all;
        for (const KeyFilter::Part& part : KeyFilter::kFilters) {
            const auto how = std::regex::ECMAScript | std::regex::optimize;
            all.emplace_back(part.pattern ? part.pattern : "", part.fCase ? how : how | std::regex::icase);
        }
        return all;
    }();
    return compiled;
}

bool KeyFilter::matches(int part, const std::string& key) {
    if (part == kAllKeys) return true;
    const int misc = int(kFilters.size()) - 1;
    if (part != misc) return std::regex_search(key, patterns()[std::size_t(part)]);
    return std::none_of(patterns().begin() + 1, patterns().begin() + misc, [&](const std::regex& pattern) {
        return std::regex_search(key, pattern);
    });
}

}  // namespace zantalia
