#include "client/chat/window/SpritePlayers.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/chat/AnswerColors.h"
#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/time/Delayer.h"
#include "client/model/Pcache.h"
#include "client/ui/Btncontrol.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/RoundHead.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// --- one of them ---

class ChatPlayerRow : public Sprite {
public:
    ChatPlayerRow(int userid, const std::string& art, const Callback<void()>& onTap, const Callback<void()>& onClose)
        : userid(userid), art_(addChild(ArtLibrary::create<Container>(art))) {
        ground_ = ClipHelper::getAsset<Clip>(art_.get(), "background");
        status_ = ClipHelper::getAsset<Clip>(art_.get(), "status");
        status_->gotoAndStop("online");
        button_ = Btncontrol::attach(make<KbuttonTimeline>(ground_), Btncontrol::Function(this, [onTap] { onTap(); }));
        DisplayObject* head = art_->childByName("head");
        head_ = make<RoundHead>(head->width() / 2);
        head_->setPosition(head->x(), head->y());
        art_->addChildAt(head_, art_->childIndex(head) + 1);
        nameArt_ = ClipHelper::getAsset<TextField>(art_.get(), "textField");
        nameArt_->removeFromParent();
        counter_ = ClipHelper::getAsset<Container>(art_.get(), "whisperCounter", false);
        if (counter_) counter_->setVisible(false);
        if (counter_ && TextHelper::isOnPhone()) counter_->setScale(SpritePlayers::kCounterOnPhones);
        for (DisplayObject* above :
             {static_cast<DisplayObject*>(head), static_cast<DisplayObject*>(head_.get()),
              static_cast<DisplayObject*>(status_.get()), static_cast<DisplayObject*>(counter_.get())}) {
            if (above) above->setTouchable(false);
        }
        if (Ref<Clip> close = ClipHelper::getAsset<Clip>(art_.get(), "closeButton", false)) {
            close_ =
                Btncontrol::attach(make<KbuttonTimeline>(close), Btncontrol::Function(this, [onClose] { onClose(); }));
            closeArt_ = close;
        }
    }

    void setPlayer(Player* player) {
        const bool fGroup = userid == ChatLogWhisper::ID_GROUP_CHAT;
        name = player ? player->getName() : fGroup ? ChatLogWhisper::ST_GROUP_CHAT : std::to_string(userid);
        setName(name);
        fit();
        head_->setVisible(player);
        if (player) head_->show(RoundHead::urlOf(*player), Ref<Player>(player));
    }

    void setWidth(double width) override {
        if (std::exchange(width_, width) == width) return;
        ground_->setWidth(width - 2);
        if (closeArt_) closeArt_->setX(width - 13);
        if (counter_) counter_->setX(width - 14);
        fit();
    }
    double width() const override { return width_; }
    double height() const override { return ground_->height() + 2; }

    void setSelected(bool fSelected) {
        button_->setFEnabled(!fSelected);
        fSelected ? button_->setStateSelected() : button_->setStateUp();
    }
    void setOnline(bool fOnline) { status_->gotoAndStop(fOnline ? "online" : "offline"); }
    // A ring round the head, in the colour that the answer has beside the question.
    void setAnswer(int answer) { head_->setRing(answer ? answerColor(answer) : std::uint32_t(Colors::VioletLight)); }
    // The number stands where the cross does: what is unread is not closed.
    void setCount(unsigned count) {
        if (!counter_) return;
        counter_->setVisible(count);
        if (count) TextHelper::getTextField(counter_.get())->setText(std::to_string(count));
        if (closeArt_) closeArt_->setVisible(!count);
    }

