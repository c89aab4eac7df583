#pragma once
#include <vector>

#include "client/protocol/LockedFeatures.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// Something that a new level opens: a place, or something to do.
class LevelItem {
public:
    // Men and women get the same.
    static std::vector<const LevelItem*> getItemsForLevel(int level);

    constexpr LevelItem(const LockedFeatures& feature, const char* type, const char* name, const char* art)
        : feature_(feature), type_(type), name_(name), art_(art) {}

    const LockedFeatures& getFeature() const { return feature_; }
    std::string getType() const { return type_; }  // "place" or "feature"
    bool isPlace() const { return getType() == "place"; }
    std::string getName() const;
    std::string getDescriptionKey() const;
    Ref<runtime::DisplayObject> getImage(int width, int height) const;

private:
    const LockedFeatures& feature_;
    const char *type_, *name_, *art_;
};

}  // namespace zantalia
