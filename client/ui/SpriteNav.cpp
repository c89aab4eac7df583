#include "client/ui/SpriteNav.h"

#include <stdexcept>

#include "client/core/tweening/ValueTween.h"
#include "client/diag/Output.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteCombobox.h"

namespace zantalia {

using namespace runtime;

// --- the bars ---

namespace {

constexpr double kCrumbMove = 400;  // ms
constexpr int kCrumbGap = 5;

// Changes a crumb's place and alpha, and keeps itself until it is done.
class TweenerCrumb : public Shared {
public:
    TweenerCrumb(const Ref<DisplayObject>& crumb, double xFrom, double xTo, double alphaFrom, double alphaTo,
                 bool fRemove)
        : crumb_(crumb), xFrom_(xFrom), xTo_(xTo), alphaFrom_(alphaFrom), alphaTo_(alphaTo), fRemove_(fRemove) {
        onTweenUpdate(0);
        self_ = Ref<TweenerCrumb>(this);
        tween_ = make<ValueTween>(this, 0, 1, kCrumbMove);
    }
    void onTweenUpdate(double value) {
        crumb_->setX(xFrom_ + (xTo_ - xFrom_) * value);
        crumb_->setAlpha(alphaFrom_ + (alphaTo_ - alphaFrom_) * value);
    }
    void onTweenEnd(double) {
        onTweenUpdate(1);
        if (fRemove_) crumb_->removeFromParent();
        Ref<TweenerCrumb> last = std::exchange(self_, nullptr);
    }

private:
    Ref<DisplayObject> crumb_;
    double xFrom_, xTo_, alphaFrom_, alphaTo_;
    bool fRemove_;
    Ref<ValueTween> tween_;
    Ref<TweenerCrumb> self_;
};

Layr::List withGaps(const SpriteBreadBase::Crumbs& crumbs) {
    Layr::List list;
    for (const auto& crumb : crumbs) {
        if (!list.empty()) list.push_back(kCrumbGap);
        list.push_back(crumb);
    }
    return list;
}

}  // namespace

void SpriteBreadBase::layout(const Crumbs& crumbs) {
    Layr::List list = withGaps(crumbs);
    Layr::listV(Layr::Top, 0, list, this);
    Layr::alignX(Layr::Center, dxWidth / 2, list);
}

void SpriteBCrumb::setCrumbs(const Crumbs& crumbs) {
    const int before = int(rgspriteCrumb.size()), now = int(crumbs.size());
    std::vector<double> alphas;
    for (int i = 0; i < std::min(before, now); ++i) {
        rgspriteCrumb[i]->removeFromParent();
        alphas.push_back(crumbs[i]->alpha());
    }
    layout(crumbs);
    for (int i = 0; i < now; ++i) {
        const Ref<DisplayObject>& crumb = crumbs[i];
        double x = crumb->x(), alpha = alphaForCrumb(i, now);
        if (i < before) {
            make<TweenerCrumb>(crumb, x, x, alphas[i], alpha, false);
        } else {
            make<TweenerCrumb>(crumb, x - crumb->width() - kCrumbGap, x, 0, alpha, false);
        }
    }
    for (int i = now; i < before; ++i) {
        const Ref<DisplayObject>& crumb = rgspriteCrumb[i];
        crumb->setMouseEnabled(false);
        if (crumb->parent() == this) setChildIndex(crumb.get(), 0);
        double x = crumb->x();
        make<TweenerCrumb>(crumb, x, x - crumb->width() - kCrumbGap, crumb->alpha(), 0, true);
    }
    rgspriteCrumb = crumbs;
}

void SpriteBCombobox::setCrumbs(const Crumbs& crumbs) {
    holder->removeChildren();
    layout(crumbs);
    rgspriteCrumb = crumbs;
}

void SpriteBCombobox::layout(const Crumbs& crumbs) {
    Layr::List list = withGaps(crumbs);
    Layr::alignY(Layr::Center, dxWidth / 2, list, holder.get());
    Layr::listH(Layr::Left, 0, list);
    if (!crumbs.empty() && crumbs[0]) crumbs[0]->setVisible(false);
}

// --- navigation ---

SpriteNav::SpriteNav(bool fUseHorizonalNav, int navWidth, bool fSimpleNav, bool fRestrictedNav)
    : fHorizontal_(fUseHorizonalNav), fSimple_(fSimpleNav), fRestricted_(fRestrictedNav) {
    if (fHorizontal_) {
        bar_ = make<SpriteBCombobox>(600);
    } else {
        bar_ = make<SpriteBCrumb>(navWidth);
    }
    addChild(bar_);
}

void SpriteNav::navigate(const Ref<Npath>& path, bool fFireNavMessage, bool fSubnav, bool fUpperSubnav,
                         bool fSelectOverride) {
    Ref<SpriteNav> keep(this);
    show(path, false, {fSubnav, fUpperSubnav, fSelectOverride});
    if (fFireNavMessage) dispatchEvent(EventNpathNav(path));
}

void SpriteNav::refresh() {
    if (npath) show(npath, true, {});
}

void SpriteNav::show(const Ref<Npath>& path, bool fRebuild, const Look& look) {
    Output::trace("checking nav settings");
    SpriteBreadBase::Crumbs crumbs;
    for (int i = 0; i < path->cnpe(); ++i) {
        Npe* parent = path->npeAt(i - 1);
        if (parent && !parent->hasChild(path->npeAt(i))) {
            throw std::invalid_argument("Invalid path.  Parent does not contain child");
        }
        int shown = npath ? npath->inpe(path->npeAt(i)) : -1;
        bool fKeep = !fRebuild && !fSimple_ && shown >= 0 && shown < int(crumbs_.size());
        crumbs.push_back(fKeep ? crumbs_[shown] : buildCrumb(*path, i, look));
        if (auto box = as<SpriteFilterBox>(crumbs.back())) box->setSelection(i == path->cnpe() - 1);
    }
    npath = path;
    crumbs_ = crumbs;
    bar_->setCrumbs(crumbs);
    Npe* tail = path->npeTail();
    Output::trace("NP:" + (tail && tail->label ? tail->label->toString() : ""));
}

Ref<DisplayObject> SpriteNav::buildCrumb(const Npath& path, int index, const Look& look) {
    Ref<Npe> npe(path.npeAt(index));
    Npe* parent = path.npeAt(index - 1);
    if (!fHorizontal_) {
        return fSimple_ ? buildSimple(*npe, parent, index, path.cnpe(), look)
                        : buildFull(*npe, parent, index, path.cnpe());
    }
    if (!parent) return make<SpriteDropCrumb>();
    auto crumb = make<SpriteDropCrumb>(npe, parent->rgnpeChildren);
    crumb->listen(SpriteDropCrumb::CLICK_COMBOBOX, this, &SpriteNav::jumpToChoice);
    return crumb;
}

// Icons and labels of what lies beside a node, when something does.
static std::pair<SpriteFilterBox::Icons, SpriteFilterBox::Texts> siblingsIn(Npe* parent) {
    std::pair<SpriteFilterBox::Icons, SpriteFilterBox::Texts> all;
    if (!parent || parent->cchildren() < 2) return all;
    for (const Ref<Npe>& child : parent->rgnpeChildren) {
        all.first.push_back(child->iconCreate());
        all.second.push_back(child->label.value_or(FString::Empty));
    }
    return all;
}

Ref<SpriteFilterBox> SpriteNav::buildFull(Npe& npe, Npe* parent, int index, int count) {
    auto [icons, labels] = siblingsIn(parent);
    auto crumb = make<SpriteFilterBox>(SpriteFilterBox::Options{
        .fTab = !labels.empty(),
        .fSelected = index == count - 1,
        .titleTop = npe.title,
        .spriteIcon = npe.iconCreate(),
        .labelBottom = npe.label,
        .rgdobSub = icons,
        .rgstlabelSub = labels});
    crumb->listen(EventSubItemClick::SUBITEM_CLICK, this, &SpriteNav::jumpToSibling);
    crumb->listen(SpriteFilterBox::CLICK_NON_TABBED_AREA, this, &SpriteNav::jumpBack);
    crumb->setMouseOverForNonTabbedArea(true);
    return crumb;
}

Ref<SpriteFilterBox> SpriteNav::buildSimple(Npe& npe, Npe* parent, int index, int count, const Look& look) {
    const bool fTail = index == count - 1;
    const int yStart = fTail && look.fUpperSubnav && index > 1 ? kUpperNavHeight : 0;
    auto [icons, labels] = siblingsIn(parent);
    auto crumb = make<SpriteFilterBox>(SpriteFilterBox::Options{
        .fTab = index == 0,
        .fSelected = fTail,
        .spriteIcon = npe.iconCreate(),
        .labelBottom = npe.label,
        .rgdobSub = icons,
        .rgstlabelSub = labels,
        .fSimple = true,
        .fSubNav = look.fSubnav && (!look.fSelectOverride || index == 1),
        .yStart = yStart,
        .fBlankCrumb = fTail && look.fSelectOverride && index > 1});
    auto overlay = make<Sprite>();
    DrawUtils::fillRect(overlay->graphics(), 0, yStart, crumb->width(), crumb->height(), 0, 0);
    overlay->setButtonMode(true);
    if (!fRestricted_ || index > 0) {
        crumb->addChild(overlay);
        crumb->listen("click", this, &SpriteNav::jumpBack);
        crumb->setSimpleMouseOver(overlay.get());
        crumb->setButtonMode(true);
    }
    if (yStart > 0) {
        auto band = crumb->addChild(make<Sprite>());
        DrawUtils::fillRect(band->graphics(), 0, 0, crumb->width(), kUpperNavHeight, 0, 0);
    }
    return crumb;
}

int SpriteNav::crumbIndex(Event& event) const {
    auto found = std::find(crumbs_.begin(), crumbs_.end(), static_cast<DisplayObject*>(event.currentTarget()));
    return found == crumbs_.end() ? -1 : int(found - crumbs_.begin());
}

void SpriteNav::jumpBack(Event& event) {
    int index = crumbIndex(event);
    if (index >= 0 && npath->npeAt(index)->fEnableNavigation) navigate(npath->head(index + 1));
}

void SpriteNav::jumpToSibling(EventSubItemClick& event) {
    int index = crumbIndex(event);
    if (index < 1) return;
    const Ref<Npe>& chosen = npath->npeAt(index - 1)->rgnpeChildren.at(event.iitem);
    if (chosen == npath->npeAt(index)) return;
    Ref<Npath> path = npath->head(index);
    path->add(chosen);
    navigate(path);
}

void SpriteNav::jumpToChoice(Event& event) {
    int index = crumbIndex(event);
    Ref<Npe> chosen = static_cast<SpriteDropCrumb*>(event.currentTarget())->dropBox->getSelectedValue().object<Npe>();
    if (index < 0 || !chosen) return;
    Ref<Npath> path = npath->head(std::max(index, 1));
    if (path->npeTail() != chosen.get()) path->add(chosen);
    navigate(path);
}

Ref<Npath> SpriteNav::extended(const Npath::Nodes& rgnpe) const {
    Ref<Npath> path = npath->clone();
    for (const Ref<Npe>& npe : rgnpe) {
        if (!path->npeTail() || !path->npeTail()->hasChild(npe.get())) {
            throw std::invalid_argument("Path element is not a child of the current path");
        }
        path->add(npe);
    }
    return path;
}

void SpriteNav::navigateToChild(const Npath::Nodes& rgnpe) { navigate(npath ? extended(rgnpe) : make<Npath>(rgnpe)); }

void SpriteNav::navigateToSubNavChild(const Npath::Nodes& rgnpe) {
    dispatchEvent(EventNpathNav(npath ? extended(rgnpe) : nullptr));
}

}  // namespace zantalia
