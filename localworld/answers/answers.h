#pragma once

namespace localworld {

class Person;
class World;

// Each feature registers what it answers (World::on). A new one gets a file here and a line in answers.cpp.
void addStart(World& world);
void addPlayers(World& world);
void addRooms(World& world);
void addTalk(World& world);
void addClothes(World& world);
void addItems(World& world);
void addFriends(World& world);
void addGroups(World& world);
void addHelp(World& world);
void addCarts(World& world);
void addPictures(World& world);
void addQuests(World& world);
void addTokens(World& world);
void addQuietOnes(World& world);

void addAnswers(World& world);

// Unasked: what he has or may has changed.
void tellOwnDetails(World& world, const Person& person);

}  // namespace localworld
