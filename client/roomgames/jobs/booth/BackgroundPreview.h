#pragma once
#include "client/roomgames/jobs/JobRoom.h"

namespace zantalia {

// Small pictures of all backgrounds, five at a time. A tap chooses one; arrows show the others.
class BackgroundPreview : public runtime::Sprite {
public:
    BackgroundPreview(JobRoom& room, const std::vector<std::string>& urls,
                      const runtime::Callback<void(int index)>& onChosen);
    int getCurrentSelection() const { return selection_; }

private:
    void choose(int index);
    void scroll(int by);
    void layout();
    Ref<runtime::Sprite> addArrow(int by);

    runtime::Callback<void(int)> onChosen_;
    std::vector<Ref<runtime::Sprite>> pictures_;
    Ref<DisplayObject> frame_, hover_;
    Ref<runtime::Sprite> left_, right_;
    int first_ = 0, selection_ = 0;
};

}  // namespace zantalia
