#pragma once
#include <deque>

#include "client/model/OpenQuestions.h"
#include "client/ui/DialogBase2.h"
#include "runtime/Timer.h"

namespace zantalia {

// How a box stands and ends.
struct MessageBoxOptions {
    int x = 0, y = 0;                               // the middle of the box; (0, 0): of the stage
    std::optional<DialogBase2::Dlbs> buttons = {};  // none: a Close button
    int delay = 0;                                  // milliseconds before it shows
    bool fCloseX = false;
    int defaultButton = 0;
    int defaultAfter = 0;  // milliseconds in sight until the default button presses itself; 0: never
    bool fStays = false;   // somebody waits for the answer, wherever the player goes
};

// The shell's notices and questions, one box at a time. A newer one takes the place of a notice, but waits until a
// question (more than one button) has its answer.
class ShellMessageBox : public runtime::Sprite {
public:
    ShellMessageBox();

    // Wide enough for its buttons; the message may have markup.
    DialogMessageBox* showHtml(const DialogRows& title, const FString& message, const MessageBoxOptions& options = {});
    DialogMessageBox* show(const DialogRows& title, const FString& message, const MessageBoxOptions& options = {});
    DialogMessageBox* put(Ref<DialogMessageBox> box, const MessageBoxOptions& options = {});
    // None of these ends a box that stays.
    void close();        // with all that wait
    void dismiss();      // the next one follows
    void closeNotice();  // but no question
    void closeRead();    // what he has seen for a moment, and what doesn't answer itself
    void dismiss(const DialogMessageBox& box);
    // The box stands until that matter is over.
    void belongsTo(OpenQuestions::Matter matter, int userid, DialogMessageBox& box);
    void bringToFront();
    // The box that shows, or none.
    DialogMessageBox* box() const;

private:
    void begin(const Ref<DialogMessageBox>& box, const MessageBoxOptions& options);
    bool isBusy() const;
    bool isAsking() const;
    void clear();
    void end();
    void next();
    void place();
    void countDown();
    void showCount();

    Ref<DialogMessageBox> box_;
    MessageBoxOptions options_;
    Ref<Dlb> default_;
    FString defaultLabel_;
    Ref<runtime::Timer> delay_, countdown_;
    int secondsLeft_ = 0;
    double shown_ = 0;
    std::deque<std::pair<Ref<DialogMessageBox>, MessageBoxOptions>> waiting_;
};

}  // namespace zantalia
