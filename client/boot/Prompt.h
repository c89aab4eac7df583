#pragma once
#include <functional>

#include "client/core/localization/LString.h"
#include "runtime/Callback.h"

namespace runtime {
class Stage;
}

namespace zantalia {

// Shows a box with one button, and calls when it is pressed. Start-up speaks through it, before there is any other
// dialog.
void prompt(const FString& title, const FString& text, const FString& button,
            const runtime::Callback<void()>& callback = nullptr);

using PromptFunction =
    std::function<void(const FString&, const FString&, const FString&, const runtime::Callback<void()>&)>;
// Another kind of box, or a test that answers by itself. None: the plain box on the stage.
void setPrompt(PromptFunction show);
void setPromptStage(runtime::Stage* stage);

}  // namespace zantalia
