#pragma once
#include "client/ui/SpriteFilterBox.h"

namespace zantalia {

// A column of crumbs. New ones slide in from the left, old ones out, and all but the last fade.
class SpriteBreadBase : public runtime::Sprite {
public:
    using Crumbs = std::vector<Ref<runtime::DisplayObject>>;
    explicit SpriteBreadBase(int width) : dxWidth(width) {}
    virtual void setCrumbs(const Crumbs&) {}
    virtual void layout(const Crumbs& crumbs);

    const int dxWidth;
    Crumbs rgspriteCrumb;
};

class SpriteBCrumb : public SpriteBreadBase {
public:
    using SpriteBreadBase::SpriteBreadBase;
    void setCrumbs(const Crumbs& crumbs) override;
    static double alphaForCrumb(int icrumb, int ccrumb) { return 1 - (ccrumb - 1 - icrumb) * 0.15; }
};

// A row of drop crumbs; the root is hidden.
class SpriteBCombobox : public SpriteBreadBase {
public:
    explicit SpriteBCombobox(int dx) : SpriteBreadBase(dx), holder(addChild(runtime::make<runtime::Sprite>())) {}
    void setCrumbs(const Crumbs& crumbs) override;
    void layout(const Crumbs& crumbs) override;

    const Ref<runtime::Sprite> holder;
};

// Shows where the player is in a tree of pages, and raises EventNpathNav when they choose another place. The owner
// shows that page, and calls navigate.
class SpriteNav : public runtime::Sprite {
public:
    static constexpr int kUpperNavHeight = 40;

    explicit SpriteNav(bool fUseHorizonalNav = false, int navWidth = 100, bool fSimpleNav = false,
                       bool fRestrictedNav = false);

    void navigate(const Ref<Npath>& npath, bool fFireNavMessage = true, bool fSubnav = false, bool fUpperSubnav = false,
                  bool fSelectOverride = false);
    void refresh();
    // Goes down from the shown path; the second one only raises the event.
    void navigateToChild(const Npath::Nodes& rgnpe);
    void navigateToSubNavChild(const Npath::Nodes& rgnpe);

    Ref<Npath> npath;  // that is shown

private:
    struct Look {
        bool fSubnav, fUpperSubnav, fSelectOverride;
    };
    void show(const Ref<Npath>& npath, bool fRebuild, const Look& look);
    Ref<DisplayObject> buildCrumb(const Npath& path, int index, const Look& look);
    Ref<SpriteFilterBox> buildFull(Npe& npe, Npe* parent, int index, int count);
    Ref<SpriteFilterBox> buildSimple(Npe& npe, Npe* parent, int index, int count, const Look& look);
    Ref<Npath> extended(const Npath::Nodes& rgnpe) const;
    int crumbIndex(runtime::Event& event) const;
    void jumpBack(runtime::Event& event);
    void jumpToSibling(EventSubItemClick& event);
    void jumpToChoice(runtime::Event& event);

    bool fHorizontal_, fSimple_, fRestricted_;
    Ref<SpriteBreadBase> bar_;
    SpriteBreadBase::Crumbs crumbs_;
};

}  // namespace zantalia
