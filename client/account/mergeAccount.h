#pragma once
#include <string>

#include "runtime/Callback.h"

namespace zantalia {

// Gives a player who came in through a partner a sign-in of his own, and keeps it for the next start. The callback
// learns whether the server could be asked, and why it refused: a text or the key of one, empty when all went well.
void mergeAccount(const std::string& email, const std::string& password,
                  const runtime::Callback<void(bool fAnswered, const std::string& refusal)>& callback);

}  // namespace zantalia
