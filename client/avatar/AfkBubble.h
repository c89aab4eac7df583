#pragma once
#include <optional>
#include <string>

#include "client/model/Item.h"
#include "client/world/PlayerActivity.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

class WorldPerson;

// One little picture over somebody's head: what he feels, for a moment, else that he is away, else what he does.
class AfkBubble : public runtime::Sprite {
public:
    explicit AfkBubble(WorldPerson& person);
    void destroy();

    void setAFK(bool fAway, bool fForce = false);
    bool getAFK() const { return fAway_; }
    void setPlayerActivity(std::optional<PlayerActivity> activity);
    std::optional<PlayerActivity> getPlayerActivity() const { return activity_; }
    void setGame(const std::string& game);
    // One of the player's own emotes sounds first. -1: a picture only.
    void setEmoticon(const std::string& url, int itemid);
    void setEmoticonURL(const std::string& url) { emoticonURL_ = url; }
    const std::string& getEmoticonURL() const { return emoticonURL_; }
    int getEmoticonID() const { return emoticonID_; }
    void showItemBought(const Item::List& items);

    void setOffset(double x, double y) { offset_ = {x, y}; }
    void updatePosition();  // to the head
    void update() { updatePosition(); }

private:
    void show();
    void showEmoticon();
    void showForAWhile(const std::string& label, const Ref<DisplayObject>& picture, double milliseconds);
    void onMomentOver();

    WorldPerson* person_;
    bool fAway_ = false;
    std::optional<PlayerActivity> activity_;
    std::string game_;
    std::string emoticonURL_;
    int emoticonID_ = 0;
    double sounded_ = -1000;  // when his last one did
    std::string moment_;      // shown for a while, before all else
    Ref<DisplayObject> picture_;
    std::string shown_;
    Ref<runtime::EventDispatcher> file_;
    Ref<runtime::Timer> timer_;
    runtime::Point offset_;
};

}  // namespace zantalia
