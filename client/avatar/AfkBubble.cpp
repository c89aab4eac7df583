#include "client/avatar/AfkBubble.h"

#include "client/assets/ArtFile.h"
#include "client/assets/ArtLibrary.h"
#include "client/avatar/KsoundEmote.h"
#include "client/avatar/WorldPerson.h"
#include "client/chat/ChatBubble.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/rooms/Room.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kEmoticonTime = 5000;
static constexpr double kBoughtTime = 4000;
static constexpr double kPictureSize = 30;
static constexpr double kPopTime = 160;

AfkBubble::AfkBubble(WorldPerson& person) : person_(&person), timer_(make<Timer>(kEmoticonTime, 1)) {
    setMouseEnabled(false);
    setMouseChildren(false);
    timer_->listen("timer", this, &AfkBubble::onMomentOver);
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
    const Room* room = person_ ? person_->getRoom() : nullptr;
    std::string label;
    if (!person_) {
    } else if (!moment_.empty()) {
        label = moment_;
    } else if (fAway_ && (!room || room->isCharacterAFKEnabled())) {
        label = "away";
    } else if (activity_ == PlayerActivity::kPlayingGame || !game_.empty()) {
        label = "game";
    } else if (activity_ == PlayerActivity::kProfile) {
        label = "profile";
    } else if (activity_ == PlayerActivity::kShopping) {
        label = "shopping";
    } else if (activity_ == PlayerActivity::kMobile) {
        label = "mobile";
    }
    if (label == shown_) return;
    shown_ = label;
    removeChildren();
    const Ref<Clip> bubble = label.empty() ? nullptr : ArtLibrary::create<Clip>("AfkBubble");
    if (!bubble) return;
    bubble->gotoAndStop(label);
    auto* holder = dynamic_cast<Container*>(bubble->childByName("holder"));
    if (!moment_.empty() && picture_ && holder) holder->addChild(picture_);
    addChild(bubble);
    for (const char* scale : {"scaleX", "scaleY"}) {
        make<TweenHelper>(bubble, scale, 0.5, 1, kPopTime, Easing::sineInOut)->start();
    }
    updatePosition();
}

// --- moments ---

void AfkBubble::showForAWhile(const std::string& label, const Ref<DisplayObject>& picture, double milliseconds) {
    moment_ = label;
    picture_ = picture;
    shown_.clear();
    if (picture && picture->width() > 0 && picture->height() > 0) {
        picture->setScale(kPictureSize / std::max(picture->width(), picture->height()));
        const Point center = picture->bounds(nullptr).center();
        picture->setPosition(-center.x, -center.y);
    }
    timer_->reset();
    timer_->setDelay(milliseconds);
    timer_->start();
    show();
}

void AfkBubble::onMomentOver() {
    moment_.clear();
    picture_ = nullptr;
    emoticonURL_.clear();  // who comes later hears nothing of it
    show();
}

void AfkBubble::setEmoticon(const std::string& url, int itemid) {
    emoticonURL_ = url;
    emoticonID_ = itemid;
    if (url.empty()) return;
    // What was shown until now must not end this one while its sound loads.
    timer_->reset();
    timer_->setDelay(kEmoticonTime);
    timer_->start();
    constexpr double kBetweenSounds = 500;  // of programs that send a hundred a second
    if (itemid == -1 || Clock::now() - sounded_ < kBetweenSounds) return showEmoticon();
    sounded_ = Clock::now();
    KsoundEmote::playSoundFromId(itemid, {this, [this, url] {
                                              if (url == emoticonURL_) showEmoticon();
                                          }});
}

void AfkBubble::showEmoticon() {
    const std::string& url = emoticonURL_;
    // An item's address, or that of a picture.
    auto file = ArtFile::get(url.ends_with(".svg") || url.ends_with(".png") ? url : Item::s_getInventoryImageURL(url));
    file_ = file;
    const auto ready = [this] {
        const Ref<ArtFile> file = as<ArtFile>(file_);
        if (const Ref<DisplayObject> picture = file ? file->create() : nullptr) {
            showForAWhile("emoticon", picture, kEmoticonTime);
        }
    };
    if (file->isReady()) return ready();
    file->listen("complete", this, ready);
}

void AfkBubble::showItemBought(const Item::List& items) {
    if (items.empty()) return;
    auto file = ArtFile::get(items.front()->getInventoryImageURL());
    file_ = file;
    const auto ready = [this] {
        const Ref<ArtFile> file = as<ArtFile>(file_);
        const Ref<DisplayObject> picture = file ? file->create() : nullptr;
        showForAWhile(picture ? "emoticon" : "bought", picture, kBoughtTime);
    };
    if (file->isReady()) return ready();
    file->listen("complete", this, ready);
}

void AfkBubble::updatePosition() {
    if (!person_ || numChildren() == 0) return;
    const auto head = person_->getHeadBounds(person_);
    if (!head) return;
    double top = head->y;
    // Above his words.
    const ChatBubble* words = person_->getChatBubble();
    if (words && words->stage() && words->visible()) top = std::min(top, words->bounds(person_).y);
    setPosition(head->center().x + offset_.x, top - 4 + offset_.y);
}

}  // namespace zantalia
