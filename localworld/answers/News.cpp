// "What's new": the long list has lines for several days, and each day has a few of them.
#include "localworld/Dates.h"
#include "localworld/Plan.h"
#include "localworld/World.h"

namespace localworld {
namespace {

using runtime::Xml;

runtime::HttpReply newsOfToday(const World& world) {
    constexpr std::size_t kADay = 5;  // as many as the window shows at once
    std::vector<Xml> ours;
    Xml today = Xml::make("whatsnew");
    for (const Xml& one : readXmlPlan(world.content() + "/config/whatsnew.xml").children("new")) {
        if (one.has("world") && (one["world"] == "Dazmora") != world.isDazmora()) continue;
        if (one.has("date") || one.has("expires") || one.flag("top")) {
            today.add(one);  // the program knows when it shows
        } else {
            ours.push_back(one);
        }
    }
    for (const std::size_t turn : turnsOfToday(ours.size(), kADay)) today.add(ours[turn]);
    return {200, today.write(), "text/xml"};
}

}  // namespace

static const World::Entry kNewsAnswers([](World& world) {
    for (const char* path : {"/config/whatsnew.xml", "/cdn/config/whatsnew.xml"}) {
        world.on(path, [&world](const runtime::HttpQuery&) { return newsOfToday(world); });
    }
});

}  // namespace localworld
