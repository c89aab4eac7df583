#pragma once
#include <deque>
#include <functional>
#include <map>
#include <stdexcept>

#include "runtime/Ref.h"

namespace zantalia {

// Objects that are given back and used again. Each key has its own; the one that came back first goes out first.
template <class Key, class T>
class RecyclemapObject {
public:
    using Object = runtime::Ref<T>;
    explicit RecyclemapObject(std::function<Object(const Key&)> makeOne) : make_(std::move(makeOne)) {}

    Object allocate(const Key& key) {
        std::deque<Object>& free = free_[key];
        Object object = free.empty() ? make_(key) : free.front();
        if (!free.empty()) free.pop_front();
        out_.insert_or_assign(object.get(), key);
        return object;
    }
    void destroy(const Object& object) {
        const auto found = out_.find(object.get());
        if (found == out_.end()) {
            throw std::logic_error("Object cannot exist in the destroy list multiple times");
        }
        free_[found->second].push_back(object);
        out_.erase(found);
    }

private:
    std::function<Object(const Key&)> make_;
    std::map<Key, std::deque<Object>> free_;
    std::map<const T*, Key> out_;
};

}  // namespace zantalia
