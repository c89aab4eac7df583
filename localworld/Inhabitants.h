#pragma once
#include <memory>
#include <string>
#include <vector>

#include "localworld/Person.h"

namespace localworld {

class World;

// The people who live in the world: they walk about, sit down, dance, talk, and answer whoever speaks to them.
class Inhabitants {
public:
    explicit Inhabitants(World& world);
    ~Inhabitants();

    // Somebody said something in a room.
    void heard(const Person& speaker, const std::string& text);
    void whispered(Person& inhabitant, const Person& speaker, const std::string& text);

private:
    class Inhabitant;
    std::vector<Ref<Inhabitant>> all_;
};

}  // namespace localworld
