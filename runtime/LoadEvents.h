#pragma once
#include "runtime/Event.h"

namespace runtime {

// "progress" of a download, upload or decoder. The total is 0 while nobody knows it.
class ProgressEvent : public Event {
public:
    ProgressEvent(double bytesLoaded, double bytesTotal)
        : Event("progress"), bytesLoaded_(bytesLoaded), bytesTotal_(bytesTotal) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<ProgressEvent>(*this); }

    double bytesLoaded() const { return bytesLoaded_; }
    double bytesTotal() const { return bytesTotal_; }

private:
    double bytesLoaded_;
    double bytesTotal_;
};

// "ioError", or "securityError" where the other side could not prove who it is.
class ErrorEvent : public Event {
public:
    // What went wrong, as a number that texts for players depend on.
    enum Id { kNone = 0, kConnection = 2031, kStream = 2032, kFileNotFound = 2035, kNotCompleted = 2036 };

    ErrorEvent(EventType type, std::string text, int errorID = kStream)
        : Event(type), text_(std::move(text)), errorID_(errorID) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<ErrorEvent>(*this); }

    const std::string& text() const { return text_; }
    int errorID() const { return errorID_; }

private:
    std::string text_;
    int errorID_;
};

// "httpStatus", once, before "complete" or an error. 0: no answer came at all.
class HttpStatusEvent : public Event {
public:
    explicit HttpStatusEvent(int status) : Event("httpStatus"), status_(status) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<HttpStatusEvent>(*this); }

    int status() const { return status_; }

private:
    int status_;
};

}  // namespace runtime
