#pragma once
#include "client/model/Friend.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class SpriteLoader;

// A friend, or a member of a crew, under a lamp of his own: figure, name, popularity and level. Raises "visit" and
// "remove".
class FriendPane : public runtime::Sprite {
public:
    static constexpr int kWidth = 131;
    static constexpr char VISIT[] = "visit", REMOVE[] = "remove";

    FriendPane(const Ref<Friend>& who, bool fMayRemove);

    static int panelHeight();
    const Ref<Friend>& getFriend() const { return friend_; }
    bool fShows(const Friend& who) const;
    void loadBody();                                          // once
    void setStrip(const Ref<runtime::DisplayObject>& strip);  // across the top; one of the same name stays
    double width() const override { return kWidth; }

private:
    void addWords();
    void addVisitTip();
    bool isCrew() const;
    void addNetworkName();
    void highlight(bool fOn);
    void onClick(runtime::Event& event);

    Ref<Friend> friend_;
    const FriendRecord shown_;
    Ref<runtime::DisplayObject> plate_, outline_, strip_;
    Ref<runtime::Sprite> body_;
    bool fAsked_ = false;
};

}  // namespace zantalia
