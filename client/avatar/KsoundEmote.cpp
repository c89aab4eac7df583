#include "client/avatar/KsoundEmote.h"

#include <algorithm>

#include "client/core/audio/Ksound.h"
#include "client/model/ActionItem.h"

namespace zantalia {

using namespace runtime;

// In the order of their items.
static constexpr const char* kEmoteSounds[] = {
    "heart", "star", "thumb", "music", "sun", "cloud", "tea", "idea", "question", "surprise", "party", "sleep", "brb"};

void KsoundEmote::playSoundFromId(int itemid, const Callback<void()>& onShow) {
    const ActionItem::Ids& ids = ActionItem::kEmoticonItemIDs;
    const std::size_t index = std::size_t(std::ranges::find(ids, itemid) - ids.begin());
    if (index >= std::size(kEmoteSounds)) return onShow();
    const auto sound = Ksound::mk("i/audio/emotes/" + std::string(kEmoteSounds[index]) + ".mp3");
    // Nobody else keeps the sound until it is there.
    sound->load(sound.get(), {onShow, [onShow, sound] {
                                  sound->play(sound.get());
                                  onShow();
                              }});
}

}  // namespace zantalia
