#pragma once

namespace zantalia {

// From a partner's edition to the world's own. In a web page that is another page, elsewhere this program.
void leaveForHome();

}  // namespace zantalia
