#include "client/translation/TranslationManager.h"

#include "client/boot/Future.h"
#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/LocaleFont.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/model/Player.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/translation/DialogReview.h"
#include "client/translation/DialogTranslate.h"
#include "client/translation/DialogTranslate2.h"
#include "client/translation/TranslateUtils.h"
#include "runtime/Meant.h"
#include "runtime/StateButton.h"

namespace zantalia {

using namespace runtime;

// --- who may ---

static Ref<TranslationManager>& translationManager() {
    static Ref<TranslationManager> manager;
    return manager;
}

// The player's own details come often. Only another language or another right begins anew.
static const ServerNews::Entry kTranslators(MsgTag::kTagMessageMyDetails, [](Shell& shell, const MessageBody&) {
    const Ref<Player> me = shell.getMe();
    if (me->moderator < Player::kModeratorVolunteer) return;
    Ref<TranslationManager>& manager = translationManager();
    if (!manager) manager = make<TranslationManager>();
    const bool isReviewer = me->moderator >= Player::kModeratorTranslator;
    if (!manager->isEnabledFor(isReviewer, me->translationLocale)) manager->enable(isReviewer, me->translationLocale);
});
static const PlayerReset::Entry kForgetTranslations([] {
    translationManager() = nullptr;
    TranslationInfo::forget();
    TranslateUtils::forgetUpdates();
});

TranslationManager::~TranslationManager() {
    if (menuOwner_) menuOwner_->setContextMenu(nullptr);
    LocaleTextField::isColoredForTranslation_ = false;
}

bool TranslationManager::canTranslate(const std::string& locale) {
    const std::vector<std::string> locales = GlobalStringResources::translateLocales();
    return Future::fEnabled() || std::ranges::find(locales, locale) != locales.end();
}

void TranslationManager::enable(bool isReviewer, const std::string& locale) {
    if (std::exchange(wanted_, locale) != locale) TranslateUtils::forgetUpdates();
    locale_ = locale.empty() ? GlobalStringResources::getLocale() : locale;
    enabled_ = true;
    isReviewer_ = isReviewer;
    info_ = TranslationInfo::init(locale);
    toAsk_.clear();
    if (statesAsked_) std::exchange(statesAsked_, nullptr)->cancel();  // in another language
    keysAsked_.clear();
    asked_.clear();
    startMode();
    // The list of languages may still be on its way.
    GlobalStringResources::bundleGlobal()->listen("languages", this, &TranslationManager::startMode);
}

void TranslationManager::startMode() {
    if (!canTranslate(locale_)) return;
    constexpr int kBeforeAll = 65535;
    Stage& stage = *stageGlobal();
    stage.addEventListener("mouseDown", {this, &TranslationManager::onPress}, true, kBeforeAll);
    addToContextMenu(stage2d());
    for (const char* hover : {"rollOut", "mouseOut", "rollOver", "mouseOver"}) {
        stage.addEventListener(hover, {this, &TranslationManager::onHover}, true, kBeforeAll);
    }
    LocaleFont::ensureFontsLoaded(locale_);
}

// --- the menu ---

Ref<ContextMenuItem> TranslationManager::addItem(ContextMenu& menu, const char* key,
                                                 void (TranslationManager::*chosen)(ContextMenuEvent&)) {
    auto item = make<ContextMenuItem>(LS(key).toString());
    item->listen("menuItemSelect", this, chosen);
    menu.items().push_back(item);
    contextMenuItems_.push_back(item);
    return item;
}

// Fingers have no Alt key.
static std::string textCaption(bool fReview) {
    if (Plat::current().fSupportsTouchInput()) {
        return LS(fReview ? "translate.menu.review_touch" : "translate.menu.translate_touch").toString();
    }
    return LS(fReview ? "translate.menu.review" : "translate.menu.translate").toString();
}

void TranslationManager::addToContextMenu(Container* target) {
    if (!enabled_ || !canTranslate(locale_) || !contextMenuItems_.empty()) return;
    mode_ = kModeTranslate;
    auto menu = make<ContextMenu>();
    menu->listen("menuSelect", this, &TranslationManager::onMenu);
    textItem_ = addItem(*menu, "translate.menu.translate", &TranslationManager::onTextItem);
    textItem_->setCaption(textCaption(false));
    if (isReviewer_) modeItem_ = addItem(*menu, "translate.menu.review_mode", &TranslationManager::onModeItem);
    addItem(*menu, "translate.menu.by_key", &TranslationManager::onListItem);
    colorItem_ = addItem(*menu, "translate.menu.color", &TranslationManager::onColorItem);
    target->setContextMenu(menu);
    menuOwner_ = target;

    Stage& stage = *stageGlobal();
    const auto follow = [this](MouseEvent& event) { lastMouse_ = event.stagePosition(); };
    stage.addEventListener("mouseMove", {this, follow}, true);
    stage.addEventListener("touchBegin", {this, [this] { fFinger_ = true; }}, true);
    stage.addEventListener("touchEnd", {this, [this] { fFinger_ = false; }}, true);
}

// Whoever has chosen no language since has no menu.
void TranslationManager::onMenu() {
    fMenuByFinger_ = std::exchange(fFinger_, false);
    for (const Ref<ContextMenuItem>& item : contextMenuItems_) item->setVisible(canTranslate(locale_));
}

void TranslationManager::updateCaptions() {
    const bool fReview = mode_ == kModeReview;
    textItem_->setCaption(textCaption(fReview));
    if (modeItem_) {
        modeItem_->setCaption(LS(fReview ? "translate.menu.translate_mode" : "translate.menu.review_mode").toString());
    }
    setMeant(*stage2d(), Meant::Pale, colorText_);  // what can't be translated turns red wherever it stands
    colorItem_->setCaption(LS(colorText_ ? "translate.menu.normal" : "translate.menu.color").toString());
}

void TranslationManager::onModeItem(ContextMenuEvent&) {
    closeDialog();
    mode_ = mode_ == kModeTranslate ? kModeReview : kModeTranslate;
    updateCaptions();
}

// The first match in the tree, from the top of what is drawn.
static DisplayObject* findDisplayObject(DisplayObject* root, const std::function<bool(DisplayObject&)>& isWanted) {
    if (!root || isWanted(*root)) return root;
    const auto* container = dynamic_cast<const Container*>(root);
    if (!container) return nullptr;
    const std::vector<Ref<DisplayObject>>& children = container->children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (DisplayObject* found = findDisplayObject(child->get(), isWanted)) return found;
    }
    return nullptr;
}

