/*
 * Fetches the properties file, fills the static values from its XML and then calls those who
 * waited. NativeProperties.def drives both init and reset, so a further string, double or int
 * needs an entry there and no code here. Callers of load() share one fetch while it is under way.
 */
#include "client/model/NativeProperties.h"

#include "client/assets/LoadHelper.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::Xml;

namespace {

// The file on its way.
struct PropertiesLoad : runtime::Shared {
    void onLoaded(LoadHelper& file) {
        const std::string text = file.getText(0);
        // No text counts as a document without entries, so init still runs and the callers are
        // still told.
        const Xml xml = Xml::parse(text.empty() ? "<properties/>" : text);
        loader = nullptr;
        if (!xml) return Output::warn("The client properties file is no XML");
        NativeProperties::init(xml);
        // The list is emptied before the calls, so a callback that uses load() again cannot
        // disturb the walk.
        for (const auto& callback : std::exchange(waiting, {})) callback();
    }
    Ref<LoadHelper> loader;
    std::vector<Callback<void()>> waiting;
};

Ref<PropertiesLoad>& propertiesLoad() {
    static Ref<PropertiesLoad> load = runtime::make<PropertiesLoad>();
    return load;
}

// An empty attribute gives 0. The fallback kUnset is a NaN, so test for it with std::isnan: == is
// false even against itself.
double numberIn(const Xml& element, std::string_view attribute) {
    return element[attribute].empty() ? 0 : element.number(attribute, NativeProperties::kUnset);
}

void readProperty(const Xml& element, std::string_view attribute, std::string& value) { value = element[attribute]; }
void readProperty(const Xml& element, std::string_view attribute, double& value) {
    value = numberIn(element, attribute);
}
void readProperty(const Xml& element, std::string_view attribute, int& value) { value = element.integer(attribute); }

Xml firstNamed(const Xml& xml, std::string_view name) {
    const std::vector<Xml> found = xml.descendants(name);
    return found.empty() ? Xml() : found.front();
}

}  // namespace

void NativeProperties::load(const Callback<void()>& onComplete) {
    if (fLoaded_) return onComplete();
    PropertiesLoad& load = *propertiesLoad();
    if (onComplete) load.waiting.push_back(onComplete);
    if (load.loader) return;
    load.loader = runtime::make<LoadHelper>(
        std::vector{Interface::hostPathOffset() + kNativePropertiesXML},
        LoadHelper::Complete(&load, &PropertiesLoad::onLoaded), nullptr, true);
}

void NativeProperties::init(const Xml& xml) {
#define PROPERTY(type, name, initial, element, attribute) readProperty(firstNamed(xml, element), attribute, name);
#include "client/model/NativeProperties.def"
#undef PROPERTY
    const Xml market = firstNamed(xml, "market");
    taxbracketFlat = {numberIn(market, "finalcoinsfee"), 0};
    // Makes a second init replace the brackets instead of adding to them. They keep the order of
    // the document.
    rgtaxbracketProgressive.clear();
    for (const Xml& tax : market.children("tax")) {
        rgtaxbracketProgressive.push_back({numberIn(tax, "rate"), tax.integer("threshold")});
    }
    // Has to follow the PROPERTY reads, which fill these three values.
    Output::hide(kYarrickSecret);
    Output::hide(kEncraveSecret);
    Output::hide(kAdKnowledgeAuthToken);
    fLoaded_ = true;
}

void NativeProperties::reset() {
    // The new object has no loader, so the next load() starts a fetch of its own.
    propertiesLoad() = runtime::make<PropertiesLoad>();
#define PROPERTY(type, name, initial, element, attribute) name = initial;
#include "client/model/NativeProperties.def"
#undef PROPERTY
    taxbracketFlat = {};
    rgtaxbracketProgressive.clear();
    fLoaded_ = false;
}

}  // namespace zantalia
