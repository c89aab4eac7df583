#include "client/ui/WaitBox.h"

#include "client/protocol/ClientSocket.h"
#include "client/protocol/ServerLine.h"
#include "client/ui/Styles.h"

namespace zantalia {

using namespace runtime;

constexpr double kAppearsAfter = 300, kLooksAtLine = 10000;  // ms

WaitBox::WaitBox(Options options) : DialogMessageBox(options.text, nullptr, Dlbs{}), options_(std::move(options)) {
    constexpr int kHalf = 18;  // of the sign
    auto sign = addChild(KspriteLoading::Wave.create(Styles::colorBusy));
    sign->setPosition(xCenter() - kHalf, yCenter() - kHalf);
}

Ref<WaitBox> WaitBox::open(Options options) {
    auto box = make<WaitBox>(std::move(options));
    box->showModal();
    if (Sprite* ground = box->spriteParentOverlay()) ground->listen("escape", box, [] {});  // also while it is unseen
    if (!box->options_.fAtOnce) box->appear(false);
    box->appearing_ = Delayer::call(kAppearsAfter, {box, [box = box.get()] { box->appear(true); }});
    box->wait(kPatience);
    if (box->options_.fGame) ClientSocket::addLostListener({box, &WaitBox::onLost});
    if (box->options_.fGame && ClientSocket::isAway(ClientSocket::kTypeInfo)) {
        ServerLine::refuse();
        Delayer::nextFrame({box, &WaitBox::onLost});
    }
    return box;
}

// With all that it lies in: a part of a window may know the whole by a plain pointer.
void WaitBox::hold(const Shared* asker) {
    for (auto* one = dynamic_cast<const DisplayObject*>(asker); one && one->parent(); one = one->parent()) {
        askers_.emplace_back(one);
    }
}

// Taps are held back from the start.
void WaitBox::appear(bool fVisible) {
    setVisible(fVisible);
    if (spriteParentOverlay()) spriteParentOverlay()->setAlpha(fVisible);
}

// As long as the line lives. What goes out once it is back doesn't hold up the player until then.
void WaitBox::wait(double left) {
    patience_ = Delayer::call(kLooksAtLine, {this, [this, left = left - kLooksAtLine] {
                                                 if (ClientSocket::isAway(ClientSocket::kTypeInfo)) return onLost();
                                                 left > 0 ? wait(left) : (void)end(End::TooLate);
                                             }});
}

void WaitBox::onLost() { end(End::ConnectionLost); }

static Ref<DialogMessageBox> showEnd(WaitBox::End how) {
    if (how == WaitBox::End::ConnectionLost && ServerLine::isJustRefused()) return nullptr;
    const char* words = how == WaitBox::End::TooLate ? "wait.late" : "wait.lost";
    auto box = make<DialogMessageBox>(LS("dialog.title_sorry"), LS(words, int(WaitBox::kPatience / 1000)));
    box->showModal();
    return box;
}

void WaitBox::tell(End how) { showEnd(how); }

// Of what went out on the game connection.
static Weak<DialogMessageBox>& unsure() {
    static Weak<DialogMessageBox> box;
    return box;
}

void WaitBox::tellUnheard() {
    if (const Ref<DialogMessageBox> box = unsure().get()) box->setMessage(LS("shell.connection.unheard"));
}

bool WaitBox::end(End how) {
    const Ref<WaitBox> keep(this);
    const auto patience = std::exchange(patience_, nullptr);
    if (!patience) return false;
    askers_.clear();
    patience->cancel();
    appearing_->cancel();
    close();
    if (how == End::Answered) return true;
    if (asked_) asked_->cancel();
    if (options_.fTells) {
        const Ref<DialogMessageBox> told = showEnd(how);
        if (options_.fGame) unsure() = told;
    }
    options_.failed(how);
    return true;
}

}  // namespace zantalia
