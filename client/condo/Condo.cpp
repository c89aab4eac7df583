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
    m_world = world;
    m_uiParent = make<Sprite>();
    m_uiParent->setMouseEnabled(false);
    SpriteHelper::keepTaps(*m_uiParent);  // nobody walks to what lies there
    CondoInfo::init(*world->getRoom());
    m_hideUI = CondoInfo::ownerID() == 0;
    JukeboxInterface::sinit(world);
    m_userID = Interface::userID();
    world->listen(WorldEvent::ROOM_LOADED, this, &Condo::onRoomLoaded);
    world->listen(WorldEvent::USER_ENTER, this, &Condo::onUserEnter);
    world->listen(WorldEvent::USER_EXIT, this, &Condo::onUserExit);
    world->listen(WorldEvent::LEAVE, this, &Condo::onLeaveCondo);
    world->listen(WorldEvent::WALK_START, this, &Condo::onUserWalk);
    world->listen(WorldEvent::WALK_STOP, this, &Condo::onSlotWalkStop);
    readDescription();
}

void Condo::readDescription() {
    const Xml condo = m_world->getRoomXML().child("Condo");
    m_hideUI = m_hideUI || condo["ui"] == "false";
    const Xml snapshot = condo.child("Snapshot");
    if (!snapshot) return;
    m_snapshot = {snapshot["type"], snapshot.integer("width"), snapshot.integer("height"), snapshot.integer("offset")};
}

void Condo::onRoomLoaded() {
    Output::info("Condo: onRoomLoaded");
    if (m_townHandler) throw std::logic_error("Condo: m_townMsgHandler already exists");
    if (m_editor) throw std::logic_error("Condo: condoEditor already exists");
    m_room = m_world->getRoom();
    m_townHandler = make<CondoTownMessageHandler>(*this, m_world);
    m_editor = make<CondoEditor>(*m_uiParent, m_world);
    m_editor->listen(CondoEditorEvent::PLACED, this, &Condo::onFurnitureObjectPlaced);
    m_editor->listen(CondoEditorEvent::REMOVED, this, &Condo::onFurnitureObjectRemoved);
    m_editor->listen(CondoEditorEvent::CHANGED, this, &Condo::onFurnitureObjectChanged);
    m_editor->listen(CondoEditorEvent::EDIT_BEGIN, this, &Condo::onEnterEditMode);
    m_editor->listen(CondoEditorEvent::EDIT_END, this, &Condo::onExitEditMode);
    m_editor->listen(CondoRefusedEvent::REFUSED, this, &Condo::onFurnitureRefused);
    m_world->addItemToRoomXY(m_uiParent, 0, 0, 0, WorldClientInterface::UI_LAYER);
    m_infoHandler = make<CondoInfoMessageHandler>(
        *this, InfoMessageHandler::Accepted(this, [this](InfoMessageHandler&) { onAcceptedConnection(); }));
    listen("removedFromStage", this, &Condo::cleanup);
}

void Condo::onAcceptedConnection() {
    if (!m_infoHandler) return;
    if (std::exchange(m_accepted, true)) return onReturn();
    if (CondoInfo::isGarden() && CondoInfo::ownerID() && CondoGarden::maker) m_garden = CondoGarden::maker(*this);
    std::vector<int> people = {m_userID};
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
    m_editor->loadMissing();
    if (m_party) m_party->onReturn();
    if (CondoInfo::isMyCondo()) askForOwner();
}

// He may have more rooms by now, or have dressed this one for a party.
void Condo::askForOwner() {
    const auto update = [this](ParamsGetPlayerInfo*) {
        CondoInfo::updateRoomsOwned();
        if (m_toolBar) m_toolBar->updateMap();
        showParty();
    };
    Pcache::ensurePlayer({CondoInfo::ownerID()}, Pcache::Function(this, update), true);
}

void Condo::onHomeChanged() {
    requestFurniture();
    askForOwner();
}

Player* Condo::getPlayer() const { return Pcache::getPlayer(m_userID); }

