#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/protocol/Sreq.h"
#include "client/translation/ProposedTranslation.h"
#include "client/translation/TranslationInfo.h"
#include "client/ui/DialogBase2.h"
#include "runtime/ContextMenu.h"
#include "runtime/WeakMap.h"

namespace zantalia {

class DialogTranslate2;

// Lets players translate what the program says, and judge what others propose, right where the words stand: from the
// menu of the second button, by a click with Alt, or in a list by key. Colours show how far each text is.
class TranslationManager : public runtime::Shared {
public:
    static constexpr int kModeTranslate = 0, kModeReview = 1;
    static constexpr std::size_t kMaxKeysPerMessage = 200;
    static constexpr std::uint32_t kColorTranslated = 0x009FFF, kColorReview = 0xFFFF00, kColorTranslate = 0x00FF00,
                                   kColorNoTranslate = 0xFF0000;
    using TextField = runtime::TextField;
    using DisplayObject = runtime::DisplayObject;
    using Proposals = std::vector<ProposedTranslation>;

    ~TranslationManager() override;

    // Into the locale, or that of the program without one.
    void enable(bool isReviewer = false, const std::string& locale = {});
    bool isEnabledFor(bool isReviewer, const std::string& locale) const {
        return enabled_ && isReviewer_ == isReviewer && wanted_ == locale;
    }
    static bool canTranslate(const std::string& locale);
    void addToContextMenu(runtime::Container* target);

    bool translateTextField(LocaleTextField* field);
    void reviewTranslations(const std::string& key, Proposals proposals, const std::string& locale);
    void showTranslateByKeyDialog();

    // --- for the dialogs, by the present model ---
    static std::optional<std::string> getEnglishString(const std::string& key,
                                                       const std::vector<std::string>& params = {});
    static void incrementSubmissionCount(const std::string& key);
    static void reject(const std::string& key);
    static void accept(const std::string& key, const std::string& translation);
    static int getNumStrings();
    static int getNumTranslateableStrings();

private:
    // --- the mode ---
    void startMode();
    Ref<runtime::ContextMenuItem> addItem(runtime::ContextMenu& menu, const char* key,
                                          void (TranslationManager::*chosen)(runtime::ContextMenuEvent&));
    void updateCaptions();
    void onMenu();
    void onTextItem(runtime::ContextMenuEvent& event);
    void onModeItem(runtime::ContextMenuEvent&);
    void onListItem(runtime::ContextMenuEvent&) { showTranslateByKeyDialog(); }
    void onColorItem(runtime::ContextMenuEvent&);
    void onPress(runtime::MouseEvent& event);
    void onClick(runtime::MouseEvent& event);
    void onHover(runtime::MouseEvent& event);

    // --- the text that is meant ---
    TextField* getTextFieldAtPoint(runtime::Point at) const;
    TextField* getToolTip() const;
    bool canTranslateTextField(TextField* field) const;
    bool makeTextFieldTranslatable(LocaleTextField& field) const;
    bool chooseAtPoint(runtime::Point at);
    bool translateTextFieldAtPoint(runtime::Point at);
    bool reviewTextFieldAtPoint(runtime::Point at);
    bool requestTranslations(LocaleTextField* field);
    void request(const std::string& key);  // what is proposed for it
    void receivedTranslations(const ProposalList& told);
    void finishProposals(const std::string& key, const std::string& locale);

    void closeDialog();
    void open(const Ref<DialogBase2>& dialog, int x, int y);
    void say(const FString& message);
    void sayCannotTranslate(const std::string& text);
    void enableList(bool fEnable);

    // --- colours (TranslationColors.cpp) ---
    void color(DisplayObject* object);
    void uncolor(DisplayObject* object);
    void colorTextField(TextField& field);
    std::optional<std::uint32_t> colorOf(TextField& field) const;
    void colorAfterDialog(LocaleTextField* field);
    void onAdded(runtime::Event& event);
    void onTextChanged(runtime::Event& event);
    void onEnterFrame();

    // --- how far texts are, and the list by key (TranslationList.cpp) ---
    void ask(const std::string& key);
    void sendStatusRequest();
    void receivedTranslationStatus(const TranslationStates& states);
    std::vector<std::string> getKeys() const;
    std::vector<std::string> checkedKeys();
    bool isListComplete() const;
    std::vector<std::string> updateTranslateByKeyDialog();
    void onChangeFilter();
    static bool matchesFilter(const std::string& key, int filter);

    bool enabled_ = false;
    bool isReviewer_ = false;
    std::string wanted_;  // as it was given
    std::string locale_;  // into which is translated
    Ref<TranslationInfo> info_;
    int mode_ = kModeTranslate;
    std::vector<Ref<runtime::ContextMenuItem>> contextMenuItems_;
    Ref<runtime::ContextMenuItem> textItem_, modeItem_, colorItem_;
    runtime::Weak<runtime::Container> menuOwner_;
    runtime::Point lastMouse_;
    bool fFinger_ = false;  // one rests on the screen
    bool fMenuByFinger_ = false;
    bool fNextTap_ = false;  // chooses the text
    runtime::Weak<const runtime::Shared> objectClickedOn_;

    Ref<DialogBase2> dialog_;
    int dialogX_ = 495, dialogY_ = 320;  // the middle of the next translate dialog
    Ref<DialogTranslate2> dialog2_;
    runtime::Weak<LocaleTextField> reviewTarget_;
    Proposals proposedTranslations_;
    bool fGathering_ = false;  // further parts may come

    bool colorText_ = false;
    bool fColoring_ = false;  // changes of texts are our own
    struct OwnColors {
        std::string text;
        std::vector<std::uint32_t> colors;  // of each 16-bit unit
    };
    void saveColors(const TextField& field);
    runtime::WeakMap<OwnColors> savedTextColors_;
    std::vector<runtime::Weak<TextField>> textFieldsToColor_;

    std::vector<TextKey> toAsk_;
    std::vector<TextKey> keysAsked_;  // of the question that is out
    std::set<std::string> asked_;     // of both
    Ref<Sreq> statesAsked_;           // until they come
    bool hasFilterChanged_ = false;
    std::vector<std::string> keys_;
    std::size_t lastIndex_ = 0;
    std::vector<std::string> keysToCheck_;
};

}  // namespace zantalia
