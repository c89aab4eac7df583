// What developers type into the chat to see ads: "ad", and "adnetwork 26" to let that network have all of them.
#include "client/ads/AdInterface.h"
#include "client/ads/ZantaliaAd.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/shell/ServerNews.h"
#include "client/shell/ShellCheats.h"

namespace zantalia {

static void showAd() {
    constexpr double kLongest = 4000;
    const auto place = stage2d()->addChild(runtime::make<runtime::Sprite>());
    place->setX(stage2d()->width() / 2);
    AdInterface::getInstance().startAd(*place, AdType::kExternal);
    Delayer::call(kLongest, {place, [place = place.get()] { place->removeFromParent(); }});
}

static void giveAllTo(int id) {
    AdProviders* providers = AdProviders::getInstance();
    if (!providers) return;
    providers->clear();
    providers->add({.id = id, .count = 1, .probability = 100, .isForGuests = true, .isForResidents = true});
}

static const ServerNews::Entry kCommands(MsgTag::kTagMessageAdProviders, [](Shell&, const MessageBody&) {
    ShellCheats::add("ad", [](const std::string&) { showAd(); });
    ShellCheats::add("adnetwork", [](const std::string& id) {
        giveAllTo(int(HelperString::toWholeNumber(id).value_or(AdProvider::Zantalia.id)));
    });
});

}  // namespace zantalia
