#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/translation/TranslationMessages.h"

namespace zantalia {

// What somebody would call a text in another language.
struct ProposedTranslation {
    std::optional<Long> id = {};  // none for one that the server doesn't have
    std::string text = {};        // with "{0}", "{1}" ...
    int rating = 0;
    int votes = 0;
    int reviewerID = 0;
    std::vector<Long> multipartIDs = {};  // of a long text, the first part's included

    static ProposedTranslation from(const Proposal& told);
    // Takes the part in, when it belongs to this one.
    bool concat(int part, const ProposedTranslation& other);
};

}  // namespace zantalia
