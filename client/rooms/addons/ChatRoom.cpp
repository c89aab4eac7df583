#include "client/rooms/addons/ChatRoom.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Kworld.h"
#include "client/chat/AnswerColors.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "client/world/RoomRequest.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;
using runtime::TextFormat;

static constexpr double kWidth = 192, kWidest = 320, kMargin = 8;
static constexpr const char* kOutside = "districts/dazmora/exterior";

// --- the panel ---

SpriteChatRoomUI::SpriteChatRoomUI(const UserEvent& event, double width) : width_(width) {
    setMouseEnabled(false);
    setMouseChildren(false);
    auto icon = addChild(ArtLibrary::create("Icon_Whisperchat"));
    icon->setPosition(kMargin + 14, kMargin + 16);
    const TextFormat small{.font = Klocalefont::NORMAL, .size = TextHelper::legible(13), .color = Colors::Cream};
    const TextFormat large{.font = Klocalefont::BLACK, .size = 18, .color = Colors::Cream};
    addLine(LS("chatroom.welcome"), small, 44, kMargin + 6, width_ - 40 - kMargin);
    double y = 44;
    y = addLine("\"" + event.title + "\"", large, kMargin, y, width_ - 2 * kMargin) + 8;
    y = addLine(event.description, small, kMargin, y, width_ - 2 * kMargin);
    y = addAnswers(event.rgstAnswer, y + 16);

    const double height = y + 16;
    runtime::Paint paint;
    paint.kind = runtime::Paint::Linear;
    paint.matrix = runtime::Matrix(0, height, -1, 0, 0, 0);
    const bool fAnswers = !event.rgstAnswer.empty();  // dark letters; what is said above them is light
    paint.stops = {{0, 0xFF0968A6}, {1, fAnswers ? 0xFF33BADE : 0xFF1580B4}};
    graphics().beginFill(paint);
    graphics().drawRoundRect(0, 0, width_, height, 12, 12);
    graphics().endFill();
}

double SpriteChatRoomUI::addLine(const FString& text, const TextFormat& format, double x, double y, double width) {
    auto field = addChild(make<LocaleTextField>());
    field->setDefaultTextFormat(format);
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setWidth(width);
    field->setAutoSize(runtime::TextField::AutoSize::Left);
    field->setText(text);
    field->setPosition(x, y);
    return y + field->height();
}

double SpriteChatRoomUI::addAnswers(const std::vector<UserEvent::Answer>& answers, double y) {
    constexpr double kSquareSize = 20, kLeastRow = 28, kGap = 4;
    std::vector<Ref<Sprite>> rows;
    double height = kLeastRow;
    for (const UserEvent::Answer& answer : answers) {
        if (answer.text.empty()) continue;
        auto row = rows.emplace_back(addChild(make<Sprite>()));
        const std::uint32_t color = answerColor(int(rows.size()));
        DrawUtils::fillRoundRect(row->graphics(), 0, 0, kSquareSize, kSquareSize, color, 6, 1);
        DrawUtils::drawRoundRect(row->graphics(), 0, 0, kSquareSize, kSquareSize, Colors::White, 6, 1, 1);
        auto text = row->addChild(make<LocaleTextField>());
        text->setDefaultTextFormat({.font = Klocalefont::BLACK, .size = TextHelper::legible(13), .color = Colors::Ink});
        text->setMultiline(true);
        text->setWordWrap(true);
        text->setWidth(width_ - 2 * kMargin - kSquareSize - 6);
        text->setAutoSize(runtime::TextField::AutoSize::Left);
        text->setText(answer.text);
        text->setPosition(kSquareSize + 6, (kSquareSize - text->height()) / 2);
        height = std::max(height, text->height());
    }
    for (const Ref<Sprite>& row : rows) {
        row->setPosition(kMargin, y + (height - kSquareSize) / 2);
        y += height + kGap;
    }
    return y;
}

// --- the room ---

void ChatRoom::onMyEntry() {
    const RoomRequest* request = world().getRoomRequest();
    if (request && request->partyid()) {
        make<SreqUserEventManage>(*request->partyid(), SreqUserEventManage::kDetails)
            ->send({this, &ChatRoom::onUserEventManageReply});
    } else if (world().isFutureEnabled()) {
        buildUI({.title = "QATest Chat",
                 .description = "It's time for some TV un-reality! You turn on:",
                 .rgstAnswer = {{"The lamp show"}, {"A film about soup"}, {"Snails, live"}, {"The other channel"}}});
    } else {
        constexpr double kLooksAround = 1000;
        Delayer::call(kLooksAround, {this, [this] {
                                         if (isHere()) world().gotoPlace("");
                                     }});
    }
}

void ChatRoom::onUserEventManageReply(SretvalUserEventManage* reply) {
    if (!isHere()) return;
    if (!reply || !reply->kserror.fSuccess()) {
        inform(LS("dialog.title_error"), LS(reply ? "shell.events.error.over" : "wait.lost"), this);
    }
    buildUI(reply ? reply->event.value_or(UserEvent()) : UserEvent());
}

// People stand below: the panel grows to the left before it hides their heads, and the buttons are beside it.
void ChatRoom::buildUI(const UserEvent& event) {
    constexpr double kButtonHeight = 36, kGap = 6, kAboveHeads = 275, kStep = 32;
    double width = kWidth;
    panel_ = make<SpriteChatRoomUI>(event, width);
    while (panel_->height() > kAboveHeads && width < kWidest) {
        panel_ = make<SpriteChatRoomUI>(event, width += kStep);
    }
    panel_->setX(kWidth - width);
    const Ref<Kbutton> skin = Kbutton::BigBlue()->clone();
    skin->textformat->size = 15;
    change_ = make<SpriteButtonText>(
        skin, LS("chatroom.changeroom"), Btncontrol::Function(this, [] { SystemLink::navigateTo("menu/events"); }), 128,
        int(kButtonHeight));
    change_->setPosition(kWidth + kGap, 0);
    exit_ = make<SpriteButton>(
        make<KbuttonTimeline>(ArtLibrary::create<runtime::Clip>("Exit_Btn")), Btncontrol::Function(this, [this] {
            if (isHere()) world().gotoPlace(Kworld::current().fDazmora() ? kOutside : "back");
        }));
    exit_->setPosition(change_->x() + change_->width() - exit_->width(), kButtonHeight + kGap);
    if (fRevealed_) show();
}

void ChatRoom::onReveal() {
    stayInPlace();
    stageGlobal()->listen("resize", this, &ChatRoom::stayInPlace);
    fRevealed_ = true;
    if (panel_ && !panel_->parent()) show();
}

// The room lies higher on phones, and in a small window.
void ChatRoom::stayInPlace() {
    constexpr double kRaised = 20;
    setY(TextHelper::isOnPhone() ? kRaised : 0);
}

void ChatRoom::show() {
    for (const Ref<DisplayObject>& part : std::initializer_list<Ref<DisplayObject>>{panel_, change_, exit_}) {
        addChild(part);
    }
}

void ChatRoom::onMyExit() { removeChildren(); }

static const Components::Entry<ChatRoom> kChatRoomModule("chatroom");

}  // namespace zantalia
