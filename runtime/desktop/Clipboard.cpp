#include "runtime/Clipboard.h"

#include <SDL.h>

namespace runtime {

namespace {
std::string& ownClipboard() {
    static std::string text;
    return text;
}
}  // namespace

std::string Clipboard::text() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return ownClipboard();
    char* text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

void Clipboard::setText(std::string_view text) {
    ownClipboard() = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(ownClipboard().c_str());
}

}  // namespace runtime
