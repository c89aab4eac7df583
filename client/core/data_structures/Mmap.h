#pragma once
#include <map>
#include <tuple>

namespace zantalia {

// Values under several keys at once: `Mmap<Ref<Relation>, int, int>`. Objects as keys are pointers.
template <class V, class... K>
class Mmap {
public:
    void setMap(V value, K... keys) { values_.insert_or_assign(std::tuple(keys...), std::move(value)); }
    // None when nothing was stored there.
    V* getMap(K... keys) {
        auto found = values_.find(std::tuple(keys...));
        return found == values_.end() ? nullptr : &found->second;
    }
    void remove(K... keys) { values_.erase(std::tuple(keys...)); }
    void clear() { values_.clear(); }

private:
    std::map<std::tuple<K...>, V> values_;
};

}  // namespace zantalia
