#include "client/inventory/outfits/HelperSetBox.h"

#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/avatar/SavedOutfit.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/inventory/outfits/KeptOutfits.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

HelperSetBox::HelperSetBox(Ref<Person> person, Ref<ClothingManager> clothingmanager)
    : person_(std::move(person)), clothes_(std::move(clothingmanager)) {}

// Two letters less than players may give an outfit's name.
static constexpr int kLongestFromBox = kLongestOutfitName - 2;

std::string HelperSetBox::outfitName(const std::string& nameItem) {
    std::string name;
    for (const std::string& word : HelperString::split(nameItem, ' ')) {
        const bool fSet = lowerCase(word).find("set") != std::string::npos;
        if (fSet || utf16Length(name + word) + 1 >= kLongestFromBox) break;
        name += word + " ";
    }
    name = HelperString::trim(name);
    return name.empty() ? std::string(utf16Prefix(nameItem, kLongestFromBox)) : name;
}

void HelperSetBox::wearSetAndSaveOutfitFromSetboxOpen(
    const std::string& nameItem, const EventReceivedItemNotification& event, Callback<void()> onComplete) {
    self_ = Ref<HelperSetBox>(this);
    name_ = outfitName(nameItem);
    ranks_ = event.getExpandedRanks();
    complete_ = std::move(onComplete);
    const auto ids = event.getExpandedItemids();
    if (ids.empty()) return end();
    wait_ = WaitBox::open({.text = LS("savedialog.dialog.saving"), .fGame = false});
    Mcache::getItemInfo(ids, {this, &HelperSetBox::wear});
}

void HelperSetBox::wear(ParamsGetItemInfo* info) {
    if (!info) return end();
    Item::List items;
    for (std::size_t i = 0; i < info->rgitem.size() && i < ranks_.size(); ++i) {
        if (!info->rgitem[i]) continue;
        items.push_back(info->rgitem[i]->clone());
        items.back()->setRank(ranks_[i]);
    }
    clothes_->removeOutfit(true, true, false);
    setListening(true);
    clothes_->wearItems(items, false, false);
}

void HelperSetBox::setListening(bool fListen) {
    for (const char* type : {ClothingManager::CLOTHING_CHANGE_COMPLETE, ClothingManager::CLOTHING_CHANGE_ERROR}) {
        if (fListen) clothes_->listen(type, this, &HelperSetBox::onWorn);
        if (!fListen) clothes_->removeEventListener(type, {this, &HelperSetBox::onWorn});
    }
}

// While the line is away nothing is kept, but a question waits for it.
void HelperSetBox::onWorn() {
    setListening(false);
    make<SreqGetOutfitNames>(Koutfit::Clothing, Pcache::useridMe())->send({this, [this] { save(); }});
}

void HelperSetBox::save() {
    wait_->end(WaitBox::End::Answered);
    clothes_->checkClothes(true);
    const int me = Pcache::useridMe();
    KeptOutfits::of(Koutfit::Clothing, me)
        .save(name_, {make<ClothesOutfitter>(clothes_, me), person_}, -1, {this, &HelperSetBox::end});
}

void HelperSetBox::end() {
    const Ref<HelperSetBox> self = std::exchange(self_, nullptr);
    if (wait_) wait_->end(WaitBox::End::Answered);
    std::exchange(complete_, nullptr)();
}

}  // namespace zantalia
