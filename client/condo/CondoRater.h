#pragma once
#include <array>

#include "client/condo/HomeMessages.h"
#include "client/core/localization/LocaleTextField.h"
#include "runtime/InputEvents.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Stars: what people think of a home, and what the visitor thinks. Raises "update" when he has chosen and leaves.
class CondoRater : public runtime::Sprite {
public:
    static constexpr char UPDATE[] = "update";
    static constexpr int kSpacing = 18;

    explicit CondoRater(const FString& title = {}, bool fUseBackground = true);
    void enable() { setMouseChildren(true); }
    void disable() { setMouseChildren(false); }
    void setRating(double stars);
    int getRating() const { return rating_; }
    void setTitle(const FString& text);

private:
    class RatingStar;
    static constexpr int kStars = HomeRating::kMostStars;
    int starAt(const runtime::MouseEvent& event) const;
    void fill(int count);
    void highlight(int count);
    void onOver(runtime::MouseEvent& event);
    void onClick(runtime::MouseEvent& event);
    void onLeave();

    Ref<LocaleTextField> title_;
    std::array<Ref<RatingStar>, kStars> stars_;
    int rating_ = 0, reported_ = 0;
};

}  // namespace zantalia
