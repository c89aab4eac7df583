#include "client/avatar/AfkBubble.h"

#include "client/assets/ArtFile.h"
#include "client/assets/ArtLibrary.h"
#include "client/avatar/WorldPerson.h"
#include "client/rooms/Room.h"

namespace zantalia {

using namespace runtime;

static constexpr double kEmoticonTime = 5000;
static constexpr double kBoughtTime = 4000;
static constexpr double kPictureSize = 30;

AfkBubble::AfkBubble(WorldPerson& person) : person_(&person), timer_(make<Timer>(kEmoticonTime, 1)) {
    setMouseEnabled(false);
    setMouseChildren(false);
    timer_->addEventListener("timer", {this, &AfkBubble::onMomentOver});
}

void AfkBubble::destroy() {
    timer_->stop();
    person_ = nullptr;
    removeFromParent();
}

// --- what there is to show ---

void AfkBubble::setAFK(bool fAway, bool fForce) {
    if (std::exchange(fAway_, fAway) != fAway || fForce) show();
}
void AfkBubble::setPlayerActivity(std::optional<PlayerActivity> activity) {
    activity_ = activity;
    show();
}
void AfkBubble::setGame(const std::string& game) {
    game_ = game;
    show();
}

void AfkBubble::show() {
    removeChildren();
    if (!person_) return;
    const Room* room = person_->getRoom();
    const char* symbol = nullptr;
    if (fAway_ && (!room || room->isCharacterAFKEnabled())) {
        symbol = "Bubble_Away";
    } else if (activity_ == PlayerActivity::kPlayingGame || !game_.empty()) {
        symbol = "Bubble_Game";
    } else if (activity_ == PlayerActivity::kProfile) {
        symbol = "Bubble_Profile";
    } else if (activity_ == PlayerActivity::kShopping) {
        symbol = "Bubble_Shopping";
    }
    const Ref<DisplayObject> picture = moment_ ? moment_ : symbol ? ArtLibrary::create(symbol) : nullptr;
    if (!picture) return;
    picture->setPosition(-picture->width() / 2, -picture->height());
    addChild(picture);
    updatePosition();
}

// --- moments ---

Ref<DisplayObject> AfkBubble::framed(const Ref<DisplayObject>& picture) const {
    auto bubble = make<Sprite>();
    bubble->addChild(ArtLibrary::create("AfkBubble"));
    if (picture->width() > 0 && picture->height() > 0) {
        picture->setScale(kPictureSize / std::max(picture->width(), picture->height()));
        const Rect bounds = picture->bounds(bubble.get());
        picture->setPosition(26 - bounds.center().x, 26 - bounds.center().y);
    }
    bubble->addChild(picture);
    return bubble;
}

void AfkBubble::showForAWhile(const Ref<DisplayObject>& picture, double milliseconds) {
    moment_ = framed(picture);
    timer_->reset();
    timer_->setDelay(milliseconds);
    timer_->start();
    show();
}

void AfkBubble::onMomentOver() {
    moment_ = nullptr;
    show();
}

void AfkBubble::setEmoticon(const std::string& url, std::int32_t itemid) {
    emoticonURL_ = url;
    emoticonID_ = itemid;
    if (url.empty()) return;
    auto file = ArtFile::get(url);
    file_ = file;
    const auto ready = [this] {
        const Ref<ArtFile> file = as<ArtFile>(file_);
        if (const Ref<DisplayObject> picture = file ? file->create() : nullptr) showForAWhile(picture, kEmoticonTime);
    };
    if (file->isReady()) return ready();
    file->addEventListener("complete", {this, ready});
}

void AfkBubble::showItemBought(const Item::List& items) {
    if (items.empty()) return;
    auto file = ArtFile::get(items.front()->getInventoryImageURL());
    file_ = file;
    const auto ready = [this] {
        const Ref<ArtFile> file = as<ArtFile>(file_);
        const Ref<DisplayObject> picture = file ? file->create() : nullptr;
        showForAWhile(picture ? picture : ArtLibrary::create("Bubble_Bought"), kBoughtTime);
    };
    if (file->isReady()) return ready();
    file->addEventListener("complete", {this, ready});
}

void AfkBubble::updatePosition() {
    if (!person_ || numChildren() == 0) return;
    const auto head = person_->getHeadBounds(person_);
    if (head) setPosition(head->center().x + offset_.x, head->y - 4 + offset_.y);
}

}  // namespace zantalia
