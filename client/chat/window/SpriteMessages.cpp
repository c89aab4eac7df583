#include "client/chat/window/SpriteMessages.h"

#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/chat/window/SpritePlayers.h"
#include "client/core/helpers/SpriteStage2d.h"

namespace zantalia {

using namespace runtime;

static ChatLineList::Line lineOf(ChatLogVO line) {
    line.alwaysDisplayJustPlayerName = true;  // to whom, the tab tells
    return {line.stDisplayName(), line.message, &ChatType::CHAT_NORMAL, line.userid};
}

SpriteMessages::SpriteMessages(ChatModule& module, const Ref<ChatWindowLog>& log, double width, double height)
    : module_(module), lines_(addChild(make<ChatLineList>(int(width), int(height)))), width_(width), height_(height) {
    setName("messages");
    lines_->alphaBackground = 0;
    lines_->updateColors();
    lines_->onName = {this, [this](int userid, Point at) { module_.openMiniProfile(userid, at.x, at.y, true); }};
    if (log) showLog(log);
}

void SpriteMessages::close() { showLog(nullptr); }

void SpriteMessages::showLog(const Ref<ChatWindowLog>& log) {
    const Listener listener(this, &SpriteMessages::onLine);
    if (log_) log_->removeEventListener(EventChatMessage::CHAT_MESSAGE_SENT, listener);
    log_ = log;
    lines_->clearLines();
    if (!log) return;
    log->addEventListener(EventChatMessage::CHAT_MESSAGE_SENT, listener);
    std::vector<ChatLineList::Line> lines;
    const std::size_t all = log->lines().size();
    for (std::size_t i = all - std::min<std::size_t>(all, ChatLineList::kMaxLines); i < all; ++i) {
        lines.push_back(lineOf(log->lines()[i]));
    }
    lines_->addLines(lines);
}

void SpriteMessages::onLine(EventChatMessage& event) { lines_->addLines({lineOf(event.chatlogvo)}); }

void SpriteMessages::setWidth(double width) {
    width_ = width;
    lines_->setSize(int(width_), int(height_));
}

void SpriteMessages::setHeight(double height) {
    height_ = height;
    lines_->setSize(int(width_), int(height_));
}

// --- whispers ---

SpriteChatLogWhisper::SpriteChatLogWhisper(ChatModule& module, Ref<SpritePlayers> players, double width, double height)
    : SpriteMessages(module, nullptr, width, height), players_(std::move(players)) {
    for (const char* type : {EventPlayerUserID::PLAYER_SELECTED, EventPlayerUserID::PLAYER_UNSELECTED}) {
        module.model()->chatlogWhisper->listen(type, this, &SpriteChatLogWhisper::showSelected);
    }
    showSelected();
}

void SpriteChatLogWhisper::close() {
    SpriteMessages::close();
    for (const char* type : {EventPlayerUserID::PLAYER_SELECTED, EventPlayerUserID::PLAYER_UNSELECTED}) {
        module_.model()->chatlogWhisper->removeEventListener(type, {this, &SpriteChatLogWhisper::showSelected});
    }
}

void SpriteChatLogWhisper::showSelected() {
    const ChatLogWhisper& whispers = *module_.model()->chatlogWhisper;
    players_->select(whispers.useridSelected());
    showLog(whispers.getChatLog(whispers.useridSelected()));
}

}  // namespace zantalia
