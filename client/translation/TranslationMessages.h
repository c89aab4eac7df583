#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {
inline namespace messages {

// How far texts are in a language. What the answer doesn't name, nobody has translated.
RECORD(TextKey, (std::string, key, kDBKeyStr))
RECORD(TranslationStatesWish, (std::string, locale, kDBLocale), (std::vector<TextKey>, texts, kDBLocalStrings))
RECORD(TranslationState, (std::string, key, kDBKeyStr), (int, rating, kDBRating), (Long, proposals, kDBCount))
RECORD(TranslationStates, (std::vector<TranslationState>, texts, kDBLocalStrings, anyTag))

// What is proposed for a text.
RECORD(ProposalsWish, (std::string, key, kDBKeyStr), (std::string, locale, kDBLocale))
RECORD(Proposal, (Long, id, kDBRowID), (std::string, text, kDBLocalized), (int, rating, kDBRating),
       (int, votes, kDBVotes), (int, reviewer, kDBReviewerID), (int, maxLength, kDBMaxLength),
       (int, actualLength, kDBActualLength))
RECORD(ProposalList, (std::string, key, kDBKeyStr), (std::string, locale, kDBLocale),
       (std::vector<Proposal>, all, kDBLocalStrings, anyTag))

constexpr int kLongestTranslation = 4096;
// A new one, and what a reviewer thinks of others.
RECORD(NewProposal, (std::string, key, kDBKeyStr), (std::string, locale, kDBLocale), (std::string, text, kDBLocalized),
       (std::optional<int>, rating, kDBRating), (int, maxLength, kDBMaxLength), (int, actualLength, kDBActualLength))
RECORD(ProposalRating, (Long, id, kDBRowID), (int, rating, kDBRating))
RECORD(Review, (std::string, key, kDBKeyStr), (std::string, locale, kDBLocale),
       (std::vector<ProposalRating>, ratings, kDBLocalStrings))

}  // namespace messages
}  // namespace zantalia
