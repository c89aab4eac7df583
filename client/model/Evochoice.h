#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;

// What one owned item can evolve into.
class Evochoice : public runtime::Shared {
public:
    using List = std::vector<Ref<Evochoice>>;
    struct Choice {
        std::int32_t itemid, gemCost;
        std::string url, subtype;
    };

    Evochoice(std::int32_t itemid, std::int32_t rank, std::string urlParent)
        : itemid_(itemid), rank_(rank), urlParent_(std::move(urlParent)) {}
    void addChoice(std::int32_t itemid, std::int32_t gemCost, std::string url, std::string subtype) {
        choices_.push_back({itemid, gemCost, std::move(url), std::move(subtype)});
    }

    std::int32_t itemid() const { return itemid_; }
    void setNewItemid(std::int32_t itemid) { itemid_ = itemid; }
    std::int32_t rank() const { return rank_; }
    const std::string& urlParent() const { return urlParent_; }
    int count() const { return int(choices_.size()); }
    std::int32_t itemidChoice(int ichoice) const { return choices_.at(std::size_t(ichoice)).itemid; }
    std::int32_t gemChoice(int ichoice) const { return choices_.at(std::size_t(ichoice)).gemCost; }
    const std::string& urlChoice(int ichoice) const { return choices_.at(std::size_t(ichoice)).url; }
    const std::string& subtypeChoice(int ichoice) const { return choices_.at(std::size_t(ichoice)).subtype; }

    // None when the list has no choices for that item.
    static Ref<Evochoice> getEvochoice(const List& list, std::int32_t itemid, std::int32_t rank) {
        for (const Ref<Evochoice>& one : list) {
            if (one->itemid_ == itemid && one->rank_ == rank) return one;
        }
        return nullptr;
    }

private:
    std::int32_t itemid_, rank_;
    std::string urlParent_;
    std::vector<Choice> choices_;
};

}  // namespace zantalia
