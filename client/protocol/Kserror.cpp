#include "client/protocol/Kserror.h"

namespace zantalia {

Kserror Kserror::fromCode(int code) {
    switch (code) {  // a code given twice does not compile
#define KSERROR(name, code) case code:
#include "client/protocol/Kserror.def"
#undef KSERROR
        return Kserror(code);
        default:
            return Unknown;
    }
}

}  // namespace zantalia
