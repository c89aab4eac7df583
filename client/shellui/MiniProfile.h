#pragma once
#include <vector>

#include "client/core/tweening/TweenHelper.h"
#include "client/shellui/MiniProfileEvent.h"
#include "client/shellui/MiniProfileItem.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

// A player's card: who he is, and what one can do about him; or the shortcuts of the player himself. Raises
// MiniProfileEvent for what the shell has to do.
class MiniProfile : public runtime::Sprite {
public:
    static constexpr char ST_MODE_HORIZONTAL[] = "compact", ST_MODE_VERTICAL[] = "normal";

    // What a feature adds to everybody else's card, as long as it is wanted.
    struct Extra {
        const char *icon, *key;
        bool (*fShow)();
        void (*act)(const Player& player);

        Extra(const char* icon, const char* key, bool (*fShow)(), void (*act)(const Player&))
            : icon(icon), key(key), fShow(fShow), act(act) {
            all().push_back(this);
        }
        static std::vector<const Extra*>& all() {
            static auto& extras = *new std::vector<const Extra*>;
            return extras;
        }
    };

    explicit MiniProfile(Ref<Player> player, bool fFriendBar = false, bool fIsOnPublicTab = false);
    ~MiniProfile() override;

    void show();
    void close(bool fFadeOut = true);
    void setMode(const std::string& mode);
    const std::string& getMode() const { return mode_; }

    void updatePlayer(const Ref<Player>& player);
    void setLocation(const PlayerLocation& location);
    const std::optional<PlayerLocation>& getPlayerLocation() const { return location_; }
    void removeLocate();
    void enableProfile(bool fOn);
    void enableGroup(bool fOn) { group_->enable(fOn); }
    void enableWhisper(bool fOn) { whisper_->enable(fOn); }
    void enableDanceOff(bool fOn) { danceOff_->enable(fOn && !fFriendBar_); }
    static void setFCrewInviteEnabled(bool fOn) { fCrewInviteEnabled = fOn; }

    int getUserID() const;
    std::string getName() const;
    bool isOnFriendBar() const { return fFriendBar_; }
    double width() const override { return size_.x * content_->scaleX() * scaleX(); }
    double height() const override { return size_.y * content_->scaleY() * scaleY(); }

protected:
    using Items = std::vector<Ref<MiniProfileItem>>;
    virtual Items getButtonsToShow();
    void raise(const char* type, int groupType = 0);

private:
    Ref<MiniProfileItem> item(const char* icon, const char* key, const char* event, int groupType = 0);
    Ref<MiniProfileItem> page(const char* icon, const char* key, const char* tab);
    Ref<MiniProfileItem> extraItem(const Extra& extra);
    void look();
    void onNews();
    void openProfile(int userid);
    void locate();
    void give();
    void askForCrew();
    void rebuild();
    void layoutGrid(const Items& items);
    void layoutRow(const Items& items);
    void drawBackground();

    static inline bool fCrewInviteEnabled = true;

    Ref<runtime::Sprite> content_;  // larger where fingers tap it
    Ref<Player> player_;
    bool fFriendBar_, fPublicTab_;
    std::string mode_;
    std::optional<PlayerLocation> location_;
    Ref<MiniProfileItemPlayer> profile_;
    Ref<MiniProfileItemCrew> crew_;
    Ref<MiniProfileItem> whisper_, block_, group_, danceOff_, locate_, crewInvite_, friend_, gift_;
    Items own_, extras_, shown_;
    Ref<DisplayObject> background_, close_;
    Ref<TweenHelper> fade_;
    runtime::Point size_;
    double shownFor_ = 0;  // the width of its name
    double lastLocate_ = -1e9;
    StaysTrue true_{*this, {this, &MiniProfile::look}};
};

}  // namespace zantalia
