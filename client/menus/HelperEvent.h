#pragma once
#include <string>

#include "runtime/Event.h"

namespace zantalia {

// Somebody helps, or asks for help: who the other one is.
class HelperEvent : public runtime::Event {
public:
    static constexpr char ENABLE[] = "enable", DISABLE[] = "disable", HELP[] = "help", ANSWER[] = "answer",
                          SKIP[] = "skip", FINISH[] = "finish", REPORT[] = "report";

    explicit HelperEvent(runtime::EventType type, int userid = 0, std::string username = {})
        : Event(type), userid(userid), username(std::move(username)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<HelperEvent>(*this); }

    const int userid;
    const std::string username;
};

}  // namespace zantalia
