#include "client/translation/ProposedTranslation.h"

#include "client/translation/TranslateUtils.h"

namespace zantalia {

ProposedTranslation ProposedTranslation::from(const Proposal& told) {
    ProposedTranslation proposal{
        .m_id = told.id,
        .m_text = TranslateUtils::UnescapeUnicodeChars(told.text),
        .m_rating = told.rating,
        .m_votes = told.votes,
        .m_reviewerID = told.reviewer};
    // An older form of the placeholders.
    for (int n = 1; n <= 10; ++n) {
        const std::string old = "{param" + std::to_string(n) + "}";
        const std::size_t at = proposal.m_text.find(old);
        if (at != std::string::npos) proposal.m_text.replace(at, old.size(), "{" + std::to_string(n - 1) + "}");
    }
    return proposal;
}

bool ProposedTranslation::concat(int part, const ProposedTranslation& other) {
    if (!m_id || !other.m_id || other.m_rating != m_rating || other.m_id->to64() < m_id->to64()) return false;
    if (m_multipartIDs.empty()) m_multipartIDs = {*m_id};
    if (int(m_multipartIDs.size()) >= part) return false;
    m_text += other.m_text;
    m_multipartIDs.push_back(*other.m_id);
    return true;
}

}  // namespace zantalia
