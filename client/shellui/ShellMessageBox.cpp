#include "client/shellui/ShellMessageBox.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/shell/Places.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr int kMinY = 50;
// In a game room, boxes stand beside the game.
static constexpr int kMinXBesideGame = 825;

ShellMessageBox::ShellMessageBox() {
    setName("messageBox");
    setMouseEnabled(false);
}

DialogMessageBox* ShellMessageBox::box() const { return box_ && box_->parent() ? box_.get() : nullptr; }

DialogMessageBox* ShellMessageBox::showHtml(const DialogRows& title, const FString& message,
                                            const MessageBoxOptions& options) {
    int width = std::max(280, 120 * int(options.buttons ? options.buttons->size() : 0));
    Ref<LocaleTextField> text = TextHelper::buildDialogText({}, Styles::textformatDialogText);
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setWidth(width);
    text->setHtmlText(message);
    auto buttons = options.buttons.value_or(DialogBase2::Dlbs{DialogBase2::createDlbClose()});
    return put(make<DialogMessageBox>(
                   title, DialogRows{DialogRows::Row(Ref<DisplayObject>(text))}, buttons, width + 32, options.fCloseX),
               options);
}

DialogMessageBox* ShellMessageBox::show(const DialogRows& title, const FString& message,
                                        const MessageBoxOptions& options) {
    auto buttons = options.buttons.value_or(DialogBase2::Dlbs{DialogBase2::createDlbClose()});
    return put(make<DialogMessageBox>(title, message, buttons), options);
}

static bool isQuestion(const MessageBoxOptions& options) { return options.buttons && options.buttons->size() > 1; }

DialogMessageBox* ShellMessageBox::put(Ref<DialogMessageBox> box, const MessageBoxOptions& options) {
    if (!isAsking()) {
        begin(box, options);
    } else if (isQuestion(options)) {
        waiting_.emplace_back(box, options);
    } else {
        waiting_.emplace_front(box, options);  // it may be about the answer that is given just now
    }
    return box.get();
}

bool ShellMessageBox::isBusy() const { return box() || (box_ && delay_ && delay_->isRunning()); }
bool ShellMessageBox::isAsking() const { return isBusy() && isQuestion(options_); }

void ShellMessageBox::begin(const Ref<DialogMessageBox>& box, const MessageBoxOptions& options) {
    clear();
    box_ = box;
    options_ = options;
    box->listen("close", this, &ShellMessageBox::next);
    if (options.defaultAfter > 0 && options.buttons) {
        default_ = options.buttons->at(options.defaultButton);
        defaultLabel_ = default_->label;
        secondsLeft_ = (options.defaultAfter + options.delay + 999) / 1000;
        showCount();
        countdown_ = make<Timer>(1000, 0, Listener(this, &ShellMessageBox::countDown));
        countdown_->start();
    }
    if (options.delay > 0) {
        delay_ = make<Timer>(options.delay, 1, Listener(this, &ShellMessageBox::place));
        delay_->start();
    } else {
        place();
    }
}

// Whatever follows from the answer comes first.
void ShellMessageBox::next() {
    Delayer::nextFrame({this, [this] {
                            if (isBusy() || waiting_.empty()) return;
                            const auto [box, options] = std::move(waiting_.front());
                            waiting_.pop_front();
                            begin(box, options);
                        }});
}

void ShellMessageBox::place() {
    int x = options_.x, y = options_.y;
    if (x == 0 && y == 0) {
        x = int(stage2d()->width() / 2);
        y = int(stage2d()->height() / 2);
    }
    Ref<Place> place = Places::currentPlace();
    if (place && place->isGameWrapper()) x = std::max(x, kMinXBesideGame);
    box_->show(this, x, std::max(y, kMinY));
    shown_ = Clock::now();
    LastTap::opened(*box_);
    bringToFront();
    // The keyboard would leave half of the box to see. Who writes in a window above it goes on.
    if (stageGlobal()->softKeyboard() && stageGlobal()->isReached(*box_)) stageGlobal()->setFocus(nullptr);
    stage2d()->dispatchEvent(Event(OpenQuestions::BOX));
}

void ShellMessageBox::showCount() {
    if (!default_->button) return;
    default_->button->setLabel(defaultLabel_.toString() + "  [" + std::to_string(secondsLeft_) + "]");
}

void ShellMessageBox::countDown() {
    const bool fPending = delay_ && delay_->isRunning();
    if (!fPending && !box()) return countdown_->stop();
    if (stageGlobal()->isInBackground()) return;
    if (!fPending && default_->button && !stageGlobal()->isReached(*default_->button)) return;  // below a window
    if (--secondsLeft_ > 0) return showCount();
    countdown_->stop();
    Ref<DialogMessageBox> box = box_;
    default_->dispatchEvent(EventDlbClick(box, default_, options_.defaultButton));
    box->close();
}

void ShellMessageBox::close() {
    std::erase_if(waiting_, [](const auto& waiting) { return !waiting.second.fStays; });
    dismiss();
}

void ShellMessageBox::closeNotice() {
    if (!isAsking()) dismiss();
}

void ShellMessageBox::closeRead() {
    constexpr double kReading = 1000;  // what has only just come may be about what opens there
    if (box() && !options_.defaultAfter && Clock::now() - shown_ >= kReading) dismiss();
}

void ShellMessageBox::dismiss() {
    if (!isBusy() || !options_.fStays) end();
}

void ShellMessageBox::end() {
    clear();
    next();
}

void ShellMessageBox::dismiss(const DialogMessageBox& box) {
    std::erase_if(waiting_, [&](const auto& waiting) { return waiting.first.get() == &box; });
    if (isBusy() && box_.get() == &box) end();
}

void ShellMessageBox::belongsTo(OpenQuestions::Matter matter, int userid, DialogMessageBox& box) {
    OpenQuestions::add(matter, userid, {&box, [this, &box] { dismiss(box); }});
}

void ShellMessageBox::clear() {
    if (delay_) delay_->stop();
    if (countdown_) countdown_->stop();
    removeChildren();
    box_.reset();
}

void ShellMessageBox::bringToFront() {
    if (parent()) parent()->setChildIndex(this, parent()->numChildren() - 1);
}

}  // namespace zantalia
