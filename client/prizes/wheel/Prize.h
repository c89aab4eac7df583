#pragma once
#include "client/assets/ImageLoadHelper.h"
#include "client/model/Item.h"
#include "runtime/Bitmap.h"
#include "runtime/Clip.h"
#include "runtime/TextField.h"

namespace zantalia {

// A card of the prize wheel. Its back names a kind of prize, its face shows the prize. It hangs on the ring and is
// drawn as a picture, anew only when it turns: all of them change their size in every frame.
class Prize : public runtime::Sprite {
public:
    enum State { kStateShowingBack, kStateRevealOnSpin, kStateShowingItem, kStateHideOnSpin };

    explicit Prize(int index);

    void setAngle(double degrees);
    // To its place on a ring that has turned so far.
    void move(double wheelAngle, double radius1, double radius2, double verticalRange);
    static double toRadians(int index, double degrees);

    void setCategory(const std::string& category);
    void setItem(const Ref<Item>& item, State state, bool isWinPrize = false);
    void turnCardToShowBack(bool fAnimate = true);
    void turnCardToRevealPrize(bool fAnimate = true);

    const Ref<Item>& getItem() const { return item_; }
    bool hasItem() const { return item_ != nullptr; }
    bool isRevealOnSpin() const { return state_ == kStateRevealOnSpin; }
    bool isShowing() const { return state_ == kStateShowingItem; }
    bool isImagesLoaded() const { return fLoaded_; }
    int getIndex() const { return index_; }
    double getZ() const { return z_; }

    static Ref<runtime::Sprite> makeMoneyWheelImage(int amount);
    static Ref<runtime::Sprite> makeMoneyPrizeImage(int amount);

private:
    struct Load {
        std::string url;
        Ref<runtime::Sprite> into;
        int size;
    };
    void makePictures(Item& item, bool isWinPrize);
    void loadPictures();
    void onPicture(ImageLoadHelper& loader, int index);
    void dropPrize();
    void showFrame(int frame);
    void setTurning(bool fTurning);
    void turn();
    void redraw();

    const int index_;
    double angle_ = 0, z_ = 0;
    std::string category_;
    State state_ = kStateShowingBack;
    Ref<Item> item_;
    Ref<runtime::Sprite> card_, picture_, winPicture_;  // the card as it is drawn; what it shows
    Ref<runtime::Clip> panel_;
    Ref<runtime::Bitmap> shown_;
    std::vector<Load> loads_;
    Ref<ImageLoadHelper> loader_;
    bool fLoaded_ = false, fTurning_ = false;
};

}  // namespace zantalia
