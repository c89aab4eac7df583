#pragma once
#include <functional>
#include <map>

#include "runtime/Bitmap.h"
#include "runtime/Clip.h"

namespace zantalia {

using runtime::Ref;

// One frame of a clip as a picture, in the clip's place. Equal frames that follow each other share one.
class BitmapFrame : public runtime::Bitmap {
public:
    static Ref<BitmapFrame> createFromDisplayObject(const runtime::DisplayObject& displayObject);
    bool showsTheSame(const BitmapFrame& other) const;
    void destroy() { setPixels(nullptr); }

    bool stop = false;
    std::string event;  // raised when the frame shows while playing
    runtime::Callback<void()> onEnterFrame;
};

// Plays pictures of a clip's frames instead of drawing its vectors anew. Raises "stop" at a frame marked so.
class BitmapClip : public runtime::Sprite {
public:
    static constexpr char STOP[] = "stop";

    static Ref<BitmapClip> buildFromClip(runtime::Clip& clip, const std::function<void()>& onComplete = nullptr);
    ~BitmapClip() override;

    void addFrame(const Ref<BitmapFrame>& frame) { frames_.push_back(frame); }
    void removeFrameAt(int index);
    BitmapFrame* frameAt(int frame) const;  // from 1

    void gotoAndStop(const runtime::FrameRef& frame);
    void gotoAndPlay(const runtime::FrameRef& frame);
    void play();
    void stop();
    int currentFrame() const { return int(frame_); }
    int totalFrames() const { return int(frames_.size()); }

    void setStop(int frame);
    void clearStop(int frame);
    void clearAllStops();
    void setEvent(int frame, std::string event);
    void setFrameRate(int rate) { rate_ = rate; }  // 0: one frame a tick
    void destroy();

    std::map<std::string, int> frameLabelToFrame_;

private:
    void show(const runtime::FrameRef& frame);
    void showFrame(double frame);
    void onTick();

    std::vector<Ref<BitmapFrame>> frames_;
    double frame_ = 1;
    int rate_ = 0;
    bool fPlaying_ = false;
};

}  // namespace zantalia
