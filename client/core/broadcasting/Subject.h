#pragma once
#include <vector>

#include "runtime/Callback.h"

namespace zantalia {

// A plain list of functions that want to know, the last registered called first.
class Subject {
public:
    using Observer = runtime::Callback<void()>;

    void registerObserver(const Observer& callBack);
    void removeObserver(const Observer& callBack);
    void notifyObservers();

private:
    std::vector<Observer> observers_;
    int walks_ = 0;
};

}  // namespace zantalia
