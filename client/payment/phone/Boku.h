#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "runtime/HttpRequest.h"
#include "runtime/Xml.h"

namespace zantalia {

// What the hosted provider says of a purchase.
struct BokuData {
    std::string price;
    int cgem = 0, receivable = 0;
    bool fPrepared = false, fOrdered = false;

    // Of the service's first price; none: it has no such service.
    static std::optional<BokuData> parse(const runtime::Xml& reply, const std::string& idService);
};

// The requests that the provider takes are signed: whoever holds the secret can order in our name, so it is in no log.
struct BokuRequest {
    static std::string prices(const std::string& country, std::int64_t seconds);
    static std::string prepare(const std::string& country, std::int64_t seconds, int userid, const std::string& order);
    static std::string signature(runtime::FormVariables query, const std::string& secret);
};

}  // namespace zantalia
