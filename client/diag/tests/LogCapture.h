#pragma once
#include <string>
#include <vector>

#include "client/diag/Output.h"

namespace zantalia {

// Holds what is logged while it lives, and keeps the terminal quiet.
struct LogCapture {
    LogCapture() {
        Output::reset();
        Output::install();
        Output::addSink([this](OutputLevel level, std::string_view text) {
            lines.push_back(std::string(1, "TEWID"[int(level)]) + " " + std::string(text.substr(0, text.find('\n'))));
        });
    }
    ~LogCapture() { Output::reset(); }
    bool has(std::string_view part) const {
        return std::any_of(
            lines.begin(), lines.end(), [&](const std::string& line) { return line.find(part) != std::string::npos; });
    }

    std::vector<std::string> lines;
};

}  // namespace zantalia
