/*
 * Checks who gets called, and in which order, when callbacks change the registrations or fire
 * again in the middle of a delivery. The callbacks append words to the string heard, which Screen
 * reaches through a reference, so one comparison covers both questions.
 */
#include "client/core/broadcasting/Subject.h"
#include "client/core/tests/TickTest.h"
#include "client/gpu/core/Listeners.h"
#include "client/gpu/core/Triggers.h"

namespace zantalia {
namespace {

using runtime::make;

// The numbers below are drawn from triggers and listeners during initialisation, so those two must
// be declared first.
struct Button : Shared {
    Triggers triggers{this};
    Listeners listeners{this};
    const int trig_clicked = triggers.trigNext(), trig_closed = triggers.trigNext();
    const int prop_x = listeners.propNext(), prop_y = listeners.propNext();
    std::string name = "button";
};

struct Screen : Shared {
    explicit Screen(std::string& l) : log(l) {}
    void onClick(Button& button) { log += button.name + " "; }
    void onAny() { log += "any "; }
    void onChange(const PropertyChange& c) {
        log += std::to_string(c.prop) + ":" + *c.valueOld.text() + ">" + *c.valueNew.text() + " ";
    }
    std::string& log;
};

struct BroadcastingTest : TickTest {
    std::string heard;
    Ref<Button> button = make<Button>();
    Ref<Screen> screen = make<Screen>(heard);
};

TEST_F(BroadcastingTest, TriggersGiveTheOwnerAndSurviveChanges) {
    EXPECT_EQ(button->trig_clicked, -1);
    EXPECT_EQ(button->trig_closed, -2);
    EXPECT_THROW(button->triggers.fire(0), std::out_of_range);
    auto other = make<Screen>(heard);
    // Changes the list in the middle of a fire: other loses its turn in the same round, while
    // onAny waits for the next.
    button->triggers.add(button->trig_clicked, screen.get(), [&] {
        heard += "first ";
        button->triggers.removeOwner(other.get());
        button->triggers.add(button->trig_clicked, screen.get(), &Screen::onAny);
    });
    button->triggers.add(button->trig_clicked, other.get(), &Screen::onClick);
    button->triggers.add(button->trig_clicked, screen.get(), &Screen::onClick, true);
    // Adding the same listener again neither calls nor stores it, so removeOwner later counts the
    // lambda, onClick and onAny, which makes 3.
    button->triggers.add(button->trig_clicked, screen.get(), &Screen::onClick, true);
    EXPECT_EQ(heard, "button ");
    heard.clear();
    button->triggers.fire(button->trig_clicked);
    EXPECT_EQ(heard, "first button ");
    EXPECT_EQ(button->triggers.removeOwner(screen.get()), 3);
    EXPECT_FALSE(button->triggers.fHasTrigListener(button->trig_clicked));
}

TEST_F(BroadcastingTest, ChangesAreDeliveredOneAfterAnother) {
    Listeners& l = button->listeners;
    // The nested change of prop_y waits until prop_x has reached the global listener too, hence -1
    // before -2.
    l.add(button->prop_x, screen.get(), [&] { l.fireChange(button->prop_y, 1, 2); });
    l.addGlobalDetailed(screen.get(), &Screen::onChange);
    l.fireChange(button->prop_x, 5, 5);
    // The number 5 and the text 5 count as equal and are not passed on, while NaN differs even
    // from itself.
    l.fireChange(button->prop_x, 5, "5");
    l.fireChange(button->prop_x, NAN, NAN);
    EXPECT_EQ(heard, "-1:NaN>NaN -2:1>2 ");
    EXPECT_THROW(l.addGlobal(screen.get(), &Screen::onChange), std::logic_error);
}

TEST_F(BroadcastingTest, PausedChangesAreMerged) {
    Listeners& l = button->listeners;
    l.addGlobalDetailed(screen.get(), &Screen::onChange);
    l.addGlobal(screen.get(), &Screen::onAny);
    l.pauseDispatch();
    l.pauseDispatch();
    l.fireChange(button->prop_x, 1, 2);
    l.fireChange(button->prop_y, 7, 8);
    // Merges with 1>2 into 1>3 and keeps the place of the first change, ahead of prop_y. The two
    // refreshes below become a single onAny.
    l.fireChange(button->prop_x, 2, 3);
    l.fireGlobalRefresh();
    l.fireGlobalRefresh();
    l.resumeDispatch();
    EXPECT_EQ(heard, "");
    l.resumeDispatch();
    EXPECT_EQ(heard, "-1:1>3 any -2:7>8 any any ");
    EXPECT_THROW(l.resumeDispatch(), std::logic_error);
    heard.clear();
    l.pauseDispatch();
    l.fireChange(button->prop_x, 1, 2);
    // Back at the value from before the pause, so nothing is left to deliver.
    l.fireChange(button->prop_x, 2, 1);
    l.resumeDispatch();
    EXPECT_EQ(heard, "");
}

TEST_F(BroadcastingTest, ObserversFromTheLastToTheFirst) {
    Subject subject;
    // second is called first, removes first before its turn and registers itself again without
    // getting another call.
    Callback<void()> first(screen, [&] { heard += "1"; }), second(screen, [&] {
        heard += "2";
        subject.removeObserver(first);
        subject.registerObserver(second);
    });
    subject.registerObserver(first);
    subject.registerObserver(second);
    subject.notifyObservers();
    EXPECT_EQ(heard, "2");
}

}  // namespace
}  // namespace zantalia
