#pragma once
#include "runtime/Sprite.h"

namespace runtime {

class Movie;
struct ArtItem;
struct ClipData;

// A frame by its number, from 1, or by its label. Neither: not given.
struct FrameRef {
    FrameRef(int number = 0) : number(number) {}
    FrameRef(std::string label) : label(std::move(label)) {}
    FrameRef(const char* label) : label(label) {}

    int number = 0;
    std::string label;
};

struct FrameLabel {
    std::string name;
    int frame;
};

// Art from a movie file: frames that play by themselves, one a tick, in a circle, also hidden and off stage. What a
// frame shows hangs on the clip under its name, as long as the frame is shown. Children that the program adds stay;
// art that the program moved no longer follows the frames.
class Clip : public Sprite {
public:
    Clip();
    // The whole movie, or one of its symbols.
    explicit Clip(std::shared_ptr<const Movie> movie, std::string_view symbol = {});
    ~Clip() override;

    int currentFrame() const { return frame_; }
    int totalFrames() const;
    std::vector<FrameLabel> labels() const;
    int labelFrame(std::string_view label) const;  // 0: no such label
    std::string currentLabel() const;              // the last one up to this frame

    // Out of range is held to the ends, an unknown label changes nothing. Each raises "frameConstructed" when the
    // children are there, also for the frame that is shown already.
    void gotoAndStop(const FrameRef& frame);
    void gotoAndPlay(const FrameRef& frame);
    void play();
    void stop();
    bool isPlaying() const { return fPlaying_; }

    // Called whenever the frame is entered. One a frame; none clears it.
    void setFrameScript(int frame, Callback<void()> script);

    const std::shared_ptr<const Movie>& movie() const { return movie_; }
    const std::string& url() const;  // of the file that the clip comes from
    const std::shared_ptr<const ClipData>& data() const { return data_; }

protected:
    void tick() override;

private:
    friend class Movie;
    struct Slot;

    void adopt(std::shared_ptr<const Movie> movie, std::shared_ptr<const ClipData> data);
    bool goTo(const FrameRef& frame);
    void enter(int frame);
    void build();
    void glide();
    void place(Slot& slot, const Matrix& matrix, double alpha);
    void order(int at);
    void runScript();
    void updateTicking();

    std::shared_ptr<const Movie> movie_;
    std::shared_ptr<const ClipData> data_;
    std::vector<Slot> slots_;  // art children, in their order
    std::vector<std::pair<int, Callback<void()>>> scripts_;
    int frame_ = 1;
    int key_ = -1;  // index of the key frame that is shown
    bool fPlaying_ = true;
    bool fTicking_ = false;
    bool fBuilding_ = false;
};

}  // namespace runtime
