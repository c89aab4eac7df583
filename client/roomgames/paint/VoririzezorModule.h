#pragma once
#include "client/core/helpers/Delayer.h"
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

    Ref<runtime::Container> m_main;
    Ref<Slate> m_slate;
    Ref<UIPanel> m_panel;
    Ref<TestBridge> m_bridge;      // from the start of the game
    Ref<FpsCounter> m_fpsCounter;  // for developers
    Ref<runtime::Sprite> m_blocker;
    Ref<runtime::Clip> m_intro, m_help;
    Ref<StateButton> m_start, m_export, m_background;
    Ref<ButtonOverMessage> m_message;
    Ref<MessageHandlerAlbum> m_album;
    Ref<Cancellable> m_saving;
    double m_updated = 0, m_score = 0;
    bool m_fOffersStart = false, m_fOver = false;
    bool m_fCanExport = true, m_fAsked = false;
    std::string m_sent;  // to the album, whose answer is still to come
    Ref<WaitBox> m_wait;
};

}  // namespace zantalia
