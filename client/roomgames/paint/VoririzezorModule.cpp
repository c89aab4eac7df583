/*
 * Runs the paint game in its room: it sets slate, panel, help and intro together, drives the
 * simulation, stores the picture and sends it to the album. The bridge exists only from startGame,
 * after the intro, until onMyExit; handlers that may be called later than that check bridge_
 * first. The picture travels as XML text, read into the bridge by loadGame and written from it for
 * every save. An export goes in two rounds: the album's answer tells how much room is left, then
 * the picture is sent, and a second answer says whether it was saved.
 */
#include "client/roomgames/paint/VoririzezorModule.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/time/EnterFrameHelper.h"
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

// 1000 / 30 divides integers and gives 33, a little less than the 33.3 ms between frames at 30 a
// second, so none of those is passed over for being a fraction early.
static constexpr double kIntroLeaves = 500, kShortestFrame = 1000 / 30, kSavedAfter = 3000;
static constexpr int kMostTools = 300;
static constexpr std::size_t kLongestText = 65535;  // that a message carries
static constexpr char kToolCursor[] = "paint tool", kNoTool[] = "no paint tool";
static constexpr Point kPanel{-104, 64};  // between the slate and the wall's edge

VoririzezorModule::VoririzezorModule()
    : main_(addChild(ArtLibrary::create<Container>("Voririzezor_Main"))),
      slate_(make<Slate>()),
      panel_(make<UIPanel>()),
      blocker_(make<Sprite>()) {}

VoririzezorModule::~VoririzezorModule() = default;

// --- what lies around the slate ---

static void setButtonText(const StateButton& button, const FString& text) {
    // Each look has a text field of its own, so a text set in one alone would change back as soon
    // as the pointer moves over the button.
    for (const Ref<DisplayObject>& look : {button.upState(), button.overState(), button.downState()}) {
        auto* parts = dynamic_cast<Container*>(look.get());
        // Walks a copy of the children, since replacing a field may alter the list itself. A look
        // that is no container gives an empty one.
        for (const Ref<DisplayObject>& part :
             parts ? std::vector(parts->children()) : std::vector<Ref<DisplayObject>>()) {
            if (auto* field = dynamic_cast<TextField*>(part.get())) LocaleTextField::replaceTextField(field, text);
        }
    }
}

// While it is selected a button shows its pressed look; the area that takes the pointer keeps the other.
static void selectButton(StateButton& button, bool fSelected) {
    // Whether it is selected is read from the looks themselves. Selecting twice must do nothing:
    // the second time would put the pressed look into the hit area, and the normal one, which is
    // kept there, would be lost.
    const bool fNow = button.upState() == button.downState();
    if (fSelected == fNow) return;
    if (fSelected) {
        button.setHitTestState(button.upState());
        button.setUpState(button.downState());
    } else {
        button.setUpState(button.hitTestState());
    }
}

// The name has to be that of a StateButton directly in the main drawing, as the result is used
// unchecked.
Ref<StateButton> VoririzezorModule::button(const char* name, const char* text, void (VoririzezorModule::*onClick)()) {
    auto button = Ref<StateButton>(dynamic_cast<StateButton*>(main_->childByName(name)));
    setButtonText(*button, LS(text));
    button->setUseHandCursor(true);
    button->listen("click", this, onClick);
    return button;
}

