#include "localworld/Rates.h"

#include <cmath>
#include <stdexcept>

#include "localworld/Plan.h"

namespace localworld {

static Rates current;

const Rates& rates() { return current; }

void readRates(const std::string& content) {
    const runtime::Json plan = readPlan(content + "/economy.json");
    const auto in = [](const runtime::Json& group, const char* name) {
        if (group[name].isNull()) throw std::runtime_error(std::string("content/economy.json has no ") + name);
        return int(group[name].integer());
    };
    const auto &levels = plan["levels"], &newcomers = plan["newcomers"], &work = plan["work"], &tokens = plan["tokens"],
               &shops = plan["shops"], &market = plan["market"], &comingBack = plan["comingBack"];
    const runtime::Xml properties = readXmlPlan(content + "/config/properties.xml");
    const auto known = [&](const char* element, const char* name) {
        const runtime::Xml found = properties.child(element);
        if (!found.has(name)) throw std::runtime_error(std::string("content/config/properties.xml has no ") + name);
        return found.number(name, 0);
    };
    current = {
        .levels = {in(levels, "firstExperience"), in(levels, "moreExperience"), in(levels, "coins"),
                   in(levels, "gems")},
        .newcomers = {in(newcomers, "coins"), in(newcomers, "sisterCoins"), in(newcomers, "gems")},
        .saving = {int(known("saving", "coins")), int(known("saving", "sisterCoins"))},
        .comingBack = {in(comingBack, "sisterCoins")},
        .work = {in(work, "coinsADay"), in(work, "experienceADay")},
        .tokens = {in(tokens, "aDay"), in(tokens, "percentAMinute")},
        .shops = {int(std::lround(100 * known("store", "sellback"))), in(shops, "salePercent"),
                  in(shops, "clubBackPercent")},
        .market = {in(market, "askPercent"), in(market, "payPercent"), in(market, "buysADay"),
                   int(known("market", "saledays"))},
        .crewLetter = int(known("fees", "sendCrewMessage")),
        .sisterTimes = in(plan, "sisterTimes"),
    };
}

}  // namespace localworld
