#pragma once
#include <optional>
#include <string>

#include "runtime/Callback.h"

namespace runtime {
struct HttpReply;
}

namespace zantalia {

// The servers' files that stay on the device. One with a version in its address ("?v=3") never changes. Portraits
// without a version change while one plays, and don't stay. All others show as they are kept, and once a run the server
// is asked whether it has a newer one.
class KeptFiles {
public:
    static bool mayKeep(const std::string& url);
    static std::optional<std::string> fetch(const std::string& url);
    static void store(const std::string& url, const runtime::HttpReply& reply);

    using Checked = runtime::Callback<void(bool fNewer)>;  // then fetch() has the newer one
    // False when there is nothing to ask. Otherwise the question goes out behind what somebody waits for.
    static bool check(const std::string& url, const Checked& onChecked);
};

}  // namespace zantalia
