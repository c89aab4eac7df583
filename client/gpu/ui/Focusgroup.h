#pragma once
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;

class Focusgroup;

// What can be focused as part of a group.
class Focusable {
public:
    virtual ~Focusable() = default;
    virtual bool fFocused() const = 0;
    virtual void setFFocused(bool fFocused) = 0;
    virtual void onAddedToFocusgroup(Focusgroup& focusgroup) = 0;
    virtual void onRemovedFromFocusgroup(Focusgroup& focusgroup) = 0;
};

// Inputs between which Tab leads, in the order in which they were added. One of them has the focus at a time.
// The inputs hold the group.
class Focusgroup : public runtime::Shared {
public:
    void add(Focusable& focusable);
    void remove(Focusable& focusable);
    void notifyPendingFocus(Focusable& focusable);  // takes the focus from the others
    void focusNext();                               // after the last one comes the first

private:
    int index(const Focusable* focusable) const;

    std::vector<runtime::Weak<Focusable>> members_;
};

}  // namespace zantalia
