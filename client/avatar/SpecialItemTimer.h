#pragma once
#include <vector>

#include "client/avatar/ClothingItem.h"
#include "runtime/Sprite.h"
#include "runtime/TextField.h"

namespace zantalia {

class Person;

// How long the player still has what he wears for a time: the item that ends first counts. Raises "activated" with the
// first item, "warning" a little before one ends, and "timer" when its time is up.
class SpecialItemTimer : public runtime::Sprite {
public:
    using Records = std::vector<Ref<ClothingItem>>;
    static constexpr double kWarning = 10000;  // milliseconds before an end

    explicit SpecialItemTimer(Person& person);

    void add(const Ref<ClothingItem>& record);
    void remove(const ClothingItem& record);
    const Records& getItems() const { return items_; }
    const Records& getExpiredItems() const { return expired_; }
    void stop();
    bool isRunning() const { return !items_.empty(); }

private:
    void tick() override;
    void build();

    Records items_, expired_;
    const ClothingItem* warned_ = nullptr;
    int shown_ = -1;  // seconds
    Ref<runtime::TextField> text_;
};

}  // namespace zantalia
