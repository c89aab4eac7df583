#include "client/shopping/store/Store2.h"

#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitMessages.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/Utf.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldEvent.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

// --- what the room says ---

StoreSettings Store2::readSettings() const {
    const Xml room = world().getRoomXML(), type = room.child("StoreType");
    static const std::map<std::string, const Kstore*> kinds = {
        {"clothing", &Kstore::Clothing},
        {"furniture", &Kstore::Furniture},
        {"enchantment", &Kstore::Enchantment},
        {"tattoo", &Kstore::Tattoo}};
    static const std::map<std::string, Kstore::Tree> special = {
        {"starlight", &CategoryDefs::xmlStarlight},
        {"jewelry", &CategoryDefs::xmlJewelry},
        {"formalwear", &CategoryDefs::xmlFormalwear},
        {"vehicle", &CategoryDefs::xmlVehicle},
        {"salon", &CategoryDefs::xmlSalon}};
    const auto kind = kinds.find(type["selling"]);
    if (kind == kinds.end()) throw std::runtime_error("A store that sells nothing: " + type["selling"]);
    StoreSettings store(*kind->second, false);
    const auto tree = special.find(lowerCase(type["special_categories"]));
    if (tree != special.end()) store.rgtree = {tree->second};
    store.fUseCart = type["use_cart"] != "false";
    store.storegroup = room.child("StoreGroup").integer("group");
    store.levelItemMin = room.child("ItemLevelRange").integer("min");
    store.levelItemMax = room.child("ItemLevelRange").integer("max", store.levelItemMax);
    const Xml designers = room.child("designers"), cart = room.child("ShoppingCart");
    if (designers) store.rgiddesigner.clear();
    for (const Xml& designer : designers.children("designer")) {
        const int id = designer.integer("id");
        if (Item::s_getDesignerName(id).empty()) continue;
        if (id != StoreSettings::kAllDesigners) store.rgiddesigner.push_back(id);  // the choice begins with them all
        if (designer.child("default").text() == "true") store.iddesignerDefault = id;
    }
    if (store.rgiddesigner.size() == 1) store.iddesignerDefault = store.rgiddesigner[0];
    if (const Xml words = cart.child("Description")) store.cartEmpty = words.text();
    store.bought = cart.child("PurchaseSuccess").text();
    return store;
}

void Store2::onStart() {
    hear(WorldEvent::CHARACTER_CHANGED, {this, &Store2::onCharacterChanged});
    const StoreSettings store = readSettings();
    if (store.kstore.kshopdisplay == Kshopdisplay::OnAvatar) {
        buildScreen();
    } else {
        buildBubble();
    }
}

// --- the shelves ---

void Store2::onMyEntry() {
    if (window_ || !knowsMe()) return;
    Player* me = Pcache::playerMe();
    outft_ = make<Outft>(*me, [this]() -> ClothingManager* {
        const Ref<WorldCharacter> character = isHere() ? world().getCharacter(myId()) : nullptr;
        return character ? character->getClothingManager_ZT() : nullptr;
    });
    const StoreSettings store = readSettings();
    ground_ = addChild(ArtLibrary::create<Clip>("Store_Designers"));
    onDesnrChanged(store.iddesignerDefault);
    window_ = addChild(make<SpriteStore>(*this, store, Ref<Player>(me), outft_));
    outft_->followInventory(store.kstore.kinventory, {this, [this] { window_->updateIndicators(); }});
    rotatePlayer(0);
    undress();
    // Nobody fidgets at the hairdresser's.
    const bool fSalon = world().getRoomXML().child("StoreType")["special_categories"] == "salon";
    if (store.kstore == Kstore::Clothing && fSalon) world().setIdleAnimation(myId(), "static", 0, 2);
}

void Store2::onMyExit() {
    if (window_) std::exchange(window_, nullptr)->removeFromParent();
}

void Store2::onDesnrChanged(int iddesigner) {
    const bool fAll = iddesigner == StoreSettings::kAllDesigners;
    const std::string label = "D" + (fAll ? "0000" : std::to_string(iddesigner));
    if (ClipHelper::hasLabel(ground_.get(), label)) ClipHelper::stop(ground_.get(), label);
}

void Store2::rotatePlayer(double angle) { world().rotateTo(myId(), angle); }

// --- the bubble ---

