#include "client/prizes/PrizeWheelError.h"

namespace zantalia {

constinit const PrizeWheelError PrizeWheelError::kUnknown{-1, "Unknown PrizeWheelError", "Unknown PrizeWheelError"};
constinit const PrizeWheelError PrizeWheelError::kClothingFull{
    1, "prizewheel.fullinv_clothes_title", "prizewheel.fullinv_clothes"};
constinit const PrizeWheelError PrizeWheelError::kFurnitureFull{
    2, "prizewheel.fullinv_furn_title", "prizewheel.fullinv_furn"};
constinit const PrizeWheelError PrizeWheelError::kBothFull{3, "prizewheel.fullinv_title", "prizewheel.fullinv"};

const PrizeWheelError& PrizeWheelError::fromValue(int value) {
    return lookup<PrizeWheelError>(value, {&kUnknown, &kClothingFull, &kFurnitureFull, &kBothFull});
}

}  // namespace zantalia
