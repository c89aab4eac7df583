#pragma once

namespace zantalia {

// A device's store for a world that has one for tests: a box asks whether to buy, and the world writes the receipt.
// Nothing costs real money.
class TestStore {
public:
    static void provide();
};

}  // namespace zantalia
