#pragma once
#include <string>
#include <vector>

#include "runtime/Clip.h"

namespace zantalia {

using runtime::Ref;

// Plays the clips of art: over a range, with a step, by the clock, with a call at the end. Frames are numbers or
// labels; 0, "" and an unknown label count as not given.
class ClipHelper {
public:
    using Clip = runtime::Clip;
    using Frame = runtime::FrameRef;
    using DisplayObject = runtime::DisplayObject;
    using Function = runtime::Callback<void()>;

    // A step of 1 plays naturally; the function then needs an end frame. Other steps may be fractions and negative.
    static void play(Clip* clip, const Frame& start = {}, const Frame& end = {}, double step = 1,
                     Function function = nullptr, bool fChildren = false);
    static void stop(Clip* clip, const Frame& frame = {}, bool fChildren = false);
    static void playChildren(runtime::Container* container);
    // Frame 0: where it is; -1: the last one.
    static void stopRecursive(DisplayObject* object, int frame = 0);
    static void playRecursive(DisplayObject* object);

    static int getLabelFrame(const Clip* clip, const std::string& label) { return clip->labelFrame(label); }
    static bool hasLabel(const Clip* clip, const std::string& label) { return clip->labelFrame(label) > 0; }
    // In any case of letters.
    static bool gotoLabel(Clip* clip, const std::string& label, bool fGiveWarning = true);
    static void recursiveGotoLabel(runtime::Container* container, const std::string& label,
                                   const std::string& labelDefault = {});

    static void playAndNotify(Clip* clip, const Frame& start, const Frame& end, bool fStopAtEnd, Function function);

    // Frames by the clock, whatever the tick does. `functions` are called once when their frame was shown. A looping
    // clip is not kept alive, any other until it has ended.
    using FrameFunctions = std::vector<std::pair<int, runtime::Callback<void(Clip&)>>>;
    static void playRealtime(Clip* clip, const Frame& start, const Frame& end, int fps = -1,
                             FrameFunctions functions = {}, Function onFinished = nullptr, bool fLoop = false,
                             int loopToFrame = 0);
    static void stopRealtime(Clip* clip);

    static std::string getUrl(const Clip* clip, bool fGiveWarning = true);
    static DisplayObject* getAsset(const runtime::Container* clip, const std::string& name, bool fGiveWarning = true);
    template <class T>
    static T* getAsset(const runtime::Container* clip, const std::string& name, bool fGiveWarning = true) {
        return dynamic_cast<T*>(getAsset(clip, name, fGiveWarning));
    }
};

}  // namespace zantalia
