#include "client/core/object_cleanup/Autoclean.h"

#include "client/core/object_cleanup/Cancellable.h"
#include "client/core/tests/TickTest.h"

namespace zantalia {
namespace {

using runtime::make;

struct Thing : Shared, Disposable {
    Thing(Autocleaner* parent, std::string n, std::string& l) : place(parent, this), name(n), log(l) {}
    void dispose() override {
        log += name + " ";
        if (fAddsAnother) make<Thing>(place.scope(), "late", log);
        if (!fForgetful) place.leave();
        if (fThrows) throw std::runtime_error("cannot go");
    }
    AutocleanPlace place;
    std::string name;
    std::string& log;
    bool fForgetful = false, fThrows = false, fAddsAnother = false;
};

struct Window : Shared, Autocleaner, Disposable {
    Window(Autocleaner* parent, std::string n, std::string& l)
        : name(n), log(l), scope(make<Autoclean>(parent, this)) {}
    Autoclean* autoclean() override { return scope.get(); }
    void dispose() override {
        if (scope) std::exchange(scope, nullptr)->dispose(this);
        log += name + " ";
    }
    std::string name;
    std::string& log;
    Ref<Autoclean> scope;
};

struct AutocleanTest : TickTest {
    std::string gone;
};

TEST_F(AutocleanTest, DisposesATreeNewestFirst) {
    auto window = make<Window>(nullptr, "window", gone);
    make<Thing>(window.get(), "A", gone);
    Weak<Window> inner = make<Window>(window.get(), "inner", gone);
    make<Thing>(inner.get(), "B", gone);
    make<Thing>(window.get(), "C", gone)->fThrows = true;
    window->dispose();
    window->dispose();
    EXPECT_EQ(gone, "C B inner A window window ");
    EXPECT_FALSE(inner);
    EXPECT_TRUE(log.has("cannot go"));
}

TEST_F(AutocleanTest, ReportsChildrenThatDoNotLeaveOrBringOthers) {
    auto window = make<Window>(nullptr, "window", gone);
    make<Thing>(window.get(), "forgetful", gone)->fForgetful = true;
    make<Thing>(window.get(), "busy", gone)->fAddsAnother = true;
    window->scope->disposeChildren();
    EXPECT_EQ(gone, "busy late forgetful ");
    EXPECT_TRUE(log.has("Something weird happened during dispose."));
    EXPECT_TRUE(log.has("Child object was disposed but did not notify its parent."));
    window->scope->dispose(nullptr);
    EXPECT_TRUE(log.has("Somebody other than this autoclean's owner"));
}

TEST_F(AutocleanTest, TracksEachChildOnceHoweverManyThereAre) {
    auto window = make<Window>(nullptr, "window", gone);
    std::vector<Ref<Thing>> things;
    for (int i = 0; i < 60; ++i) things.push_back(make<Thing>(window.get(), "x", gone));
    for (auto& thing : things) window->scope->trackObjectToDispose(thing.get());
    EXPECT_EQ(window->scope->rgdisposableSystemPrivate().size(), 60u);
    for (int i = 10; i < 60; ++i) window->scope->untrackObjectToDispose(things[i].get());
    for (auto& thing : things) window->scope->trackObjectToDispose(thing.get());
    EXPECT_EQ(window->scope->rgdisposableSystemPrivate().size(), 60u);
}

// A screen whose textures are unknown throws from its constructor.
TEST_F(AutocleanTest, WhatWasNeverFinishedLeavesNoTrace) {
    struct BrokenThing : Thing {
        using Thing::Thing;
        int number = std::stoi("none");
    };
    struct BrokenWindow : Window {
        using Window::Window;
        int number = std::stoi("none");
    };
    auto window = make<Window>(nullptr, "window", gone);
    EXPECT_THROW(make<BrokenThing>(window.get(), "A", gone), std::invalid_argument);
    EXPECT_THROW(make<BrokenWindow>(window.get(), "B", gone), std::invalid_argument);
    EXPECT_EQ(window->scope->rgdisposableSystemPrivate().size(), 0u);
}

TEST_F(AutocleanTest, ACallbackRunsOnceAndNeverAfterItsScope) {
    auto window = make<Window>(nullptr, "window", gone);
    auto listener = make<Window>(nullptr, "listener", gone);
    runtime::Callback<void(int)> count(listener, [&](int n) { gone += std::to_string(n); });
    auto once = make<CancellableCallback<int>>(window.get(), count);
    once->doCallbackNextFrame(1);
    once->doCallbackNextFrame(2);
    auto late = make<CancellableCallback<int>>(window.get(), count);
    tick();
    EXPECT_EQ(gone, "1");
    late->doCallbackNextFrame(3);
    window->dispose();
    tick();
    EXPECT_EQ(gone, "1window ");
}

}  // namespace
}  // namespace zantalia
