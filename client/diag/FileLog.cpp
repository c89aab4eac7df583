#include "client/diag/FileLog.h"

#include <ctime>
#include <filesystem>

#include "client/core/text/HelperString.h"
#include "client/core/time/Time.h"
#include "runtime/Clock.h"
#include "runtime/Crash.h"
#include "runtime/Hash.h"

namespace zantalia {

static constexpr std::size_t largestLog = 5 << 20;

std::shared_ptr<FileLog> FileLog::open(const std::string& folder) {
    std::error_code ignored;
    std::filesystem::path path(folder);
    std::filesystem::create_directories(path, ignored);
    std::filesystem::rename(path / "log.txt", path / "log.previous.txt", ignored);
    std::FILE* file = std::fopen((path / "log.txt").c_str(), "w");
    if (!file) return nullptr;
    std::setbuf(file, nullptr);  // or a crash would take the last lines along
    runtime::tellCrashesIn(fileno(file));
    return std::shared_ptr<FileLog>(new FileLog(file));
}

FileLog::~FileLog() { close(); }

void FileLog::close() {
    if (file_) std::fclose(file_);
    file_ = nullptr;
}

int FileLog::timesThisHour(std::string_view text) {
    if (runtime::Clock::now() - hourBegan_ >= kHours) {
        hourBegan_ = runtime::Clock::now();
        told_.clear();
    }
    return ++told_[(runtime::Hash() << text).value()];
}

// A program that looks for its server all night says the same each time.
void FileLog::write(OutputLevel level, std::string_view text) {
    constexpr int kMostAnHour = 10;
    const int times = file_ ? timesThisHour(text) : 0;
    if (!file_ || times > kMostAnHour) return;
    std::int64_t date = runtime::Clock::date();
    std::time_t seconds = date / 1000;
    std::tm time{};
    localtime_r(&seconds, &time);
    char start[64];
    std::size_t length = std::strftime(start, sizeof(start), "%Y-%m-%d %H:%M:%S", &time);
    std::snprintf(start + length, sizeof(start) - length, ".%03d %c ", int(date % 1000), "TEWID"[int(level)]);
    std::string line = start + HelperString::replaceAll(std::string(text), "\n", "\n    ") +
                       (times == kMostAnHour ? " (told no more this hour)\n" : "\n");
    size_ += line.size();
    bool fFull = size_ > largestLog;
    if (fFull) line = "The log ends here: it is full.\n";
    const bool fWritten = std::fwrite(line.data(), 1, line.size(), file_) == line.size();
    if (fFull || !fWritten) close();
}

Output::Sink FileLog::sink(std::shared_ptr<FileLog> log) {
    return [log](OutputLevel level, std::string_view text) { log->write(level, text); };
}

}  // namespace zantalia
