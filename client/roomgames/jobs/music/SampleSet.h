#pragma once
#include <string>
#include <vector>

namespace zantalia {

// Sounds of the room that lie on the nine keys of the console.
class SampleSet {
public:
    explicit SampleSet(std::string name) : name_(std::move(name)) {}
    const std::string& Name() const { return name_; }
    void addTrack(const std::string& name) { tracks_.push_back(name); }
    std::string getTrack(int index) const {
        return index >= 0 && index < int(tracks_.size()) ? tracks_[std::size_t(index)] : "";
    }

private:
    std::string name_;
    std::vector<std::string> tracks_;
};

}  // namespace zantalia
