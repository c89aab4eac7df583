/*
 * Holds the editions as constant rows and remembers which one is in use. set looks up a key and
 * passes the matching row to use, which moves the pointer that current reads. Rows can't be copied
 * and are compared by address, so switching editions never touches the settings themselves.
 */
#include "client/boot/Kenv.h"

#include "client/diag/Output.h"

namespace zantalia {

// A setting that a row leaves out takes its home value from KenvTable.def. The named ones must
// keep the order of that table, or the row doesn't compile.
constinit const Kenv Kenv::Home{"home", {.fShowPaymentHelp = true}};
constinit const Kenv Kenv::Affiliate{"affiliate", {.fShowPaymentHelp = false}};
constinit const Kenv Kenv::Slots{"slots", {.fuseNativeCreditPayment = true, .fShowPaymentHelp = false}};
constinit const Kenv Kenv::Facebook{
    "facebook",
    {.fIsFacebookEnv = true,
     .partnerID = 2,
     .fSignOut = false,
     .fShowPaymentHelp = false,
     .hasFeaturedOfferJSON = false}};
constinit const Kenv Kenv::TollimarMobile{
    "tollimar_mobile", {.fTollimar = true, .fBlockAllKpopnotify = true, .fShowPaymentHelp = false}};
// Differs from TollimarMobile only in its key, so no setting can tell the two apart.
constinit const Kenv Kenv::TollimarSallowmere{
    "tollimar_sallowmere", {.fTollimar = true, .fBlockAllKpopnotify = true, .fShowPaymentHelp = false}};
constinit const Kenv Kenv::Drummock{"drummock", {.fShowPaymentHelp = false}};
constinit const Kenv Kenv::Yarrick{"yarrick", {.fShowPaymentHelp = false, .hasFeaturedOfferJSON = false}};
constinit const Kenv Kenv::Caddelow{"caddelow", {.fShowPaymentHelp = false, .hasFeaturedOfferJSON = false}};
constinit const Kenv Kenv::Harrowfield{"harrowfield", {.fShowPaymentHelp = false}};
constinit const Kenv Kenv::Bexmoor{"bexmoor", {.fBexmoor = true, .fShowPaymentHelp = false}};
constinit const Kenv Kenv::QuessexCasino{"quessex", {.fQuessexCasino = true, .fShowPaymentHelp = false}};
constinit const Kenv Kenv::Tumblegate{"tumblegate", {.fTumblegate = true, .fShowPaymentHelp = false}};
constinit const Kenv Kenv::Pemberlit{"pemberlit", {.fPemberlit = true, .fShowPaymentHelp = false}};
constinit const Kenv Kenv::Orrinhall{
    "orrinhall", {.fOrrinhall = true, .fShowPaymentHelp = false, .hasFeaturedOfferJSON = false}};
constinit const Kenv Kenv::Farrowline{"farrowline", {.fShowPaymentHelp = false}};
constinit const Kenv Kenv::Wistmoor{
    "wistmoor", {.fBrackwell = true, .fShowPaymentHelp = false, .hasFeaturedOfferJSON = false}};
constinit const Kenv Kenv::Viduzi{"viduzi", {.fShowPaymentHelp = true}};

static const Kenv* currentEnv = &Kenv::Home;

const Kenv& Kenv::current() { return *currentEnv; }

// Kdazmora keeps the edition of its first reading, so a switch after that shows there only once
// Kdazmora::reset has run.
void Kenv::use(const Kenv& env) { currentEnv = &env; }

void Kenv::set(std::string_view key) {
    // A new row has to be added here too, or its key counts as unknown. The comparison is exact,
    // so "Bexmoor" with a capital isn't found and ends at Home.
    for (const Kenv* env :
         {&Home, &Affiliate, &Slots, &Facebook, &TollimarMobile, &TollimarSallowmere, &Drummock, &Yarrick, &Caddelow,
          &Harrowfield, &Bexmoor, &QuessexCasino, &Tumblegate, &Pemberlit, &Orrinhall, &Farrowline, &Wistmoor,
          &Viduzi}) {
        if (env->key_ == key) return use(*env);
    }
    Output::warn("Unknown environment \"" + std::string(key) + "\": home is used");
    use(Home);
}

}  // namespace zantalia
