#pragma once
#include <cstring>
#include <memory>
#include <stdexcept>
#include <typeinfo>

#include "runtime/Ref.h"

namespace runtime {

template <class Signature>
class Callback;

namespace detail {

// The one argument of a function that a Callback calls with a more general class (Event& for MouseEvent&).
template <class F>
struct OnlyArgument : OnlyArgument<decltype(&F::operator())> {};
template <class R, class C, class A>
struct OnlyArgument<R (C::*)(A)> {
    using Type = A;
};
template <class R, class C, class A>
struct OnlyArgument<R (C::*)(A) const> {
    using Type = A;
};
template <class R, class A>
struct OnlyArgument<R (*)(A)> {
    using Type = A;
};

template <class To, class From>
To& narrow(From& from) {
    if (typeid(from) == typeid(To)) return static_cast<To&>(from);
    if (To* to = dynamic_cast<To*>(&from)) return *to;
    throw std::logic_error(std::string("A listener for ") + typeid(To).name() + " got " + typeid(from).name());
}

template <class A>
using Pointee = std::remove_pointer_t<std::remove_cvref_t<A>>;

// Calls with all arguments, with none, or with the argument as the class that the function asks for. A function that
// takes what a pointer leads to is not called with none.
template <class R, class Signature, class F, class... A>
R adapt(F&& function, A&&... arguments) {
    if constexpr (std::is_invocable_v<F, A...>) {
        return static_cast<R>(function(std::forward<A>(arguments)...));
    } else if constexpr (std::is_invocable_v<F>) {
        return static_cast<R>(function());
    } else if constexpr ((std::is_pointer_v<std::remove_cvref_t<A>> && ...) && std::is_invocable_v<F, Pointee<A>&...>) {
        return (arguments && ...) ? static_cast<R>(function(*arguments...)) : R();
    } else {
        using To = std::remove_reference_t<typename OnlyArgument<Signature>::Type>;
        return static_cast<R>(function(narrow<To>(arguments...)));
    }
}

}  // namespace detail

// A function bound to an object: it does nothing once the object is gone, keeps it alive during the call, and is
// equal to another made from the same object and method. A lambda equals only its own copies, and must not
// capture a Ref to its own object.
// Who needs a step of his own before he can answer `next` makes {next, step}, and calls `next` in there.
template <class R, class... A>
class Callback<R(A...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class T, class M>
        requires std::is_member_function_pointer_v<M>
    Callback(T* object, M method) : object_(object, detail::sharedOf(object)), call_(&callMethod<T, M>) {
        static_assert(sizeof(M) <= sizeof(method_));
        pointer_ = object;
        std::memcpy(method_, &method, sizeof(M));
    }

    template <class T, class F>
        requires std::is_class_v<std::remove_cvref_t<F>>
    Callback(T* object, F&& lambda)
        : object_(object, detail::sharedOf(object)),
          lambda_(std::make_shared<std::remove_cvref_t<F>>(std::forward<F>(lambda))),
          call_(&callLambda<std::remove_cvref_t<F>>) {}

    template <class T, class F>
    Callback(const Ref<T>& object, F&& function) : Callback(object.get(), std::forward<F>(function)) {}

    // A step on the way to `next`: it lives as long as that does.
    template <class Signature, class F>
    Callback(const Callback<Signature>& next, F&& step)
        : object_(next.object_),
          fFree_(next.fFree_ || !next.call_),
          lambda_(std::make_shared<std::remove_cvref_t<F>>(std::forward<F>(step))),
          call_(&callLambda<std::remove_cvref_t<F>>) {}

    // A plain function is bound to nothing and never dies.
    template <class F>
        requires std::convertible_to<F, R (*)(A...)> && (!std::same_as<std::remove_cvref_t<F>, std::nullptr_t>)
    Callback(F function) : fFree_(true), call_(&callFunction) {
        R (*plain)(A...) = function;
        std::memcpy(method_, &plain, sizeof(plain));
    }

    R operator()(A... arguments) const {
        if (!call_) return R();
        const Ref<const Shared> keep = object_.lock();
        if (!keep && !fFree_) return R();
        const Callback self = *this;  // the list that holds this callback may change during the call
        return call_(self, arguments...);
    }

    // Whether a call would do something.
    explicit operator bool() const { return call_ && (fFree_ || object_.get()); }
    const Shared* object() const { return object_.get(); }

    bool operator==(const Callback& other) const {
        return call_ == other.call_ && pointer_ == other.pointer_ && lambda_ == other.lambda_ &&
               object_.get() == other.object_.get() && std::memcmp(method_, other.method_, sizeof(method_)) == 0;
    }

private:
    template <class Signature>
    friend class Callback;
    using Call = R (*)(const Callback&, A...);

    template <class T, class M>
    static R callMethod(const Callback& self, A... arguments) {
        M method;
        std::memcpy(&method, self.method_, sizeof(M));
        T* object = static_cast<T*>(self.pointer_);
        return detail::adapt<R, M>(
            [&]<class... B>(B&&... b) -> decltype((object->*method)(std::forward<B>(b)...)) {
                return (object->*method)(std::forward<B>(b)...);
            },
            std::forward<A>(arguments)...);
    }

    template <class F>
    static R callLambda(const Callback& self, A... arguments) {
        return detail::adapt<R, F>(*static_cast<F*>(self.lambda_.get()), std::forward<A>(arguments)...);
    }

    static R callFunction(const Callback& self, A... arguments) {
        R (*plain)(A...);
        std::memcpy(&plain, self.method_, sizeof(plain));
        return plain(std::forward<A>(arguments)...);
    }

    Weak<const Shared> object_;
    bool fFree_ = false;  // bound to nothing
    void* pointer_ = nullptr;
    std::shared_ptr<void> lambda_;
    Call call_ = nullptr;
    alignas(void*) char method_[2 * sizeof(void*)] = {};
};

}  // namespace runtime
