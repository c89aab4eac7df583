#include "client/ui/Npath.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"

namespace zantalia {

using namespace runtime;

Npe::Npe(std::string classIcon, IconFunction makeIcon, std::optional<FString> title, std::optional<FString> label,
         Children rgnpeChildren, bool fEnableNavigation, std::optional<FString> secondaryLabel)
    : title(std::move(title)),
      label(std::move(label)),
      secondaryLabel(std::move(secondaryLabel)),
      fEnableNavigation(fEnableNavigation),
      rgnpeChildren(std::move(rgnpeChildren)),
      classIcon_(std::move(classIcon)),
      makeIcon_(std::move(makeIcon)) {}

Ref<DisplayObject> Npe::iconCreate(bool fLargeIcons) {
    if (makeIcon_) return makeIcon_(*this, fLargeIcons);
    if (classIcon_.empty()) return nullptr;
    Ref<DisplayObject> icon = ArtLibrary::create(classIcon_);
    icon->setScale(0.5);
    return icon;
}

bool Npe::hasChild(const Npe* npe) const {
    return std::find(rgnpeChildren.begin(), rgnpeChildren.end(), npe) != rgnpeChildren.end();
}

int Npath::inpe(const Npe* npe) const {
    auto found = std::find(nodes_.begin(), nodes_.end(), npe);
    return found == nodes_.end() ? -1 : int(found - nodes_.begin());
}

Npe* Npath::npeParent(const Npe* npe) const {
    int index = inpe(npe);
    if (index < 0) throw std::invalid_argument("Path element is not part of path");
    return npeAt(index - 1);
}

Ref<Npath> Npath::buildNpathForNpe(const Ref<Npe>& npe) const {
    auto path = make<Npath>();
    for (const Ref<Npe>& node : nodes_) {
        if (pathExists(node.get(), npe.get())) path->add(node);
    }
    if (path->npeTail() != npe.get()) path->add(npe);
    return path;
}

bool Npath::pathExists(const Npe* npeRoot, const Npe* npe) {
    if (npeRoot == npe) return true;
    return std::any_of(npeRoot->rgnpeChildren.begin(), npeRoot->rgnpeChildren.end(), [&](const Ref<Npe>& child) {
        return pathExists(child.get(), npe);
    });
}

std::string Npath::dumpNpe(const Npe& npe, int tabLevel) {
    std::string text(4 * (tabLevel + 1), ' ');
    text += npe.title.value_or(npe.label.value_or(FString::Empty)).toString() + "\n";
    for (const Ref<Npe>& child : npe.rgnpeChildren) text += dumpNpe(*child, tabLevel + 1);
    return text;
}

std::string Npath::dumpNpath(const Npath& npath) {
    std::string text;
    for (const Ref<Npe>& npe : npath.nodes_) text += dumpNpe(*npe);
    return text;
}

}  // namespace zantalia
