#include "client/chat/window/SpriteTabbingBar.h"

#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/chat/window/ControllerChat.h"
#include "client/chat/window/DragBar.h"
#include "client/chat/window/SpriteChat.h"
#include "client/chat/window/SpritePlayers.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldCursor.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTabRow = 28;  // of all drawings

SpriteTabbingBar::SpriteTabbingBar(ChatModule& module, SpriteChat& window, const Container& art)
    : module_(module),
      bar_(ClipHelper::getAsset<Clip>(&art, "tabbingBar")),
      background_(ClipHelper::getAsset<Clip>(bar_.get(), "background")),
      artWidth_(background_->width()),
      top_(bar_->childByName("vDragArea")),
      side_(bar_->childByName("hDragArea")),
      partition_(bar_->childByName("hPartition")) {
    setName("tabbingBar");
    module.model()->listen(EventChat::TAB_STATE_CHANGED, this, &SpriteTabbingBar::showTab);
    bar_->setPosition(0, 0);
    addChild(bar_);
    const auto button = [this](const char* name, Btncontrol::Function onClick) {
        return Btncontrol::attach(
            make<KbuttonTimeline>(Ref<Clip>(ClipHelper::getAsset<Clip>(bar_.get(), name))), std::move(onClick));
    };
    const struct {
        const char *name, *state, *key;
    } kTabs[] = {{"friendsButton", ChatModel::STSTATE_FRIENDS_TAB, "chatmodule.fiends"},
                 {"publicButton", ChatModel::STSTATE_PUBLIC_TAB, "chatmodule.public"},
                 {"whisperButton", ChatModel::STSTATE_WHISPER_TAB, "chatmodule.whisper"}};
    for (std::size_t i = 0; i < tabs_.size(); ++i) {
        const std::string state = kTabs[i].state;
        tabs_[i] = {state, button(kTabs[i].name,
                                  Btncontrol::Function(this, [this, state] { module_.model()->setStateTab(state); }))};
        // The small window has pictures.
        if (module.fCompressedView() || module.fLocalTest()) continue;
        TextField* label = TextHelper::getTextField(ClipHelper::getAsset<Container>(bar_.get(), kTabs[i].name));
        tabs_[i].label = LocaleTextField::replaceTextField(label, LS(kTabs[i].key), std::string(Klocalefont::BOLD));
        tabs_[i].label->setY(tabs_[i].label->y() + TextHelper::DEFAULT_Y_ADJUST);
    }
    counter_ =
        ClipHelper::getAsset<Container>(ClipHelper::getAsset<Container>(bar_.get(), "whisperButton"), "whisperCounter");
    if (TextHelper::isOnPhone()) counter_->setScale(SpritePlayers::kCounterOnPhones);
    updateWhisperCounter(0);
    background_->gotoAndStop(module.stWorldLabel());
    closeArt_ = bar_->childByName("closeChatButton");
    closeX_ = closeArt_->x();
    closeButton_ =
        button("closeChatButton", Btncontrol::Function(this, [this] { module_.controller()->toggleChatWindow(); }));
    if (module.fAlternateChat()) {
        extender_ = bar_->childByName("extender");
        if (Ref<DisplayObject> box = bar_->childByName("dragBox")) {
            corner_ = make<DragBar>(
                box, WorldCursor::ST_CURSOR_RESIZE_DIAGONAL,
                DragBar::Function(this,
                                  [this, window = Weak<SpriteChat>(&window)] {
                                      if (window)
                                          window->updateCornerDrag(corner_->dxMouseChange(), corner_->dyMouseChange());
                                  }),
                DragBar::Function(&window, &SpriteChat::onStopDrag));
        }
    }
    showTab();
}

void SpriteTabbingBar::close() {
    module_.model()->removeEventListener(EventChat::TAB_STATE_CHANGED, {this, &SpriteTabbingBar::showTab});
    if (corner_) corner_->close();
}

void SpriteTabbingBar::showTab() {
    for (const Tab& tab : tabs_) {
        const bool fShown = tab.state == module_.model()->stateTab();
        fShown ? tab.button->setStateSelected() : tab.button->setStateUp();
        tab.button->setFEnabled(!fShown);
        if (tab.label) tab.label->setTextColor(fShown ? Colors::Ink : Colors::Cream);
    }
}

void SpriteTabbingBar::updateWhisperCounter(unsigned count) {
    counter_->setVisible(count);
    TextHelper::getTextField(counter_.get())->setText(count ? std::to_string(count) : "");
}

void SpriteTabbingBar::hideDragPetition() {
    if (partition_) partition_->setVisible(false);
}

void SpriteTabbingBar::showDragPetition() {
    if (partition_) partition_->setVisible(true);
}

void SpriteTabbingBar::setWidth(double width) {
    if (top_) top_->setWidth(width);
    closeArt_->setX(closeX_ + width - artWidth_);
    background_->setWidth(width);
    if (extender_) extender_->setWidth(width - extender_->x());
}

double SpriteTabbingBar::height() const { return kTabRow; }

}  // namespace zantalia