    const int userid;
    std::string name = {};

private:
    // A long name takes two lines where there is room for them, else smaller letters.
    void fit() {
        constexpr double kTwoLines = 30, kSmaller = 11.5;
        if (name_) name_->removeFromParent();
        const double room = std::max(20.0, width_ - nameArt_->x() - (counter_ ? 22 : 6));
        name_ = make<LocaleTextField>(room);
        LocaleTextField::copyLook(*nameArt_, *name_);
        name_->setAutoSize(TextField::AutoSize::Left);
        name_->setTouchable(false);
        name_->setText(FS(name));
        if (name_->isTooLong() && height() >= kTwoLines && name.find(' ') != name.npos) {
            name_->setDefaultTextFormat({.size = kSmaller, .leading = -2});
            name_->setWordWrap(true);
            name_->setWidth(room + 4);
            name_->setText(FS(name));
        } else {
            name_->setReduceFontSizeToFit(true);
            name_->setText(FS(name));
        }
        name_->setY((height() - name_->height()) / 2);
        if (!name_->isTooLong() || name_->wordWrap()) return void(art_->addChild(name_));
        name_->setAutoSize(TextField::AutoSize::None);  // cut off
        name_->setWidth(room);
        art_->addChild(name_);
    }

    Ref<Container> art_;
    Ref<Clip> ground_, status_;
    Ref<Btncontrol> button_, close_;
    Ref<DisplayObject> closeArt_;
    Ref<Container> counter_;
    Ref<RoundHead> head_;
    Ref<TextField> nameArt_;  // its look
    Ref<LocaleTextField> name_;
    double width_ = 0;
};

// --- all ---

SpritePlayers::SpritePlayers(ChatModule& module, Ref<PlayerList> list, double width, double height, std::string rowArt,
                             std::string tab)
    : ScrollableTabPane(
          int(width), int(height),
          {.fScroll = true,
           .topMargin = 2,
           .bottomMargin = 2,
           .alpha = 0,
           .styScroll = StyScrollBar::Profile3ScrollBar()}),
      module_(module),
      list_(std::move(list)),
      rowArt_(std::move(rowArt)),
      tab_(std::move(tab)) {
    setName("players");
    if (tab_ == ChatModel::STSTATE_FRIENDS_TAB) {
        nobody_ = TextHelper::buildDialogText(
            LS("shell.friends.none"), TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Lilac));
        nobody_->setPosition(10, 10);
        addChild(nobody_);
    }
    list_->listen(EventPlayerUserID::PLAYER_ADDED, this, &SpritePlayers::onAdded);
    list_->listen(EventPlayerUserID::PLAYER_REMOVED, this, &SpritePlayers::onRemoved);
    if (tab_ == ChatModel::STSTATE_WHISPER_TAB) {
        for (const char* type : {EventPlayerUserID::PLAYER_ONLINE, EventPlayerUserID::PLAYER_OFFLINE}) {
            module.model()->chatlogWhisper->listen(type, this, &SpritePlayers::onPresence);
        }
    }
    if (tab_ == ChatModel::STSTATE_PUBLIC_TAB) {
        module.model()->listen(ChatModel::ANSWERS_CHANGED, this, &SpritePlayers::showAnswers);
    }
    Pcache::changed().registerObserver({this, &SpritePlayers::onNews});
    for (int userid : list_->rguserid()) {
        EventPlayerUserID event(EventPlayerUserID::PLAYER_ADDED, userid);
        onAdded(event);
    }
}

void SpritePlayers::close() {
    list_->removeEventListener(EventPlayerUserID::PLAYER_ADDED, {this, &SpritePlayers::onAdded});
    list_->removeEventListener(EventPlayerUserID::PLAYER_REMOVED, {this, &SpritePlayers::onRemoved});
    for (const char* type : {EventPlayerUserID::PLAYER_ONLINE, EventPlayerUserID::PLAYER_OFFLINE}) {
        module_.model()->chatlogWhisper->removeEventListener(type, {this, &SpritePlayers::onPresence});
    }
    module_.model()->removeEventListener(ChatModel::ANSWERS_CHANGED, {this, &SpritePlayers::showAnswers});
}

ChatPlayerRow* SpritePlayers::find(int userid) const {
    const auto found = std::ranges::find(rows_, userid, [](const Ref<ChatPlayerRow>& row) { return row->userid; });
    return found == rows_.end() ? nullptr : found->get();
}

