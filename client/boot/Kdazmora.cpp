/*
 * Works out the running edition from the world and the environment, then keeps the answer until
 * reset. Outside the Dazmora world it is Not, whatever the environment's flags say; inside it, an
 * environment with none of the four flags gives Default.
 */
#include "client/boot/Kdazmora.h"

#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"

namespace zantalia {

// constinit makes the compiler insist on constant initialization, so static initializers in other
// source files can already use these rows.
constinit const Kdazmora Kdazmora::Not{"Not dazmora", 0};
constinit const Kdazmora Kdazmora::Default{"Default", 1};
constinit const Kdazmora Kdazmora::Bexmoor{"Bexmoor", 2};
constinit const Kdazmora Kdazmora::QuessexCasino{"Quessex", 4};
constinit const Kdazmora Kdazmora::Tumblegate{"Tumblegate", 8};
constinit const Kdazmora Kdazmora::Pemberlit{"Pemberlit", 16};
constinit const Kdazmora& Kdazmora::Quessex = Kdazmora::QuessexCasino;

static const Kdazmora* currentEdition = nullptr;

const Kdazmora& Kdazmora::current() {
    if (currentEdition) return *currentEdition;
    const Kenv& env = Kenv::current();
    const Kdazmora& edition =
        !Kworld::current().fDazmora() ? Not
        : env.fBexmoor()              ? Bexmoor
        : env.fQuessexCasino()        ? QuessexCasino
        : env.fTumblegate()           ? Tumblegate
        : env.fPemberlit()            ? Pemberlit
                                      : Default;
    currentEdition = &edition;
    return edition;
}

void Kdazmora::reset() { currentEdition = nullptr; }

}  // namespace zantalia
