#include "evening/apart.h"

#include <emscripten.h>

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "runtime/Files.h"
#include "runtime/web/Taken.h"

EM_JS_DEPS(apart, "$stackSave,$stackRestore");
EM_JS(char*, web_apart, (const void* play), { return stringToNewUTF8(Apart.play(play)); });
EM_JS(int, web_beside, (const void* play), { return Apart.begin(play); });
EM_JS(void, web_tell, (int line, const char* bytes, int size), { Apart.say(line, bytesAt(bytes, size)); });
EM_JS(char*, web_hear, (int line, int* size), { return Apart.hear(line, size); });
EM_JS(int, web_run, (char* const* words), { return Apart.run(words); });

static const bool kBegun = [] {
    runtime::Files::setShippedFolder("data");  // the checkout's
    return true;
}();

extern "C" {

EMSCRIPTEN_KEEPALIVE const char* web_play(const std::function<std::string()>& play) {
    static std::string words;
    try {
        words = play();
    } catch (const std::exception& error) {
        words = error.what();
    }
    std::fflush(nullptr);
    return words.c_str();
}

EMSCRIPTEN_KEEPALIVE void web_play_beside(const std::function<void(int line)>& play, int line) {
    play(line);
    std::_Exit(0);
}

// Node can't become another program. It waits for that one, and ends as it does.
int execve(const char*, char* const* words, char* const*) { std::_Exit(web_run(words)); }
}

std::string apart(const std::function<std::string()>& play) {
    std::fflush(nullptr);
    return runtime::taken(web_apart(&play));
}

int beside(const std::function<void(int line)>& play) {
    std::fflush(nullptr);
    return web_beside(&play);
}

void sendOn(int line, const std::string& bytes) { web_tell(line, bytes.data(), int(bytes.size())); }

std::string receiveOn(int line) {
    int size = 0;
    char* bytes = web_hear(line, &size);
    if (!bytes) throw std::runtime_error("The other player's program is gone");
    const std::string heard(bytes, std::size_t(size));
    std::free(bytes);
    return heard;
}

void endIfHanging(unsigned) {}  // nobody else could end it