template <class T>
static T* findFirst(DisplayObject* root) {
    return dynamic_cast<T*>(findDisplayObject(root, [](DisplayObject& object) { return dynamic_cast<T*>(&object); }));
}

void TranslationManager::onTextItem(ContextMenuEvent& event) {
    closeDialog();
    // A finger has opened something by now: the text is chosen by the next tap.
    if (fMenuByFinger_) {
        fNextTap_ = true;
        return;
    }
    DisplayObject* meant = event.mouseTarget();
    if (meant && !meant->stage()) {
        auto* field = findFirst<LocaleTextField>(meant);
        if (mode_ == kModeReview ? requestTranslations(field) : translateTextField(field)) return;
    }
    chooseAtPoint(lastMouse_);
}

// --- a click with Alt ---

void TranslationManager::onHover(MouseEvent& event) {
    if (event.altKey() && canTranslate(locale_)) event.stopImmediatePropagation();
}

void TranslationManager::onPress(MouseEvent& event) {
    const bool fTap = std::exchange(fNextTap_, false);
    if ((!event.altKey() && !fTap) || event.shiftKey() || !canTranslate(locale_)) return;
    closeDialog();
    if (!chooseAtPoint(event.stagePosition())) return;
    objectClickedOn_ = event.target();
    event.stopImmediatePropagation();
    stageGlobal()->addEventListener("click", {this, &TranslationManager::onClick}, true);
}

// The click that follows belongs to the press.
void TranslationManager::onClick(MouseEvent& event) {
    if (objectClickedOn_ == event.target()) event.stopImmediatePropagation();
    stageGlobal()->removeEventListener("click", {this, &TranslationManager::onClick}, true);
}

// --- the text that is meant ---

// Also inside buttons, whose looks are no children.
static std::vector<TextField*> textFieldsIn(DisplayObject* object) {
    std::vector<TextField*> fields;
    if (auto* field = dynamic_cast<TextField*>(object)) fields.push_back(field);
    if (const auto* button = dynamic_cast<const StateButton*>(object)) {
        if (auto* field = findFirst<TextField>(button->upState().get())) fields.push_back(field);
    }
    return fields;
}

TextField* TranslationManager::getTextFieldAtPoint(Point at) const {
    TextField* fallback = nullptr;
    for (double dy : {0, -5, 5}) {
        for (DisplayObject* object : stageGlobal()->objectsUnderPoint(at + Point{0, dy})) {
            for (TextField* field : textFieldsIn(object)) {
                if (field->text().empty()) continue;
                if (dynamic_cast<LocaleTextField*>(field)) return field;
                if (!fallback) fallback = field;
            }
        }
    }
    TextField* shown = getToolTip();
    return shown ? shown : fallback;
}

TextField* TranslationManager::getToolTip() const {
    for (const char* name : {"ToolTip", "LevelItemCallout", "PlacesMenuCallout"}) {
        DisplayObject* found = findDisplayObject(
            stageGlobal(), [&](DisplayObject& object) { return object.visible() && object.className() == name; });
        if (found) return findFirst<TextField>(found);
    }
    return nullptr;
}

