#pragma once
#include <array>

#include "client/menus/ToasterMessage.h"

namespace zantalia {

// The notices at the upper right, the newest on top. Their container's origin is the right edge of the screen.
class Toasters : public runtime::Shared {
public:
    static constexpr int kMaxToasts = 4;
    static constexpr double kSpacing = 4, kToastDuration = 4000;

    explicit Toasters(Ref<runtime::Sprite> container);

    // False when the player does not want any, or not such a small matter now. What has a priority is always told, if
    // need be later.
    bool showToast(const Toast& toast, double duration = kToastDuration);
    void showToastDelayed(double delay, const Toast& toast, int repeatCount = 1);
    void setTouchable(bool fOn) { container_->setTouchable(fOn); }
    // Those below the newest fade over what stands there: what is pressed there gets the taps.
    void giveWay(const runtime::Callback<bool(const runtime::DisplayObject&)>& isFree);
    void setMinPriority(int priority) { minPriority_ = priority; }
    int getMinPriority() const { return minPriority_; }
    void setPosition(double x, double y);
    runtime::Callback<void()> place;  // finds the place for the first one, or says wait()
    void hide();
    void forget(std::string_view link);  // what leads there
    // What is told meanwhile comes later, and so does what stood there: one after the other, as long as this is called
    // with false.
    void wait(bool fWait);
    // Nobody looks at the screen. What matters stays there until he does, as long as it is true.
    void stay(bool fStay);
    bool isEmpty() const;  // nothing stands there, nothing waits
    bool isSeen() const { return container_->numChildren() > 0; }
    double right() const { return container_->x(); }
    runtime::Point size() const;  // of the newest, on the screen

private:
    struct Told {
        Toast toast;
        double duration = 0, since = 0;
        bool isRead() const;
    };
    void tellLater(const Told& told);
    void putBack();
    bool isUnseen() const;  // something that stays for him
    void moveToastsDown();
    void onGone(runtime::Event& event);
    void watch(ToasterMessage& toast, bool fWatch);
    int slot(int back) const { return (next_ + kMaxToasts - back) % (kMaxToasts + 1); }

    Ref<runtime::Sprite> container_;
    std::array<Ref<ToasterMessage>, kMaxToasts + 1> toasts_;
    std::array<Told, kMaxToasts + 1> told_;  // by them
    std::vector<Told> waiting_;
    std::vector<Ref<runtime::Timer>> delayed_;
    int next_ = 0, minPriority_ = 0;
    double top_ = 0;
    bool fWaits_ = false, fStays_ = false;
};

}  // namespace zantalia
