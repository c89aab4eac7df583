#pragma once
#include <functional>
#include <optional>

#include "client/model/Player.h"
#include "client/shell/Place.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

// What the player can do against somebody: flag or send him out, block or unfriend, report, disconnect.
class BlockPlayerDialog : public runtime::Sprite {
public:
    static constexpr char kActionBlock[] = "block", kActionFlag[] = "flag", kActionReport[] = "report",
                          kActionUnfriend[] = "unfriend", kActionDisconnect[] = "disconnect";
    using Function =
        Callback<void(const std::string& action, int userid, const std::string& text, std::optional<int> category)>;
    struct About {
        Ref<Player> player;
        Ref<Place> place = {};  // where they are
        bool fBlocked = false, fInMyCondo = false, fInSameRoom = false, fFriend = false, fCanDisconnect = false;
        bool operator==(const About&) const = default;
    };

    // `look` tells how things stand, whenever they may have changed.
    BlockPlayerDialog(std::function<About()> look, Function onAction);

private:
    struct Entry {
        const char *text, *icon, *label, *action;
        bool fEnabled = true;
    };
    void look();
    void build();
    static Entry flagEntry(const About& about);
    static Entry blockEntry(const About& about);
    Ref<runtime::Sprite> makeEntry(const Entry& entry);
    void onAction(const std::string& action);
    void report();

    const std::function<About()> look_;
    std::optional<About> about_;
    std::string name_;
    Function function_;
    StaysTrue true_{*this, {this, &BlockPlayerDialog::look}};
};

}  // namespace zantalia
