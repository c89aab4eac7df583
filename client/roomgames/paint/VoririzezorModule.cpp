#include "client/roomgames/paint/VoririzezorModule.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/mail/album/MessageHandlerAlbum.h"
#include "client/model/RoomMessages.h"
#include "client/roomgames/paint/ButtonOverMessage.h"
#include "client/roomgames/paint/FpsCounter.h"
#include "client/roomgames/paint/Slate.h"
#include "client/roomgames/paint/StoredPicture.h"
#include "client/roomgames/paint/TestBridge.h"
#include "client/roomgames/paint/UIPanel.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCursor.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Pixels.h"
#include "runtime/Stage.h"
#include "runtime/StateButton.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

static constexpr double kIntroLeaves = 500, kShortestFrame = 1000 / 30, kSavedAfter = 3000;
static constexpr int kMostTools = 300;
static constexpr std::size_t kLongestText = 65535;  // that a message carries
static constexpr char kToolCursor[] = "paint tool", kNoTool[] = "no paint tool";
static constexpr Point kPanel{-104, 64};  // between the slate and the wall's edge

VoririzezorModule::VoririzezorModule()
    : m_main(addChild(ArtLibrary::create<Container>("Voririzezor_Main"))),
      m_slate(make<Slate>()),
      m_panel(make<UIPanel>()),
      m_blocker(make<Sprite>()) {}

VoririzezorModule::~VoririzezorModule() = default;

// --- what lies around the slate ---

static void setButtonText(const StateButton& button, const FString& text) {
    for (const Ref<DisplayObject>& look : {button.upState(), button.overState(), button.downState()}) {
        auto* parts = dynamic_cast<Container*>(look.get());
        for (const Ref<DisplayObject>& part :
             parts ? std::vector(parts->children()) : std::vector<Ref<DisplayObject>>()) {
            if (auto* field = dynamic_cast<TextField*>(part.get())) LocaleTextField::replaceTextField(field, text);
        }
    }
}

// While it is selected a button shows its pressed look; the area that takes the pointer keeps the other.
static void selectButton(StateButton& button, bool fSelected) {
    const bool fNow = button.upState() == button.downState();
    if (fSelected == fNow) return;
    if (fSelected) {
        button.setHitTestState(button.upState());
        button.setUpState(button.downState());
    } else {
        button.setUpState(button.hitTestState());
    }
}

Ref<StateButton> VoririzezorModule::button(const char* name, const char* text, void (VoririzezorModule::*onClick)()) {
    auto button = Ref<StateButton>(dynamic_cast<StateButton*>(m_main->childByName(name)));
    setButtonText(*button, LS(text));
    button->setUseHandCursor(true);
    button->listen("click", this, onClick);
    return button;
}

void VoririzezorModule::onStart() {
    button("exitButton", "splatter.btn.exit", &VoririzezorModule::exit);
    button("eraseButton", "splatter.btn.eraseall", &VoririzezorModule::onErase);
    button("helpButton", "splatter.btn.help", &VoririzezorModule::toggleHelp);
    m_export = button("exportButton", "splatter.btn.export", &VoririzezorModule::exportPicture);
    m_background = button("backgroundButton", "splatter.btn.backgroundcolor", &VoririzezorModule::chooseBackground);
    m_start = button("m_startButtomInstance", "splatter.clicktostart", &VoririzezorModule::playGame);

    m_panel->setPosition(kPanel.x, kPanel.y);
    m_panel->listen(UIPanel::TOOL_CHANGED, this, &VoririzezorModule::updateCursor);
    const auto showChosen = [this] {
        showBackground(m_panel->getBackgroundColor());
        selectButton(*m_background, false);
    };
    m_panel->listen(UIPanel::BACKGROUND_CHANGE, this, showChosen);
    m_panel->listen(UIPanel::BACKGROUND_CANCEL, this, showChosen);
    m_panel->listen(UIPanel::BACKGROUND_SELECT, this, [this] { showBackground(m_panel->getTempBackgroundColor()); });
    m_slate->listen("mouseDown", this, [this](Event& press) {  // beside an open drawer: only closes it
        if (!m_panel->isSwatchOpen()) return;
        m_panel->closeSwatch();
        press.stopImmediatePropagation();
    });
    m_slate->listen("rollOver", this, [this] { onOver(true); });
    m_slate->listen("rollOut", this, [this] { onOver(false); });
    addChild(m_slate);
    addChild(m_panel);
    if (world().isFutureEnabled()) {
        m_fpsCounter = addChild(make<FpsCounter>());
        m_fpsCounter->setPosition(4, Slate::kHeight - 44);
    }
    buildHelp();
    buildIntro();

    m_message = addChild(make<ButtonOverMessage>(
        FS(LS("splatter.noexport.message1").toString() + "\n" + LS("splatter.noexport.message2").toString())));
    m_export->listen("rollOver", this, [this] {
        if (!m_fCanExport) showUnableSaveMessage();
    });

    m_album = make<MessageHandlerAlbum>();
    m_album->listen(EventReceivedAlbum::RECEIVED_ALBUM, this, &VoririzezorModule::onAlbum);
    m_album->listen(EventPhotosSaved::PHOTOS_SAVED, this, &VoririzezorModule::onSaved);
}

