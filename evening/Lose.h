#pragma once
#include "evening/Day.h"

// Whether he, or somebody who plays beside him, reads that what he did perhaps hasn't worked.
bool isTold(const Day& day);
// The same for somebody who goes on playing: to be asked at each step after the line broke.
class Telling {
public:
    explicit Telling(const Day& day) : day_(day) {}
    void look();
    bool fTold() const { return fTold_; }

private:
    const Day& day_;
    int looks_ = 0;
    bool fTold_ = false;
};

// Plays the script, and after each question that the program asks (or each second one and so on) a copy of the process
// loses the connection before the answer. There the player waits until he is back; all that he does then must work, and
// he must end up with the same. Or not after questions, but after what he does: the world has done it then, and perhaps
// he was told to look whether it worked. Or what he does is lost itself: it must be done once he is back, or he reads
// that it wasn't.
enum class Lost { Questions, Answers, Deeds };
bool playLosing(const Day::Settings& settings, std::int64_t date, const std::string& script, int every, Lost lost);