void SpritePlayers::onAdded(EventPlayerUserID& event) {
    const int userid = event.userid;
    if (find(userid)) return;
    rows_.push_back(make<ChatPlayerRow>(
        userid, rowArt_, Callback<void()>(this, [this, userid] { onTap(userid); }),
        Callback<void()>(this, [this, userid] { module_.model()->removeWhisperChat(userid); })));
    insert(rows_.back());
    rows_.back()->setVisible(false);  // until it has its place
    if (tab_ == ChatModel::STSTATE_WHISPER_TAB) {
        rows_.back()->setOnline(!module_.model()->chatlogWhisper->isOffline(userid));
    }
    module_.model()->getPlayer(userid, {this, [this, userid](Player* player) { onName(userid, player); }});
    updateCounters();
    showAnswers();
    layoutSoon();
}

void SpritePlayers::onName(int userid, Player* player) {
    ChatPlayerRow* row = find(userid);
    if (!row) return;
    row->setPlayer(player);
    layoutSoon();
}

void SpritePlayers::onNews() {
    bool fOther = false;
    for (const Ref<ChatPlayerRow>& row : rows_) {
        Player* known = Pcache::getPlayer(row->userid);
        if (!known || known->getName() == row->name) continue;
        row->setPlayer(known);
        fOther = true;
    }
    if (fOther) layoutSoon();
}

void SpritePlayers::onRemoved(EventPlayerUserID& event) {
    const Ref<ChatPlayerRow> row(find(event.userid));
    if (!row) return;
    row->removeFromParent();
    std::erase(rows_, row);
    layoutSoon();
}

void SpritePlayers::onPresence(EventPlayerUserID& event) {
    if (ChatPlayerRow* row = find(event.userid)) row->setOnline(event.type() == EventPlayerUserID::PLAYER_ONLINE);
}

void SpritePlayers::onTap(int userid) {
    const ChatPlayerRow* row = find(userid);
    if (row) module_.model()->playerSelected(userid, SpriteStage2d::mapCoordToGlobal(row, {0, 0}));
}

void SpritePlayers::select(int userid) {
    selected_ = userid;
    for (const Ref<ChatPlayerRow>& row : rows_) row->setSelected(row->userid == userid);
}

void SpritePlayers::updateCounters() {
    if (tab_ != ChatModel::STSTATE_WHISPER_TAB) return;
    for (const Ref<ChatPlayerRow>& row : rows_) {
        const ChatWindowLog* log = module_.model()->chatlogWhisper->getChatLog(row->userid);
        row->setCount(log ? log->cUnseenMessages() : 0);
    }
}

void SpritePlayers::showAnswers() {
    if (tab_ != ChatModel::STSTATE_PUBLIC_TAB) return;
    for (const Ref<ChatPlayerRow>& row : rows_) row->setAnswer(module_.model()->answerOf(row->userid));
}

void SpritePlayers::setWidth(double width) {
    scrollBar_->setX(int(width) - scrollBar_->width());
    resize(int(width), paneHeight_);
    layout();
}

void SpritePlayers::setHeight(double height) {
    resize(paneWidth_, int(height));
    layout();
}

// Hundreds of friends come at once.
void SpritePlayers::layoutSoon() {
    if (!std::exchange(fLayoutDue_, true)) Delayer::nextFrame({this, &SpritePlayers::layout});
}

void SpritePlayers::layout() {
    fLayoutDue_ = false;
    constexpr double kEdge = 2, kGap = 2;
    constexpr int kUnusedRoom = 28;  // that a pane leaves below its content
    const int me = module_.model()->userid();
    std::ranges::stable_sort(rows_, {}, [me](const Ref<ChatPlayerRow>& row) {
        std::string name = row->name;
        for (char& c : name) c = char(std::tolower(std::uint8_t(c)));
        return std::pair(row->userid != me, name);
    });
    if (nobody_) nobody_->setVisible(rows_.empty());
    double y = 0;
    for (const Ref<ChatPlayerRow>& row : rows_) y += row->height() + kGap;
    updateScrollBar(std::max(0, int(y) - kUnusedRoom));
    const double room = paneWidth_ - 2 * kEdge - (isScrollbarVisible() ? scrollBar_->width() : 0);
    y = 0;
    for (const Ref<ChatPlayerRow>& row : rows_) {
        row->setPosition(kEdge, y);
        row->setVisible(true);
        row->setWidth(room);
        row->setSelected(row->userid == selected_);
        y += row->height() + kGap;
    }
}

}  // namespace zantalia
