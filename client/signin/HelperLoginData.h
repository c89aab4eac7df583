#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/HttpRequest.h"

namespace zantalia {

class Player;

// The remembered sign-in, for this user's eyes only. The clear password is never stored.
class HelperLoginData {
public:
    // What a password field shows in place of the stored one; given back as password it leaves that one alone.
    static std::string passAsterisks();
    static void storeEmailRegistration(std::string_view address, std::string_view password, bool fRemember);
    // Somebody comes back here without typing his password.
    static bool isRemembered();
    // The server refuses what is stored. It stays until he signs in: perhaps only his address is another one.
    static void noteRefused();
    // All who wanted to be remembered here besides the last one, such as brother and sister.
    static std::vector<std::string> otherAddresses();
    // One of the others has signed in, and is the last one again.
    static void recall(const std::string& address);
    static bool recall(int player);  // false when he isn't remembered here
    static std::string email();      // of who is remembered: perhaps not of who plays
    static std::string ownEmail();   // of who plays, empty when this device doesn't know it
    // The player has another address now: the one that he signed in with here goes.
    static void followAddress(const std::string& before, const std::string& now);
    static bool rememberMe();
    // What the servers compare: the SHA-1 digest of the password. Empty where this device can keep none: they know the
    // device instead, once a form with his password has asked them to.
    static std::string passhash();
    static std::string digest(std::string_view password);
    static runtime::FormVariables remembering(runtime::FormVariables form);

    static int lastUserID();
    // The guest of this environment who may come back, 0 when none.
    static int guestUserID();
    static void setGuestUserID(int id);
    // All who haven't kept their characters yet, such as brother and sister, and their names by id. They may have given
    // an address: they still come back by a tap.
    static std::map<int, std::string> guests();
    static bool isGuestHere(int id);
    static void forgetGuest(int id);
    // The guest has another name now: he looks for that one when he comes back.
    static void followName(int guest, const std::string& now);
    // Whether the player has done nothing yet to keep his character.
    static bool canBeSaved(const Player& me);
    // Remembers who plays: a registered player's name, or a guest. With `saved` a guest became a registered player, and
    // none comes back by himself.
    static void storeLogin(int userid, std::string_view userName, bool fGuest, bool fSaved = false);
    static void setLastFingerprint(std::string_view digest);
    static std::string lastFingerprint();
};

}  // namespace zantalia
