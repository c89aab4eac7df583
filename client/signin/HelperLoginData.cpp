#include "client/signin/HelperLoginData.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Machineid.h"
#include "client/boot/TownMemory.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/model/Player.h"
#include "client/protocol/PlainMessages.h"
#include "runtime/Codec.h"
#include "runtime/Secrets.h"
#include "runtime/StoredValues.h"

namespace zantalia {

static runtime::Ref<runtime::StoredValues> loginRegister() {
    return runtime::StoredValues::open(TownMemory::name("login"), runtime::Files::Access::Private);
}

static std::string guestKey() { return "guestUserID." + Kenv::current().toString(); }
static std::string guestsKey() { return "guests." + Kenv::current().toString(); }

static const char* const kByDevice = "(this device)";  // in place of a digest

runtime::FormVariables HelperLoginData::remembering(runtime::FormVariables form) {
    if (!runtime::Secrets::areSafeInFiles()) form.emplace_back("remember", Machineid::getInstance().id());
    return form;
}

std::string HelperLoginData::digest(std::string_view password) {
    std::string hash = runtime::sha1(password);
    Output::hide(hash);
    return hash;
}

std::string HelperLoginData::passAsterisks() {
    int length = int(loginRegister()->read("passlength").integer());
    return std::string(std::clamp(length, 0, kLongestPassword), '*');
}

// Whoever else is remembered, by address.
static const char* const kOthers = "others";
static const char* const kRefused = "refused";
static const char* const kPlayer = "player";  // whose sign-in it is

static void forgetOther(std::string_view email) {
    runtime::Json others = loginRegister()->read(kOthers);
    if (!others.has(lowerCase(email))) return;
    others.remove(lowerCase(email));
    loginRegister()->write(kOthers, others);
}

static void putLastOneAside() {
    if (!HelperLoginData::isRemembered()) return;
    auto login = loginRegister();
    runtime::Json others = login->read(kOthers), kept;
    for (const char* key : {"passhash", "passlength", kPlayer}) kept.set(key, login->read(key));
    others.set(lowerCase(HelperLoginData::email()), kept);
    login->write(kOthers, others);
}

void HelperLoginData::storeEmailRegistration(std::string_view address, std::string_view password, bool fRemember) {
    auto login = loginRegister();
    const bool fSamePassword = !password.empty() && password == passAsterisks();
    // The player may have another address by now; and his sister the same password as he.
    const bool fSamePlayer = fSamePassword && login->read(kPlayer).integer() == Interface::userID();
    const bool fSomebodyElse = !fSamePlayer && lowerCase(address) != lowerCase(email());
    forgetOther(address);
    // A friend who is here for a moment leaves no trace, and is no reason to forget who lives here.
    if (fSomebodyElse && !fRemember) return void(login->flush());
    if (fSomebodyElse) putLastOneAside();
    login->remove(kRefused);
    login->write("fUseEmailSignIn", true);
    login->write("fUseFacebookSignIn", false);
    login->write("rememberMe", fRemember);
    login->write("email", address);
    login->write(kPlayer, Interface::userID());
    if (!fRemember) {
        login->remove("passhash");
        login->remove("passlength");
    } else if (!fSamePassword) {
        login->write("passhash", runtime::Secrets::areSafeInFiles() ? digest(password) : kByDevice);
        login->write("passlength", utf16Length(password));
    }
    login->flush();
}

bool HelperLoginData::isRemembered() {
    return !loginRegister()->read("passhash").text().empty() && !loginRegister()->read(kRefused).flag();
}

void HelperLoginData::noteRefused() { loginRegister()->write(kRefused, true); }

std::vector<std::string> HelperLoginData::otherAddresses() {
    std::vector<std::string> addresses;
    for (const auto& [address, kept] : loginRegister()->read(kOthers).members()) addresses.push_back(address);
    return addresses;
}

void HelperLoginData::recall(const std::string& address) {
    auto login = loginRegister();
    const runtime::Json kept = login->read(kOthers)[address];
    if (!kept.isObject()) return;
    forgetOther(address);
    putLastOneAside();
    login->remove(kRefused);
    login->write("email", address);
    login->write("rememberMe", true);
    for (const auto& [key, value] : kept.members()) login->write(key, value);
    login->flush();
}

bool HelperLoginData::recall(int player) {
    if (isRemembered() && loginRegister()->read(kPlayer).integer() == player) return true;
    for (const auto& [address, kept] : loginRegister()->read(kOthers).members()) {
        if (kept[kPlayer].integer() == player) return recall(std::string(address)), true;
    }
    return false;
}

std::string HelperLoginData::email() { return loginRegister()->read("email").text(); }
std::string HelperLoginData::ownEmail() {
    return loginRegister()->read(kPlayer).integer() == Interface::userID() ? email() : "";
}
void HelperLoginData::followAddress(const std::string& before, const std::string& now) {
    if (before.empty() || now.empty() || before == now || lowerCase(before) != lowerCase(email())) return;
    loginRegister()->write("email", now);
    loginRegister()->flush();
}
bool HelperLoginData::rememberMe() { return loginRegister()->read("rememberMe").flag(); }
std::string HelperLoginData::passhash() {
    std::string hash = loginRegister()->read("passhash").text();
    if (hash == kByDevice) return "";
    Output::hide(hash);
    return hash;
}
int HelperLoginData::lastUserID() { return int(loginRegister()->read("lastUserID").integer()); }
int HelperLoginData::guestUserID() { return int(loginRegister()->read(guestKey()).integer()); }

std::map<int, std::string> HelperLoginData::guests() {
    std::map<int, std::string> guests;
    for (const auto& [id, name] : loginRegister()->read(guestsKey()).members()) {
        guests[int(std::atoi(id.c_str()))] = name.text();
    }
    return guests;
}

static void keepGuests(const std::map<int, std::string>& guests) {
    runtime::Json kept = runtime::Json::object();
    for (const auto& [id, name] : guests) kept.set(std::to_string(id), name);
    loginRegister()->write(guestsKey(), kept);
}

// Who was here before stays known, though he had no name yet.
void HelperLoginData::setGuestUserID(int id) {
    auto known = guests();
    if (guestUserID() && known.try_emplace(guestUserID()).second) keepGuests(known);
    loginRegister()->write(guestKey(), id);
    loginRegister()->flush();
}

void HelperLoginData::forgetGuest(int id) {
    if (guestUserID() == id) setGuestUserID(0);
    auto guests = HelperLoginData::guests();
    guests.erase(id);
    keepGuests(guests);
    loginRegister()->flush();
}

void HelperLoginData::followName(int guest, const std::string& now) {
    auto known = guests();
    const auto found = known.find(guest);
    if (now.empty() || found == known.end() || found->second == now) return;
    found->second = now;
    keepGuests(known);
    loginRegister()->flush();
}

bool HelperLoginData::isGuestHere(int id) { return id != 0 && (id == guestUserID() || guests().contains(id)); }

// Who gave only an address in his settings may sign in on any device: nobody has asked him yet when he was born.
bool HelperLoginData::canBeSaved(const Player& me) {
    const bool fAsked = me.isYoung() || me.isAdult() || me.getBirthday();
    return me.isGuest || isGuestHere(me.getUserID()) || !fAsked;
}

void HelperLoginData::storeLogin(int userid, std::string_view userName, bool fGuest, bool fSaved) {
    auto login = loginRegister();
    login->write("lastUserID", userid);
    if (fGuest || isGuestHere(userid)) {
        auto known = guests();
        known[userid] = userName;
        keepGuests(known);
    }
    if (fSaved) {
        forgetGuest(userid);
        std::vector<std::string> guests;
        for (const auto& [key, value] : login->all().members()) {
            if (key.starts_with("guestUserID.")) guests.push_back(key);
        }
        for (const std::string& key : guests) login->write(key, 0);
    }
    if (fGuest) {
        login->write(guestKey(), userid);
    } else {
        login->write("userName", userName);
    }
    login->flush();
}

void HelperLoginData::setLastFingerprint(std::string_view digest) {
    loginRegister()->write("lastFingerprint", digest);
    loginRegister()->flush();
}
std::string HelperLoginData::lastFingerprint() { return loginRegister()->read("lastFingerprint").text(); }

}  // namespace zantalia
