#include "client/condo/FurnitureFactory.h"

#include "client/assets/KeptFiles.h"
#include "client/condo/BackgroundFurnitureObject.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoTheme.h"
#include "client/condo/DecalFurnitureObject.h"
#include "client/condo/DoorBehavior.h"
#include "client/condo/SittableFurnitureObject.h"
#include "client/condo/StereoPlaylist.h"
#include "client/condo/TextureFurnitureObject.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

using runtime::Xml;

static constexpr int kAtOnce = 10;

struct FurnitureFactory::QloaderDataFurniture : QloaderData {
    explicit QloaderDataFurniture(FurnitureInfo info)
        : QloaderData(info.fitem->getBaseURL() + "/item.xml"), finfo(std::move(info)) {
        fWaits = !finfo.canEdit;  // for what he has just chosen he doesn't want to
    }
    FurnitureInfo finfo;

    // The description stays on the device, as its pictures do. A network's sign-in page doesn't.
    void loadThis() override {
        auto kept = KeptFiles::fetch(address());
        fKept = kept && isDescription(*kept);
        fKept ? take(std::move(*kept)) : QloaderData::loadThis();
    }
    void keep() const {
        if (!fKept && isDescription(asset())) KeptFiles::store(address(), {200, asset()});
    }
    static bool isDescription(const std::string& text) { return !Xml::parse(text)["type"].empty(); }
    bool fKept = false;
};

static std::map<std::string, Xml>& descriptions() {
    static std::map<std::string, Xml> known;
    return known;
}

FurnitureFactory::FurnitureFactory(Made onMade, int condoType, Ref<WorldClientInterface> world)
    : callback_(std::move(onMade)),
      condoType_(condoType),
      wci_(std::move(world)),
      queue_(runtime::make<Qloadmgr>(kAtOnce)) {}

void FurnitureFactory::create(const Ref<FurnitureItem>& item, int view, bool fEdit) {
    const FurnitureInfo info{item, view, fEdit};
    auto known = descriptions().find(item->getBaseURL());
    if (known != descriptions().end() && Props::ComponentLoading::fCacheFurnitureXML()) {
        return build(info, known->second);
    }
    const auto loaded = [this](Qloader& loader) {
        auto& file = static_cast<QloaderDataFurniture&>(loader);
        file.keep();
        onDescription(file.finfo, file.text());
    };
    const auto failed = [this](Qloader& loader) { onMissing(static_cast<QloaderDataFurniture&>(loader).finfo); };
    queue_->add(runtime::make<QloaderDataFurniture>(info), {this, loaded}, nullptr, {this, failed});
}

// What was to be taken in hand goes back: nobody waits for it with an empty one.
void FurnitureFactory::onMissing(const FurnitureInfo& info) {
    if (!info.canEdit) return missing_.push_back(info);
    lastError_ = LS("condo.didnotcome");
    callback_(nullptr, info.fitem, true);
}

void FurnitureFactory::retry() {
    for (const FurnitureInfo& info : std::exchange(missing_, {})) create(info.fitem, info.view);
}

void FurnitureFactory::forget(const FurnitureItem& item) {
    const auto isIt = [&item](const FurnitureInfo& info) { return info.fitem->rank_ == item.rank_ && !info.canEdit; };
    std::erase_if(missing_, isIt);
    for (const Ref<Qloader>& loader : queue_->rgqloader()) {
        if (isIt(static_cast<QloaderDataFurniture&>(*loader).finfo)) loader->cancel();
    }
}

bool FurnitureFactory::isInQueue(const FurnitureItem& item) const {
    return std::ranges::any_of(queue_->rgqloader(), [&](const Ref<Qloader>& loader) {
        return static_cast<QloaderDataFurniture&>(*loader).finfo.fitem->rank_ == item.rank_;
    });
}

void FurnitureFactory::onDescription(const FurnitureInfo& info, const std::string& text) {
    std::string error;
    const Xml description = Xml::parse(text, &error);
    if (!description) {
        Output::warn("The description of " + info.fitem->getBaseURL() + " can't be read: " + error);
        return onMissing(info);
    }
    descriptions()[info.fitem->getBaseURL()] = description;
    build(info, description);
}

void FurnitureFactory::build(const FurnitureInfo& info, const Xml& description) {
    Ref<FurnitureFactory> keep(this);
    lastError_.reset();
    if (description["type"] == "decal" && !description["crew"].empty()) return makeCrewDecal(info, description);
    Ref<IFurnitureObject> object;
    try {
        object = make(info, description);
    } catch (const std::exception& fault) {
        Output::warn(info.fitem->getBaseURL() + ": " + fault.what());
        return onMissing(info);
    }
    callback_(object, info.fitem, info.canEdit);
}

Ref<IFurnitureObject> FurnitureFactory::make(const FurnitureInfo& info, const Xml& xml) {
    const std::string &type = xml["type"], &url = info.fitem->getBaseURL();
    if (type == "background") return runtime::make<BackgroundFurnitureObject>(url, xml);
    if (type == "texture") return runtime::make<TextureFurnitureObject>(url, xml);
    if (type == "music") return runtime::make<StereoPlaylist>(url, xml);
    if (type == "furniture" || type == "decal") return makePiece(info, xml);
    if (type != "theme") {
        lastError_ = LS("condo.invalidtype");
    } else if (CondoTheme::canPlace(xml, condoType_)) {
        return runtime::make<CondoTheme>(url, xml, condoType_, wci_);
    } else {
        lastError_ = LS("condo.wrongtheme", CondoInfo::getRoomName(CondoInfo::getCurrentRoom()).value_or(FString()));
    }
    return nullptr;
}

Ref<IFurnitureObject> FurnitureFactory::makePiece(const FurnitureInfo& info, const Xml& xml) const {
    const std::string& url = info.fitem->getBaseURL();
    Ref<FurnitureObject> piece;
    if (xml["type"] == "furniture" && CondoGarden::pieceMaker) {
        if (Ref<FurnitureObject> grown = CondoGarden::pieceMaker(url, xml, info.view, wci_)) return grown;
    }
    if (xml["type"] == "decal") {
        piece = FurnitureObject::create<DecalFurnitureObject>(url, xml, info.view, wci_);
    } else if (info.fitem->sittable() || xml.child("seat")) {
        return FurnitureObject::create<SittableFurnitureObject>(url, xml, info.view, wci_);
    } else {
        piece = FurnitureObject::create<FurnitureObject>(url, xml, info.view, wci_);
    }
    // Doors that belong to the room lead where its description says.
    auto* door = dynamic_cast<DoorBehavior*>(piece->getBehavior());
    if (door && info.fitem->rank_ < 0 && !info.canEdit) door->setDestination(info.fitem->location_);
    return piece;
}

// With the picture of a crew: whose member gave it, or lives here.
void FurnitureFactory::makeCrewDecal(const FurnitureInfo& info, const Xml& xml) {
    const auto member =
        info.fitem->getState() ? int(info.fitem->getState())
        : info.fitem->isGift() ? info.fitem->getGiftGiver()
                               : wci_->getRoomOwner();
    Pcache::ensureCrewForPlayer(
        member, {this, [this, info, xml](Player* crew) {
                     std::string url = info.fitem->getBaseURL();
                     if (crew) {
                         url = crew->getCrewLogoUrl();
                         info.fitem->setState(std::uint32_t(crew->getUserID()));
                     }
                     callback_(FurnitureObject::create<DecalFurnitureObject>(url, xml, info.view, wci_), info.fitem,
                               info.canEdit);
                 }});
}

}  // namespace zantalia
