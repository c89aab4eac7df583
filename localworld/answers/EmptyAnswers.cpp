// What the program asks on its way in, of features that have nothing to tell here: honest, empty answers.
#include "localworld/World.h"

namespace localworld {

static const World::Entry kEmptyAnswersAnswers([](World& world) {
    // No experiments.
    world.on("/members/getABTestResourceOverrides",
             [](const runtime::HttpQuery&) { return runtime::HttpReply(200, "[]", "application/json"); });
    for (MsgTag kind :
         {MsgTag::kTagMessageGetUnlockedPlaces, MsgTag::kTagMessageHasUnlocked, MsgTag::kTagMessageGetActiveABTests,
          MsgTag::kTagMessageHelper, MsgTag::kTagMessagePartialInventory}) {
        world.on(kind, [](Connection& by, const Message& asked) { by.answer(asked); });
    }
    world.on(MsgTag::kTagMessageMultiplayerGames,
             [](Connection& by, const Message& asked) { by.answer(asked, ServerList{.server = 1}); });
});

}  // namespace localworld
