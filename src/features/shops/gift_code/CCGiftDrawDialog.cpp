/*
 * Sends a gift code to the server and shows what the player got for it. redeem() cleans and packs
 * the typed code, and redeemed() reads the reply from G::giftPay.
 */
#include "features/shops/gift_code/CCGiftDrawDialog.h"

#include "config/numberedKey.h"
#include "state/profile.h"

static const Opens<CCGiftDrawDialog> NAMELESS;

CCGiftDrawDialog::CCGiftDrawDialog() : CodeDialog(game_str("dialog.gift.text1"), 280, " ") {}

// Sends the code to the server, without the blank with which the text field begins.
void CCGiftDrawDialog::redeem(const std::string& typed) {
    // " AB12" becomes "AB12". A lone blank is left as it is, because the text must be longer than
    // one character.
    const std::string code = typed.size() > 1 && typed[0] == ' ' ? typed.substr(1) : typed;
    Protocol::Packet_C2S_ExternalAccountGiftPay message;
    // A code shorter than the field is copied whole, a longer one is cut to 40 characters.
    // std::string::copy adds no terminating zero.
    code.copy(message.code.data(), code.size() < message.code.size() ? code.size() : 40);
    request(message, {S_2_C_EXTERNAL_ACCOUNT_GIFT_PAY}, &CCGiftDrawDialog::redeemed);
}

void CCGiftDrawDialog::redeemed() {
    // The positions of the amounts in the reply, in the order in which they are displayed.
    static constexpr std::pair<size_t, const char*> kinds[] = {
        {0, "dialog.gift.text5"},   {1, "dialog.gift.text6"},   {10, "dialog.gift.text10"}, {3, "dialog.gift.text11"},
        {4, "dialog.gift.text12"},  {5, "dialog.gift.text13"},  {6, "dialog.gift.text14"},  {7, "dialog.gift.text15"},
        {8, "dialog.gift.text16"},  {9, "dialog.gift.text17"},  {2, "dialog.gift.text7"},   {11, "dialog.gift.text18"},
        {12, "dialog.gift.text19"}, {13, "dialog.gift.text20"}, {14, "dialog.gift.text21"}, {15, "dialog.gift.text22"},
        {16, "dialog.gift.text23"}, {17, "dialog.gift.text24"}, {18, "dialog.gift.text25"}};
    const auto& gift = G::giftPay;
    // The result picks the error text: 3 leads to the key dialog.gift.error3. The amounts are then
    // not looked at.
    if (gift.result != 0) return toast(game_str(numberedKey("dialog.gift.error%d", gift.result)), Red, {400, 320});
    // Shows one toast per kind that was given and skips amounts of zero.
    for (const auto& [place, key] : kinds)
        if (gift.amounts[place]) toast(game_str(key) + to_str(gift.amounts[place]), Leaf);
}
