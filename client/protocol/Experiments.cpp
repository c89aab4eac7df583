#include "client/protocol/Experiments.h"

#include <map>
#include <set>

#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/diag/Output.h"
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

using runtime::Callback;
using runtime::Event;
using runtime::HttpRequest;
using runtime::Json;
using runtime::Ref;

constinit const KOfferOrderingStrategy KOfferOrderingStrategy::CombineNonVidMaxGem{"CombineNonVidMaxGem"};
constinit const KOfferOrderingStrategy KOfferOrderingStrategy::GemTime{"GemTime"};
constinit const KOfferOrderingStrategy KOfferOrderingStrategy::MaxGem{"MaxGem"};
constinit const KOfferOrderingStrategy KOfferOrderingStrategy::NoPromos{"NoPromos"};
constinit const KOfferOrderingStrategy KOfferOrderingStrategy::Random{"Random"};

const KOfferOrderingStrategy& KOfferOrderingStrategy::fromValue(std::string_view name) {
    return lookup<KOfferOrderingStrategy>(name, {&NoPromos, &CombineNonVidMaxGem, &GemTime, &MaxGem, &Random});
}

namespace {

// All that a server may choose, and what it may choose.
struct ExperimentValue {
    std::string_view name;
    std::string_view allowed;  // between blanks
    std::string_view value;
};
constexpr ExperimentValue experimentTable[] = {
    {"SlotMachineOptions.reelSpeed", " 1 2 3 4 ", "2"},
    {"OfferOrderingStrategy.strategy", " CombineNonVidMaxGem GemTime MaxGem NoPromos Random ", "NoPromos"},
};

struct ExperimentState : runtime::Shared {
    std::map<std::string, std::string, std::less<>> overrides;
    std::set<std::string, std::less<>> told;
    bool fFetched = false;
    Ref<HttpRequest> request;
    std::vector<Callback<void()>> waiting;
    std::deque<std::string> lines;

    void fetched(Event& event) {
        auto reply = event.targetAs<HttpRequest>();
        if (reply && reply->isComplete()) Abcache::apply(Json::parse(reply->text()));
        fFetched = true;
        request = nullptr;
        for (const auto& callback : std::exchange(waiting, {})) callback();
    }
};

Ref<ExperimentState>& experimentState() {
    static Ref<ExperimentState> state = runtime::make<ExperimentState>();
    return state;
}

const PlayerReset::Entry kForgetExperiments(&Abcache::reset);

std::string experimentValue(std::string_view name) {
    ExperimentState& s = *experimentState();
    auto found = s.overrides.find(name);
    if (found != s.overrides.end()) {
        if (s.told.emplace(name).second) {
            WebserverRequest::kABTestExperienceAffected.send({{"fullyQualifiedResourceName", std::string(name)}});
        }
        return found->second;
    }
    for (const ExperimentValue& value : experimentTable) {
        if (value.name == name) return std::string(value.value);
    }
    return "";
}

bool isAllowedExperiment(const std::string& name, const std::string& value) {
    for (const ExperimentValue& row : experimentTable) {
        if (row.name == name && !value.empty() && value.find(' ') == std::string::npos) {
            return row.allowed.find(" " + value + " ") != std::string_view::npos;
        }
    }
    return false;
}

}  // namespace

int SlotMachineOptions::reelSpeed() { return std::stoi(experimentValue("SlotMachineOptions.reelSpeed")); }

const KOfferOrderingStrategy& OfferOrderingStrategy::strategy() {
    return KOfferOrderingStrategy::fromValue(experimentValue("OfferOrderingStrategy.strategy"));
}

void Abcache::apply(const Json& overrides) {
    for (const Json& entry : overrides) {
        std::string name = entry["class"].text() + "." + entry["field"].text(), value = entry["value"].text();
        if (isAllowedExperiment(name, value)) {
            experimentState()->overrides[name] = value;
        } else {
            std::string text = "Experiment " + name.substr(0, 200) + " cannot be " + value.substr(0, 200);
            Output::warn(text);
            WebserverRequest::kABTestError.send({{"message", text}});
        }
    }
}

void Abcache::ensureAbtest(const Callback<void()>& callback) {
    ExperimentState& s = *experimentState();
    if (s.fFetched) return callback();
    s.waiting.push_back(callback);
    if (s.request) return;
    WebserverRequest::Function done(&s, &ExperimentState::fetched);
    s.request = WebserverRequest::kABTestGetOverrides.send({}, done, done, done);
}

void Abcache::reset() { experimentState() = runtime::make<ExperimentState>(); }

void ABTestHelper::init(std::string_view resources, std::string_view) {
    if (!Plat::current().fTablet()) Abcache::apply(Json::parse(resources));
}

void ABTestHelper::trace(std::string text) {
    std::deque<std::string>& lines = experimentState()->lines;
    lines.push_back(std::move(text));
    if (lines.size() > 200) lines.pop_front();
}

const std::deque<std::string>& ABTestHelper::lines() { return experimentState()->lines; }

}  // namespace zantalia
