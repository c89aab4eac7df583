#pragma once
#include "client/shopping/stampbook/StampPages.h"

namespace zantalia {

// All that can be collected in this world. The server is asked once a day.
class CacheStampitem {
public:
    using Function = runtime::Callback<void(const std::vector<Stampitem>& rgstampitem)>;
    // On a later frame; not at all when no answer comes.
    static void getStampItems(const Function& callback);
};

}  // namespace zantalia
