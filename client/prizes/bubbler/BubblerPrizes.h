#pragma once
#include "client/assets/ImageLoadHelper.h"
#include "client/core/localization/LString.h"
#include "client/model/PrizeMessages.h"
#include "client/prizes/bubbler/PrizeImage.h"

namespace zantalia::bubbler {

class Bubble;

// One thing in a bubble. Raises "complete" when its picture has landed in the tray.
class PrizeItem : public runtime::EventDispatcher {
public:
    explicit PrizeItem(const BubbleThing& thing);

    int getID() const { return id_; }
    const FString& getName() const { return name_; }
    int getSellPrice() const { return sellPrice_; }
    const Ref<PrizeImage>& getImage() const { return image_; }  // none once coins have landed
    void setImage(Ref<PrizeImage> image) { image_ = std::move(image); }
    std::string getURL() const { return url_ + "/item.svg"; }
    bool isCoins() const { return url_.find("/money/") != url_.npos; }
    int getCoinAmount() const;
    std::string toString() const { return name_.toString(); }

    // The way from the bubble to the tray, in the tray's space.
    void setStart(runtime::Point from) { from_ = from; }
    void setDest(runtime::Point to) { to_ = to; }
    runtime::Point getDest() const { return to_; }
    void start();

private:
    void throwMoreCoins(runtime::Container& tray) const;

    int id_, sellPrice_;
    FString name_;
    std::string url_;
    Ref<PrizeImage> image_;
    runtime::Point from_, to_;
};

// What one bubble holds.
class PrizeInfo : public runtime::Shared {
public:
    explicit PrizeInfo(const BubblePrize& prize);

    int getPosition() const { return position_; }
    int getVesk() const { return vesk_; }  // its price
    const std::vector<Ref<PrizeItem>>& getItems() const { return items_; }
    bool isLoaded() const { return fLoaded_; }
    bool isLoading() const { return loader_ != nullptr; }
    // False when there is nothing to load.
    bool loadImages(runtime::Callback<void()> onComplete);

    bool fAssigned = false;  // a bubble has it

private:
    int position_, vesk_;
    std::vector<Ref<PrizeItem>> items_;
    Ref<ImageLoadHelper> loader_;
    bool fLoaded_ = false;
};

// All prizes of the server's last answer. Their pictures come three at a time.
class BubblerPrizes : public runtime::Shared {
public:
    void fill(const BubblePrizes& news);
    PrizeInfo* getPrize(int position) const;
    void removePrize(int position);
    void loadPrizeImages();
    // That prize, or the next free one of the bubble's price. None: the bubble keeps what it had.
    PrizeInfo* assignPrize(Bubble& bubble, PrizeInfo* prize = nullptr);
    const std::vector<Ref<PrizeInfo>>& getPrizes() const { return prizes_; }

private:
    std::vector<Ref<PrizeInfo>> prizes_;
};

}  // namespace zantalia::bubbler