void VoririzezorModule::onStart() {
    button("exitButton", "splatter.btn.exit", &VoririzezorModule::exit);
    button("eraseButton", "splatter.btn.eraseall", &VoririzezorModule::onErase);
    button("helpButton", "splatter.btn.help", &VoririzezorModule::toggleHelp);
    export_ = button("exportButton", "splatter.btn.export", &VoririzezorModule::exportPicture);
    background_ = button("backgroundButton", "splatter.btn.backgroundcolor", &VoririzezorModule::chooseBackground);
    start_ = button("m_startButtomInstance", "splatter.clicktostart", &VoririzezorModule::playGame);

    panel_->setPosition(kPanel.x, kPanel.y);
    panel_->listen(UIPanel::TOOL_CHANGED, this, &VoririzezorModule::updateCursor);
    // Serves choice and cancel alike, because it asks for the background that the bridge really
    // has and not for the one last looked at.
    const auto showChosen = [this] {
        showBackground(panel_->getBackgroundColor());
        selectButton(*background_, false);
    };
    panel_->listen(UIPanel::BACKGROUND_CHANGE, this, showChosen);
    panel_->listen(UIPanel::BACKGROUND_CANCEL, this, showChosen);
    panel_->listen(UIPanel::BACKGROUND_SELECT, this, [this] { showBackground(panel_->getTempBackgroundColor()); });
    // Added before startGame makes the bridge, so it hears a press before listeners that join the
    // slate later, and stopImmediatePropagation keeps the press from them.
    slate_->listen("mouseDown", this, [this](Event& press) {  // beside an open drawer: only closes it
        if (!panel_->isSwatchOpen()) return;
        panel_->closeSwatch();
        press.stopImmediatePropagation();
    });
    slate_->listen("rollOver", this, [this] { onOver(true); });
    slate_->listen("rollOut", this, [this] { onOver(false); });
    addChild(slate_);
    addChild(panel_);
    if (world().isFutureEnabled()) {
        fpsCounter_ = addChild(make<FpsCounter>());
        fpsCounter_->setPosition(4, Slate::kHeight - 44);
    }
    // Later children lie above earlier ones: the help covers slate and panel, and the intro covers
    // the help.
    buildHelp();
    buildIntro();

    message_ = addChild(make<ButtonOverMessage>(
        FS(LS("splatter.noexport.message1").toString() + "\n" + LS("splatter.noexport.message2").toString())));
    export_->listen("rollOver", this, [this] {
        if (!fCanExport_) showUnableSaveMessage();
    });

    album_ = make<MessageHandlerAlbum>();
    album_->listen(EventReceivedAlbum::RECEIVED_ALBUM, this, &VoririzezorModule::onAlbum);
    album_->listen(EventPhotosSaved::PHOTOS_SAVED, this, &VoririzezorModule::onSaved);
}

void VoririzezorModule::buildIntro() {
    DrawUtils::fillRect(blocker_->graphics(), -112, -41, 990, 658, 0, 0);
    // Lies over slate, panel and help and takes the pointer until startGame removes it. Without it
    // the tools could be clicked while the panel still has no bridge.
    addChild(blocker_);
    intro_ = Ref<Clip>(dynamic_cast<Clip*>(main_->childByName("introAnim")));
    intro_->gotoAndStop(1);
    intro_->setFrameScript(intro_->totalFrames(), {intro_.get(), &Clip::stop});
    // Adding them here takes both out of the main drawing, so that they lie above the blocker.
    addChild(intro_);
    addChild(start_);
    start_->setVisible(false);
    auto* board = dynamic_cast<Container*>(intro_->childByName("mcIntro"));
    // The names serve twice, for the field in the drawing and for the end of the text's key, as in
    // "splatter.intro.title".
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
    // The intro stands still until it is left, so a clip that plays means a second click; letting
    // that through would start the game twice.
    if (intro_->isPlaying()) return;
    intro_->gotoAndPlay("introOut");
    Delayer::call(kIntroLeaves, {this, &VoririzezorModule::startGame});
}

void VoririzezorModule::startGame() {
    // The player may have left during the half second that the intro takes to go.
    if (!isHere()) return;
    for (const Ref<DisplayObject>& part : {Ref<DisplayObject>(blocker_), Ref<DisplayObject>(intro_)}) {
        part->removeFromParent();
    }
    bridge_ = make<TestBridge>(*slate_);
    // Comes before loadGame, which reads the background colour through the panel.
    panel_->setApp(bridge_);
    loadGame();
    // Listens only after loading, so that building the stored picture does not itself ask for a
    // save.
    bridge_->listen(TestBridge::CHANGE, this, &VoririzezorModule::saveSoon);
    // The program may not come back from these, so there is no waiting as in saveSoon. The stage
    // can still report them after the player has left, when there is no bridge.
    for (const char* end : {"deactivate", "background", "quit"}) {
        stageGlobal()->listen(end, this, [this] {
            if (bridge_) saveGame();
        });
    }
    bridge_->listen(TestBridge::PLACE_ITEM, this, &VoririzezorModule::placeItem);
    bridge_->listen(TestBridge::COLOR_CHANGED, this, &VoririzezorModule::updateCursor);
    bridge_->listen(TestBridge::AIMING, this, &VoririzezorModule::updateCursor);
    updateCursor();
    EnterFrameHelper::addListener({this, &VoririzezorModule::update});
}

