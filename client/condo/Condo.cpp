#include "client/condo/Condo.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/chat/WorldChatBubble.h"
#include "client/condo/CondoDrawer.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoInfoMessageHandler.h"
#include "client/condo/CondoRater.h"
#include "client/condo/CondoToolBar.h"
#include "client/condo/CondoTownMessageHandler.h"
#include "client/condo/DialogQixHelp.h"
#include "client/condo/JukeboxInterface.h"
#include "client/condo/SittableFurnitureObject.h"
#include "client/diag/Output.h"
#include "client/model/CondoRoomInfo.h"
#include "client/model/Pcache.h"
#include "client/party/charm/HelperTotemParty.h"
#include "client/quests/QuestHint.h"
#include "client/rooms/Room.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Pictures.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr int kRaterRight = 984, kRaterY = 43;
static constexpr double kStageWidth = 990, kStageMiddle = 329;
static constexpr double kHundredths = 100;  // of a star
static constexpr char kPopup[] = "popup";
// In the casino world signs lead to what a party needs. Each with whether visitors see it, too.
static constexpr std::pair<const char*, bool> kSigns[] = {
    {"button_party_sets", false}, {"button_create_party", false}, {"button_food_menu", true}};

Condo::Condo() = default;
Condo::~Condo() = default;

// --- the way in ---

void Condo::worldClientInit(const Ref<WorldClientInterface>& world) {
    cleanup();
    world_ = world;
    uiParent_ = make<Sprite>();
    uiParent_->setMouseEnabled(false);
    SpriteHelper::keepTaps(*uiParent_);  // nobody walks to what lies there
    CondoInfo::init(*world->getRoom());
    hideUI_ = CondoInfo::ownerID() == 0;
    JukeboxInterface::sinit(world);
    userID_ = Interface::userID();
    world->listen(WorldEvent::ROOM_LOADED, this, &Condo::onRoomLoaded);
    world->listen(WorldEvent::USER_ENTER, this, &Condo::onUserEnter);
    world->listen(WorldEvent::USER_EXIT, this, &Condo::onUserExit);
    world->listen(WorldEvent::LEAVE, this, &Condo::onLeaveCondo);
    world->listen(WorldEvent::WALK_START, this, &Condo::onUserWalk);
    world->listen(WorldEvent::WALK_STOP, this, &Condo::onSlotWalkStop);
    readDescription();
}

void Condo::readDescription() {
    const Xml condo = world_->getRoomXML().child("Condo");
    hideUI_ = hideUI_ || condo["ui"] == "false";
    const Xml snapshot = condo.child("Snapshot");
    if (!snapshot) return;
    snapshot_ = {snapshot["type"], snapshot.integer("width"), snapshot.integer("height"), snapshot.integer("offset")};
}

void Condo::onRoomLoaded() {
    Output::info("Condo: onRoomLoaded");
    if (townHandler_) throw std::logic_error("Condo: m_townMsgHandler already exists");
    if (editor_) throw std::logic_error("Condo: condoEditor already exists");
    room_ = world_->getRoom();
    townHandler_ = make<CondoTownMessageHandler>(*this, world_);
    editor_ = make<CondoEditor>(*uiParent_, world_);
    editor_->listen(CondoEditorEvent::PLACED, this, &Condo::onFurnitureObjectPlaced);
    editor_->listen(CondoEditorEvent::REMOVED, this, &Condo::onFurnitureObjectRemoved);
    editor_->listen(CondoEditorEvent::CHANGED, this, &Condo::onFurnitureObjectChanged);
    editor_->listen(CondoEditorEvent::EDIT_BEGIN, this, &Condo::onEnterEditMode);
    editor_->listen(CondoEditorEvent::EDIT_END, this, &Condo::onExitEditMode);
    editor_->listen(CondoRefusedEvent::REFUSED, this, &Condo::onFurnitureRefused);
    world_->addItemToRoomXY(uiParent_, 0, 0, 0, WorldClientInterface::UI_LAYER);
    infoHandler_ = make<CondoInfoMessageHandler>(
        *this, InfoMessageHandler::Accepted(this, [this](InfoMessageHandler&) { onAcceptedConnection(); }));
    listen("removedFromStage", this, &Condo::cleanup);
}

