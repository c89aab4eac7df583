#pragma once
#include <functional>
#include <string>

#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace localworld {

// What designers have written down in a file. Each throws when it isn't there or can't be read, and says where it is
// wrong.
runtime::Json readPlan(const std::string& file);
runtime::Xml readXmlPlan(const std::string& file);
// `read` says what is wrong with a line, or nothing.
void readLines(const std::string& file, const std::function<std::string(const std::string& line)>& read);

// For what need not be there: none without a file.
runtime::Xml readXmlPlanIfAny(const std::string& file);

}  // namespace localworld