bool TranslationManager::canTranslateTextField(TextField* field) const {
    auto* shown = dynamic_cast<LocaleTextField*>(field);
    if (!shown || (!shown->isLocalized() && !makeTextFieldTranslatable(*shown))) return false;
    return info_->canTranslate(TranslateUtils::getKey(shown->getText()->key()));
}

// What shows one of the program's texts without its key gets it.
bool TranslationManager::makeTextFieldTranslatable(LocaleTextField& field) const {
    if (field.type() == TextField::Type::Input || field.isLocalized()) return false;
    const auto isWording = [](std::string_view key) {
        const TranslationInfo* info = TranslationInfo::getInstance();
        return !key.starts_with("game") && (!key.starts_with("item") || info->canTranslateItemNames());
    };
    const std::string text = HelperString::trim(field.text());
    const auto key = text.empty() ? std::nullopt : GlobalStringResources::bundleGlobal()->lookupKey(text, isWording);
    if (!key || !info_->canTranslate(TranslateUtils::getKey(*key))) return false;
    field.setLocaleText(LS(*key));
    return true;
}

bool TranslationManager::chooseAtPoint(Point at) {
    return mode_ == kModeReview ? reviewTextFieldAtPoint(at) : translateTextFieldAtPoint(at);
}

bool TranslationManager::translateTextFieldAtPoint(Point at) {
    TextField* field = getTextFieldAtPoint(at);
    if (!field) {
        say(LS("translate.notext"));
        return false;
    }
    auto* shown = dynamic_cast<LocaleTextField*>(field);
    const std::string key = shown && shown->isLocalized() ? TranslateUtils::getKey(shown->getText()->key()) : "";
    const std::string source = info_->getTranslationSource(key);
    if (info_->isTranslated(key) || source == "prod" || source == "playtest") {
        constexpr int kLongest = 60;
        const std::string text = field->text();
        const bool fLong = utf16Length(text) > kLongest;
        const std::string begin = std::string(utf16Prefix(text, kLongest)) + (fLong ? "..." : "");
        say(LS("translate.translated", begin));
        return false;
    }
    if (translateTextField(shown)) return true;
    sayCannotTranslate(field->text());
    return false;
}

bool TranslationManager::translateTextField(LocaleTextField* field) {
    if (!canTranslateTextField(field)) return false;
    closeDialog();
    auto dialog = make<DialogTranslate>(field, locale_, isReviewer_);
    const bool fMouse = field->mouseEnabled();
    field->setMouseEnabled(false);
    open(dialog, dialogX_, dialogY_);
    enableList(false);
    const auto closed = [this, fMouse, field = Weak<LocaleTextField>(field), dialog = dialog.get()] {
        if (field) field->setMouseEnabled(fMouse);
        dialogX_ = int(dialog->x() + dialog->width() / 2);
        dialogY_ = int(dialog->y() + dialog->height() / 2);
        dialog_ = nullptr;
        colorAfterDialog(field.get());
        enableList(true);
    };
    dialog->listen("close", this, closed);
    return true;
}

// --- reviews ---

bool TranslationManager::reviewTextFieldAtPoint(Point at) {
    TextField* field = getTextFieldAtPoint(at);
    if (!field) {
        say(LS("translate.notext"));
        return false;
    }
    if (requestTranslations(dynamic_cast<LocaleTextField*>(field))) return true;
    sayCannotTranslate(field->text());
    return false;
}

bool TranslationManager::requestTranslations(LocaleTextField* field) {
    if (!canTranslateTextField(field)) return false;
    reviewTarget_ = field;
    request(field->getText()->key());
    return true;
}

void TranslationManager::request(const std::string& key) {
    TranslateUtils::requestTranslation(
        key, locale_, {this, [this](SretvalOf<ProposalList>& told) { receivedTranslations(told); }});
}

// Long texts come in parts, asked for one after the other.
void TranslationManager::receivedTranslations(const ProposalList& told) {
    const std::string &key = told.key, &locale = told.locale;
    const int part = TranslateUtils::getPartFromKey(key);
    const auto askFor = [&](int next) { request(TranslateUtils::makePartKey(key, next)); };
    if (part > 1) {
        if (!fGathering_) return;
        for (const Proposal& one : told.all) {
            const auto piece = ProposedTranslation::from(one);
            for (ProposedTranslation& proposal : proposedTranslations_) {
                if (proposal.concat(part, piece)) break;
            }
        }
        return told.all.empty() ? finishProposals(key, locale) : askFor(part + 1);
    }
    proposedTranslations_.clear();
    fGathering_ = true;
    bool fClosed = false;
    for (const Proposal& one : told.all) {
        const ProposedTranslation& proposal = proposedTranslations_.emplace_back(ProposedTranslation::from(one));
        if (proposal.rating != TranslationInfo::kRatingBest) continue;
        info_->setAcceptedTranslation(key, proposal.text);
        fClosed = fClosed || proposal.reviewerID > 0;
    }
    if (fClosed && !isReviewer_) {
        reviewTarget_ = nullptr;
        const std::string chosen = info_->getAcceptedTranslation(TranslateUtils::getKey(key));
        return say(LS("translate.closed", chosen));
    }
    constexpr int kStoredWhole = 800;
    const std::string english = getEnglishString(TranslateUtils::getKey(key)).value_or("");
    if (utf16Length(english) > kStoredWhole) return askFor(2);
    finishProposals(key, locale);
}