void Condo::onAcceptedConnection() {
    if (!infoHandler_) return;
    if (std::exchange(accepted_, true)) return onReturn();
    if (CondoInfo::isGarden() && CondoInfo::ownerID() && CondoGarden::maker) garden_ = CondoGarden::maker(*this);
    std::vector<int> people = {userID_};
    const bool fVisit = CondoInfo::ownerID() && !CondoInfo::isMyCondo();
    if (fVisit) people.push_back(CondoInfo::ownerID());
    // What he knows of another's home may be as it was on the last visit.
    Pcache::ensurePlayer(people, Pcache::Function(this, [this](ParamsGetPlayerInfo*) { completeInit(); }), fVisit);
}

// What failed while there was no connection, could not be saved, or was bought without an answer.
void Condo::onReturn() {
    constexpr double kNewsCome = 1000;  // of what others moved before he did
    updateFurniture();
    Delayer::call(kNewsCome, {this, [this] { requestFurniture(); }});
    editor_->loadMissing();
    if (party_) party_->onReturn();
    if (CondoInfo::isMyCondo()) askForOwner();
}

// The owner may have more rooms by now, or have dressed this one for a party.
void Condo::askForOwner() {
    const auto update = [this](ParamsGetPlayerInfo*) {
        CondoInfo::updateRoomsOwned();
        if (toolBar_) toolBar_->updateMap();
        showParty();
    };
    Pcache::ensurePlayer({CondoInfo::ownerID()}, Pcache::Function(this, update), true);
}

void Condo::onHomeChanged() {
    requestFurniture();
    if (drawer_) drawer_->askAnew();
    askForOwner();
}

Player* Condo::getPlayer() const { return Pcache::getPlayer(userID_); }

void Condo::completeInit() {
    if (!stage() || !infoHandler_ || !getPlayer()) return;
    Output::info("Condo: completeInit owner=" + std::to_string(CondoInfo::ownerID()));
    const Player* owner = CondoInfo::getOwner();
    if (owner) {
        CondoInfo::updateRoomsOwned();
        if (CondoInfo::isHome() && owner->condoType & CondoRoomInfo::kMondoLivingRoom.bit) editor_->makeCondo();
    }
    if (CondoInfo::isMyCondo()) {
        QuestHint::register_(QuestHint::kHintFurnish, this);
        QuestHint::register_(QuestHint::kHintInventory, this);
        QuestHint::register_(QuestHint::kHintGarden, this);
        infoHandler_->getRoomsForSale();
        const bool fTester = getPlayer()->isModeratorAdmin() && Future::fEnabled();
        if (Kworld::current().fDazmora() && fTester) hideUI_ = false;
    } else if (owner && CondoInfo::ownerID() != getPlayer()->crewID && Kworld::current().fZantalia()) {
        addRater();
    }
    showParty();
    if (owner && Kworld::current().fDazmora()) {
        const auto players = std::ranges::count_if(users_, [this](int userid) {
            const Ref<WorldCharacter> who = world_->getCharacter(userid);
            return who && !who->isInhabitant();
        });
        party_ = make<HelperTotemParty>(*uiParent_, world_, int(players));
        party_->handleRoomLoaded(CondoInfo::ownerID());
    }
    firstList_ = true;
    requestFurniture(false, true);
    if (room_) room_->addEventListener("click", {this, &Condo::onClickRoom}, false, 1);
    if (owner && CondoInfo::ownerID() == getPlayer()->crewID) {
        infoHandler_->requestMyCrewRank(CondoInfo::ownerID());
    } else {
        enableEdit(CondoInfo::isMyCondo() && !hideUI_);
    }
    SystemLink::addHandler({this, &Condo::doLink});
}

// In the casino world homes are dressed for parties.
void Condo::showParty() {
    constexpr int kCeiling = 38, kOnTheWall = 3;
    const Player* owner = CondoInfo::getOwner();
    if (!owner || !Kworld::current().fDazmora() || !world_) return;
    const Kpartyset& kpartyset = *owner->kpartyset;
    getPlayer()->kpartysetInCondo = &kpartyset;  // its food is served here
    if (const Ref<RoomObject> before = std::exchange(garland_, nullptr).lock()) before->removeFromParent();
    showSigns();
    if (&kpartyset == &Kpartyset::None || !CondoInfo::isHome()) return;
    auto garland = make<RoomObject>();
    garland->loadAssets({kpartyset.getFilepathGarland()});
    world_->addItemToRoomXY(garland, 0, kCeiling, 0, kOnTheWall);
    garland_ = garland;
}

