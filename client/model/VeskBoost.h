#pragma once
#include <cstdint>
#include <string>

#include "runtime/Ref.h"

namespace zantalia {

class MessageBody;
using runtime::Ref;

// By how much a player earns more, and where it comes from.
class VeskBoost : public runtime::Shared {
public:
    VeskBoost() = default;
    VeskBoost(std::int32_t total, std::int32_t personal = 0, std::int32_t group = 0, std::int32_t all = 0,
              std::int32_t resident = 0, std::int32_t partner = 0, std::int32_t family = 0)
        : m_total(total),
          m_personal(personal),
          m_group(group),
          m_groupAll(all),
          m_resident(resident),
          m_facebook(partner),
          m_family(family) {}
    void readFromMessage(const MessageBody& body);

    std::int32_t getTotal() const { return m_total; }
    std::int32_t getPersonal() const { return m_personal; }
    std::int32_t getGroup() const { return m_group; }
    std::int32_t getGroupTotal() const { return m_groupAll; }
    std::int32_t getResident() const { return m_resident; }
    std::int32_t getFacebook() const { return m_facebook; }
    std::int32_t getFamilyBoost() const { return m_family; }
    void setFamilyBoost(std::int32_t family) { m_family = family; }
    // The coin boost that belongs to an experience boost.
    const Ref<VeskBoost>& getCoinBoost() const { return m_coinBoost; }
    void setCoinBoost(Ref<VeskBoost> boost) { m_coinBoost = std::move(boost); }
    // The player has left his group.
    void resetGroupBoost();
    std::string toString() const;

private:
    std::int32_t m_total = 0, m_personal = 0, m_group = 0, m_groupAll = 0, m_resident = 0, m_facebook = 0, m_family = 0;
    Ref<VeskBoost> m_coinBoost;
};

}  // namespace zantalia
