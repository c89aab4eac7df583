#include "localworld/Plan.h"

#include <sstream>
#include <stdexcept>

#include "runtime/Files.h"

namespace localworld {

static std::string textOf(const std::string& file) {
    auto text = runtime::Files::readAnywhere(file);
    if (!text) throw std::runtime_error("There is no " + file);
    return std::move(*text);
}

template <class Format>
static Format parse(const std::string& file, const std::string& text) {
    std::string error;
    Format plan = Format::parse(text, &error);
    if (!error.empty()) throw std::runtime_error(file + ": " + error);
    return plan;
}

runtime::Json readPlan(const std::string& file) { return parse<runtime::Json>(file, textOf(file)); }

runtime::Xml readXmlPlan(const std::string& file) { return parse<runtime::Xml>(file, textOf(file)); }

runtime::Xml readXmlPlanIfAny(const std::string& file) {
    const auto text = runtime::Files::readAnywhere(file);
    return text ? parse<runtime::Xml>(file, *text) : runtime::Xml();
}

void readLines(const std::string& file, const std::function<std::string(const std::string& line)>& read) {
    std::string text = textOf(file);
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    std::istringstream lines(std::move(text));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (line.ends_with('\r')) line.pop_back();
        const std::string fault = read(line);
        if (!fault.empty()) throw std::runtime_error(file + ": line " + std::to_string(number) + ": " + fault);
    }
}

}  // namespace localworld