void Condo::completeInit() {
    if (!stage() || !m_infoHandler || !getPlayer()) return;
    Output::info("Condo: completeInit owner=" + std::to_string(CondoInfo::ownerID()));
    const Player* owner = CondoInfo::getOwner();
    if (owner) {
        CondoInfo::updateRoomsOwned();
        if (CondoInfo::isHome() && owner->condoType & CondoRoomInfo::kMondoLivingRoom.m_bit) m_editor->makeCondo();
    }
    if (CondoInfo::isMyCondo()) {
        QuestHint::register_(QuestHint::kHintFurnish, this);
        QuestHint::register_(QuestHint::kHintInventory, this);
        QuestHint::register_(QuestHint::kHintGarden, this);
        m_infoHandler->getRoomsForSale();
        const bool fTester = getPlayer()->isModeratorAdmin() && Future::fEnabled();
        if (Kworld::current().fDazmora() && fTester) m_hideUI = false;
    } else if (owner && CondoInfo::ownerID() != getPlayer()->crewID && Kworld::current().fZantalia()) {
        addRater();
    }
    showParty();
    if (owner && Kworld::current().fDazmora()) {
        const auto players = std::ranges::count_if(m_users, [this](std::int32_t user) {
            const Ref<WorldCharacter> who = m_world->getCharacter(user);
            return who && !who->isInhabitant();
        });
        m_party = make<HelperTotemParty>(*m_uiParent, m_world, int(players));
        m_party->handleRoomLoaded(CondoInfo::ownerID());
    }
    m_firstList = true;
    requestFurniture(false, true);
    if (m_room) m_room->addEventListener("click", {this, &Condo::onClickRoom}, false, 1);
    if (owner && CondoInfo::ownerID() == getPlayer()->crewID) {
        m_infoHandler->requestMyCrewRank(CondoInfo::ownerID());
    } else {
        enableEdit(CondoInfo::isMyCondo() && !m_hideUI);
    }
    SystemLink::addHandler({this, &Condo::doLink});
}

// In the casino world homes are dressed for parties.
void Condo::showParty() {
    constexpr int kCeiling = 38, kOnTheWall = 3;
    const Player* owner = CondoInfo::getOwner();
    if (!owner || !Kworld::current().fDazmora() || !m_world) return;
    const Kpartyset& kpartyset = *owner->kpartyset;
    getPlayer()->kpartysetInCondo = &kpartyset;  // its food is served here
    if (const Ref<RoomObject> before = std::exchange(m_garland, nullptr).lock()) before->removeFromParent();
    showSigns();
    if (&kpartyset == &Kpartyset::None || !CondoInfo::isHome()) return;
    auto garland = make<RoomObject>();
    garland->loadAssets({kpartyset.getFilepathGarland()});
    m_world->addItemToRoomXY(garland, 0, kCeiling, 0, kOnTheWall);
    m_garland = garland;
}

// While furniture is moved they are away: it may stand behind them.
void Condo::showSigns() {
    if (!Kworld::current().fDazmora()) return;
    const bool fParty = getPlayer()->kpartysetInCondo != &Kpartyset::None;
    for (const auto& [name, fForVisitors] : kSigns) {
        RoomObject* sign = m_world->getItemInRoom(name);
        if (!sign) continue;
        sign->setButtonMode(true);  // a finger on it doesn't mean the bar above
        sign->setVisible(m_mode != kModeEdit && (fForVisitors || CondoInfo::isMyCondo()));
        ClipHelper::recursiveGotoLabel(sign, fParty ? "party" : "usual");
    }
}

// --- the way out ---

// Each for itself: a picture that fails must not cost what was moved.
void Condo::onLeaveCondo() {
    if (!m_editor) return;
    FurnitureObject* carried = m_editor->getPlacingFurniture();
    if (carried && (m_editor->isNewInHand() || !m_editor->canPlace(*carried))) m_editor->letGo();
    if (!CondoInfo::canEdit()) return;
    guarded("Condo: saving furniture", [this] { updateFurniture(); });
    guarded("Condo: failed to capture screen shot", [this] { captureScreenShot(); });
}

// The middle of the room, without people and without what lies over it.
void Condo::captureScreenShot() {
    if (m_snapshot.width == 0 || m_snapshot.height == 0 || !m_room) return;
    if (m_snapshot.type != "jpg" && m_snapshot.type != "png") return;
    const double scale = m_snapshot.width / (kStageWidth - 2 * m_snapshot.offset);
    const int x = -int(m_snapshot.width / 2 / scale), y = int(kStageMiddle - m_snapshot.height / 2 / scale);
    const Ref<DisplayObject> dusk = static_cast<Container&>(*m_room).childByName("dusk");  // where the room ends
    std::vector<Ref<RoomObject>> signs;
    for (const auto& [name, fForVisitors] : kSigns) {
        RoomObject* sign = m_world->getItemInRoom(name);
        if (sign && sign->visible()) signs.emplace_back(sign);
    }
    const auto showPeople = [&](bool fVisible) {
        for (const Ref<RoomObject>& sign : signs) sign->setVisible(fVisible);
        for (std::int32_t user : m_users) m_world->setCharacterVisible(user, fVisible);
        if (dusk) dusk->setVisible(fVisible);
    };
    Pixels picture(m_snapshot.width, m_snapshot.height, 0xFFFFFFFF);
    showPeople(false);
    PixelTools::draw(picture, *m_room, Matrix::scaling(scale, scale) * Matrix::translation(-x, -y));
    showPeople(true);
    picture.setOpaque(true);
    const bool fJpeg = m_snapshot.type == "jpg";
    m_infoHandler->sendScreenShot(
        CondoInfo::ownerID(), fJpeg ? encodeJpeg(picture) : encodePng(picture), "condo." + m_snapshot.type);
}

