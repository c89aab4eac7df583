#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/avatar/PersonPart.h"

namespace zantalia {

class Person;

// Parts that are drawn together and take one place in the depth of the figure. Neighbours that move alike become one
// picture.
class PersonPartGroup : public runtime::Container, public IPersonPart {
public:
    using Parts = std::vector<Ref<PersonPart>>;

    // The first marker says how deep it lies.
    PersonPartGroup(Person& person, std::string name, std::vector<std::string> markers);

    const std::vector<std::string>& getPartMarkerList() const { return markers_; }
    const std::string& getMarker() const override { return marker_; }
    void setMarker(const std::string& marker) { marker_ = marker; }
    void addPart(const Ref<PersonPart>& part);
    void removePart(const PersonPart& part);
    int getNumParts() const { return int(parts_.size()); }
    const Parts& parts() const { return parts_; }
    int getView(const std::string& /*marker*/) const { return view_; }

    // Makes the pictures for a frame to come. False: some are not drawn yet, and it still shows what it did.
    bool prepare(const Skeleton& skeleton, int view, const FigureFace& face);
    void showPrepared();
    void invalidate();  // a part looks different now
    bool render(const FigureFrame& frame, bool fForce) override;
    // Puts the parts themselves where their pictures are.
    void placeParts() const;
    bool setDepth(double depth) override { return std::exchange(depth_, depth) != depth; }
    double getDepth() const override { return depth_; }

protected:
    void draw(runtime::Recorder& recorder) const override;
    runtime::Rect boundsIn(const runtime::Matrix& to) const override;
    bool hits(runtime::Point local) const override;

private:
    struct Piece {
        std::shared_ptr<PartPicture> picture;
        Ref<PersonPart> part;  // in its place: one that cannot be a picture
        int joint;
        bool fRound, fHead;
        runtime::Point pivot;
        runtime::Matrix place;

        bool movesWith(const Piece& other) const {
            return joint == other.joint && fRound == other.fRound && fHead == other.fHead && pivot == other.pivot;
        }
    };

    Parts sorted(int view) const;
    Parts drawn(int view) const;  // the lowest first, those of the face in its place
    void setScale(double scale) const;
    void compose(const Skeleton& skeleton, int view, const FigureFace& face);

    Person* person_;
    std::vector<std::string> markers_;
    std::string marker_;
    Parts parts_;  // as they came
    std::vector<Piece> pieces_, next_;
    bool fNext_ = false;  // the next ones are asked for
    bool fStale_ = true;  // what is asked for is no longer right
    bool fStates_ = false;
    int view_ = 3, nextView_ = 0;
    const FigureFace* face_ = nullptr;
    mutable std::optional<int> step_;          // of the pictures' size; none before it was needed
    mutable double lowest_ = 0, highest_ = 0;  // scales that the step serves
    const FigureFrame* frame_ = nullptr;       // the figure's last one
    double depth_ = 0;
};

}  // namespace zantalia
