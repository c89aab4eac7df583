#pragma once
#include "client/assets/Qloadmgr.h"

namespace zantalia {

class Player;

// The small picture of a player's head.
class SpriteHeadshot : public runtime::Sprite {
public:
    using Function = runtime::Callback<void(SpriteHeadshot&, bool fLoaded)>;

    explicit SpriteHeadshot(std::string url, Ref<Qloadmgr> qloadmgr = nullptr);
    ~SpriteHeadshot() override;

    // The function places it, also when it is loaded anew: then it is back at (0, 0) in its own size.
    void load(Function callback = nullptr);
    // From the next time it comes onto the stage, it follows the player's changes of picture.
    void registerForUpdates(Player& player);
    static void updateAllHeadshots();
    void dispose() override;

private:
    void update();
    void onLoaded(QloaderAsset& qloader);
    void onError(QloaderAsset& qloader);
    void onAdded();
    void onRemoved();
    void leave();

    std::string url_;
    Ref<Qloadmgr> qloadmgr_;
    Ref<Player> player_;
    Function function_;
    int cretry_ = 0;
};

}  // namespace zantalia