// While furniture is moved the signs are away: it may stand behind them.
void Condo::showSigns() {
    if (!Kworld::current().fDazmora()) return;
    const bool fParty = getPlayer()->kpartysetInCondo != &Kpartyset::None;
    for (const auto& [name, fForVisitors] : kSigns) {
        RoomObject* sign = world_->getItemInRoom(name);
        if (!sign) continue;
        sign->setButtonMode(true);  // a finger on it doesn't mean the bar above
        sign->setVisible(mode_ != kModeEdit && (fForVisitors || CondoInfo::isMyCondo()));
        ClipHelper::recursiveGotoLabel(sign, fParty ? "party" : "usual");
    }
}

// --- the way out ---

// Each for itself: a picture that fails must not cost what was moved.
void Condo::onLeaveCondo() {
    if (!editor_) return;
    FurnitureObject* carried = editor_->getPlacingFurniture();
    if (carried && (editor_->isNewInHand() || !editor_->canPlace(*carried))) editor_->letGo();
    if (!CondoInfo::canEdit()) return;
    guarded("Condo: saving furniture", [this] { updateFurniture(); });
    guarded("Condo: failed to capture screen shot", [this] { captureScreenShot(); });
}

// The middle of the room, without people and without what lies over it.
void Condo::captureScreenShot() {
    if (snapshot_.width == 0 || snapshot_.height == 0 || !room_) return;
    if (snapshot_.type != "jpg" && snapshot_.type != "png") return;
    const double scale = snapshot_.width / (kStageWidth - 2 * snapshot_.offset);
    const int x = -int(snapshot_.width / 2 / scale), y = int(kStageMiddle - snapshot_.height / 2 / scale);
    const Ref<DisplayObject> dusk = static_cast<Container&>(*room_).childByName("dusk");  // where the room ends
    std::vector<Ref<RoomObject>> signs;
    for (const auto& [name, fForVisitors] : kSigns) {
        RoomObject* sign = world_->getItemInRoom(name);
        if (sign && sign->visible()) signs.emplace_back(sign);
    }
    const auto showPeople = [&](bool fVisible) {
        for (const Ref<RoomObject>& sign : signs) sign->setVisible(fVisible);
        for (int userid : users_) world_->setCharacterVisible(userid, fVisible);
        if (dusk) dusk->setVisible(fVisible);
    };
    Pixels picture(snapshot_.width, snapshot_.height, 0xFFFFFFFF);
    showPeople(false);
    PixelTools::draw(picture, *room_, Matrix::scaling(scale, scale) * Matrix::translation(-x, -y));
    showPeople(true);
    picture.setOpaque(true);
    const bool fJpeg = snapshot_.type == "jpg";
    infoHandler_->sendScreenShot(
        CondoInfo::ownerID(), fJpeg ? encodeJpeg(picture) : encodePng(picture), "condo." + snapshot_.type);
}

