#pragma once

namespace zantalia {

// Something that moves what it holds under the finger. Buttons inside it act on the release, and not after a drag.
class ScrollGuard {
public:
    virtual ~ScrollGuard() = default;
    virtual bool fCanScroll() const = 0;
    virtual bool fScrolled() const = 0;  // since the last press
};

}  // namespace zantalia
