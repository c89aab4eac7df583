#pragma once
#include <string>
#include <vector>

#include "client/avatar/PersonPart.h"

namespace zantalia {

// Parts that are drawn together and take one place in the depth of the figure.
class PersonPartGroup : public runtime::Container, public IPersonPart {
public:
    using Parts = std::vector<Ref<PersonPart>>;

    // The first marker says how deep it lies.
    PersonPartGroup(std::string name, std::vector<std::string> markers);

    const std::vector<std::string>& getPartMarkerList() const { return markers_; }
    const std::string& getMarker() const override { return marker_; }
    void setMarker(const std::string& marker) { marker_ = marker; }
    void addPart(const Ref<PersonPart>& part);
    void removePart(const PersonPart& part);
    int getNumParts() const { return int(parts_.size()); }
    const Parts& parts() const { return parts_; }
    int getView(const std::string& /*marker*/) const { return view_; }

    bool render(const FigureFrame& frame, bool fForce) override;
    bool setDepth(double depth) override { return std::exchange(depth_, depth) != depth; }
    double getDepth() const override { return depth_; }

private:
    void order();

    std::vector<std::string> markers_;
    std::string marker_;
    Parts parts_;  // as they came
    int view_ = 3;
    bool fInOrder_ = true;
    double depth_ = 0;
};

}  // namespace zantalia
