#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Asks under what name something shall be kept. It doesn't close without one.
class DialogSave : public DialogBase2 {
public:
    using Named = runtime::Callback<void(const std::string& name)>;
    struct Words {
        FString title = LS("dialog.button_save");
        FString text = {};  // what it is about
        FString label = LS("profile.outfit.dialog_save.label_name");
        FString initial = {};
    };
    DialogSave(const Words& words, Named named);

private:
    void onSave();

    Named named_;
    Ref<LocaleTextField> entry_;
};

}  // namespace zantalia
