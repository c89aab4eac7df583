#pragma once

namespace zantalia {

// Ways to pay. The web server says which ones each product can be paid with. The device's stores have numbers of their
// own (Kmobilestore).
struct Kpayid {
    static constexpr int PayPal = 10, VisaCard = 11, MasterCard = 12, Mail = 13, TestService = 14, PayByCash = 15,
                         CreditCards = 16, OtherPayment = 17, Rixty = 18, CherryCredits = 19, Adyen = 20, GiftCard = 22,
                         Boleto = 23, Friendster = 26, PlaySpan = 27, Hi5 = 28, AdyenUS = 29, Odno = 30,
                         FacebookCredits = 32, BoaCompra = 35, BoaCompraCreditCard = 36, BoaCompraPayPal = 37,
                         BoaCompraBoleto = 38, DrummockCredits = 39, FarrowlineCoins = 40, GiftCardCanada = 41,
                         GiftCardAustralia = 42, Yarrick = 48, FacebookCreditsOrrinhall = 49, AdyenEU_3DS = 50,
                         AdyenUS_3DS = 51, Sallowmere = 52, Brackwell = 53, Ostrel = 54, Quenby = 56, Thimbleck = 57,
                         TestServiceInline = 58,  // done at once
        PayNearMe = 59;

    static constexpr bool isGiftCard(int kpayid) {
        return kpayid == GiftCard || kpayid == GiftCardCanada || kpayid == GiftCardAustralia;
    }
    static constexpr bool isCard(int kpayid) { return kpayid == CreditCards || kpayid == Adyen || kpayid == AdyenUS; }
};

}  // namespace zantalia
