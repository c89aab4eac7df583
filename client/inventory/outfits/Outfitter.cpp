#include "client/inventory/outfits/Outfitter.h"

#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingItem.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/model/Pcache.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

// --- clothes ---

bool ClothesOutfitter::isOutfitEmpty() const { return clothes_->isOutfitEmpty(); }

// What is left of an outfit may not cover him any more: there he keeps what he has on.
void ClothesOutfitter::wearOutfit(const std::vector<OutfitEntry>& items) {
    std::vector<OutfitEntry> all = items;
    const OutfitMessage now = clothes_->outfit(userid_, false);
    for (const char* place : {"top", "bott"}) {
        const auto covers = [place](const OutfitEntry& entry) {
            return ClothingManager::isLocationMatch(entry.location, place);
        };
        if (std::ranges::any_of(items, covers)) continue;
        const auto worn = std::ranges::find_if(now.items->list, covers);
        if (worn != now.items->list.end()) all.insert(all.begin(), *worn);  // it wins over what can't be worn with it
    }
    clothes_->wearKeptOutfit(all);
}

void ClothesOutfitter::tellServer(const Callback<void()>& onTold) {
    make<SreqUpdateClothes>(changesToSave(*clothes_, userid_))->send({this, [onTold](SretvalUpdateClothes* reply) {
                                                                          if (reply) onTold();
                                                                      }});
}

void ClothesOutfitter::whenShown(const Callback<void()>& onShown) { clothes_->whenShown(onShown); }

// --- words ---

OutfitWords::OutfitWords(Koutfit koutfit) {
    const bool fClothes = koutfit == Koutfit::Clothing;
    if (!fClothes && koutfit != Koutfit::Condo) throw std::invalid_argument("Unknown koutfit");
    const std::string kind = fClothes ? "clothing" : "condo";
    save = LS("profile.outift.dialog_save.text_" + kind);
    remove = LS("profile.outfit.dialog_remove.text_" + kind);
    empty = LS("profile.outfit.dialog_save_error.message_" + kind);
    wearTitle = LS("profile.outfit.dialog_wear_confirm_" + kind + ".title");
    wearMessage = LS("profile.outfit.dialog_wear_confirm_" + kind + ".message");
    kslot = fClothes ? Kslot::UsedClothing : Kslot::UsedCondo;
    icon = fClothes ? "Icon_Slot_Outfit" : "Icon_Slot_Condo";
}

Ref<DisplayObject> OutfitWords::picture(const SavedOutfit& outfit, int size) const {
    auto standard = ArtLibrary::create(icon);
    standard->setName("default");
    SpriteHelper::scaleToFit(*standard, size, size, true);
    const std::string url = pictureURL(outfit);
    if (url.empty()) return standard;
    return make<SpriteLoader>(size, size, url, SpriteLoader::Options{.dobDefault = standard});
}

bool OutfitWords::fMaySave(const Outfitter& outfitter) const {
    if (!outfitter.isOutfitEmpty()) return true;
    inform(LS("profile.outfit.dialog_save_error.title"), empty);
    return false;
}

void OutfitWords::askToWear(const Callback<void()>& onYes) const { ask(wearTitle, wearMessage, onYes); }

// --- saving ---

void offerToShareOutfit(const std::string& name) {
    if (!SocialHelper::isConnected()) return;
    const auto share = make<Dlb>(LS("share.facebook.short"));
    const auto onShare = [name] {
        const Player& me = *Pcache::playerMe();
        SocialHelper::publishTouch(
            {.trackingTag = "shareOutfit",
             .title = LS("profile.sharing.outfitshare.title", name).toString(),
             .description = LS("profile.sharing.outfitshare.description", me.getLongName()).toString(),
             .linkArgs = SocialHelper::linkToProfile(me.getUserID()),
             .imgUrl = me.getBodyUrl()});
    };
    share->listen(EventDlbClick::DLB_CLICK, share, onShare);
    make<DialogMessageBox>(LS("share.outfitsave.dialog.title"), LS("share.outfitsave.dialog.body"),
                           DialogBase2::Dlbs{share, DialogBase2::createDlbNegative(LS("share.facebook.nothanks"))})
        ->showModal();
}

void tellOutfitNotSaved(const SretvalSaveOutfit& reply, const Callback<void(const std::string& name)>& onAgain) {
    if (reply.kserror == Kserror::BadWords) {
        auto yes = DialogBase2::createDlbYes();
        yes->listen(EventDlbClick::DLB_CLICK, yes, [onAgain, name = reply.name] { onAgain(name); });
        make<DialogMessageBox>(
            LS("profile.outfit.dialog_save_no_name.title"), LS("profile.outfit.dialog_save_error.badwords", reply.name),
            DialogBase2::Dlbs{yes, DialogBase2::createDlbNo()})
            ->showModal();
        return;
    }
    inform(LS("profile.outfit.dialog_save_full.title"), LS("profile.outfit.dialog_save_full.message_clothing"));
}

}  // namespace zantalia
