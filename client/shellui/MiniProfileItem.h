#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/shell/PlayerLocation.h"
#include "client/ui/TileButton.h"

namespace zantalia {

class Player;
class RoundHead;

// A key on a player's card, with its word below it; in a narrow card the word shows as a tool tip.
class MiniProfileItem : public runtime::Sprite {
public:
    using Handler = runtime::Callback<void()>;
    static constexpr double kTile = 43, kPitch = 53, kRow = 68;

    MiniProfileItem(const Ref<DisplayObject>& icon, const FString& label, Handler handler, const FString& tip = {});

    virtual void showLabel();
    virtual void hideLabel();
    void enable(bool fOn);
    void setLabel(const FString& label);
    // Smaller letters, until the word doesn't lie on that one any more.
    void keepOff(const MiniProfileItem& left);

protected:
    Ref<TileButton> button_;
    Ref<LocaleTextField> label_;
    Handler handler_;
    FString tip_;
};

// Who it is: his head, his name, his level. Leads to his profile.
class MiniProfileItemPlayer : public runtime::Sprite {
public:
    MiniProfileItemPlayer(const Ref<Player>& player, MiniProfileItem::Handler handler);

    void update(const Ref<Player>& player);
    void enable(bool fOn);
    // Where he is; a link when one may join him there.
    void setLocation(const FString& place, MiniProfileItem::Handler onGo);
    void setCompact(bool fCompact);
    double nameWidth() const;

private:
    void layout();

    MiniProfileItem::Handler handler_, go_;
    Ref<RoundHead> head_;
    Ref<runtime::Sprite> name_;
    Ref<LocaleTextField> level_, location_;
    bool fCompact_ = false;
};

// His crew, by its logo. Leads to its page.
class MiniProfileItemCrew : public MiniProfileItem {
public:
    explicit MiniProfileItemCrew(Handler handler);
    void update(const Player& crew);

private:
    std::string logo_;
};

}  // namespace zantalia
