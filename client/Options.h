#pragma once
#include <string>
#include <vector>

namespace zantalia {

// What the command line asks for.
struct Options {
    bool fHelp = false;
    bool fHeadless = false;
    int width = 1280;
    int height = 800;
    double sharpness = 1;  // as System has it; without a window
    double seconds = 0;    // 0: until somebody ends it
    std::string picture;
    std::string script;
    std::vector<std::string> dumps;
    std::string server;  // of somebody else's town
    std::string world;   // the program's own one, on this machine
    std::string data;
    bool fDazmora = false;  // the sister world on this machine, with files of its own
    std::string device;
    std::string gallery;                                          // a page to look at instead of the program
    std::vector<std::pair<std::string, std::string>> parameters;  // launch parameters

    // Throws std::invalid_argument with a text for the user.
    static Options parse(const std::vector<std::string>& arguments);
    static std::string help();
};

}  // namespace zantalia
