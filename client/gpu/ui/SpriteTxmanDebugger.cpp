/*
 * Shows a scrolling text panel of the texture managers in use, the scopes that own them, their
 * textures and the atlases in use. refresh() throws the old lines away and builds new ones from
 * the static lists of Txman and Atlas; onFrame() calls it once a second and also scrolls while the
 * mouse rests on a button. addLine() moves bottom_ down, and scroll() takes its limit from it, so
 * the lines have to be added before scrolling.
 */
#include "client/gpu/ui/SpriteTxmanDebugger.h"

#include "client/core/text/HelperNumber.h"
#include "client/gpu/assets/Atlas.h"
#include "client/gpu/assets/Txman.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

static Ref<TextField> debugText(const std::string& text, std::uint32_t color) {
    auto field = make<TextField>();
    field->setDefaultTextFormat(TextHelper::setFormat(18, "courier", color));
    field->setAutoSize(TextField::AutoSize::Left);
    field->setSelectable(false);
    field->setText(text);
    return field;
}

static Ref<Sprite> debugButton(const std::string& label, double width) {
    auto button = make<Sprite>();
    DrawUtils::fillRect(button->graphics(), 0, 0, width, 20, 0x333333);
    button->addChild(debugText(label, 0xFFFFFF));
    button->setButtonMode(true);
    // The button itself is then the target of the mouse, not the text field inside it.
    button->setMouseChildren(false);
    return button;
}

SpriteTxmanDebugger::SpriteTxmanDebugger(double width, double height, Callback<void()> onClose)
    : width_(width), height_(height), close_(std::move(onClose)) {
    DrawUtils::fillRect(graphics(), 0, 0, width, height, 0);
    // Added before the buttons, so that they lie above the moving text.
    addChild(content_);
    const auto addHover = [&](const char* label, double x, double width, int direction) {
        auto button = addChild(debugButton(label, width));
        button->setX(x);
        button->listen("rollOver", this, [this, direction] { hover_ = direction; });
        button->listen("rollOut", this, [this] { hover_ = 0; });
    };
    addHover("Up", width - 175, 40, -1);
    addHover("Down", width - 130, 50, 1);
    auto close = addChild(debugButton("Close", 70));
    close->setX(width - 70);
    close->listen("click", this, &SpriteTxmanDebugger::close);
    // A positive delta lowers the offset, towards the top of the list.
    listen("mouseWheel", this, [this](MouseEvent& event) { scroll(-30 * event.delta()); });
    listen("enterFrame", this, &SpriteTxmanDebugger::onFrame);
    refresh();
}

void SpriteTxmanDebugger::onFrame() {
    const double now = Clock::now();
    if (hover_) scroll(hover_ * (now - lastFrame_));  // a unit a millisecond
    // Kept up to date without hovering too, or the first step on a button would jump by all the
    // time since the last one.
    lastFrame_ = now;
    if (now - last_ >= 1000) refresh();
}

void SpriteTxmanDebugger::scroll(double change) {
    // The list can move until 20 units of it remain: with bottom_ at 500 the offset ends at 480.
    // The inner max keeps the upper bound from falling below 0, which std::clamp doesn't allow.
    offset_ = std::clamp(offset_ + change, 0.0, std::max(0.0, bottom_ - 20));
    content_->setScrollRect(Rect{0, offset_, width_, height_});
}

void SpriteTxmanDebugger::addLine(const std::string& text, std::uint32_t color, int indent) {
    auto line = content_->addChild(debugText(text, color));
    line->setPosition(20 * indent, bottom_);
    bottom_ += line->textHeight();
}

void SpriteTxmanDebugger::refresh() {
    last_ = Clock::now();
    content_->removeChildren();
    bottom_ = 0;
    std::size_t textures = 0, bytes = 0;
    for (const Txman* txman : Txman::rgtxmanInUse()) {
        textures += txman->rgtextureCreated().size();
        bytes += txman->cbyteArray();
    }
    addLine(
        "Total textures: " + std::to_string(textures) + (bytes ? "   Total ByteArray: " + std::to_string(bytes) : ""),
        0xFFFFFF);
    addLine("Total master textures: " + std::to_string(CacheTexture::ctextureMaster()), 0xFFFFFF);
    addLine("Estimated memory: " + HelperNumber::format(double(CacheTexture::cbyteTotalMemory() / 1024), 0, ",") + "KB",
            0xFFFFFF);
    addAtlases();
    addManagers();
    // Changes nothing in a list of the same length, so the reading position survives a refresh; if
    // the list got shorter, the offset is pulled back into it.
    scroll(0);
}

void SpriteTxmanDebugger::addAtlases() {
    for (const Ref<Atlas>& atlas : Atlas::all()) {
        if (atlas->refcount() == 0) continue;
        addLine("Atlas " + atlas->txname() + ": " + std::to_string(atlas->refcount()) + " uses", 0x35D0C5);
    }
}

// As the scopes lie in each other.
void SpriteTxmanDebugger::addManagers() {
    // The scopes last printed, outermost first. After a manager in A > B, one in A > C prints just
    // C, at indent 1, since A is already there.
    std::vector<const Autoclean*> shown;
    for (const Txman* txman : Txman::rgtxmanInUse()) {
        std::vector<const Autoclean*> path;
        for (Autoclean* scope = txman->autocleanDebug(); scope; scope = scope->autocleanParent()) {
            // The walk goes from the innermost scope outwards, so inserting at the front puts the
            // outermost first.
            path.insert(path.begin(), scope);
        }
        for (std::size_t i = 0; i < path.size(); ++i) {
            if (i < shown.size() && shown[i] == path[i]) continue;
            // Drops the deeper scopes of the former branch, so that they are compared no more.
            shown.resize(i);
            shown.push_back(path[i]);
            const std::string& place = path[i]->stCallerLocation();
            addLine(place.empty() ? "owner" : place, 0xC7B6EA, int(i));
        }
        // One level deeper than the manager's innermost scope; its textures follow one deeper
        // still.
        addLine("textures: " + std::to_string(txman->rgtextureCreated().size()) + " " + txman->stCallerLocation(),
                0xFFC547, int(path.size()));
        for (const Ref<TextureSubExtended>& texture : txman->rgtextureCreated()) {
            addLine(texture->txnameDebug() + (texture->fLoading() ? " (loading)" : ""), 0x9A86C0, int(path.size()) + 1);
        }
    }
}

void SpriteTxmanDebugger::close() {
    // Removal from the parent may drop the last other reference, and close_ is a member that is
    // still needed after it.
    Ref<SpriteTxmanDebugger> keep(this);
    removeFromParent();
    close_();
}

}  // namespace zantalia