void VoririzezorModule::update() {
    if (fpsCounter_) fpsCounter_->frame();
    // Where frames come faster than the physics' steps, some pass.
    if (Clock::now() - updated_ < kShortestFrame) return;
    // Counted from this step, not from when it was due. At 50 frames a second they come 20 ms
    // apart: one is passed over, the next at 40 ms is taken, which makes 25 steps a second.
    updated_ = Clock::now();
    bridge_->Update();
    if (fpsCounter_) fpsCounter_->step();
    // Once the ball has run the offer is gone for good, even when the ball stops again.
    fOffersStart_ = fOffersStart_ && !bridge_->isRunning();
    // The button was added above panel and help, so it has to give way while either has something
    // open.
    start_->setVisible(fOffersStart_ && !panel_->isSwatchOpen() && !isHelpOpen());
    panel_->showPlaying(bridge_->isRunning());
}

void VoririzezorModule::playGame() { bridge_->PlayPauseButtonPressed(false); }

void VoririzezorModule::buildHelp() {
    help_ = Ref<Clip>(dynamic_cast<Clip*>(main_->childByName("mcHelpScreen")));
    help_->gotoAndStop(1);
    help_->setVisible(false);
    // Opening plays up to the frame before "close" and waits there: with "close" at frame 20 it
    // stops at 19. Closing plays from the label to the last frame, whose script hides the clip.
    help_->setFrameScript(help_->labelFrame("close") - 1, {help_.get(), &Clip::stop});
    help_->setFrameScript(help_->totalFrames(), {help_.get(), [help = help_.get()] {
                                                     help->stop();
                                                     help->setVisible(false);
                                                 }});
    addChild(help_);
    auto* panel = dynamic_cast<Container*>(help_->childByName("mcHelp"));
    auto* close = dynamic_cast<StateButton*>(panel->childByName("mcClose"));
    close->setUseHandCursor(true);
    close->listen("click", this, &VoririzezorModule::closeHelp);
}

void VoririzezorModule::openHelp() {
    panel_->closeSwatch();
    // Visible first, because playHelp asks isHelpOpen for the look of the button, and that needs
    // both visibility and label.
    help_->setVisible(true);
    playHelp("open");
}
void VoririzezorModule::closeHelp() {
    playHelp("close");  // hides it in the end
}
void VoririzezorModule::toggleHelp() { isHelpOpen() ? closeHelp() : openHelp(); }

void VoririzezorModule::playHelp(const char* what) {
    help_->gotoAndPlay(what);
    // Comes after the jump, so that the label is already the new one.
    selectButton(static_cast<StateButton&>(*main_->childByName("helpButton")), isHelpOpen());
}
// Being visible is not enough, as the clip still is while it closes. A click on the button in that
// time therefore opens it again.
bool VoririzezorModule::isHelpOpen() const { return help_->visible() && help_->currentLabel() == "open"; }

void VoririzezorModule::chooseBackground() {
    panel_->showBackgroundColorSwatch();
    // The call before also closes a drawer that was open, so the panel is asked what came of it.
    selectButton(*background_, panel_->isSwatchOpen());
}

void VoririzezorModule::showBackground(std::uint32_t color) {
    main_->childByName("mcBGColorSwatch")->setColorTransform(ColorTransform::tint(color));
}

// --- the pointer: over the slate it is the tool in use ---

