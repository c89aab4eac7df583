#pragma once
#include <optional>

#include "client/model/Player.h"
#include "client/shell/Place.h"

namespace zantalia {

// What the player can do against somebody: flag or send him out, block or unfriend, report, disconnect.
class BlockPlayerDialog : public runtime::Sprite {
public:
    static constexpr char kActionBlock[] = "block", kActionFlag[] = "flag", kActionReport[] = "report",
                          kActionUnfriend[] = "unfriend", kActionDisconnect[] = "disconnect";
    using Function =
        Callback<void(const std::string& action, int userID, const std::string& text, std::optional<int> category)>;
    struct About {
        Ref<Player> player;
        Ref<Place> place = {};  // where they are
        bool fBlocked = false, fInMyCondo = false, fInSameRoom = false, fFriend = false, fCanDisconnect = false;
    };

    BlockPlayerDialog(const About& about, Function functionAction);

private:
    struct Entry {
        const char *text, *icon, *label, *action;
        bool fEnabled = true;
    };
    static Entry flagEntry(const About& about);
    static Entry blockEntry(const About& about);
    Ref<runtime::Sprite> makeEntry(const Entry& entry);
    void onAction(const std::string& action);
    void report();

    Ref<Player> player_;
    Function function_;
};

}  // namespace zantalia
