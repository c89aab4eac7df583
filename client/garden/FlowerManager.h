#pragma once
#include "client/condo/HomeMessages.h"
#include "client/garden/FlowerFurnitureObject.h"

namespace runtime {
class Timer;
}

namespace zantalia {

class Condo;
class FlowerFactory;
class FurnitureItem;

// Lets the flowers of a garden grow, by the server's clock, until they open, and then for as long as their seed says.
// Those in bloom make rare critters likelier.
class FlowerManager : public runtime::Shared {
public:
    static constexpr std::size_t MAX_FLOWERS = kMostFlowers;
    static inline int flowersInBloom = 0;

    explicit FlowerManager(Condo& condo);
    ~FlowerManager() override;
    void destroy();

    bool addFlower(const Ref<FlowerFurnitureObject>& flower);
    void removeFlower(FlowerFurnitureObject& flower);        // picked: it is gone for good
    void forgetFlower(const FlowerFurnitureObject& flower);  // put away
    void reset();
    bool isMyCondo() const;
    bool isAtRest() const;  // nobody furnishes, or asks what things are
    const Ref<FlowerFactory>& getFactory() const { return factory_; }

private:
    struct Flower {
        Ref<FlowerFurnitureObject> object;
        Ref<FurnitureItem> item;
    };
    void onTimer();
    void onRoomReveal();
    void update();
    void grow(Flower& flower);
    void updateBuyable();

    Condo* condo_;
    std::vector<Flower> flowers_;  // as they were planted
    Ref<FlowerFactory> factory_;
    Ref<runtime::Timer> timer_;
    bool revealed_ = false, first_ = true;
    std::size_t renderRound_ = 0;
};

}  // namespace zantalia
