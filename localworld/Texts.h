#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace localworld {

// The words that the world itself says, and the names of its places.
class Texts {
public:
    // What a world says in its own way stands under the key with its prefix. What one says that a player has for
    // himself stands under "alone." and the key, and takes the place of what others say.
    Texts(const std::string& content, std::string prefix, bool fAlone = false);
    // Those of a file take the place of what there was.
    void read(std::string_view properties);

    // These, for programs that have those of all worlds.
    const std::string& alone() const { return alone_; }

    // The key itself when there is no such text.
    std::string text(const std::string& key) const;
    // With values in place of {0}, {1} and so on.
    std::string text(const std::string& key, const std::vector<std::string>& values) const;
    // The key under which a text stands here: with the prefix, when this world says it in its own way.
    std::string ownKey(const std::string& key) const;
    // The theatre is called as what is on.
    std::string placeName(const std::string& path, const std::string& show = "") const;
    int placeId(const std::string& path) const;          // 0 when it is in no list
    bool fOpenPlace(const std::string& path) const;      // it is in the list, and built
    std::string placePath(int id) const;                 // empty for one that nobody can enter
    std::string placeIn(const std::string& line) const;  // of which somebody speaks: "Where is the café?"

private:
    const std::string prefix_;
    std::string alone_;
    std::map<std::string, std::string> texts_;
    std::map<std::string, int> places_;
    std::map<int, std::string> open_;
    std::map<std::string, std::string> spoken_;  // what people call places
};

}  // namespace localworld
