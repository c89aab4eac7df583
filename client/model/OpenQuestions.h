#pragma once
#include "runtime/Callback.h"

namespace zantalia {

// What the player has asked somebody, or was asked by him, as far as it stands on the screen: boxes, bubbles, marks.
// Whoever shows one says how it goes away. Whatever ends the question, its answer or something else, takes them all.
class OpenQuestions {
public:
    enum Matter {
        Friend,
        Group,
        Crew,
        Date,
        Duel,
        Help,
        Answer,  // of a helper: the player's own question
        Follow,  // asked by the program: whereto
        Whisper,
    };
    using Close = runtime::Callback<void()>;      // without an answer
    static constexpr char BOX[] = "questionBox";  // the stage hears that the shell shows a box

    static void add(Matter matter, int userid, Close close);
    static bool isOpen(Matter matter, int userid);
    static void over(Matter matter, int userid = 0);  // 0: whoever it is
    static void gone(int userid);                     // invitations into a crew wait for him
    static void blocked(int userid);                  // whoever of the two has done it
};

}  // namespace zantalia
