#include "client/shell/DialogABTests.h"

#include "client/core/localization/LocaleTextField.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/StoredValues.h"

namespace zantalia {

using runtime::Json;
using runtime::make;

static void storeVariants(const Json& resources, const Json& ids) {
    auto values = runtime::StoredValues::open("shell");
    values->write("abtest_resources", resources);
    values->write("abtest_variant_ids", ids);
    values->flush();
}

DialogABTests::DialogABTests(const std::string& text)
    : DialogBase2(400, 200, {make<Dlb>(FS("Save")), createDlbCancel()}, FS("Experiments")), tests_(Json::parse(text)) {
    double y = yTop();
    auto put = [&](const Ref<runtime::DisplayObject>& object, double indent) {
        object->setPosition(xLeft() + indent, y);
        y += addChild(object)->height() + 4;
    };
    for (const Json& test : tests_) {
        put(TextHelper::buildDialogText(FS(test["name"].text()), Styles::textformatDialogText), 0);
        choices_.push_back(make<RadioGroup>());
        for (const Json& variant : test["variants"]) {
            auto radio = make<SpriteRadio>(Kradio::Standard(), FS(variant["name"].text()));
            choices_.back()->addToGroup(radio);
            put(radio, 16);
        }
    }
    if (choices_.empty()) put(TextHelper::buildDialogText(FS("No tests"), Styles::textformatDialogText), 0);
    resize(-1, int(y - yTop()), true);
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogABTests::onSave);
    rgdlb[1]->listen(EventDlbClick::DLB_CLICK, this, &DialogABTests::onCancel);
}

void DialogABTests::onSave() {
    Json resources = Json::list(), ids = Json::list();
    for (std::size_t i = 0; i < choices_.size(); ++i) {
        const int chosen = choices_[i]->getSelectedIndex();
        if (chosen < 0) continue;
        const Json& variant = tests_[i]["variants"][std::size_t(chosen)];
        ids.append(variant["id"]);
        for (const Json& resource : variant["resources"]) resources.append(resource);
    }
    storeVariants(resources.write(), ids.write());
}

void DialogABTests::onCancel() { storeVariants(nullptr, nullptr); }

}  // namespace zantalia
