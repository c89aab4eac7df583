#pragma once
#include <cstdio>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "client/diag/Output.h"

namespace zantalia {

// "log.txt" in app storage; the last run's is kept as "log.previous.txt".
class FileLog {
public:
    // None when the file cannot be written.
    static std::shared_ptr<FileLog> open(const std::string& folder);
    ~FileLog();

    void write(OutputLevel level, std::string_view text);
    static Output::Sink sink(std::shared_ptr<FileLog> log);

private:
    explicit FileLog(std::FILE* file) : file_(file) {}
    int timesThisHour(std::string_view text);
    void close();

    std::FILE* file_;
    std::size_t size_ = 0;
    double hourBegan_ = 0;
    std::unordered_map<std::uint64_t, int> told_;  // this hour, by the texts' hashes
};

}  // namespace zantalia
