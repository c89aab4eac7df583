#pragma once
#include <string>

namespace zantalia {

// The picture on which the player works in the paint toy: it waits on this device from one visit to the next. An album
// can send one, too.
class StoredPicture {
public:
    static std::string load();  // its document, or nothing
    static bool isOwn();        // nobody else began it
    static void save(const std::string& document);
    static void becomeOwn();                           // all of it was erased
    static void setKept(const std::string& document);  // an album has this one, or there is nothing on it
    static bool isOnlyHere();                          // another one in its place would be the end of it
    static void send(const std::string& document, int owner);
};

}  // namespace zantalia
