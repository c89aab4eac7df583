#pragma once
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "client/menus/ShellExpander.h"

namespace zantalia {

// One panel of the action window: moves, things to throw, emotes.
class ActionWindowContent : public runtime::Sprite {
public:
    virtual void refresh() = 0;
    virtual bool needsRefresh() const = 0;
    virtual void enableButtonDrag(const runtime::Listener& onPress, const runtime::Listener& onMouseOut) = 0;
};

// The expander of the action bar: panels below one another, or whatever else somebody puts into it.
class ActionWindow : public ShellExpander {
public:
    using Contents = std::vector<Ref<ActionWindowContent>>;

    ActionWindow(double width, double height);

    // With none, the window is empty and does not scroll by itself; it still knows its last panels.
    void setContent(const Contents& panels);
    const Contents& getContents() const { return contents_; }
    bool hasContent(const ActionWindowContent* panel) const;
    void enableDrag(const runtime::Listener& onPress, const runtime::Listener& onMouseOut);
    void open(double fraction = 1) override;
    void refresh(bool fForce = false);
    bool isRefreshNeeded() const;
    void updateScrollBar(bool fToTop = false) override;
    void setLabel(const FString& text);

private:
    Contents contents_;
    Ref<LocaleTextField> label_;
    Ref<runtime::Sprite> line_;
};

}  // namespace zantalia