void VoririzezorModule::onOver(bool fOver) {
    // Before the game has started there is no tool to show, so the pointer stays as it is.
    fOver_ = fOver && bridge_;
    if (!fOver_ && bridge_) saveGame();  // he may go to his album, and on with another picture
    // Climbs to the nearest room object around the module and sets the cursor there; an empty name
    // takes the tool away again.
    for (DisplayObject* object = parent(); object; object = object->parent()) {
        if (auto* holder = dynamic_cast<RoomObject*>(object)) return holder->setCursor(fOver_ ? kToolCursor : "");
    }
}

void VoririzezorModule::updateCursor() {
    WorldCursor* cursor = WorldCursor::getInstance();
    if (!cursor) return;
    // Made anew each time, since the tint belongs to this one drawing and tool or colour may have
    // changed.
    const Ref<DisplayObject> icon = ArtLibrary::create(Tools::iconOf(bridge_->getPaintMode()));
    if (auto* clip = dynamic_cast<Clip*>(icon.get())) clip->gotoAndStop(1);
    TestBridge::tintIcon(*icon, bridge_->getCurrentColor());
    cursor->setCustomCursor(icon, kToolCursor);
    // The icon is always registered, but shown only over the slate. While a cannon is being aimed
    // the other name replaces it, for which no icon is set here.
    if (fOver_) cursor->show(bridge_->isAiming() ? kNoTool : kToolCursor);
}

// --- the picture ---

void VoririzezorModule::loadGame() {
    const std::string own = StoredPicture::load();
    if (own.empty()) {
        // Without a stored picture the room's own is taken, which may stand there as elements or
        // as plain text.
        const Xml room = world().getRoomXML().child("VoririzeZor");
        generateWorldFromXML(room.child() ? room.write() : room.text());
        // Written back from the world and not passed on as it was read, so that it has the same
        // form as what saveGame stores later.
        StoredPicture::setKept(generateXMLFromWorld());
    } else {
        // Asked before setKept below can change the answer.
        const bool fKept = !StoredPicture::isOnlyHere();
        generateWorldFromXML(own);
        if (fKept) StoredPicture::setKept(generateXMLFromWorld());
        enableExport(StoredPicture::isOwn());
    }
    fOffersStart_ = own.empty();
    showBackground(panel_->getBackgroundColor());
}

void VoririzezorModule::saveGame() { StoredPicture::save(generateXMLFromWorld()); }

void VoririzezorModule::generateWorldFromXML(const std::string& document) {
    // buildWorld adds to what is there, so the bridge has to be empty, as it is when loadGame
    // calls this.
    bridge_->buildWorld(Course::read(document));
}
std::string VoririzezorModule::generateXMLFromWorld() const { return bridge_->getCourse().write(); }

// The player may close the window, and nobody hears of it.
void VoririzezorModule::saveSoon() {
    // Each change starts the wait afresh: changes at 0, 1 and 2 seconds give one save, at 5.
    if (saving_) saving_->cancel();
    const auto save = [this] {
        if (bridge_) saveGame();
    };
    saving_ = Delayer::call(kSavedAfter, {this, save});
}

// A finger that wants to keep an hour's work may slip to here.
void VoririzezorModule::onErase() {
    const Course course = bridge_->getCourse();
    // Asks only on a touch screen, and only if there are tools or lines in a picture that can be
    // exported; otherwise the slate is cleared at once.
    const bool fWork = fCanExport_ && !(course.tools.empty() && course.lines.empty());
    if (!fWork || stageGlobal()->fingerSize() == 0) return eraseAll();
    const auto erase = [this] {
        // The answer may come after the player has left.
        if (bridge_) eraseAll();
    };
    ask(LS("splatter.btn.eraseall"), LS("splatter.eraseall"), {this, erase}, this);
}

void VoririzezorModule::eraseAll() {
    bridge_->clearAll();
    StoredPicture::becomeOwn();
    // The empty slate is set as kept, so this has to follow clearAll.
    StoredPicture::setKept(generateXMLFromWorld());
    enableExport(true);
}

// Nothing is saved here; onMyExit does that.
void VoririzezorModule::exit() { world().gotoPlace("pier"); }

