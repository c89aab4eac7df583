#include "client/translation/ProposedTranslation.h"

#include "client/translation/TranslateUtils.h"

namespace zantalia {

ProposedTranslation ProposedTranslation::from(const Proposal& told) {
    ProposedTranslation proposal{
        .id = told.id,
        .text = TranslateUtils::UnescapeUnicodeChars(told.text),
        .rating = told.rating,
        .votes = told.votes,
        .reviewerID = told.reviewer};
    // An older form of the placeholders.
    for (int n = 1; n <= 10; ++n) {
        const std::string old = "{param" + std::to_string(n) + "}";
        const std::size_t at = proposal.text.find(old);
        if (at != std::string::npos) proposal.text.replace(at, old.size(), "{" + std::to_string(n - 1) + "}");
    }
    return proposal;
}

bool ProposedTranslation::concat(int part, const ProposedTranslation& other) {
    if (!id || !other.id || other.rating != rating || other.id->to64() < id->to64()) return false;
    if (multipartIDs.empty()) multipartIDs = {*id};
    if (int(multipartIDs.size()) >= part) return false;
    text += other.text;
    multipartIDs.push_back(*other.id);
    return true;
}

}  // namespace zantalia