void TranslationManager::finishProposals(const std::string& key, const std::string& locale) {
    fGathering_ = false;
    reviewTranslations(TranslateUtils::getBaseKeyFromKey(key), proposedTranslations_, locale);
}

void TranslationManager::reviewTranslations(const std::string& key, Proposals proposals, const std::string& locale) {
    Ref<LocaleTextField> target = reviewTarget_.lock();
    if (target && !target->isLocalized()) target.reset();  // it says something else by now, that has no key
    if (target && target->getText()->key() != key) return;
    const auto inUse = info_->getTranslatedString(TranslateUtils::getKey(key));
    const auto isInUse = [&](const ProposedTranslation& proposal) { return proposal.text == inUse; };
    if (inUse && std::ranges::none_of(proposals, isInUse)) proposals.push_back({.text = *inUse});
    closeDialog();
    auto dialog = target ? make<DialogReview>(target, proposals, locale, isReviewer_)
                         : make<DialogReview>(key, proposals, locale, isReviewer_);
    dialog->listen(DialogReview::TRANSLATE, this, [this, target = Weak<LocaleTextField>(target)] {
        if (target) translateTextField(target.get());
    });
    dialog->listen("close", this, [this, target = Weak<LocaleTextField>(target)] {
        dialog_ = nullptr;
        reviewTarget_ = nullptr;
        colorAfterDialog(target.get());
        enableList(true);
    });
    open(dialog, 495, 330);
    enableList(false);
}

// --- dialogs ---

void TranslationManager::enableList(bool fEnable) {
    if (dialog2_) fEnable ? dialog2_->enable() : dialog2_->disable();
}

void TranslationManager::closeDialog() {
    const Ref<DialogBase2> dialog = std::exchange(dialog_, nullptr);
    if (dialog && dialog->stage()) dialog->close();
}

void TranslationManager::open(const Ref<DialogBase2>& dialog, int x, int y) {
    dialog_ = dialog;
    dialog->show(stage2d(), x, y);
}

void TranslationManager::say(const FString& message) {
    closeDialog();
    auto box = make<DialogMessageBox>(nullptr, message);
    box->setName(TranslateUtils::kDoNotColor);
    open(box, 495, 330);
}

void TranslationManager::sayCannotTranslate(const std::string& text) {
    const char* reason =
        TranslateUtils::isGameName(text)       ? "translate.cannot.game"
        : TranslateUtils::isReservedWord(text) ? "translate.cannot.reserved"
        : TranslateUtils::isItemName(text)
            ? "translate.cannot.item"
            : nullptr;
    const std::string why = reason ? LS(reason, text).toString() : "";
    say(LS("translate.cannot", text).toString() + why);
}

// --- for the dialogs ---

std::optional<std::string> TranslationManager::getEnglishString(
    const std::string& key, const std::vector<std::string>& params) {
    const TranslationInfo* info = TranslationInfo::getInstance();
    return info ? info->getEnglishString(key, params) : std::nullopt;
}

void TranslationManager::incrementSubmissionCount(const std::string& key) {
    TranslationInfo* info = TranslationInfo::getInstance();
    if (info) info->incrementSubmissionCount(TranslateUtils::getKey(key));
}

void TranslationManager::reject(const std::string& key) {
    TranslationInfo* info = TranslationInfo::getInstance();
    if (!info) return;
    info->setRating(TranslateUtils::getKey(key), TranslationInfo::kRatingRejected);
    info->setAcceptedTranslation(key, "");
}

void TranslationManager::accept(const std::string& key, const std::string& translation) {
    TranslationInfo* info = TranslationInfo::getInstance();
    if (!info) return;
    info->setRating(TranslateUtils::getKey(key), TranslationInfo::kRatingBest);
    info->setAcceptedTranslation(key, translation);
}

int TranslationManager::getNumStrings() {
    const TranslationInfo* info = TranslationInfo::getInstance();
    return info ? info->getStringCount() : 0;
}

int TranslationManager::getNumTranslateableStrings() {
    const TranslationInfo* info = TranslationInfo::getInstance();
    return info ? info->getTranslateableStringCount() : 0;
}

}  // namespace zantalia
