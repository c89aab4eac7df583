#pragma once
#include <memory>
#include <stdexcept>
#include <vector>

#include "runtime/Callback.h"

namespace zantalia {

// A vector that may change while it is walked: a walk gives every value that was there when it began and is still
// there when its turn comes, once; what is added meanwhile waits for the next walk.
template <class T>
class VectorIterateModify {
public:
    class Iterator {
    public:
        explicit Iterator(VectorIterateModify* vector) : vector_(vector), iend_(vector->length()) {
            vector_->live_.push_back(this);
        }
        Iterator(const Iterator&) = delete;
        ~Iterator() { dispose(); }

        bool fHasNext() const { return vector_ && inext_ < iend_; }
        T nextValue() { return vector_->values_[icurrent_ = inext_++]; }
        // Where the value last given stands now, for removeAt.
        int ivalueCurrent() const { return icurrent_; }
        void dispose() {
            if (vector_) std::erase(vector_->live_, this);
            vector_ = nullptr;
        }

    private:
        friend class VectorIterateModify;
        void notifyValueRemoved(int index) {
            if (index < icurrent_) --icurrent_;
            if (index < inext_) --inext_;
            if (index < iend_) --iend_;
        }

        VectorIterateModify* vector_;
        int icurrent_ = -1;
        int inext_ = 0;
        int iend_;
    };

    VectorIterateModify() = default;
    explicit VectorIterateModify(std::vector<T> values) : values_(std::move(values)) {}
    VectorIterateModify(const VectorIterateModify&) = delete;
    ~VectorIterateModify() { dispose(); }

    int length() const { return int(values_.size()); }
    const std::vector<T>& values() const { return values_; }
    // Ends its walk when it goes.
    Iterator createIterator() { return Iterator(this); }

    void push(T value) { values_.push_back(std::move(value)); }
    int indexOf(const T& value) const {
        auto found = std::find(values_.begin(), values_.end(), value);
        return found == values_.end() ? -1 : int(found - values_.begin());
    }
    void removeAt(int ivalue) { take(ivalue); }
    T pop() {
        if (values_.empty()) throw std::out_of_range("Cannot pop element from empty vector");
        return take(length() - 1);
    }
    T shift() {
        if (values_.empty()) throw std::out_of_range("Cannot shift element from empty vector");
        return take(0);
    }
    void dispose() {
        while (!live_.empty()) live_.back()->dispose();
        std::vector<T> values = std::move(values_);
        values_.clear();
    }

private:
    T take(int index) {
        T value = std::move(values_.at(index));
        values_.erase(values_.begin() + index);
        for (Iterator* iterator : live_) iterator->notifyValueRemoved(index);
        return value;
    }

    std::vector<T> values_;
    std::vector<Iterator*> live_;
};

using VectorIterateModifyFunction = VectorIterateModify<runtime::Callback<void()>>;

}  // namespace zantalia
