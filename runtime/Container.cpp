#include <stdexcept>

#include "runtime/DisplayObject.h"
#include "runtime/Recorder.h"
#include "runtime/Stage.h"

namespace runtime {

Container::~Container() {
    for (const Ref<DisplayObject>& child : children_) child->parent_ = nullptr;
}

DisplayObject* Container::childAt(int index) const {
    return index >= 0 && index < numChildren() ? children_[index].get() : nullptr;
}

DisplayObject* Container::childByName(std::string_view name) const {
    for (const Ref<DisplayObject>& child : children_) {
        if (child->name() == name) return child.get();
    }
    return nullptr;
}

int Container::childIndex(const DisplayObject* child) const {
    if (!child || child->parent_ != this) return -1;
    return int(std::find(children_.begin(), children_.end(), child) - children_.begin());
}

bool Container::contains(const DisplayObject* object) const {
    while (object && object != this) object = object->parent_;
    return object;
}

void Container::insert(Ref<DisplayObject> child, int index) {
    if (!child) throw std::invalid_argument("No child to add");
    if (index < 0 || index > numChildren())
        throw std::out_of_range("No place " + std::to_string(index) + " for a child");
    if (child->parent_ == this) return setChildIndex(child.get(), std::min(index, numChildren() - 1));
    if (auto* container = dynamic_cast<Container*>(child.get()); container && container->contains(this)) {
        throw std::invalid_argument("An object cannot be added to itself or to what it holds");
    }
    if (child->parent_) child->parent_->removeChild(child.get());
    children_.insert(children_.begin() + std::min(index, numChildren()), child);
    child->parent_ = this;
    child->setStage(stage_);
    changed();
    child->dispatchEvent(Event("added", true));
    if (stage_ && child->stage_) child->raiseStageEvent(true);
}

void Container::removeChild(DisplayObject* child, bool fDispose) {
    if (childIndex(child) < 0) return;
    Ref<DisplayObject> keep(child);
    child->dispatchEvent(Event("removed", true));
    if (stage_) child->raiseStageEvent(false);
    int index = childIndex(child);  // a listener may have removed or moved it
    if (index < 0) return;
    children_.erase(children_.begin() + index);
    Stage* stage = stage_;
    child->parent_ = nullptr;
    child->setStage(nullptr);
    changed();
    if (stage) stage->objectRemoved(child, *this);
    if (fDispose) child->dispose();
}

void Container::removeChildren(int begin, int end, bool fDispose) {
    for (int i = std::min(end, numChildren()) - 1; i >= std::max(begin, 0); --i) removeChildAt(i, fDispose);
}

void Container::setChildIndex(DisplayObject* child, int index) {
    int from = childIndex(child);
    if (from < 0) throw std::invalid_argument("Not a child of this object");
    index = std::clamp(index, 0, numChildren() - 1);
    if (from == index) return;
    auto first = children_.begin();
    if (from < index) {
        std::rotate(first + from, first + from + 1, first + index + 1);
    } else {
        std::rotate(first + index, first + from, first + from + 1);
    }
    changed();
}

std::vector<DisplayObject*> Container::objectsUnderPoint(Point global) const {
    std::vector<DisplayObject*> found;
    for (auto child = children_.rbegin(); child != children_.rend(); ++child) {
        if (!(*child)->visible()) continue;
        if (auto* container = dynamic_cast<Container*>(child->get())) {
            auto below = container->objectsUnderPoint(global);
            found.insert(found.end(), below.begin(), below.end());
        }
        if ((*child)->ownHit((*child)->globalToLocal(global))) found.push_back(child->get());
    }
    return found;
}

void Container::setProjection(std::optional<Projection> projection) {
    projection_ = projection;
    changed();
}

void Container::draw(Recorder& recorder) const {
    for (const Ref<DisplayObject>& child : children_) recorder.object(*child);
}

Rect Container::boundsIn(const Matrix& to) const {
    Rect all = DisplayObject::boundsIn(to);
    if (clip()) return all;
    for (const Ref<DisplayObject>& child : children_) all = all.united(child->boundsIn(to * child->matrix()));
    return all;
}

bool Container::hits(Point local) const {
    if (clip() && !clip()->contains(local)) return false;
    for (const Ref<DisplayObject>& child : children_) {
        const Matrix matrix = child->contentMatrix();
        if (!child->isMask() && matrix.determinant() != 0 && child->hits(matrix.inverse() * local)) return true;
    }
    return ownHit(local);
}

void Container::setStage(Stage* stage) {
    DisplayObject::setStage(stage);
    for (const Ref<DisplayObject>& child : children_) child->setStage(stage);
}

void Container::raiseStageEvent(bool fAdded) {
    DisplayObject::raiseStageEvent(fAdded);
    auto children = children_;  // listeners may change the children
    for (const Ref<DisplayObject>& child : children) {
        if (child->parent() == this) child->raiseStageEvent(fAdded);
    }
}

}  // namespace runtime
