#pragma once
#include "client/protocol/Sreq.h"

namespace zantalia {

// What the account centre asks the game server. Changes without an answer go out by the functions below.

struct NameChange {
    bool fAccepted = false;
    int result = 0;  // 0: done, 2: no such names, 3: somebody has it
    void fields(const auto& field) {
        field(Tag::kTagStatus, fAccepted);
        field(Tag::kTagResult, result);
    }
};
using ParamsNameChange = SretvalOf<NameChange>;
class SreqChangeName : public SreqFor<ParamsNameChange> {
public:
    SreqChangeName(const std::string& stNewName, int gemCost);
};

struct CouponAnswer {
    bool fAccepted = false;
    std::string stMessage;
    void fields(const auto& field) {
        field(Tag::kTagStatus, fAccepted);
        field(Tag::kTagText, stMessage);
    }
};
using ParamsReceiveUseCoupon = SretvalOf<CouponAnswer>;
class SreqUseCoupon : public SreqFor<ParamsReceiveUseCoupon> {
public:
    SreqUseCoupon(const std::string& stCoupon, bool isNewsletter);
};

struct Emailing {
    bool fEmailing = false;
    void fields(const auto& field) { field(Tag::kTagStatus, fEmailing); }
};
using ParamsGetEmailing = SretvalOf<Emailing>;
class SreqGetEmailing : public SreqFor<ParamsGetEmailing> {
public:
    SreqGetEmailing() : SreqFor(MsgTag::kTagMessageGetEmailing, Ksocket::Info) {}
};

void sendSetUserRight(int kpermission, int kaccess);  // Player's numbers
void sendSetFlags(std::uint32_t flags);
void sendSetLanguage(const std::string& locale);
void sendSetPreference(int dbvalue, bool fOn);
void sendSetEmailing(bool fOn);

}  // namespace zantalia
