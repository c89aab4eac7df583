#pragma once
#include <concepts>
#include <cstddef>
#include <functional>
#include <type_traits>
#include <utility>

namespace runtime {

class Shared;

namespace detail {
// Outlives its object for as long as somebody asks whether the object is still there.
struct Life {
    int holders = 1;
    bool alive = true;
};
void retain(const Shared* object);
void release(const Shared* object);
Life* holdLife(const Shared* object);
void dropLife(Life* life);
[[noreturn, gnu::cold]] void throwNothingThere();
template <class T>
T* thatIsThere(T* pointer) {
    if (!pointer) [[unlikely]]
        throwNothingThere();
    return pointer;
}
}  // namespace detail

// Base of every object that is shared: the count lies in the object. One thread only.
// Made by make<T>(), born with a count of 1, so that a constructor may hand out `this`.
class Shared {
public:
    virtual ~Shared();

protected:
    Shared() = default;
    Shared(const Shared&) {}
    Shared& operator=(const Shared&) { return *this; }

private:
    friend void detail::retain(const Shared*);
    friend void detail::release(const Shared*);
    friend detail::Life* detail::holdLife(const Shared*);

    void endLife() const;

    mutable int count_ = 1;
    mutable detail::Life* life_ = nullptr;
};

namespace detail {
inline void retain(const Shared* object) {
    if (object) ++object->count_;
}

// The object behind a pointer, which may be one of its interfaces.
template <class T>
const Shared* sharedOf(T* pointer) {
    if constexpr (std::is_base_of_v<Shared, std::remove_cv_t<T>>) {
        return pointer;
    } else {
        return dynamic_cast<const Shared*>(pointer);
    }
}
}  // namespace detail

struct Adopt {};

// Shares an object and keeps it alive. T may be an interface that is no Shared itself, and may be
// incomplete wherever no Ref is made from a plain pointer. Whoever uses one that holds nothing ends only what he is
// doing, as `guarded` does for all that throws, and not the program.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* pointer) : Ref(pointer, pointer ? detail::sharedOf(pointer) : nullptr) {}
    Ref(T* pointer, const Shared* object) : pointer_(pointer), object_(object) { detail::retain(object_); }
    Ref(Adopt, T* pointer) : pointer_(pointer), object_(detail::sharedOf(pointer)) {}
    Ref(const Ref& other) : Ref(other.pointer_, other.object_) {}
    Ref(Ref&& other) noexcept
        : pointer_(std::exchange(other.pointer_, nullptr)), object_(std::exchange(other.object_, nullptr)) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : Ref(other.get(), other.object()) {}
    ~Ref() {
        if (object_) detail::release(object_);
    }

    Ref& operator=(Ref other) noexcept {
        std::swap(pointer_, other.pointer_);
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return pointer_; }
    T* operator->() const { return detail::thatIsThere(pointer_); }
    T& operator*() const { return *detail::thatIsThere(pointer_); }
    explicit operator bool() const { return pointer_ != nullptr; }
    const Shared* object() const { return object_; }
    void reset() { *this = nullptr; }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return pointer_ == other.get();
    }
    template <class U>
        requires std::equality_comparable_with<T*, U*>
    bool operator==(U* other) const {
        return pointer_ == other;
    }
    bool operator==(std::nullptr_t) const { return !pointer_; }

private:
    T* pointer_ = nullptr;
    const Shared* object_ = nullptr;
};

// Knows whether an object is still there, without keeping it alive.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* pointer) : Weak(pointer, pointer ? detail::sharedOf(pointer) : nullptr) {}
    Weak(T* pointer, const Shared* object)
        : pointer_(pointer), object_(object), life_(object ? detail::holdLife(object) : nullptr) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Weak(const Ref<U>& ref) : Weak(ref.get(), ref.object()) {}
    Weak(const Weak& other) : pointer_(other.pointer_), object_(other.object_), life_(other.life_) {
        if (life_) ++life_->holders;
    }
    Weak(Weak&& other) noexcept
        : pointer_(std::exchange(other.pointer_, nullptr)),
          object_(std::exchange(other.object_, nullptr)),
          life_(std::exchange(other.life_, nullptr)) {}
    ~Weak() {
        if (life_) detail::dropLife(life_);
    }

    Weak& operator=(Weak other) noexcept {
        std::swap(pointer_, other.pointer_);
        std::swap(object_, other.object_);
        std::swap(life_, other.life_);
        return *this;
    }

    T* get() const { return life_ && life_->alive ? pointer_ : nullptr; }
    Ref<T> lock() const { return get() ? Ref<T>(pointer_, object_) : nullptr; }
    T* operator->() const { return detail::thatIsThere(get()); }
    T& operator*() const { return *detail::thatIsThere(get()); }
    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const T* other) const { return get() == other; }

private:
    T* pointer_ = nullptr;
    const Shared* object_ = nullptr;
    detail::Life* life_ = nullptr;
};

template <class T, class... Arguments>
Ref<T> make(Arguments&&... arguments) {
    return Ref<T>(Adopt{}, new T(std::forward<Arguments>(arguments)...));
}

// The object as another of its classes, or none.
template <class T, class U>
Ref<T> as(const Ref<U>& ref) {
    T* pointer = dynamic_cast<T*>(ref.get());
    return pointer ? Ref<T>(pointer, ref.object()) : nullptr;
}

}  // namespace runtime

template <class T>
struct std::hash<runtime::Ref<T>> {
    std::size_t operator()(const runtime::Ref<T>& ref) const noexcept { return std::hash<T*>()(ref.get()); }
};