void Condo::cleanup() {
    removeEventListener("removedFromStage", {this, &Condo::cleanup});
    if (!m_world) return;
    Ref<Condo> keep(this);
    Output::info("Condo: cleanup");
    if (Player* me = getPlayer()) me->kpartysetInCondo = &Kpartyset::None;
    SystemLink::removeHandler({this, &Condo::doLink});
    QuestHint::unregister(QuestHint::kHintFurnish, this);
    QuestHint::unregister(QuestHint::kHintInventory, this);
    QuestHint::unregister(QuestHint::kHintGarden, this);
    const Ref<WorldClientInterface> world = m_world;
    if (m_room) m_room->removeEventListener("click", {this, &Condo::onClickRoom});
    if (Ref<CondoEditor> editor = std::exchange(m_editor, nullptr)) {
        if (m_room) editor->enableInteractiveEdit(false, *m_room);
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
    if (m_townHandler) m_townHandler->close();
    if (m_infoHandler) m_infoHandler->close();
    if (m_drawer) m_drawer->destroy();
    if (m_toolBar) m_toolBar->cleanup();
    if (m_garden) m_garden->destroy();
    SittableFurnitureObject::resetSlots();
    if (m_uiParent) m_uiParent->removeFromParent();
    m_townHandler = nullptr;
    m_infoHandler = nullptr;
    m_drawer = nullptr;
    m_toolBar = nullptr;
    m_rater = nullptr;
    m_garden = nullptr;
    m_uiParent = nullptr;
    m_world = nullptr;
    m_room = nullptr;
    m_mode = kModeNormal;
    m_snapshot = {};
    m_accepted = m_questHintActive = m_firstList = false;
    m_items.clear();
    m_soldRanks.clear();
    m_users.clear();
    m_newGift = nullptr;
    m_newGiftItemID = 0;
}

// --- who may do what ---

void Condo::enableEdit(bool fCan) {
    CondoInfo::enableEdit(fCan);
    if (fCan && !m_hideUI) makeDrawer();
    if (!fCan && m_drawer) std::exchange(m_drawer, nullptr)->destroy();
    if (m_room) m_editor->enableInteractiveEdit(fCan, *m_room);
    for (const Ref<FurnitureItem>& item : m_items) {
        if (item->m_rank >= 0) item->enableEdit(fCan);
    }
    if (!m_toolBar && CondoInfo::ownerID() && !m_hideUI) {
        const Player& me = *getPlayer();
        const bool fLayouts = me.isModeratorAdmin() && Future::fEnabled();
        m_toolBar = make<CondoToolBar>(*this, me.canShop(), fCan, fLayouts);
        m_uiParent->addChild(m_toolBar);
        WorldChatBubble::keepBeside(*m_toolBar);
    }
    JukeboxInterface::enableChangeMusic(fCan);
}

void Condo::changeRight(bool fMay) {
    if (m_toolBar && fMay == CondoInfo::canEdit()) return;
    const Ref<CondoToolBar> before = std::exchange(m_toolBar, nullptr);
    if (before) before->cleanup();
    enableEdit(fMay);
    if (!before) return;
    setMode(kModeNormal);
    if (!fMay) m_editor->letGo();
    requestFurniture();  // what he had in hand stands where it stood; and a member sees all that the crew has
}

// Another rank, or none: his details come anew by that.
void Condo::onMyDetails(std::int32_t crew) {
    if (!m_toolBar || !CondoInfo::isClubhouse()) return;
    if (crew == CondoInfo::ownerID()) {
        m_infoHandler->requestMyCrewRank(CondoInfo::ownerID());
    } else {
        changeRight(false);
    }
}

void Condo::makeDrawer() {
    constexpr int kDrawerY = -287;
    if (m_drawer || !CondoDrawer::maker) return;
    m_drawer = CondoDrawer::maker();
    m_drawer->setY(kDrawerY);
    m_drawer->lostWith = {this, &Condo::lostWith};
    m_drawer->listen(EventInventoryItemAction::PLACE, this, &Condo::onFurnitureItemPlace);
    m_drawer->listen(EventInventoryItemAction::REMOVE, this, &Condo::onFurnitureItemRemove);
    m_drawer->listen(EventInventoryItemAction::SELL, this, &Condo::onFurnitureItemSell);
    m_drawer->listen(EventInventoryItemAction::OFFER, this, [this](EventInventoryItemAction& event) {
        if (event.item) removeFurnitureItem(event.item);
    });
    if (m_rater) m_rater->removeFromParent();
    if (Player* owner = CondoInfo::getOwner()) m_drawer->setPlayer(*owner);
    m_drawer->addOutfits(*this);
    m_drawer->setItems(m_items);
}

void Condo::setMode(Mode mode) {
    if (m_mode == mode || !m_editor) return;
    m_mode = mode;
    if (mode != kModeInspect) m_editor->updateFurnitureCursor();
    m_editor->enableEditMode(mode == kModeEdit);
    if (mode != kModeEdit) {
        m_editor->letGo();
        updateFurniture();
        removeDeadFlowers();
        if (mode == kModeInspect) m_editor->updateFurnitureCursor(nullptr, true);
    }
    showSigns();
    m_world->setCursor(mode == kModeEdit ? "wrench" : "pointer");
    if (m_toolBar) m_toolBar->onModeUpdate(mode);
}

// --- what lies over the room ---

void Condo::openUI(bool fNavigateToNew) {
    if (!m_drawer) return;
    if (ShellDialogContainer* layer = ShellDialogContainer::getInstance()) layer->addChild(m_drawer);
    m_drawer->open();
    if (fNavigateToNew) m_drawer->navigateToNew();
}

void Condo::showUI(bool fVisible) {
    if (m_drawer) m_drawer->setVisible(fVisible);
    if (m_toolBar) m_toolBar->setVisible(fVisible);
}

void Condo::enableToolbar(bool fEnable) {
    if (m_toolBar) m_toolBar->setMouseChildren(fEnable);
}

void Condo::toggleWindow(const std::string& name, const std::function<Ref<SpriteModal>()>& make, Point top) {
    if (const Ref<SpriteModal> open = std::exchange(m_toolWindow, nullptr).lock(); open && open->parent()) {
        const bool fSame = open->name() == name;
        open->close();
        if (fSame) return;  // for two there is no room
    }
    const Ref<SpriteModal> window = make();
    if (!window) return;
    window->setName(name);
    m_toolWindow = window;
    SpriteHelper::enableDialogScaling(window.get());
    window->show(m_uiParent.get(), int(top.x), int(top.y + window->height() / 2));
}

void Condo::removePopupDialogs() {
    if (Ref<DisplayObject> popup = m_uiParent->childByName(kPopup)) popup->removeFromParent();
}

void Condo::showPopup(const FString& title, const FString& text, Point middle) {
    removePopupDialogs();
    auto box = make<DialogMessageBox>(title, text, DialogBase2::Dlbs{make<Dlb>(LS("condo.ok"))});
    if (m_drawer && m_drawer->parent()) return box->showFor(*m_drawer);  // which would cover it
    box->setName(kPopup);
    box->show(m_uiParent.get(), int(middle.x), int(middle.y));
}

bool Condo::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    const bool fWayThere = text == QuestHint::kHintGarden && !CondoInfo::isGarden();
    m_questHintActive = m_toolBar && m_toolBar->addQuestHintToButton(fWayThere ? "map" : "inventory", hint);
    return m_questHintActive;
}

