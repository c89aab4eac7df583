#pragma once
#include <vector>

#include "client/condo/FurnitureItem.h"
#include "runtime/Xml.h"

namespace zantalia {

class Condo;
class CondoToolBar;
class FurnitureObject;
class WorldClientInterface;

// What a garden has that no other room of a home has: nests, critters and flowers. Whoever builds it enters how one is
// made, and the pieces that only it knows; until then it is a lawn.
class CondoGarden : public runtime::Shared {
public:
    using Maker = Ref<CondoGarden> (*)(Condo&);
    static inline Maker maker = nullptr;
    // None: it is furniture like any other.
    using PieceMaker = Ref<FurnitureObject> (*)(const std::string& url, const runtime::Xml& description, int view,
                                                const Ref<WorldClientInterface>& world);
    static inline PieceMaker pieceMaker = nullptr;
    // As the server tells with every list of furniture: the player's own wardrobe has no room.
    static inline bool isClothingInventoryFull = false;

    virtual void destroy() = 0;
    virtual void addTools(CondoToolBar& bar) = 0;
    virtual void updateFurniture(const std::vector<Ref<FurnitureItem>>& items) = 0;
    virtual void updateItemStatus(FurnitureItem& item) = 0;
    virtual bool addPiece(const Ref<FurnitureObject>& piece) = 0;  // false: there is no room for it
    virtual void putDown(const Ref<FurnitureObject>& piece) = 0;
    virtual void removePiece(const FurnitureObject& piece) = 0;
    virtual void reset() = 0;  // all was put away

    virtual void createHatchling(int status, int itemid, int rank) = 0;
    virtual void completeHatch(int rank, int status) = 0;
    virtual bool doCheat(const std::string& command) = 0;
};

}  // namespace zantalia
