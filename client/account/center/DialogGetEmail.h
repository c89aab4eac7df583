#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Asks for an address until it is one.
class DialogGetEmail : public DialogMessageBox {
public:
    using Function = runtime::Callback<void(const std::string&)>;
    explicit DialogGetEmail(Function onEmailSubmitted);
    void close() override;
    static std::uint32_t errorColor();  // legible on the dialogs of both worlds

private:
    struct Fields {
        Ref<LocaleTextField> tfEmail, tfError;
    };
    DialogGetEmail(Function onEmailSubmitted, const Fields& fields);
    static Fields makeFields();
    void onKey(runtime::KeyboardEvent& event);
    void onSubmit();

    const Function onEmailSubmitted_;
    const Ref<LocaleTextField> tfEmail, tfError;
};

}  // namespace zantalia
