#pragma once
#include <map>
#include <optional>
#include <string>

#include "runtime/HttpRequest.h"
#include "runtime/Json.h"
#include "runtime/Ref.h"
#include "runtime/Xml.h"

namespace localworld {

struct Account;
class Texts;
class World;

using runtime::HttpQuery;
using runtime::HttpReply;
using runtime::Json;
using runtime::Xml;

// Sells for play money. An order is opened first, and what was bought comes with its payment: from the pocket, by card,
// or through somebody else who takes the money.
class Cashier : public runtime::Shared {
public:
    struct Order {
        int id = 0, player = 0, product = 0, way = 0, recipient = 0;
        std::int64_t cents = 0, opened = 0;
    };
    enum Outcome { kPaid = 1, kRefused = 2, kOverLimit = 4 };

    explicit Cashier(World& world);

    HttpReply products(const HttpQuery& query) const;
    HttpReply campaigns(const HttpQuery& query) const;
    HttpReply open(const HttpQuery& query);
    HttpReply raiseLimit(const HttpQuery& query);
    HttpReply customer(const HttpQuery& query) const;
    HttpReply payByCard(const HttpQuery& query);
    HttpReply payByGiftCard(const HttpQuery& query);
    HttpReply storedCard(const HttpQuery& query);
    HttpReply renewCard(const HttpQuery& query);
    void remindOfCard(Account& player) const;

    // For those who take the money (Collectors.cpp).
    World& world() const { return world_; }
    const Json& product(int id) const;
    Json sold() const;  // the numbers of all products
    std::string titleOf(const Order& order) const;
    // The visitor's own, or that of the number, as long as it is not paid.
    std::optional<Order> openOrder(const HttpQuery& query) const;
    std::optional<Order> openOrder(int id) const;
    // Who asks again, because no answer came, hears that all is well.
    bool isPaid(const HttpQuery& query) const;
    bool affords(const Account& player, std::int64_t cents) const;
    int pay(const Order& order);
    // Whoever has taken the money gives a receipt: one for an order, and none when there is not enough. It counts once.
    std::string giveReceipt(const Order& order);
    HttpReply payByReceipt(const HttpQuery& query, const std::string& receipt);
    HttpReply outcome(const HttpQuery& query, int status, const std::string& refusal = "playmoney.refused") const;

    static int number(const HttpQuery& query, std::string_view name);
    static std::string dollars(std::int64_t cents);
    static HttpReply xmlPage(const Xml& xml);

private:
    static std::string titleOf(const Json& product, const Texts& texts);
    int gemsOf(const Json& product, std::int64_t ordered) const;  // what was promised then
    void addProduct(Xml& list, const Json& product, const Json& portal, const Texts& texts, bool fPresent) const;
    const Json& portalOf(const std::string& edition) const;
    bool canBePaid(const Json& product, int way) const;
    bool takesGiftCard(const Json& product) const;
    void deliver(const Order& order);
    void deliverToInhabitant(const Order& order) const;

    World& world_;
    const Json content_;
};

// Ways to pay that the client's own list lacks: the device's stores and the phone companies.
constexpr int kTextPhone = 21, kHostedPhone = 31;
bool isStore(int way);

void addCollectors(const runtime::Ref<Cashier>& cashier);
void addPortals(const runtime::Ref<Cashier>& cashier);

}  // namespace localworld
