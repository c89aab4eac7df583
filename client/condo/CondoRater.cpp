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
        y = std::max(kStarsY, m_title->y() + m_title->height());
        background->setHeight(background->height() + y - kStarsY);
    }
    for (Ref<RatingStar>& star : m_stars) {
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
    if (m_title) m_title->removeFromParent();
    TextFormat format = TextHelper::setFormat(11.5, "FFF_LT65Bold", Colors::Cream);
    format.size = 11.5;  // on a phone all that lies over the room is larger, and so is this
    m_title = addChild(TextHelper::buildDialogText(text, format));
    DisplayObject& box = *childAt(0);
    box.setWidth(std::max(box.width(), m_title->width() + 2 * kBesideTitle));
    m_title->setPosition(int((box.width() - m_title->width()) / 2), kTitleY);
}

void CondoRater::fill(int count) {
    for (int i = 0; i < kStars; ++i) m_stars[std::size_t(i)]->fill(i < count);
}
void CondoRater::highlight(int count) {
    for (int i = 0; i < kStars; ++i) m_stars[std::size_t(i)]->highlight(i < count);
}

void CondoRater::setRating(double stars) {
    m_rating = m_reported = int(std::floor(stars + 0.5));
    fill(m_rating);
}

int CondoRater::starAt(const MouseEvent& event) const {
    const auto found = std::ranges::find(m_stars, event.targetAs<RatingStar>(), &Ref<RatingStar>::get);
    return int(found - m_stars.begin()) + 1;
}

void CondoRater::onOver(MouseEvent& event) { highlight(starAt(event)); }

void CondoRater::onClick(MouseEvent& event) {
    m_rating = starAt(event);
    fill(m_rating);
}

void CondoRater::onLeave() {
    if (std::exchange(m_reported, m_rating) != m_rating) dispatchEvent(Event(UPDATE));
    setRating(m_rating);
    highlight(0);
}

}  // namespace zantalia
