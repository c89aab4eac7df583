/*
 * Tests two rules of the payment wizard without a screen. The first case follows one panel of ways
 * to pay through a change of product and counts its callbacks. The second puts three panels into a
 * tree and reads which one is active.
 */
#include <gtest/gtest.h>

#include "client/payment/Kpayid.h"
#include "client/payment/wizard/PaymentChoice2.h"
#include "client/payment/wizard/WizardPanels.h"

namespace zantalia {
namespace {

TEST(Wizard, AWayToPayIsKeptWhereItWorks) {
    int calls = 0;
    const auto owner = runtime::make<Prod>();
    const SpritePanel::Function count(owner, [&calls] { ++calls; });
    const auto ways = runtime::make<SpritePanelKpayid>(count);
    const std::vector<std::pair<int, std::string>> all = {{10, "a"}, {13, "b"}, {16, "c"}};
    // 10 is among all ways but not among those this product allows, so choosing it must leave -1
    // and run no callback.
    ways->setupKpayid(all, {13, 16});
    ways->setKpayidSelected(10);
    EXPECT_EQ(ways->kpayidSelected(), -1) << "this product can't be paid so";
    EXPECT_EQ(calls, 0) << "nothing was chosen before either";
    ways->setKpayidSelected(16);
    ways->setFEnabled(true);
    EXPECT_EQ(ways->kpayidSelected(), 16);
    ways->setupKpayid(all, {10});
    ways->setFEnabled(true);
    EXPECT_EQ(ways->kpayidSelected(), 10) << "the first of all is taken for the player";
    EXPECT_EQ(calls, 2);
}

TEST(Wizard, TheFirstStepWithoutAChoiceIsThePresentOne) {
    const auto kinds = runtime::make<SpritePanelKprod>(false, nullptr);
    const auto products = runtime::make<SpritePanelProd>(nullptr);
    const auto ways = runtime::make<SpritePanelKpayid>(nullptr);
    const auto tree = runtime::make<SpriteTreeWizard>(std::vector<Ref<SpritePanel>>{kinds, products, ways});
    // The tree is asked to update first, because the flags are read straight after a change of
    // choice.
    const auto present = [&] {
        tree->updateActivePanel();
        return std::vector{kinds->fActive(), products->fActive(), ways->fActive()};
    };
    EXPECT_EQ(present(), (std::vector{true, false, false}));
    const auto gems = runtime::make<Prod>();
    gems->kprod = Kprod::Gems;
    // Gems are the only kind on offer, so Membership is refused and the first step stays open.
    kinds->setupKprod({gems});
    kinds->setKprodSelected(Kprod::Membership);
    EXPECT_EQ(kinds->kprodSelected(), -1) << "there is none";
    kinds->setKprodSelected(Kprod::Gems);
    EXPECT_EQ(present(), (std::vector{false, true, false}));
}

}  // namespace
}  // namespace zantalia
