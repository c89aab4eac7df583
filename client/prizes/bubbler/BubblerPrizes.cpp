#include "client/prizes/bubbler/BubblerPrizes.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/prizes/bubbler/Bubble.h"
#include "runtime/Chance.h"

namespace zantalia::bubbler {

using namespace runtime;

static constexpr double kFlight = 1000;

// --- a thing ---

PrizeItem::PrizeItem(const BubbleThing& thing)
    : id_(thing.id), sellPrice_(thing.sellPrice), name_(LS(thing.name)), url_(thing.url) {
    image_ = isCoins() ? Ref<PrizeImage>(make<CoinPrizeImage>()) : make<PrizeImage>();
}

int PrizeItem::getCoinAmount() const {
    const std::string name = name_.toString();
    return isCoins() && name.find(' ') != name.npos ? std::atoi(name.c_str()) : 0;
}

void PrizeItem::start() {
    if (!image_ || !image_->parent()) return;
    image_->listen("landed", this, [this] { dispatchEvent(Event("complete")); });
    image_->fly(from_, to_, kFlight);
    if (isCoins()) throwMoreCoins(*image_->parent());
}

void PrizeItem::throwMoreCoins(Container& tray) const {
    const int amount = getCoinAmount();
    const int coins = std::clamp(amount / (amount <= 100 ? 20 : amount <= 250 ? 50 : 100), 1, 6);
    for (int i = 1; i < coins; ++i) {
        auto coin = tray.addChild(make<CoinPrizeImage>());
        coin->listen("landed", coin, [coin = coin.get()] { coin->removeFromParent(); });
        coin->fly(from_, to_, kFlight + Chance::between(0, 500));
    }
}

// --- a bubble's prize ---

PrizeInfo::PrizeInfo(const BubblePrize& prize) : position_(prize.position), vesk_(prize.vesk) {
    for (const BubbleThing& thing : prize.things) items_.push_back(make<PrizeItem>(thing));
}

bool PrizeInfo::loadImages(Callback<void()> onComplete) {
    if (fLoaded_ || loader_) return false;
    std::vector<std::string> urls;
    std::vector<Ref<PrizeImage>> images;
    for (const auto& item : items_) {
        if (item->isCoins() || !item->getImage()) continue;
        urls.push_back(Interface::imagePathOffset() + item->getURL());
        images.push_back(item->getImage());
    }
    if (urls.empty()) {
        fLoaded_ = true;
        return false;
    }
    const auto show = [images](ImageLoadHelper& loader, int index) {
        if (const auto& picture = loader.getContent(index)) images[std::size_t(index)]->setPicture(picture);
    };
    loader_ = make<ImageLoadHelper>(
        urls, ImageLoadHelper::Loaded(this, show), ImageLoadHelper::Complete(this, [this, onComplete] {
            fLoaded_ = true;
            loader_ = nullptr;
            onComplete();
        }));
    loader_->load();
    return true;
}

// --- all of them ---

void BubblerPrizes::fill(const BubblePrizes& news) {
    prizes_.clear();
    for (const BubblePrize& prize : news.prizes) prizes_.push_back(make<PrizeInfo>(prize));
    loadPrizeImages();
}

void BubblerPrizes::loadPrizeImages() {
    constexpr int kAtATime = 3;
    int loading = int(std::ranges::count_if(prizes_, &PrizeInfo::isLoading));
    for (const auto& prize : prizes_) {
        if (loading >= kAtATime) return;
        loading += prize->loadImages({this, &BubblerPrizes::loadPrizeImages});
    }
}

PrizeInfo* BubblerPrizes::getPrize(int position) const {
    const auto found = std::ranges::find(prizes_, position, &PrizeInfo::getPosition);
    return found == prizes_.end() ? nullptr : found->get();
}

void BubblerPrizes::removePrize(int position) {
    std::erase_if(prizes_, [&](const auto& prize) { return prize->getPosition() == position; });
}

PrizeInfo* BubblerPrizes::assignPrize(Bubble& bubble, PrizeInfo* prize) {
    if (!prize) {
        const auto free = std::ranges::find_if(prizes_, [&](const auto& one) {
            return !one->fAssigned && (!bubble.getPrize() || one->getVesk() == bubble.getVesk());
        });
        if (free == prizes_.end()) return nullptr;
        prize = free->get();
    }
    bubble.setPrize(Ref<PrizeInfo>(prize));
    prize->fAssigned = true;
    return prize;
}

}  // namespace zantalia::bubbler
