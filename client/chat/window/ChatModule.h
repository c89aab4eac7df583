#pragma once
#include "client/boot/Component.h"
#include "client/chat/IChatModule.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class ChatModel;
class ControllerChat;
class SpriteChat;

// The chat window as a module: the place to type, and above it people, lines and whispers. Model and controller stay
// for good, the view is made anew with each look. Raises "resize" then.
class ChatModule : public runtime::Sprite, public IComponent, public IChatModule {
public:
    static constexpr char ST_VERSION[] = "ChatModule v 0.23b";
    static constexpr char ST_LABEL_DAZMORA[] = "qv", ST_LABEL_ZANTALIA[] = "zt";
    static constexpr double MAXIMUM = -1;
    static constexpr double DTICK_PAUSE_BEFORE_DISMISSING_CHAT_BUBBLE = 600;

    // A window that stands alone, with nobody around, shows what is typed into it.
    explicit ChatModule(bool fLocalTest = false);
    ~ChatModule() override;
    bool initComponent() override;
    void close();

    // --- what the shell asks for ---
    void chatModuleHandleMessage(Message& message) override;
    void beginLine() override;
    void whisperChatTo(int userid) override;
    void respondToQuestion(int userid, const std::string& question) override;
    void refreshGroup(const std::vector<int>& rguserid) override;
    void setChatRoomAnswers(const std::map<int, int>& mapUseridToAnswer) override;
    void showChatWindow() override;
    void hideChatWindow() override;
    void openChatFullScreen() override { openChatWindow(MAXIMUM, MAXIMUM); }
    bool openChatWindow(double height = 0, double width = 0) override;
    bool closeChatWindow(bool fSnapClosed = false) override;
    void hideChatSettingsButton() override;
    void showChatSettingsButton() override;
    void update() override;
    void fit() override;
    void setFontSettings(IFontSettings* fontSettings) override;
    bool fCompressedView() const override { return fCompressed_; }
    void setFCompressedView(bool fCompressed) override;
    bool fAlternateChat() const override { return fAlternate_; }
    void setFAlternateChat(bool fAlternate) override;

    // --- for what is inside ---
    const Ref<ChatModel>& model() const { return model_; }
    const Ref<ControllerChat>& controller() const { return controller_; }
    const Ref<SpriteChat>& view() const { return view_; }
    bool fLocalTest() const { return fLocalTest_; }
    bool fHidden() const { return fHidden_; }  // the pane, while it counts as open
    std::string stWorldLabel() const;
    bool fFutureEnabled() const;
    void chatModuleDispatchMessage(const std::string& message, int userid, int useridTo = 0,
                                   bool fWhisperChatOpen = false, bool fIsGroupMessage = false);
    void openChatSettingsClicked();
    void openMiniProfile(int userid, double dx = 0, double dy = 0, bool fromPublic = false);
    void dismissChatBubble(int userid);
    void toggleChatWindow(bool fWindowOpened);
    void addPublicChat(int userid, const std::string& text);
    void updateChatSettingsButton();
    void saveChatHeightAndWidth();
    void restoreChatHeightAndWidth();

    // Of the input line, which is always there.
    double width() const override;

private:
    void build();
    void rebuild();
    void applyFont();

    const bool fLocalTest_;
    bool fCompressed_ = false, fAlternate_ = false, fHidden_ = false;
    runtime::Weak<IFontSettings> fontSettings_;
    Ref<ChatModel> model_;
    Ref<ControllerChat> controller_;
    Ref<SpriteChat> view_;
};

}  // namespace zantalia