void VoririzezorModule::buildIntro() {
    DrawUtils::fillRect(m_blocker->graphics(), -112, -41, 990, 658, 0, 0);
    addChild(m_blocker);
    m_intro = Ref<Clip>(dynamic_cast<Clip*>(m_main->childByName("introAnim")));
    m_intro->gotoAndStop(1);
    m_intro->setFrameScript(m_intro->totalFrames(), {m_intro.get(), &Clip::stop});
    addChild(m_intro);
    addChild(m_start);
    m_start->setVisible(false);
    auto* board = dynamic_cast<Container*>(m_intro->childByName("mcIntro"));
    for (const char* field : {"title", "text"}) {
        auto* text = dynamic_cast<TextField*>(board->childByName(field));
        LocaleTextField::replaceTextField(text, LS(std::string("splatter.intro.") + field));
    }
    auto* start = dynamic_cast<StateButton*>(board->childByName("start"));
    setButtonText(*start, LS("splatter.intro.button"));
    start->setUseHandCursor(true);
    start->listen("click", this, &VoririzezorModule::leaveIntro);
}

void VoririzezorModule::leaveIntro() {
    if (m_intro->isPlaying()) return;
    m_intro->gotoAndPlay("introOut");
    Delayer::call(kIntroLeaves, {this, &VoririzezorModule::startGame});
}

void VoririzezorModule::startGame() {
    if (!isHere()) return;
    for (const Ref<DisplayObject>& part : {Ref<DisplayObject>(m_blocker), Ref<DisplayObject>(m_intro)}) {
        part->removeFromParent();
    }
    m_bridge = make<TestBridge>(*m_slate);
    m_panel->setApp(m_bridge);
    loadGame();
    m_bridge->listen(TestBridge::CHANGE, this, &VoririzezorModule::saveSoon);
    for (const char* end : {"deactivate", "background", "quit"}) {
        stageGlobal()->listen(end, this, [this] {
            if (m_bridge) saveGame();
        });
    }
    m_bridge->listen(TestBridge::PLACE_ITEM, this, &VoririzezorModule::placeItem);
    m_bridge->listen(TestBridge::COLOR_CHANGED, this, &VoririzezorModule::updateCursor);
    m_bridge->listen(TestBridge::AIMING, this, &VoririzezorModule::updateCursor);
    updateCursor();
    EnterFrameHelper::addListener({this, &VoririzezorModule::update});
}

void VoririzezorModule::update() {
    if (m_fpsCounter) m_fpsCounter->frame();
    // Where frames come faster than the physics' steps, some pass.
    if (Clock::now() - m_updated < kShortestFrame) return;
    m_updated = Clock::now();
    m_bridge->Update();
    if (m_fpsCounter) m_fpsCounter->step();
    m_fOffersStart = m_fOffersStart && !m_bridge->isRunning();
    m_start->setVisible(m_fOffersStart && !m_panel->isSwatchOpen() && !isHelpOpen());
    m_panel->showPlaying(m_bridge->isRunning());
}

void VoririzezorModule::playGame() { m_bridge->PlayPauseButtonPressed(false); }

