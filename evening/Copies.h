#pragma once
#include <map>
#include <string>

#include "evening/Day.h"

// Copies of this process in which something goes wrong. Each plays the evening on from there, with files of its own,
// and must end it as this one does. Four run side by side.
class Copies {
public:
    // What goes wrong at each time, or at each second one and so on: "without the answer to question".
    Copies(Day& day, std::string folder, std::string script, int every, std::string trouble);

    // True in the copy that begins here.
    bool begin(const std::string& what);
    bool isCopy() const { return number_ > 0; }
    // Ends a copy once its script has ended: what it could not do is told with a picture.
    [[noreturn]] void end(const std::string& fault, const std::string& ending);
    // The same when there is nothing to compare.
    [[noreturn]] void endAnyhow();
    // What differs on the way.
    void complain(const std::string& fault);

    bool allEndAs(const std::string& ending);

private:
    void waitForOne();
    std::string folderOf(int copy) const { return folder_ + ".copy" + std::to_string(copy); }

    Day& day_;
    const std::string folder_, script_, trouble_;
    const int every_;
    int times_ = 0, copies_ = 0;
    int number_ = 0;    // of this copy
    std::string what_;  // went wrong in it
    bool fComplained_ = false;
    std::map<int, int> running_;  // process and number
    std::map<int, std::string> endings_;
    bool fGood_ = true;
};
