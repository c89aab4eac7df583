#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace zantalia {

// A partner who has a page of offers that pay gems.
struct OfferPartner {
    // For whom the page is.
    struct Visitor {
        int userid = 0;
        std::string gender = "f";
        int age = 0;
    };

    const char* key;
    int id;  // in the numbering of AdProvider
    const char *name, *logo;
    const std::string* host;  // a setting of the operator's
    const char *page, *notice;

    static const std::vector<OfferPartner>& all();
    static const OfferPartner* find(std::string_view key);
    std::string address(const Visitor& visitor, bool fOverlay = false) const;
    // What the web server counts.
    void trackOpened() const;
};

}  // namespace zantalia