void VoririzezorModule::buildHelp() {
    m_help = Ref<Clip>(dynamic_cast<Clip*>(m_main->childByName("mcHelpScreen")));
    m_help->gotoAndStop(1);
    m_help->setVisible(false);
    m_help->setFrameScript(m_help->labelFrame("close") - 1, {m_help.get(), &Clip::stop});
    m_help->setFrameScript(m_help->totalFrames(), {m_help.get(), [help = m_help.get()] {
                                                       help->stop();
                                                       help->setVisible(false);
                                                   }});
    addChild(m_help);
    auto* panel = dynamic_cast<Container*>(m_help->childByName("mcHelp"));
    auto* close = dynamic_cast<StateButton*>(panel->childByName("mcClose"));
    close->setUseHandCursor(true);
    close->listen("click", this, &VoririzezorModule::closeHelp);
}

void VoririzezorModule::openHelp() {
    m_panel->closeSwatch();
    m_help->setVisible(true);
    playHelp("open");
}
void VoririzezorModule::closeHelp() {
    playHelp("close");  // hides it in the end
}
void VoririzezorModule::toggleHelp() { isHelpOpen() ? closeHelp() : openHelp(); }

void VoririzezorModule::playHelp(const char* what) {
    m_help->gotoAndPlay(what);
    selectButton(static_cast<StateButton&>(*m_main->childByName("helpButton")), isHelpOpen());
}
bool VoririzezorModule::isHelpOpen() const { return m_help->visible() && m_help->currentLabel() == "open"; }

void VoririzezorModule::chooseBackground() {
    m_panel->showBackgroundColorSwatch();
    selectButton(*m_background, m_panel->isSwatchOpen());
}

void VoririzezorModule::showBackground(std::uint32_t color) {
    m_main->childByName("mcBGColorSwatch")->setColorTransform(ColorTransform::tint(color));
}

// --- the pointer: over the slate it is the tool in use ---

void VoririzezorModule::onOver(bool fOver) {
    m_fOver = fOver && m_bridge;
    if (!m_fOver && m_bridge) saveGame();  // he may go to his album, and on with another picture
    for (DisplayObject* object = parent(); object; object = object->parent()) {
        if (auto* holder = dynamic_cast<RoomObject*>(object)) return holder->setCursor(m_fOver ? kToolCursor : "");
    }
}

void VoririzezorModule::updateCursor() {
    WorldCursor* cursor = WorldCursor::getInstance();
    if (!cursor) return;
    const Ref<DisplayObject> icon = ArtLibrary::create(Tools::iconOf(m_bridge->getPaintMode()));
    if (auto* clip = dynamic_cast<Clip*>(icon.get())) clip->gotoAndStop(1);
    TestBridge::tintIcon(*icon, m_bridge->getCurrentColor());
    cursor->setCustomCursor(icon, kToolCursor);
    if (m_fOver) cursor->show(m_bridge->isAiming() ? kNoTool : kToolCursor);
}

// --- the picture ---

void VoririzezorModule::loadGame() {
    const std::string own = StoredPicture::load();
    if (own.empty()) {
        const Xml room = world().getRoomXML().child("VoririzeZor");
        generateWorldFromXML(room.child() ? room.write() : room.text());
        StoredPicture::setKept(generateXMLFromWorld());
    } else {
        const bool fKept = !StoredPicture::isOnlyHere();
        generateWorldFromXML(own);
        if (fKept) StoredPicture::setKept(generateXMLFromWorld());
        enableExport(StoredPicture::isOwn());
    }
    m_fOffersStart = own.empty();
    showBackground(m_panel->getBackgroundColor());
}

void VoririzezorModule::saveGame() { StoredPicture::save(generateXMLFromWorld()); }

void VoririzezorModule::generateWorldFromXML(const std::string& document) {
    m_bridge->buildWorld(Course::read(document));
}
std::string VoririzezorModule::generateXMLFromWorld() const { return m_bridge->getCourse().write(); }

// The player may close the window, and nobody hears of it.
void VoririzezorModule::saveSoon() {
    if (m_saving) m_saving->cancel();
    const auto save = [this] {
        if (m_bridge) saveGame();
    };
    m_saving = Delayer::call(kSavedAfter, {this, save});
}

