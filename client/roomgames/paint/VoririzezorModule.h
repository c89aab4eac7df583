#pragma once
#include "client/core/time/Delayer.h"
#include "client/rooms/addons/RoomAddOn.h"

namespace runtime {
class Clip;
class StateButton;
}  // namespace runtime

namespace zantalia {

class ButtonOverMessage;
class EventPhotosSaved;
class EventReceivedAlbum;
class FpsCounter;
class MessageHandlerAlbum;
class Slate;
class TestBridge;
class UIPanel;
class WaitBox;

// The Paint Shed: a slate with what lies around it. It keeps the player's picture from one visit to the next, and
// hangs it in his album.
class VoririzezorModule : public RoomAddOn {
public:
    VoririzezorModule();
    ~VoririzezorModule() override;

private:
    using StateButton = runtime::StateButton;

    void onStart() override;
    void onMessage(const Message& message) override;
    void onMyExit() override;

    // --- around the slate ---
    Ref<StateButton> button(const char* name, const char* text, void (VoririzezorModule::*onClick)());
    void buildIntro();
    void buildHelp();
    void leaveIntro();
    void startGame();
    void playGame();
    void openHelp();
    void closeHelp();
    void toggleHelp();
    void playHelp(const char* what);
    bool isHelpOpen() const;
    void chooseBackground();
    void showBackground(std::uint32_t color);
    void updateCursor();
    void onOver(bool fOver);

    // --- the picture ---
    void loadGame();
    void saveGame();
    void generateWorldFromXML(const std::string& document);
    std::string generateXMLFromWorld() const;
    void saveSoon();
    void onErase();
    void eraseAll();
    void update();
    void exit();

    // --- the album ---
    void enableExport(bool fEnable);
    void showUnableSaveMessage();
    void exportPicture();
    void onAlbum(EventReceivedAlbum& event);
    void onSaved(EventPhotosSaved& event);
    void saveVoririzezorFile(int freeSlots);

    void placeItem();

    Ref<runtime::Container> main_;
    Ref<Slate> slate_;
    Ref<UIPanel> panel_;
    Ref<TestBridge> bridge_;      // from the start of the game
    Ref<FpsCounter> fpsCounter_;  // for developers
    Ref<runtime::Sprite> blocker_;
    Ref<runtime::Clip> intro_, help_;
    Ref<StateButton> start_, export_, background_;
    Ref<ButtonOverMessage> message_;
    Ref<MessageHandlerAlbum> album_;
    Ref<Cancellable> saving_;
    double updated_ = 0, score_ = 0;
    bool fOffersStart_ = false, fOver_ = false;
    bool fCanExport_ = true, fAsked_ = false;
    std::string sent_;  // to the album, whose answer is still to come
    Ref<WaitBox> wait_;
};

}  // namespace zantalia
