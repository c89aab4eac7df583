#include "client/signin/HelperStandalone.h"

#include <stdexcept>

#include "client/boot/Future.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/SpriteOutput.h"

namespace zantalia {

static bool fHarness = false;

void HelperStandalone::init(runtime::Stage* stage, bool fFuture) {
    if (!stage) throw std::invalid_argument("HelperStandalone needs a stage");
    if (fHarness) throw std::logic_error("HelperStandalone runs already");
    if (Future::fFixed()) throw std::logic_error("Future has been set already");
    fHarness = true;
    SpriteStage2d::init(stage);
    Future::setFEnabled(fFuture);
    Future::fix();
    URLHelper::setFStandalone(true);
    stage2d()->addChild(runtime::make<SpriteOutput>());
}

void HelperStandalone::reset() {
    fHarness = false;
    URLHelper::setFStandalone(false);
}

}  // namespace zantalia
