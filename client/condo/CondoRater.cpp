#include "client/condo/CondoRater.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kStarsY = 22, kHalfOfStars = (HomeRating::kMostStars * CondoRater::kSpacing - 5) / 2.0,
                        kTitleY = 3, kBesideTitle = 10;

class CondoRater::RatingStar : public Sprite {
public:
    RatingStar()
        : unfilled_(addChild(ArtLibrary::create("RatingStar_Unfilled"))),
          filled_(addChild(ArtLibrary::create("RatingStar_Filled"))),
          outline_(addChild(ArtLibrary::create("RatingStar_Outline"))) {
        outline_->setPosition(-1, -1);
        setMouseChildren(false);
        setButtonMode(true);
        fill(false);
        highlight(false);
    }
    void fill(bool fFilled) {
        filled_->setVisible(fFilled);
        unfilled_->setVisible(!fFilled);
    }
    void highlight(bool fOn) { outline_->setVisible(fOn); }

private:
    Ref<DisplayObject> unfilled_, filled_, outline_;
};

CondoRater::CondoRater(const FString& title, bool fUseBackground) {
    double x = 0, y = 0;
    if (fUseBackground) {
        const Ref<DisplayObject> background = addChild(ArtLibrary::create("rateWidget"));
        setTitle(title);
        x = int(background->width() / 2 - kHalfOfStars);
        y = std::max(kStarsY, title_->y() + title_->height());
        background->setHeight(background->height() + y - kStarsY);
    }
    for (Ref<RatingStar>& star : stars_) {
        star = addChild(make<RatingStar>());
        star->setPosition(x, y);
        star->listen("mouseOver", this, &CondoRater::onOver);
        star->listen("click", this, &CondoRater::onClick);
        x += kSpacing;
    }
    listen("rollOut", this, &CondoRater::onLeave);
    disable();
}

void CondoRater::setTitle(const FString& text) {
    if (title_) title_->removeFromParent();
    TextFormat format = TextHelper::setFormat(11.5, Klocalefont::BOLD, Colors::Cream);
    format.size = 11.5;  // on a phone all that lies over the room is larger, and so is this
    title_ = addChild(TextHelper::buildDialogText(text, format));
    DisplayObject& box = *childAt(0);
    box.setWidth(std::max(box.width(), title_->width() + 2 * kBesideTitle));
    title_->setPosition(int((box.width() - title_->width()) / 2), kTitleY);
}

void CondoRater::fill(int count) {
    for (int i = 0; i < kStars; ++i) stars_[std::size_t(i)]->fill(i < count);
}
void CondoRater::highlight(int count) {
    for (int i = 0; i < kStars; ++i) stars_[std::size_t(i)]->highlight(i < count);
}

void CondoRater::setRating(double stars) {
    rating_ = reported_ = int(std::floor(stars + 0.5));
    fill(rating_);
}

int CondoRater::starAt(const MouseEvent& event) const {
    const auto found = std::ranges::find(stars_, event.targetAs<RatingStar>(), &Ref<RatingStar>::get);
    return int(found - stars_.begin()) + 1;
}

void CondoRater::onOver(MouseEvent& event) { highlight(starAt(event)); }

void CondoRater::onClick(MouseEvent& event) {
    rating_ = starAt(event);
    fill(rating_);
}

void CondoRater::onLeave() {
    if (std::exchange(reported_, rating_) != rating_) dispatchEvent(Event(UPDATE));
    setRating(rating_);
    highlight(0);
}

}  // namespace zantalia
