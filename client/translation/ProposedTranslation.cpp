#include "client/translation/ProposedTranslation.h"

#include "client/translation/TranslateUtils.h"

namespace zantalia {

ProposedTranslation ProposedTranslation::readFromMessage(const MessageBody& row) {
    ProposedTranslation proposal{.m_id = row.getLong(Tag::kDBRowID),
                                 .m_text = TranslateUtils::UnescapeUnicodeChars(row.getString(Tag::kDBLocalized)),
                                 .m_maxLength = row.getInteger(Tag::kDBMaxLength),
                                 .m_actualLength = row.getInteger(Tag::kDBActualLength),
                                 .m_rating = row.getInteger(Tag::kDBRating),
                                 .m_votes = row.getInteger(Tag::kDBVotes),
                                 .m_reviewerID = row.getInteger(Tag::kDBReviewerID)};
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
