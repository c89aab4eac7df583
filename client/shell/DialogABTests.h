#pragma once
#include "client/ui/DialogBase2.h"
#include "runtime/Json.h"

namespace zantalia {

class RadioGroup;

// Lets a tester choose the variant of each experiment that runs. The choice counts from the next start on.
class DialogABTests : public DialogBase2 {
public:
    // The server's list: [{"id", "name", "variants": [{"id", "name", "resources": [...]}]}]
    explicit DialogABTests(const std::string& text);

private:
    void onSave();
    void onCancel();

    runtime::Json tests_;
    std::vector<Ref<RadioGroup>> choices_;
};

}  // namespace zantalia