void Condo::cleanup() {
    removeEventListener("removedFromStage", {this, &Condo::cleanup});
    if (!world_) return;
    Ref<Condo> keep(this);
    Output::info("Condo: cleanup");
    if (Player* me = getPlayer()) me->kpartysetInCondo = &Kpartyset::None;
    SystemLink::removeHandler({this, &Condo::doLink});
    QuestHint::unregister(QuestHint::kHintFurnish, this);
    QuestHint::unregister(QuestHint::kHintInventory, this);
    QuestHint::unregister(QuestHint::kHintGarden, this);
    const Ref<WorldClientInterface> world = world_;
    if (room_) room_->removeEventListener("click", {this, &Condo::onClickRoom});
    if (Ref<CondoEditor> editor = std::exchange(editor_, nullptr)) {
        if (room_) editor->enableInteractiveEdit(false, *room_);
        editor->cleanup();
    }
    world->enableMouse(true);
    const std::pair<const char*, Listener> heard[] = {
        {WorldEvent::ROOM_LOADED, {this, &Condo::onRoomLoaded}},
        {WorldEvent::USER_ENTER, {this, &Condo::onUserEnter}},
        {WorldEvent::USER_EXIT, {this, &Condo::onUserExit}},
        {WorldEvent::LEAVE, {this, &Condo::onLeaveCondo}},
        {WorldEvent::WALK_START, {this, &Condo::onUserWalk}},
        {WorldEvent::WALK_STOP, {this, &Condo::onSlotWalkStop}}};
    for (const auto& [type, listener] : heard) world->removeEventListener(type, listener);
    if (townHandler_) townHandler_->close();
    if (infoHandler_) infoHandler_->close();
    if (drawer_) drawer_->destroy();
    if (toolBar_) toolBar_->cleanup();
    if (garden_) garden_->destroy();
    SittableFurnitureObject::resetSlots();
    if (uiParent_) uiParent_->removeFromParent();
    townHandler_ = nullptr;
    infoHandler_ = nullptr;
    drawer_ = nullptr;
    toolBar_ = nullptr;
    rater_ = nullptr;
    garden_ = nullptr;
    uiParent_ = nullptr;
    world_ = nullptr;
    room_ = nullptr;
    mode_ = kModeNormal;
    snapshot_ = {};
    accepted_ = questHintActive_ = firstList_ = false;
    items_.clear();
    soldRanks_.clear();
    users_.clear();
    newGift_ = nullptr;
    newGiftItemID_ = 0;
}

// --- who may do what ---

void Condo::enableEdit(bool fCan) {
    CondoInfo::enableEdit(fCan);
    if (fCan && !hideUI_) makeDrawer();
    if (!fCan && drawer_) std::exchange(drawer_, nullptr)->destroy();
    if (room_) editor_->enableInteractiveEdit(fCan, *room_);
    for (const Ref<FurnitureItem>& item : items_) {
        if (item->rank_ >= 0) item->enableEdit(fCan);
    }
    if (!toolBar_ && CondoInfo::ownerID() && !hideUI_) {
        const Player& me = *getPlayer();
        const bool fLayouts = me.isModeratorAdmin() && Future::fEnabled();
        toolBar_ = make<CondoToolBar>(*this, me.canShop(), fCan, fLayouts);
        uiParent_->addChild(toolBar_);
        WorldChatBubble::keepBeside(*toolBar_);
    }
    JukeboxInterface::enableChangeMusic(fCan);
}

void Condo::changeRight(bool fMay) {
    if (toolBar_ && fMay == CondoInfo::canEdit()) return;
    const Ref<CondoToolBar> before = std::exchange(toolBar_, nullptr);
    if (before) before->cleanup();
    enableEdit(fMay);
    if (!before) return;
    setMode(kModeNormal);
    if (!fMay) editor_->letGo();
    requestFurniture();  // what he had in hand stands where it stood; and a member sees all that the crew has
}

// The player's rank has changed, or he has none any more: his details come anew by that.
void Condo::onMyDetails(int crew) {
    if (!toolBar_ || !CondoInfo::isClubhouse()) return;
    if (crew == CondoInfo::ownerID()) {
        infoHandler_->requestMyCrewRank(CondoInfo::ownerID());
    } else {
        changeRight(false);
    }
}

void Condo::makeDrawer() {
    constexpr int kDrawerY = -287;
    if (drawer_ || !CondoDrawer::maker) return;
    drawer_ = CondoDrawer::maker();
    drawer_->setY(kDrawerY);
    drawer_->lostWith = {this, &Condo::lostWith};
    drawer_->listen(EventInventoryItemAction::PLACE, this, &Condo::onFurnitureItemPlace);
    drawer_->listen(EventInventoryItemAction::REMOVE, this, &Condo::onFurnitureItemRemove);
    drawer_->listen(EventInventoryItemAction::SELL, this, &Condo::onFurnitureItemSell);
    drawer_->listen(EventInventoryItemAction::OFFER, this, [this](EventInventoryItemAction& event) {
        if (event.item) removeFurnitureItem(event.item);
    });
    if (rater_) rater_->removeFromParent();
    if (Player* owner = CondoInfo::getOwner()) drawer_->setPlayer(*owner);
    drawer_->addOutfits(*this);
    drawer_->setItems(items_);
}

