#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/Callback.h"

namespace runtime {

struct ChosenFile {
    std::string name;  // without its folder
    std::string bytes;
};

// Lets the user pick one of the device's files in the system's own dialog.
class FileChooser {
public:
    // "Images", {"*.jpg", "*.png"}. `done` hears the file in a later turn, or none when the user picked none, the file
    // can't be read, or the device has no such dialog.
    static void open(const std::string& description, const std::vector<std::string>& patterns,
                     Callback<void(const ChosenFile*)> done);

    // In the place of the dialog, for tests and scripts: gives a path, or "" for none.
    static void setChooser(std::function<std::string()> chooser);

private:
    static void ask(const std::string& description, const std::vector<std::string>& patterns,
                    Callback<void(const ChosenFile*)> done);
};

// The file of that path; none for "".
void giveChosen(const std::string& path, const Callback<void(const ChosenFile*)>& done);

}  // namespace runtime
