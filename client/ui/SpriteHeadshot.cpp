/*
 * Loads a player's picture, tries again when that fails, and renews it when the player's address
 * changes. url_ names the picture that is wanted now, and results for another address are dropped.
 * While on the stage, a registered head shot stands in a shared list of plain pointers, which
 * updateAllHeadshots() walks; leaving the stage, disposal and destruction each take it out.
 */
#include "client/ui/SpriteHeadshot.h"

#include "client/model/Player.h"
#include "runtime/Log.h"

namespace zantalia {

using namespace runtime;

static constexpr int kMostRetries = 3;

// Those on the stage that follow their player.
static std::vector<SpriteHeadshot*>& followingHeadshots() {
    static std::vector<SpriteHeadshot*> heads;
    return heads;
}

SpriteHeadshot::SpriteHeadshot(std::string url, Ref<Qloadmgr> qloadmgr)
    : url_(std::move(url)), qloadmgr_(qloadmgr ? std::move(qloadmgr) : make<Qloadmgr>(1)) {}

SpriteHeadshot::~SpriteHeadshot() { leave(); }

void SpriteHeadshot::load(Function callback) {
    if (callback) function_ = std::move(callback);
    // The address has the picture's own version.
    qloadmgr_->add(make<QloaderAsset>(url_, false, false), {this, &SpriteHeadshot::onLoaded}, nullptr,
                   {this, &SpriteHeadshot::onError});
}

void SpriteHeadshot::onLoaded(QloaderAsset& qloader) {
    if (qloader.url() != url_) return;  // the player has a newer one
    setPosition(0, 0);
    setScale(1);
    removeChildren();
    addChild(qloader.loader());
    cretry_ = 0;
    function_(*this, true);
}

void SpriteHeadshot::onError(QloaderAsset& qloader) {
    if (qloader.url() != url_) return;
    // The first try and three retries make four loads before the callback hears false. load()
    // without an argument keeps the callback.
    if (cretry_++ < kMostRetries) return load();
    function_(*this, false);
}

void SpriteHeadshot::registerForUpdates(Player& player) {
    player_ = &player;
    listen("addedToStage", this, &SpriteHeadshot::onAdded);
}

void SpriteHeadshot::onAdded() {
    removeEventListener("addedToStage", {this, &SpriteHeadshot::onAdded});
    listen("removedFromStage", this, &SpriteHeadshot::onRemoved);
    followingHeadshots().push_back(this);
    update();
}

void SpriteHeadshot::onRemoved() {
    removeEventListener("removedFromStage", {this, &SpriteHeadshot::onRemoved});
    listen("addedToStage", this, &SpriteHeadshot::onAdded);
    leave();
}

// Does nothing when the object is not in the list, so several ways out may each call it.
void SpriteHeadshot::leave() { std::erase(followingHeadshots(), this); }

void SpriteHeadshot::update() {
    std::string url = player_->getImageUrl(true);
    if (url == url_) return;
    // Set before loading, so that a late result for the old address no longer matches.
    url_ = std::move(url);
    load();
}

void SpriteHeadshot::updateAllHeadshots() {
    const auto& heads = followingHeadshots();
    // The copy holds references: an update may change the list or drop a head shot during the
    // walk. One disposed meanwhile is still in the copy, but without a player.
    for (const Ref<SpriteHeadshot>& head : std::vector<Ref<SpriteHeadshot>>(heads.begin(), heads.end())) {
        // A player without pictures leaves the others theirs.
        guarded("Head shot", [&] {
            if (head->player_) head->update();
        });
    }
}

void SpriteHeadshot::dispose() {
    qloadmgr_->dispose();
    player_ = nullptr;
    function_ = nullptr;
    removeEventListener("addedToStage", {this, &SpriteHeadshot::onAdded});
    removeEventListener("removedFromStage", {this, &SpriteHeadshot::onRemoved});
    leave();
}

}  // namespace zantalia
