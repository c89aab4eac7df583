#pragma once
#include <functional>

namespace runtime {

// The device's loudspeakers. When they need more they call `mix`, on a thread of their own or between two turns of the
// program's.
class SoundDevice {
public:
    using Mix = std::function<void(float* out, int moments)>;  // left and right side by side

    // Silent until it starts. It may take a while: a worker does it. Throws where there are none.
    SoundDevice(int rate, Mix mix);
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    void start();

private:
    Mix mix_;
    unsigned number_ = 0;  // the system's
};

}  // namespace runtime
