#include "evening/Untold.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <set>

#include "evening/Told.h"
#include "localworld/World.h"
#include "runtime/Files.h"

int listUntold(const std::string& folder, const std::string& database) {
    std::set<std::string> told;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".told") continue;
        std::ifstream lines(file.path());
        for (std::string line; std::getline(lines, line);) told.insert(line.substr(0, line.find(' ')));
    }
    const auto world = runtime::make<localworld::World>(runtime::Files::shippedFolder() + "/../content", database);
    std::set<std::string> heard;
    for (const auto& [room, kind] : world->heardKinds()) heard.insert(Told::nameOf(kind));
    for (const std::string& page : world->pages()) heard.insert(page);
    int count = 0;
    for (const std::string& each : heard) {
        const auto next = told.lower_bound(each);
        const bool fFolder = each.ends_with('/');
        const bool fTold = next != told.end() && (fFolder ? next->starts_with(each) : *next == each);
        if (fTold || Told::isLeftOut(each) || Told::isForNobody(each)) continue;
        std::printf("%s\n", each.c_str());
        ++count;
    }
    return count;
}