bool Condo::doLink(const std::string& link, const SystemLink::Parameter&) {
    if (link == "condo-store") {
        if (m_drawer) m_drawer->close();
        if (m_toolBar) m_toolBar->onClickShop();
    } else if (link == "condo-gift") {
        openGiftShop();
    } else if (link == "condo-inventory" && m_drawer) {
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
    m_rater = make<CondoRater>(LS("condo.rate"));
    m_uiParent->addChild(m_rater);
    SpriteHelper::enableDialogScaling(m_rater.get());
    m_rater->setPosition(kRaterRight - m_rater->width(), kRaterY);
    m_rater->enable();
    m_rater->listen(CondoRater::UPDATE, this, [this] {
        m_infoHandler->setCondoRating(CondoInfo::ownerID(), int(m_rater->getRating() * kHundredths));
    });
    m_infoHandler->getCondoRating(CondoInfo::ownerID());
    // On phones it would lie before people's cards.
    m_world->listen(WorldEvent::CARD, this, [this](WorldEvent& event) {
        if (m_rater) m_rater->setVisible(!event.getDialog());
    });
}

void Condo::onReceivedRating(std::int32_t owner, int hundredths) {
    if (m_rater && owner == CondoInfo::ownerID()) m_rater->setRating(hundredths / kHundredths);
}

void Condo::onBuyRoom(std::int32_t itemid) {
    if (itemid > 0) CondoInfo::addRoomByItemID(itemid);
    if (m_toolBar) m_toolBar->updateMap();
}

static const Components::Entry<Condo> kCondoModule("condo");

}  // namespace zantalia
