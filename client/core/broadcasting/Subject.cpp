#include "client/core/broadcasting/Subject.h"

#include "client/core/time/FrameTick.h"

namespace zantalia {

void Subject::registerObserver(const Observer& callBack) {
    if (callBack) observers_.push_back(callBack);
}

void Subject::removeObserver(const Observer& callBack) {
    auto found = std::find(observers_.begin(), observers_.end(), callBack);
    if (found != observers_.end()) *found = nullptr;
    if (walks_ == 0) std::erase(observers_, nullptr);
}

void Subject::notifyObservers() {
    ++walks_;
    for (std::size_t i = observers_.size(); i-- > 0;) {
        Observer observer = observers_[i];
        if (observer) FrameTick::callSafely([&] { observer(); });
    }
    if (--walks_ == 0) std::erase_if(observers_, [](const Observer& o) { return !o; });
}

}  // namespace zantalia