void Condo::setMode(Mode mode) {
    if (mode_ == mode || !editor_) return;
    mode_ = mode;
    editor_->enableEditMode(mode == kModeEdit, mode == kModeInspect);
    if (mode != kModeEdit) {
        editor_->letGo();
        updateFurniture();
        removeDeadFlowers();
    }
    showSigns();
    world_->setCursor(mode == kModeEdit ? "wrench" : "pointer");
    if (toolBar_) toolBar_->onModeUpdate(mode);
}

// --- what lies over the room ---

void Condo::openUI(bool fNavigateToNew) {
    if (!drawer_) return;
    if (ShellDialogContainer* layer = ShellDialogContainer::getInstance()) layer->addChild(drawer_);
    drawer_->open();
    if (fNavigateToNew) drawer_->navigateToNew();
}

void Condo::showUI(bool fVisible) {
    if (drawer_) drawer_->setVisible(fVisible);
    if (toolBar_) toolBar_->setVisible(fVisible);
}

void Condo::enableToolbar(bool fEnable) {
    if (toolBar_) toolBar_->setMouseChildren(fEnable);
}

void Condo::toggleWindow(const std::string& name, const std::function<Ref<SpriteModal>()>& make, Point top) {
    if (const Ref<SpriteModal> open = std::exchange(toolWindow_, nullptr).lock(); open && open->parent()) {
        const bool fSame = open->name() == name;
        open->close();
        if (fSame) return;  // for two there is no room
    }
    const Ref<SpriteModal> window = make();
    if (!window) return;
    window->setName(name);
    toolWindow_ = window;
    SpriteHelper::enableDialogScaling(window.get());
    window->show(uiParent_.get(), int(top.x), int(top.y + window->height() / 2));
}

void Condo::removePopupDialogs() {
    if (Ref<DisplayObject> popup = uiParent_->childByName(kPopup)) popup->removeFromParent();
}

void Condo::showPopup(const FString& title, const FString& text, Point middle) {
    removePopupDialogs();
    auto box = make<DialogMessageBox>(title, text, DialogBase2::Dlbs{make<Dlb>(LS("condo.ok"))});
    if (drawer_ && drawer_->parent()) return box->showFor(*drawer_);  // which would cover it
    box->setName(kPopup);
    box->show(uiParent_.get(), int(middle.x), int(middle.y));
}

bool Condo::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    const bool fWayThere = text == QuestHint::kHintGarden && !CondoInfo::isGarden();
    questHintActive_ = toolBar_ && toolBar_->addQuestHintToButton(fWayThere ? "map" : "inventory", hint);
    return questHintActive_;
}

bool Condo::doLink(const std::string& link, const SystemLink::Parameter&) {
    if (link == "condo-store") {
        if (drawer_) drawer_->close();
        if (toolBar_) toolBar_->onClickShop();
    } else if (link == "condo-gift") {
        openGiftShop();
    } else if (link == "condo-inventory" && drawer_) {
        openUI();
    } else if (link == "condo-qix-help") {
        make<DialogQixHelp>()->showFor(*this);
    } else {
        return false;
    }
    return true;
}

// --- ratings and rooms ---

void Condo::addRater() {
    rater_ = make<CondoRater>(LS("condo.rate"));
    uiParent_->addChild(rater_);
    SpriteHelper::enableDialogScaling(rater_.get());
    rater_->setPosition(kRaterRight - rater_->width(), kRaterY);
    rater_->enable();
    rater_->listen(CondoRater::UPDATE, this, [this] {
        infoHandler_->setCondoRating(CondoInfo::ownerID(), int(rater_->getRating() * kHundredths));
    });
    infoHandler_->getCondoRating(CondoInfo::ownerID());
    // On phones the stars would lie before people's cards.
    world_->listen(WorldEvent::CARD, this, [this](WorldEvent& event) {
        if (rater_) rater_->setVisible(!event.getDialog());
    });
}

void Condo::onReceivedRating(int owner, int hundredths) {
    if (rater_ && owner == CondoInfo::ownerID()) rater_->setRating(hundredths / kHundredths);
}

void Condo::onBuyRoom(int itemid) {
    if (itemid > 0) CondoInfo::addRoomByItemID(itemid);
    if (toolBar_) toolBar_->updateMap();
}

static const Components::Entry<Condo> kCondoModule("condo");

}  // namespace zantalia
