#include <gtest/gtest.h>

#include <thread>

#include "runtime/Clock.h"
#include "runtime/EventDispatcher.h"
#include "runtime/Loop.h"

namespace runtime {
namespace {

struct Node : EventDispatcher {
    explicit Node(std::string n, Node* p = nullptr) : name(std::move(n)), parent(p) {}
    EventDispatcher* eventParent() const override { return parent; }
    void hear(std::string& log, std::string mark, bool fCapture = false, int priority = 0) {
        addEventListener("go", {this, [this, &log, mark](Event&) { log += name + mark + " "; }}, fCapture, priority);
    }
    std::string name;
    Node* parent;
};

TEST(EventDispatcher, GoesDownToTheTargetAndUpAgain) {
    std::string log;
    auto top = make<Node>("top");
    auto middle = make<Node>("middle", top.get());
    auto leaf = make<Node>("leaf", middle.get());
    top->hear(log, "");
    top->hear(log, "!", true);
    middle->hear(log, "1");
    middle->hear(log, "0", false, 5);
    leaf->hear(log, "");
    leaf->dispatchEvent(Event("go", true));
    EXPECT_EQ(log, "top! leaf middle0 middle1 top ");

    log.clear();
    leaf->dispatchEvent(Event("go"));
    EXPECT_EQ(log, "top! leaf ");

    log.clear();
    middle->addEventListener("go", {middle, [](Event& e) { e.stopPropagation(); }}, false, 9);
    leaf->dispatchEvent(Event("go", true));
    EXPECT_EQ(log, "top! leaf middle0 middle1 ");
}

TEST(EventDispatcher, RemovalCountsAtOnceAdditionFromTheNextEventOn) {
    auto node = make<Node>("n");
    std::string log;
    Listener second(node, [&] { log += "second "; });
    Listener late(node, [&] { log += "late "; });
    node->listen("go", node, [&] {
        log += "first ";
        node->removeEventListener("go", second);
        node->addEventListener("go", late);
        throw std::runtime_error("logged, and the others run");
    });
    node->addEventListener("go", second);
    node->hear(log, "third");
    node->dispatchEvent(Event("go"));
    EXPECT_EQ(log, "first nthird ");
    node->dispatchEvent(Event("go"));
    EXPECT_EQ(log, "first nthird first nthird late ");
}

TEST(Loop, StepsThroughTimersAndJobsOnTheTestClock) {
    Clock::useTestTime();
    Loop& loop = Loop::get();
    auto owner = make<Node>("owner");
    std::string log;
    double start = Clock::now();
    auto say = [&](std::string text) {
        return Callback<void()>(
            owner.get(), [&log, text, start] { log += text + std::to_string(int(Clock::now() - start + 0.5)) + " "; });
    };
    loop.callAt(start + 3600000, say("hour"));
    loop.callAt(start + 20, say("b"));
    loop.callAt(start + 10, say("a"));
    std::uint64_t never = loop.callAt(start + 15, say("never"));
    loop.cancel(never);
    std::string jobs;
    loop.work([] { std::this_thread::sleep_for(std::chrono::milliseconds(5)); }, [&] { jobs += "slow "; });
    loop.work([] {}, [&] { jobs += "fast "; });
    loop.step(1);
    EXPECT_EQ(jobs, "slow fast ");  // in their order, however long they take
    loop.step(3600000);
    EXPECT_EQ(log, "a10 b20 hour3600000 ");
    loop.reset();
    Clock::useRealTime();
}

}  // namespace
}  // namespace runtime
