#pragma once
#include <functional>
#include <optional>

#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// A node of a tree of pages.
class Npe : public runtime::Shared {
public:
    using IconFunction = std::function<Ref<runtime::DisplayObject>(Npe&, bool fLargeIcons)>;
    using Children = std::vector<Ref<Npe>>;

    explicit Npe(std::string classIcon = {}, IconFunction makeIcon = nullptr,
                 std::optional<FString> title = std::nullopt, std::optional<FString> label = std::nullopt,
                 Children rgnpeChildren = {}, bool fEnableNavigation = true,
                 std::optional<FString> secondaryLabel = std::nullopt);

    Ref<runtime::DisplayObject> iconCreate(bool fLargeIcons = false);  // none without an icon
    int cchildren() const { return int(rgnpeChildren.size()); }
    void addChild(const Ref<Npe>& npe) { rgnpeChildren.push_back(npe); }
    void setChildren(Children children) { rgnpeChildren = std::move(children); }
    bool hasChildren() const { return !rgnpeChildren.empty(); }
    bool hasChild(const Npe* npe) const;

    std::optional<FString> title, label, secondaryLabel;
    bool fEnableNavigation;  // a click on its crumb leads there
    Children rgnpeChildren;

private:
    std::string classIcon_;
    IconFunction makeIcon_;
};

// Where the player is: nodes from the root down.
class Npath : public runtime::Shared {
public:
    using Nodes = std::vector<Ref<Npe>>;
    explicit Npath(Nodes rgnpe = {}) : nodes_(std::move(rgnpe)) {}

    Npe* npeTail() const { return npeAt(cnpe() - 1); }
    int cnpe() const { return int(nodes_.size()); }
    Npe* npeAt(int index) const { return index >= 0 && index < cnpe() ? nodes_[index].get() : nullptr; }
    int inpe(const Npe* npe) const;  // -1: not on the path
    bool hasNpe(const Npe* npe) const { return inpe(npe) >= 0; }
    Npe* npeParent(const Npe* npe) const;
    void add(const Ref<Npe>& npe) { nodes_.push_back(npe); }
    void trimTail() {
        if (!nodes_.empty()) nodes_.pop_back();
    }
    Ref<Npath> clone() const { return runtime::make<Npath>(nodes_); }
    Ref<Npath> head(int cnpe) const { return runtime::make<Npath>(Nodes(nodes_.begin(), nodes_.begin() + cnpe)); }
    bool fSamePath(const Npath& path) const { return nodes_ == path.nodes_; }
    // The part of this path that leads to the node, and the node.
    Ref<Npath> buildNpathForNpe(const Ref<Npe>& npe) const;
    static bool pathExists(const Npe* npeRoot, const Npe* npe);  // it is the root or somewhere below
    static std::string dumpNpath(const Npath& npath);
    static std::string dumpNpe(const Npe& npe, int tabLevel = 0);

private:
    Nodes nodes_;
};

class EventNpathNav : public runtime::Event {
public:
    static constexpr char NPATH_NAVIGATION[] = "event_crumb_navigation";
    explicit EventNpathNav(Ref<Npath> npath) : Event(NPATH_NAVIGATION), npath(std::move(npath)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventNpathNav>(npath); }
    const Ref<Npath> npath;  // none when there is no path yet
};

}  // namespace zantalia
