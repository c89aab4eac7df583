/*
 * Remembers which device profile and distributor were chosen at init and answers questions from
 * that profile.
 */
#pragma once

namespace zantalia::gpu {

struct Kdevplatform {
    bool fMobile;
    bool fSupportsCodeImport;
};

// The kinds of device that the GPU side tells apart.
struct Kdevprofile {
    Kdevplatform kdevplatform;

    static const Kdevprofile DesktopWebBrowser, Desktop, Tablet;
};

struct Kdistributor {
    static const Kdistributor None;
};

// None of the tests may be asked before init, but fDesktop.
class Plat {
public:
    // Keeps the addresses, not copies, so the arguments must outlive their use here.
    static void init(const Kdevprofile& kdevprofile, const Kdistributor& kdistributor) {
        kdevprofile_ = &kdevprofile;
        kdistributor_ = &kdistributor;
    }
    static const Kdevprofile* kdevprofile() { return kdevprofile_; }
    static const Kdistributor* kdistributor() { return kdistributor_; }
    // Compares addresses: only the DesktopWebBrowser constant itself passes, not an equal copy,
    // and Desktop gives false.
    static bool fDesktop() { return kdevprofile_ == &Kdevprofile::DesktopWebBrowser; }
    // Before init the null test makes this false, and with it fTouchDisplay and fStatic, which
    // follow it.
    static bool fMobile() { return kdevprofile_ && kdevprofile_->kdevplatform.fMobile; }
    static bool fTouchDisplay() { return fMobile(); }
    static bool fStatic() { return fMobile(); }
    static bool fSupportsCodeImport() { return kdevprofile_ && kdevprofile_->kdevplatform.fSupportsCodeImport; }

private:
    static inline const Kdevprofile* kdevprofile_ = nullptr;
    static inline const Kdistributor* kdistributor_ = nullptr;
};

// Defined down here because a class is incomplete within its own body. The inner pair is fMobile,
// then fSupportsCodeImport.
inline constexpr Kdevprofile Kdevprofile::DesktopWebBrowser{{false, true}};
inline constexpr Kdevprofile Kdevprofile::Desktop{{false, false}};
inline constexpr Kdevprofile Kdevprofile::Tablet{{true, false}};
inline constexpr Kdistributor Kdistributor::None{};

}  // namespace zantalia::gpu
