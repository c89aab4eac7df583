#pragma once
#include <set>
#include <string>

#include "runtime/Json.h"

namespace localworld {

class Person;
class World;

std::set<std::string> wordsOf(const std::string& text);
// Those words, wherever they stand in it, and however they are written; of a thing one or several.
bool says(const std::string& text, const std::string& phrase);
std::string addressed(std::string line, const std::string& name);
std::string anyLine(const runtime::Json& lines);
std::string linkTo(const std::string& link, const std::string& words);

// What an inhabitant has to say to a line: he knows the way about town, has topics of his own, and some that all share.
class SmallTalk {
public:
    struct Answer {
        std::string line, move = {};
        std::string way = {};  // where it leads, as a notice with a link
    };

    SmallTalk(World& world, const runtime::Json& everybodys, const runtime::Json& own);
    Answer answer(const std::string& text, const Person& to) const;
    bool helps(const std::string& text) const;  // he asks for something that every newcomer needs
    Answer lead(const Person& player) const;    // what to do next: another one each time, if several are open

private:
    const runtime::Json* topicOf(const std::string& text) const;
    std::string wayOf(const runtime::Json& topic, const std::string& text) const;

    World& world_;
    const runtime::Json &all_, own_;
    const int me_;
};

}  // namespace localworld
