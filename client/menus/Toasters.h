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
    void setTouchable(bool fOn) { m_container->setTouchable(fOn); }
    // Those below the newest fade over what stands there: what is pressed there gets the taps.
    void giveWay(const runtime::Callback<bool(const runtime::DisplayObject&)>& isFree);
    void setMinPriority(int priority) { m_minPriority = priority; }
    int getMinPriority() const { return m_minPriority; }
    void setPosition(double x, double y);
    runtime::Callback<void()> functionPlace;  // finds the place for the first one, or says wait()
    void hide();
    void forget(std::string_view link);  // what leads there
    // What is told meanwhile comes later, and so does what stood there: one after the other, as long as this is called
    // with false.
    void wait(bool fWait);
    // Nobody looks at the screen. What matters stays there until he does, as long as it is true.
    void stay(bool fStay);
    bool isEmpty() const;  // nothing stands there, nothing waits
    bool isSeen() const { return m_container->numChildren() > 0; }
    double right() const { return m_container->x(); }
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
    int slot(int back) const { return (m_next + kMaxToasts - back) % (kMaxToasts + 1); }

    Ref<runtime::Sprite> m_container;
    std::array<Ref<ToasterMessage>, kMaxToasts + 1> m_toasts;
    std::array<Told, kMaxToasts + 1> m_told;  // by them
    std::vector<Told> m_waiting;
    std::vector<Ref<runtime::Timer>> m_delayed;
    int m_next = 0, m_minPriority = 0;
    double m_top = 0;
    bool m_fWaits = false, m_fStays = false;
};

}  // namespace zantalia