void VoririzezorModule::onMyExit() {
    // There is no bridge if the player leaves during the intro. Otherwise the picture is written
    // before the simulation stops, and the frame listener has to go because update uses bridge_
    // unchecked.
    if (bridge_) {
        saveGame();
        bridge_->stopSimulation();
        bridge_->RemoveMouseEvents();
        EnterFrameHelper::removeListener({this, &VoririzezorModule::update});
    }
    onOver(false);
    world().stopSound();
    if (album_) album_->close();
    // Last, as the steps above still need it. From here on the checks in the delayed save, the
    // question and the stage's listeners hold them back.
    bridge_ = nullptr;
}

// --- the album ---

void VoririzezorModule::enableExport(bool fEnable) {
    // The button only fades and still takes clicks, so that exportPicture can explain why nothing
    // is sent.
    fCanExport_ = fEnable;
    export_->setAlpha(fEnable ? 1 : 0.3);
}

void VoririzezorModule::showUnableSaveMessage() {
    message_->showAt({export_->x() + export_->width() / 2, export_->y() - 6});
}

void VoririzezorModule::exportPicture() {
    if (!fCanExport_) return showUnableSaveMessage();
    fAsked_ = true;
    sent_.clear();  // the answer may have been lost
    wait_ = WaitBox::open({.fGame = false});
    album_->requestAlbum(myId());
}

void VoririzezorModule::onAlbum(EventReceivedAlbum& event) {
    // An answer about somebody else leaves fAsked_ set, and one that was not asked for here is
    // ignored.
    if (!isMe(event.userid) || !std::exchange(fAsked_, false)) return;
    saveVoririzezorFile(event.cphotoMaxCapacity - event.cphotoCurrent);
    // If something was sent, the box stays until onSaved; if not, no second answer will come to
    // end it.
    if (sent_.empty()) wait_->end(WaitBox::End::Answered);
}

static void showMessage(const char* title, const FString& message) {
    make<DialogMessageBox>(LS(title), message, std::nullopt, 350)->showModal();
}

void VoririzezorModule::saveVoririzezorFile(int freeSlots) {
    if (freeSlots == 0) return showMessage("splatter.notsaved.title", LS("splatter.notsaved.message"));
    const std::string document = generateXMLFromWorld();
    // 299 tools still pass, 300 do not.
    if (freeSlots < 0 || bridge_->countTools() >= kMostTools) {
        return showMessage("splatter.notsaved.title", LS("splatter.notsaved.message_full", kMostTools));
    }
    if (document.size() > kLongestText) {
        return showMessage("splatter.notsaved.title", LS("splatter.notsaved.message_long"));
    }
    // Keeps the text that went out, since the player can paint on before the answer comes; onSaved
    // then sets this one as kept and not the newer state.
    if (album_->sendPhoto(*slate_->picture(), document)) sent_ = document;
}

void VoririzezorModule::onSaved(EventPhotosSaved& event) {
    // Taken and cleared in one go, so an answer counts once and one without a picture under way is
    // ignored.
    const std::string sent = std::exchange(sent_, "");
    if (sent.empty()) return;
    wait_->end(WaitBox::End::Answered);
    if (event.fSuccess) StoredPicture::setKept(sent);
    if (event.fSuccess) return showMessage("splatter.saved.title", LS("splatter.saved.message"));
    showMessage("splatter.notsaved.title", FS(event.error));
}

// --- points ---

void VoririzezorModule::placeItem() {
    const Xml activity =
        world().getRoomXML().child("VeskActivity").childWith("Activity", "name", TestBridge::PLACE_ITEM);
    // The room's XML sets the points, 0 if it has none. The total is passed on, not the single
    // gain: at 2 points each the third tool gives 6.
    score_ += activity.number("points", 0);
    world().keep(MsgTag::kTagMessageRoomActivity, RoomActivity{.score = int(score_)});
}

void VoririzezorModule::onMessage(const Message& message) {
    const bool fReward = message.getTag() == MsgTag::kTagMessagePowerball;
    // The record is read only if the tag fits, as another message would hold something else.
    if (fReward && isMe(readRecord<AboutUser>(message).userid)) score_ = 0;
}

// Registers the module under its name when the program starts, before main runs.
static const Components::Entry<VoririzezorModule> kVoririzezorModule("voririzezor");

}  // namespace zantalia
