#include "client/Options.h"

#include <stdexcept>
#include <string_view>

#include "client/core/web/URLHelper.h"
#include "runtime/NumberText.h"

namespace zantalia {

namespace {

template <class T>
T optionNumber(const std::string& value, const std::string& option, T least, T most) {
    T number{};
    auto [end, error] = runtime::fromChars(value.data(), value.data() + value.size(), number);
    if (error != std::errc() || end != value.data() + value.size() || !(number >= least && number <= most)) {
        throw std::invalid_argument(
            option + ": \"" + value + "\" is no number from " + std::to_string(least) + " to " + std::to_string(most));
    }
    return number;
}

std::string needed(const std::string& value, const std::string& option) {
    if (value.empty()) throw std::invalid_argument(option + " needs a value, as in " + option + "=...");
    return value;
}

struct Option {
    std::string_view name;
    std::string_view value;  // as the help shows it, empty: takes none
    std::string_view help;
    void (*read)(Options& options, const std::string& value, const std::string& name);
};

using Text = const std::string&;

constexpr char kDazmoraWorld[] = "http://127.0.0.1:8092/";

const Option kOptions[] = {
    {"--headless", "", "run without a window", [](Options& o, Text, Text) { o.fHeadless = true; }},
    {"--size", "WIDTHxHEIGHT", "of the window, 1280x800 unless told otherwise; headless also 844x390@3, a sharp phone",
     [](Options& o, Text value, Text name) {
         const std::size_t x = value.find('x'), at = value.find('@');
         if (x == std::string::npos)
             throw std::invalid_argument(name + ": expected WIDTHxHEIGHT, got \"" + value + "\"");
         o.width = optionNumber(value.substr(0, x), name, 1, 8192);
         o.height = optionNumber(value.substr(x + 1, at - x - 1), name, 1, 8192);
         o.sharpness = at == std::string::npos ? 1 : optionNumber(value.substr(at + 1), name, 1.0, 4.0);
     }},
    {"--seconds", "N", "end after so many seconds",
     [](Options& o, Text value, Text name) { o.seconds = optionNumber(value, name, 0.0, 1e6); }},
    {"--picture", "FILE.png", "save what the screen shows at the end",
     [](Options& o, Text value, Text name) { o.picture = needed(value, name); }},
    {"--script", "FILE", "tap, drag and type what the file says, then end",
     [](Options& o, Text value, Text name) { o.script = needed(value, name); }},
    {"--dump", "tree|messages|status|frames", "print one of the inspector's texts at the end",
     [](Options& o, Text value, Text name) {
         if (value != "tree" && value != "messages" && value != "status" && value != "frames") {
             throw std::invalid_argument(name + ": there is no text \"" + value + "\"");
         }
         o.dumps.push_back(value);
     }},
    {"--open", "LINK", "sign in as a guest and open a screen: a link, or the name of a menu or dialog",
     [](Options& o, Text value, Text name) { o.parameters.emplace_back("open", needed(value, name)); }},
    {"--server", "ADDRESS", "of the mobile server, in place of a local world",
     [](Options& o, Text value, Text name) { o.server = needed(value, name); }},
    {"--world", "ADDRESS", "of the local world, where it has another port than usual",
     [](Options& o, Text value, Text name) {
         // That world learns how the player signs in to his own.
         if (!URLHelper::fThisMachine(value)) throw std::invalid_argument(name + " needs an address of this machine");
         o.world = value;
     }},
    {"--dazmora", "", "play in the sister world", [](Options& o, Text, Text) { o.fDazmora = true; }},
    {"--data", "FOLDER", "where the player's files are kept",
     [](Options& o, Text value, Text name) { o.data = needed(value, name); }},
    {"--device", "android|kindle|ios", "the device to be; the mouse is then the finger",
     [](Options& o, Text value, Text name) {
         if (value != "android" && value != "kindle" && value != "ios") {
             throw std::invalid_argument(name + ": there is no device \"" + value + "\"");
         }
         o.device = value;
     }},
    {"--set", "NAME=VALUE", "a launch parameter; may come more than once",
     [](Options& o, Text value, Text name) {
         const std::size_t equals = needed(value, name).find('=');
         if (equals == std::string::npos) throw std::invalid_argument(name + " needs a name and a value");
         o.parameters.emplace_back(value.substr(0, equals), value.substr(equals + 1));
     }},
    {"--developer", "", "developer mode", [](Options& o, Text, Text) { o.parameters.emplace_back("future", "true"); }},
    {"--gallery", "PAGE", "show widgets and scenes instead of the program; PAGE/dazmora in the other world's style",
     [](Options& o, Text value, Text) { o.gallery = value.empty() ? "buttons" : value; }},
    {"--help", "", "show this", [](Options& o, Text, Text) { o.fHelp = true; }},
};

}  // namespace

Options Options::parse(const std::vector<std::string>& arguments) {
    Options options;
    for (const std::string& argument : arguments) {
        const std::size_t equals = argument.find('=');
        const std::string name = argument.substr(0, equals);
        const std::string value = equals == std::string::npos ? "" : argument.substr(equals + 1);
        const Option* found = nullptr;
        for (const Option& option : kOptions) {
            if (option.name == name) found = &option;
        }
        if (!found) throw std::invalid_argument("There is no option \"" + argument + "\". --help lists them.");
        if (found->value.empty() && equals != std::string::npos) throw std::invalid_argument(name + " takes no value");
        found->read(options, value, name);
    }
    if (options.fDazmora && options.world.empty()) options.world = kDazmoraWorld;
    return options;
}

std::string Options::help() {
    std::string text = "Options of the client:\n";
    for (const Option& option : kOptions) {
        std::string left = "  " + std::string(option.name);
        if (!option.value.empty()) left += "=" + std::string(option.value);
        left.resize(std::max<std::size_t>(left.size() + 2, 28), ' ');
        text += left + std::string(option.help) + "\n";
    }
    return text;
}

}  // namespace zantalia
