#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace zantalia {

// Developer commands, typed into the chat. Each part adds its own: ShellCheats::add("locks", ...).
class ShellCheats {
public:
    using Command = std::function<void(const std::string& argument)>;

    static void add(const std::string& name, Command command);
    // The first word names the command. False for ordinary chat, and always for players.
    static bool doCheat(std::string_view text);
    static void reset();

private:
    static void addOwn();
};

}  // namespace zantalia