// A finger that wants to keep an hour's work may slip to here.
void VoririzezorModule::onErase() {
    const Course course = m_bridge->getCourse();
    const bool fWork = m_fCanExport && !(course.tools.empty() && course.lines.empty());
    if (!fWork || stageGlobal()->fingerSize() == 0) return eraseAll();
    const auto erase = [this] {
        if (m_bridge) eraseAll();
    };
    ask(LS("splatter.btn.eraseall"), LS("splatter.eraseall"), {this, erase});
}

void VoririzezorModule::eraseAll() {
    m_bridge->clearAll();
    StoredPicture::becomeOwn();
    StoredPicture::setKept(generateXMLFromWorld());
    enableExport(true);
}

void VoririzezorModule::exit() { world().gotoPlace("pier"); }

void VoririzezorModule::onMyExit() {
    if (m_bridge) {
        saveGame();
        m_bridge->stopSimulation();
        m_bridge->RemoveMouseEvents();
        EnterFrameHelper::removeListener({this, &VoririzezorModule::update});
    }
    onOver(false);
    world().stopSound();
    if (m_album) m_album->close();
    m_bridge = nullptr;
}

// --- the album ---

void VoririzezorModule::enableExport(bool fEnable) {
    m_fCanExport = fEnable;
    m_export->setAlpha(fEnable ? 1 : 0.3);
}

void VoririzezorModule::showUnableSaveMessage() {
    m_message->showAt({m_export->x() + m_export->width() / 2, m_export->y() - 6});
}

void VoririzezorModule::exportPicture() {
    if (!m_fCanExport) return showUnableSaveMessage();
    m_fAsked = true;
    m_sent.clear();  // the answer may have been lost
    m_wait = WaitBox::open({.fGame = false});
    m_album->requestAlbum(myId());
}

void VoririzezorModule::onAlbum(EventReceivedAlbum& event) {
    if (!isMe(event.userid) || !std::exchange(m_fAsked, false)) return;
    saveVoririzezorFile(event.cphotoMaxCapacity - event.cphotoCurrent);
    if (m_sent.empty()) m_wait->end(WaitBox::End::Answered);
}

static void showMessage(const char* title, const FString& message) {
    make<DialogMessageBox>(LS(title), message, std::nullopt, 350)->showModal();
}

void VoririzezorModule::saveVoririzezorFile(int freeSlots) {
    if (freeSlots == 0) return showMessage("splatter.notsaved.title", LS("splatter.notsaved.message"));
    const std::string document = generateXMLFromWorld();
    if (freeSlots < 0 || m_bridge->countTools() >= kMostTools) {
        return showMessage("splatter.notsaved.title", LS("splatter.notsaved.message_full", kMostTools));
    }
    if (document.size() > kLongestText) {
        return showMessage("splatter.notsaved.title", LS("splatter.notsaved.message_long"));
    }
    if (m_album->sendPhoto(*m_slate->picture(), document)) m_sent = document;
}

void VoririzezorModule::onSaved(EventPhotosSaved& event) {
    const std::string sent = std::exchange(m_sent, "");
    if (sent.empty()) return;
    m_wait->end(WaitBox::End::Answered);
    if (event.fSuccess) StoredPicture::setKept(sent);
    if (event.fSuccess) return showMessage("splatter.saved.title", LS("splatter.saved.message"));
    showMessage("splatter.notsaved.title", FS(event.stError));
}

// --- points ---

void VoririzezorModule::placeItem() {
    const Xml activity =
        world().getRoomXML().child("VeskActivity").childWith("Activity", "name", TestBridge::PLACE_ITEM);
    m_score += activity.number("points", 0);
    world().keep(MsgTag::kTagMessageRoomActivity, RoomActivity{.score = int(m_score)});
}

void VoririzezorModule::onMessage(const Message& message) {
    const bool fReward = message.getTag() == MsgTag::kTagMessagePowerball;
    if (fReward && isMe(readRecord<AboutUser>(message).userid)) m_score = 0;
}

static const Components::Entry<VoririzezorModule> kVoririzezorModule("voririzezor");

}  // namespace zantalia
