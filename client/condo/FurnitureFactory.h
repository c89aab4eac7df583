#pragma once
#include <optional>

#include "client/assets/Qloadmgr.h"
#include "client/condo/FurnitureItem.h"
#include "client/condo/IFurnitureObject.h"
#include "client/core/localization/LString.h"
#include "runtime/Xml.h"

namespace zantalia {

// Makes what stands in a home from its records: fetches the description in the item's folder, which says what it is.
class FurnitureFactory : public runtime::Shared {
public:
    // None: the home has no place for it, and getLastError() says why.
    using Made = runtime::Callback<void(const Ref<IFurnitureObject>&, const Ref<FurnitureItem>&, bool fEdit)>;

    FurnitureFactory(Made onMade, int condoType, Ref<WorldClientInterface> world);
    void setCondoType(int type) { condoType_ = type; }
    FString getLastError() const { return lastError_.value_or(FString()); }

    // Later, and in any order. With that view only, or with all.
    void create(const Ref<FurnitureItem>& item, int view = -1, bool fEdit = false);
    bool isInQueue(const FurnitureItem& item) const;
    bool hasMadeAll() const { return missing_.empty() && queue_->rgqloader().empty(); }
    void retry();                            // what didn't come
    void forget(const FurnitureItem& item);  // it has been taken away before it came

private:
    struct FurnitureInfo {
        Ref<FurnitureItem> fitem;
        int view;
        bool canEdit;
    };
    struct QloaderDataFurniture;

    void onMissing(const FurnitureInfo& info);
    void onDescription(const FurnitureInfo& info, const std::string& text);
    void build(const FurnitureInfo& info, const runtime::Xml& description);
    Ref<IFurnitureObject> make(const FurnitureInfo& info, const runtime::Xml& description);
    Ref<IFurnitureObject> makePiece(const FurnitureInfo& info, const runtime::Xml& description) const;
    void makeCrewDecal(const FurnitureInfo& info, const runtime::Xml& description);

    Made callback_;
    int condoType_;
    Ref<WorldClientInterface> wci_;
    std::optional<FString> lastError_;
    Ref<Qloadmgr> queue_;
    std::vector<FurnitureInfo> missing_;
};

}  // namespace zantalia
