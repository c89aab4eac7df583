#include "runtime/Callback.h"

#include <gtest/gtest.h>

namespace runtime {
namespace {

struct Base {
    virtual ~Base() = default;
};
struct Special : Base {
    int value = 7;
};
struct Interface {
    virtual ~Interface() = default;
};

struct Object : Shared, Interface {
    Object() {
        self = Weak<Object>(this);
        Ref<Object> keep(this);
    }
    ~Object() override {
        seenInDestructor = self.get();
        Ref<Object> again(this);
        ++gone;
    }
    void none() { ++calls; }
    void special(Special& s) { calls += s.value; }
    void add(int n) { calls += n; }
    int calls = 0;
    Weak<Object> self;
    static inline int gone = 0;
    static inline Object* seenInDestructor = nullptr;
};

TEST(Ref, LivesAsLongAsSomebodyHoldsIt) {
    Object::gone = 0;
    Ref<Interface> interface = make<Object>();
    Weak<Object> weak = as<Object>(interface);
    EXPECT_TRUE(weak.get());
    interface = nullptr;
    EXPECT_FALSE(weak.get());
    EXPECT_EQ(Object::gone, 1);
    EXPECT_EQ(Object::seenInDestructor, nullptr);
    EXPECT_THROW((void)*interface, std::logic_error) << "the program goes on";
    EXPECT_THROW(weak->none(), std::logic_error);
}

TEST(Callback, TakesMethodsWithFewerOrNarrowerArguments) {
    auto object = make<Object>();
    Special special;
    using OnEvent = Callback<void(Base&)>;
    OnEvent(object, &Object::none)(special);
    OnEvent(object, &Object::special)(special);
    OnEvent(object, [&](Special& s) { object->calls += s.value; })(special);
    EXPECT_EQ(object->calls, 15);
    Base plain;
    EXPECT_THROW(OnEvent(object, &Object::special)(plain), std::logic_error);
}

TEST(Callback, EqualsWhatItWasMadeFromAndDiesWithItsObject) {
    auto object = make<Object>();
    auto other = make<Object>();
    using OnInt = Callback<void(int)>;
    OnInt add(object, &Object::add);
    EXPECT_EQ(add, OnInt(object, &Object::add));
    EXPECT_NE(add, OnInt(object, &Object::none));
    EXPECT_NE(add, OnInt(other, &Object::add));
    auto lambda = [](int) {};
    OnInt first(object, lambda);
    EXPECT_EQ(first, OnInt(first));
    EXPECT_NE(first, OnInt(object, lambda));

    OnInt last(object, [&](int) { object = nullptr; });  // the object ends during its own call
    last(1);
    EXPECT_FALSE(add);
    add(1);
}

TEST(Callback, AStepLivesAsLongAsWhatItLeadsTo) {
    auto object = make<Object>();
    static int told = 0;
    using OnInt = Callback<void(int)>;
    const OnInt bound(object, &Object::add), plain([](int n) { told += n; }), none;
    const auto half = [](const OnInt& next) { return OnInt(next, [next](int n) { next(n / 2); }); };
    half(bound)(8);
    EXPECT_EQ(object->calls, 4);
    half(plain)(6);
    EXPECT_EQ(told, 3) << "it is bound to nothing";
    half(none)(2);
    const OnInt step = half(bound);
    object = nullptr;
    EXPECT_FALSE(step);
    step(1);
}

}  // namespace
}  // namespace runtime
