#pragma once
#include <string>

// Lists the kinds of messages and the pages that the world answers, and that are in no .told file of that folder. Says
// how many.
int listUntold(const std::string& folder, const std::string& database);