void Store2::buildBubble() {
    constexpr int kSize = 230;
    const Xml place = world().getRoomXML().child("ItemBubble");
    bubble_ = make<ItemBubble>(Point{220, 260}, kSize);
    bubble_->setVisible(false);  // it would hide the room for nothing
    loadPicture(
        "/" + place["file"],
        {this, [this, place](const Ref<DisplayObject>& picture) {
             bubble_->addChildAt(picture, 0);
             DisplayObject *left = SpriteHelper::getByName(picture.get(), "Button_Arrow_Left"),
                           *right = SpriteHelper::getByName(picture.get(), "Button_Arrow_Right");
             if (left && right) {
                 // Only the two arrows take taps: the way out lies behind the globe.
                 for (const Ref<DisplayObject>& part : left->parent()->children()) {
                     part->setTouchable(part.get() == left || part.get() == right);
                 }
                 for (DisplayObject* one = left->parent(); one && one != bubble_->parent(); one = one->parent()) {
                     one->setMouseEnabled(false);
                 }
                 for (const DisplayObject* arrow : {left, right}) countEachTap(*arrow);
                 left->listen("click", this, [this] { bubble_->rotate(-1); });
                 right->listen("click", this, [this] { bubble_->rotate(1); });
                 bubble_->setArrows(Ref<DisplayObject>(left), Ref<DisplayObject>(right));
             }
             world().addItemToRoomXY(bubble_, place.integer("x"), place.integer("y"), place.integer("z"));
         }});
}

// --- the screen ---

void Store2::buildScreen() {
    constexpr int kButtonLayer = 99;
    const Xml room = world().getRoomXML(), place = room.child("ChangingScreen"), button = room.child("ScreenButton");
    if (place["file"].empty()) return;
    reset_ = make<SpriteButtonText>(
        Kbutton::Standard(), LS("store.button_wear_old"), Btncontrol::Function(this, &Store2::wearOwn), 120);
    reset_->setName("resetOutfit");
    // The buttons lie above the names of those who stand there.
    const int left = button.integer("x") - int(reset_->width()) - 10, top = button.integer("y");
    world().addItemToRoomXY(reset_, left, top - 36, 0, kButtonLayer)->setMouseEnabled(true);
    show_ = make<SpriteButtonText>(
        Kbutton::Standard(), LS("store.button_show_outfit"), Btncontrol::Function(this, &Store2::showOutfit), 120);
    show_->setName("showOutfit");
    show_->setVisible(false);
    world().addItemToRoomXY(show_, left, top - 72, 0, kButtonLayer)->setMouseEnabled(true);
    loadPicture("/" + place["file"],
                {this, [this, place](const Ref<DisplayObject>& picture) {
                     screen_ = Ref<Clip>(dynamic_cast<Clip*>(SpriteHelper::getByName(picture.get(), "changing")));
                     if (!screen_) return;
                     ClipHelper::stop(screen_.get(), "up");
                     world().addItemToRoomXY(picture, place.integer("x"), place.integer("y"), place.integer("z"));
                 }});
}

// Nobody sees what is tried on until the player shows it.
void Store2::raiseScreen() {
    if (!screen_ || std::exchange(fScreenUp_, true)) return;
    show_->setVisible(true);
    ClipHelper::playRealtime(screen_.get(), "up", ClipHelper::getLabelFrame(screen_.get(), "down") - 1);
}

// Ink shows on bare skin.
void Store2::undress() {
    if (readSettings().kstore == Kstore::Tattoo) outft_->wearOnlyUnderwear("skindeep");
    fOwnClothes_ = false;
}

void Store2::onChangingClothes() {
    if (fOwnClothes_) undress();
    raiseScreen();
}

void Store2::wearOwn() {
    if (!window_) return;  // he is still on his way in
    window_->resetOutfit();
    onOwnClothes();
}

void Store2::onOwnClothes() {
    fOwnClothes_ = true;
    if (show_) showOutfit();  // others may have seen what he tried on
}

// The player may have put on something of his own meanwhile, and with it gone back into his own clothes.
void Store2::onCharacterChanged(WorldEvent& event) {
    if (!window_ || !isMe(event.getUserID())) return;
    window_->showWorn();
    if (fScreenUp_ && outft_->getRgciTryingOn().empty()) onOwnClothes();
}

void Store2::showOutfit() {
    show_->setVisible(false);
    if (screen_ && std::exchange(fScreenUp_, false)) {
        ClipHelper::playRealtime(screen_.get(), "down", screen_->totalFrames());
    }
    ClothesMessage tried{myId()};
    const std::size_t path = world().getPathOffset().size();
    for (const Ref<ClothingItem>& piece : outft_->getRgciTryingOn()) {
        tried.items.push_back({piece->getURL().substr(path), piece->getLocation()});
    }
    ClientSocket::info().report(MsgTag::kTagMessageTryClothes, tried);
}

static const Components::Entry<Store2> kStore2Module("store2");

}  // namespace zantalia
