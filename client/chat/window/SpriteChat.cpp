/*
 * Lays out the chat window: the input line, and above it a pane with the tabbing bar, one of three
 * tabs and the drag handles. Events of the model start the slide that opens or closes the pane,
 * change the tab and refresh the unseen counts. Drags and the module set height, width and
 * partition, which are limited here and then passed to bar and tabs. While slide_ is set, height_
 * is only a passing value and openHeight_ holds the real one. close() must undo the listening,
 * since the model outlives each view.
 */
#include "client/chat/window/SpriteChat.h"

#include "client/assets/ArtLibrary.h"
#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/chat/window/ChatTabs.h"
#include "client/chat/window/DragBar.h"
#include "client/chat/window/SpriteControls.h"
#include "client/chat/window/SpriteTabbingBar.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldCursor.h"

namespace zantalia {

using namespace runtime;

// The lines keep at least twice the least width of the people, and the window stays 4 from the
// left edge of the stage.
static constexpr double kLeastMessages = 2 * SpriteChat::DX_MINIMUM_PARTITION_EDGE, kRoomAtLeft = 4;

static std::string windowArt(const ChatModule& module) {
    return std::string("MC_ChatModule") + (module.fCompressedView() ? "Compressed" : "") +
           (module.fAlternateChat() ? "Alt" : "");
}

SpriteChat::SpriteChat(ChatModule& module)
    : module_(module), art_(addChild(ArtLibrary::create<Container>(windowArt(module)))), pane_(make<Sprite>()) {
    const Ref<ChatModel>& model = module.model();
    model->listen(EventChat::CHAT_WINDOW_TOGGLE, this, &SpriteChat::onToggle);
    model->listen(EventChat::TAB_STATE_CHANGED, this, &SpriteChat::showTab);
    for (const char* type : {EventChatMessage::CHAT_MESSAGE_SENT, EventPlayerUserID::PLAYER_SELECTED}) {
        model->chatlogWhisper->listen(type, this, &SpriteChat::countUnseen);
    }
    model->playerlistWhisper->listen(EventPlayerUserID::PLAYER_REMOVED, this, &SpriteChat::countUnseen);

    controls_ = addChild(make<SpriteControls>(module, *art_));
    pane_->setName("pane");
    // paneX_ keeps the place for an unenlarged pane; fit() reckons from it each time.
    pane_->setX(paneX_ = art_->childByName("tabbingBar")->x());
    tabbing_ = make<SpriteTabbingBar>(module, *this, *art_);
    friends_ = make<SpriteFriendsTab>(module, *this, *art_);
    public_ = make<SpritePublicTab>(module, *this, *art_);
    whisper_ = make<SpriteWhisperTab>(module, *this, *art_);
    // The art's own width is also the least one, and left_ counts from it.
    minimumWidth_ = width_ = tabbing_->widthOfArt();
    height_ = friends_->heightOfArt();
    pane_->addChild(tabbing_);

    addHandle(tabbing_->mcVDragArea(), WorldCursor::ST_CURSOR_RESIZE_VERTICAL, &SpriteChat::dragHeight);
    addHandle(tabbing_->mcHDragArea(), WorldCursor::ST_CURSOR_RESIZE_HORIZONTAL, &SpriteChat::dragWidth);
    // Without this bar partition_ stays empty and updateChatPartition() does nothing.
    if (const Ref<DisplayObject>& bar = tabbing_->mcHPartition()) {
        partition_ = bar->x();
        addHandle(bar, WorldCursor::ST_CURSOR_RESIZE_HORIZONTAL, &SpriteChat::dragPartition);
    }
    if ((corner_ = art_->childByName("crnrDrag"))) {
        // Taken out of the art, since placeCornerHandle() puts it into the pane only while that is
        // open and at rest.
        corner_->removeFromParent();
        addHandle(corner_, WorldCursor::ST_CURSOR_RESIZE_DIAGONAL, &SpriteChat::updateCornerDrag);
    }
    updateHeight();
    updateLeftEdge();
    showTab();
    // A view made while the window is open shows the pane at once, without a slide.
    fShown_ = model->fChatWindowOpen();
    if (fShown_) addChild(pane_);
    placeCornerHandle();
    countUnseen();
    if (module.fHidden()) hideChatWindow();
    for (const char* change : {"softKeyboardActivate", "softKeyboardDeactivate"}) {
        stageGlobal()->listen(change, this, [this] { Delayer::nextFrame({this, &SpriteChat::updateHeight}); });
    }
}

SpriteChat::~SpriteChat() = default;

void SpriteChat::close() {
    const Ref<ChatModel>& model = module_.model();
    model->removeEventListener(EventChat::CHAT_WINDOW_TOGGLE, {this, &SpriteChat::onToggle});
    model->removeEventListener(EventChat::TAB_STATE_CHANGED, {this, &SpriteChat::showTab});
    for (const char* type : {EventChatMessage::CHAT_MESSAGE_SENT, EventPlayerUserID::PLAYER_SELECTED}) {
        model->chatlogWhisper->removeEventListener(type, {this, &SpriteChat::countUnseen});
    }
    model->playerlistWhisper->removeEventListener(EventPlayerUserID::PLAYER_REMOVED, {this, &SpriteChat::countUnseen});
    if (slide_) slide_->stop();
    // A handle closed in the middle of a drag still calls onStopDrag(), so the size is saved.
    for (const Ref<DragBar>& handle : handles_) handle->close();
    controls_->close();
    for (const Ref<ChatTab>& tab : {friends_, public_, Ref<ChatTab>(whisper_)}) tab->close();
    tabbing_->close();
}

// --- size ---

// None while it stands nowhere: then it may be of any size.
std::optional<Point> SpriteChat::origin() const {
    if (!stage()) return std::nullopt;
    return SpriteStage2d::mapCoordToGlobal(this, {0, 0});
}

// Divides distances on the stage into the pane's own units; fit() may have enlarged the pane on
// top of the window's scale.
double SpriteChat::paneScale() const { return matrixTo(stage2d()).a * pane_->scaleX(); }

// The window grows from the lower right corner.
void SpriteChat::fit() {
    constexpr double kOnPhones = 1.3;
    if (!stage()) return;
    // On a phone the pane ends up at a scale of 1.3 or more: at 0.5 it is enlarged 2.6 times, at 2
    // not at all.
    const double larger = TextHelper::isOnPhone() ? std::max(1.0, kOnPhones / matrixTo(stage2d()).a) : 1;
    controls_->enlargeLetters(larger);
    pane_->setScale(larger);
    pane_->setX(inputWidth() - (inputWidth() - paneX_) * larger);
    updateHeight();
    updateLeftEdge();
}

void SpriteChat::setDyChatHeight(double height) {
    // The design height is just a large request; updateHeight() cuts it down to what fits.
    if (height == ChatModule::MAXIMUM) height = SpriteStage2d::designHeight;
    if (slide_) {
        openHeight_ = height;  // it is on its way there
        return;
    }
    height_ = height;
    updateHeight();
    placeCornerHandle();
}

void SpriteChat::setDxChatWidth(double width) {
    // left_ is zero or less: with a least width of 300, a width of 380 gives -80. updateLeftEdge()
    // turns it back into width_.
    left_ = width == ChatModule::MAXIMUM ? -SpriteStage2d::designWidth : minimumWidth_ - width;
    updateLeftEdge();
    placeCornerHandle();
}

void SpriteChat::updateHeight() {
    double inSight = INFINITY;
    if (const auto at = origin()) {
        // The room above the window in the pane's units, less the bar: at 600, with a top of 40, a
        // scale of 2 and a bar of 30, it is 250.
        const auto upTo = [&](double top) { return (at->y - top) / paneScale() - tabbing_->height(); };
        // This limit lowers height_ itself, while the one for what is in sight only lowers
        // `shown`. So the full height comes back when the soft keyboard goes.
        height_ = std::min(height_, upTo(DY_TOP_TOOLBAR_HEIGHT));
        inSight = upTo(stage2d()->globalToLocal({}).y);  // a soft keyboard lifts its upper part off the screen
    }
    height_ = std::max(height_, 0.0);
    const double shown = std::clamp(inSight, 0.0, height_);
    // The window's own zero is the lower edge, so bar and tabs move up as the height grows.
    tabbing_->setY(-shown);
    for (const Ref<DisplayObject>& edge : {tabbing_->mcHDragArea(), tabbing_->mcHPartition()}) {
        if (edge) edge->setScaleY(shown / friends_->heightOfArt());
    }
    for (const Ref<ChatTab>& tab : {friends_, public_, Ref<ChatTab>(whisper_)}) {
        tab->setY(-shown);
        tab->setHeight(shown);
    }
}

void SpriteChat::updateLeftEdge() {
    if (origin()) {
        const double paneLeft = SpriteStage2d::mapCoordToGlobal(this, {pane_->x(), 0}).x;
        // If the pane's zero lies at 204 and the scale is 2, left_ can go down to -100.
        left_ = std::max(left_, (kRoomAtLeft - paneLeft) / paneScale());
    }
    // Comes after the limit at the left, so the least width wins on a stage too narrow for it.
    left_ = std::min(left_, 0.0);
    // Set before the tabs are called, as ChatTab::setWidth() ignores its argument and asks the
    // window.
    width_ = minimumWidth_ - left_;
    tabbing_->setX(left_);
    tabbing_->setWidth(width_);
    for (const Ref<ChatTab>& tab : {friends_, public_, Ref<ChatTab>(whisper_)}) {
        tab->setX(left_);
        tab->setWidth(width_);
    }
    updateChatPartition();
}

void SpriteChat::setDxPartition(double partition) {
    partition_ = partition;
    updateChatPartition();
}

void SpriteChat::updateChatPartition() {
    if (!partition_) return;
    // The upper limit is applied last, so the lines keep their room if both can't be met. For a
    // least edge of 50 and a width of 300, the partition stays between 50 and 200. The limited
    // value is kept, so a wider window later doesn't bring the old one back.
    partition_ = std::min(std::max(*partition_, DX_MINIMUM_PARTITION_EDGE), width_ - kLeastMessages);
    if (tabbing_->mcHPartition()) tabbing_->mcHPartition()->setX(*partition_);
    public_->updateWidthAndPartition();
    whisper_->updateWidthAndPartition();
}

// --- dragging ---

void SpriteChat::addHandle(const Ref<DisplayObject>& clip, const char* cursor,
                           void (SpriteChat::*move)(double, double)) {
    if (!clip) return;
    // The callback finds its bar by index, because the bar doesn't exist yet when the callback is
    // made. handles_ must therefore keep its order.
    const std::size_t index = handles_.size();
    handles_.push_back(make<DragBar>(
        clip, cursor,
        DragBar::Function(
            this,
            [this, index, move] { (this->*move)(handles_[index]->dxMouseChange(), handles_[index]->dyMouseChange()); }),
        DragBar::Function(this, &SpriteChat::onStopDrag)));
}

void SpriteChat::onStopDrag() { module_.saveChatHeightAndWidth(); }

void SpriteChat::updateCornerDrag(double dx, double dy) {
    dragWidth(dx, dy);
    dragHeight(dx, dy);
}

// Upwards is negative: a dy of -10 makes a height of 100 into 110. During a slide the drag is
// ignored.
void SpriteChat::dragHeight(double, double dy) {
    if (!slide_) setDyChatHeight(std::max(0.0, height_ - dy));  // less than nothing would mean as high as possible
}

void SpriteChat::dragWidth(double dx, double) { setDxChatWidth(width_ - dx); }

void SpriteChat::dragPartition(double dx, double) { setDxPartition(dxPartition() + dx); }

// The handle lies at the upper left corner of what is open and stands still.
void SpriteChat::placeCornerHandle() {
    if (!corner_) return;
    if (!module_.model()->fChatWindowOpen() || slide_) return corner_->removeFromParent();
    corner_->setPosition(left_, tabbing_->y());
    pane_->addChild(corner_);
}

// --- opening ---

void SpriteChat::onToggle(EventChat& event) {
    // A toggle during a slide is left alone here; onSlideEnd() compares with the model and slides
    // back if needed.
    if (!slide_) slide(event.fSnapClosed);
}

void SpriteChat::slide(bool fSnap) {
    fShown_ = module_.model()->fChatWindowOpen();
    // Saved because slideTo() overwrites height_ at each step.
    openHeight_ = height_;
    if (fShown_) {
        addChild(pane_);
        fit();
    }
    const double from = fShown_ ? 0 : 1, to = 1 - from;
    slide_ = make<ValueTween>(ValueTween::Function(this, &SpriteChat::slideTo),
                              ValueTween::Function(this, &SpriteChat::onSlideEnd), from, to, DTICK_TOGGLE_CHAT);
    slide_->setEasing(ParabolaEasing::ease(0.78));
    placeCornerHandle();
    // Sets the first step at once, so an opening pane doesn't appear at full height before the
    // tween begins.
    slideTo(from);
    // Only closing can snap; opening slides whatever the flag says.
    if (!fSnap || fShown_) return;
    slide_->stop();
    onSlideEnd();
}

void SpriteChat::slideTo(double part) {
    tabbing_->setAlpha(part);
    // A quarter of the way to 200 gives 50. The limits in updateHeight() change height_ but not
    // the goal.
    height_ = part * openHeight_;
    updateHeight();
}

void SpriteChat::onSlideEnd() {
    // Cleared first, since placeCornerHandle() keeps the corner away as long as there is a slide.
    slide_.reset();
    tabbing_->setAlpha(1);
    // Restored after closing too, as the next opening takes its goal from height_.
    height_ = openHeight_;
    if (fShown_) {
        updateInputField();
        updateHeight();
        placeCornerHandle();
    } else {
        pane_->removeFromParent();
    }
    countUnseen();
    // The row's own key works while it slides.
    if (fShown_ != module_.model()->fChatWindowOpen()) slide(false);
}

void SpriteChat::showChatWindow() {
    pane_->setVisible(true);
    countUnseen();
}

// Changes visibility only: the pane stays where it is, and fShown_ still says that it is open.
void SpriteChat::hideChatWindow() {
    pane_->setVisible(false);
    dispatchEvent(Event("change"));
}

// --- what it shows ---

void SpriteChat::showTab() {
    if (current_) current_->removeFromParent();
    const std::string& tab = module_.model()->stateTab();
    if (tab == ChatModel::STSTATE_FRIENDS_TAB) {
        current_ = friends_;
        tabbing_->hideDragPetition();
    } else {
        // Whatever is neither friends nor public counts as whisper.
        current_ = tab == ChatModel::STSTATE_PUBLIC_TAB ? public_ : Ref<ChatTab>(whisper_);
        tabbing_->showDragPetition();
    }
    updateInputField();
    // At the bottom, so that the bar and the corner handle lie above the tab.
    pane_->addChildAt(current_, 0);
    countUnseen();
}

void SpriteChat::updateInputField() {
    const Ref<ChatModel>& model = module_.model();
    int partner = 0;
    if (model->stateTab() == ChatModel::STSTATE_WHISPER_TAB) {
        partner = model->chatlogWhisper->useridSelected();
        // Before a conversation is selected, the one the player is addressing is used. On the
        // other tabs the id is 0.
        if (!partner) partner = model->useridTo();
    }
    controls_->resetInputTextId(partner);
}

// What is read no longer counts.
void SpriteChat::countUnseen() {
    const Ref<ChatModel>& model = module_.model();
    ChatLogWhisper& whispers = *model->chatlogWhisper;
    // Lines count as read only while the pane is out, not hidden, and on the whisper tab.
    const bool fShows = fShown_ && !module_.fHidden() && model->stateTab() == ChatModel::STSTATE_WHISPER_TAB;
    const int partner = fShows ? whispers.useridSelected() : 0;
    if (ChatWindowLog* log = whispers.getChatLog(partner); log && log->cUnseenMessages()) {
        // Done before the sum is taken: with 2 unseen from the selected partner and 3 from
        // another, the counters show 3.
        log->messagesSeen();
        module_.dismissChatBubble(partner);
    }
    const unsigned count = whispers.cUnseenMessages();
    controls_->updateWhisperCounter(count);
    tabbing_->updateWhisperCounter(count);
    whisper_->updateCounters();
}

// --- the line ---

void SpriteChat::hideHelpText() { whisper_->hideHelpText(); }

void SpriteChat::showChatSettingsButton(bool fShow) {
    fShow ? controls_->showChatSettingsButton() : controls_->hideChatSettingsButton();
}

void SpriteChat::fontChange(std::uint32_t color, const std::string& size, const std::string& style,
                            const std::string& face) {
    controls_->fontChange(color, size, style, face);
}

// The right edge that fit() holds still.
double SpriteChat::inputWidth() const { return controls_->widthOfArt(); }

}  // namespace zantalia
