#include "client/ui/Unfinished.h"

#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"
#include "client/core/helpers/stageGlobal.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"
#include "runtime/Timer.h"

namespace zantalia {

// By who wrote it: nobody else who plays on this device reads it.
static std::string ownRegister() { return TownMemory::ofPlayer("Unfinished-"); }

// What this program has kept last. He may have gone on with it since, in another window of the same device.
static std::map<std::string, std::string>& lastKept() {
    static auto& texts = *new std::map<std::string, std::string>;
    return texts;
}

void Unfinished::keep(const std::string& what, const std::string& text) {
    const auto [last, fFirst] = lastKept().try_emplace(ownRegister() + what, text);
    if (!fFirst && std::exchange(last->second, text) == text) return;
    if (text.empty()) return void(take(what));
    SharedObjectHelper::write(what, text, true, ownRegister());
}

std::string Unfinished::read(const std::string& what) { return SharedObjectHelper::readString(what, ownRegister()); }

std::string Unfinished::take(const std::string& what) {
    const std::string text = read(what);
    lastKept()[ownRegister() + what].clear();
    if (text.empty()) return "";
    SharedObjectHelper::remove(what, ownRegister());
    SharedObjectHelper::flush(ownRegister());
    return text;
}

std::string Unfinished::goOn(const std::string& what) { return lastKept()[ownRegister() + what] = read(what); }

void Unfinished::watch(runtime::DisplayObject& page, const runtime::Callback<void()>& keep) {
    const auto keepOpen = [&page, keep] {
        if (page.stage()) keep();
    };
    // Who switches off the computer, or closes the terminal, turns away from this program first.
    for (const char* end : {"deactivate", "background", "quit"}) stageGlobal()->listen(end, &page, keepOpen);
    // Who closes a browser's page by a key doesn't, and a busy browser gives it no time.
    constexpr double kOften = 3000;  // milliseconds
    const auto often = runtime::make<runtime::Timer>(kOften, 0, runtime::Listener(&page, keepOpen));
    often->start();
    page.listen("removedFromStage", &page, [keep, often] { keep(); });
}

void Unfinished::goOnIn(runtime::TextField& box, const std::string& what) {
    const std::string usual = box.text(), begun = goOn(what);
    if (!begun.empty()) {
        box.setText(begun);
        box.setSelection(box.length(), box.length());
    }
    watch(box, {&box, [&box, what, usual] { keep(what, box.text() == usual ? "" : box.text()); }});
}

}  // namespace zantalia
