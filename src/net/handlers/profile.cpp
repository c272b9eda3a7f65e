/*
 * Stores titles, head portraits, ranks and gift payments as the server sends them. Of a portrait
 * purchase only the answer is kept.
 */
#include "state/profile.h"

#include "net/Handlers.h"

using namespace Protocol;

static void master_buy_head_portrait(const Packet_S2C_MasterImgBuy& bought) {
    G::s_masterbuyheadportrait = bought.answer;
}

static const Handlers NAMELESS{
    keep<&G::s_masterTitleInfo>(S_2_C_MASTER_TITLE_INFO),
    keep<&G::s_loadMasterHeadPortrait>(S_2_C_MASTER_LOAD_HEAD_PORTRAIT),
    keep<&G::s_maseterheadportraitbought>(S_2_C_MASTER_IMG_BUY_LIST),
    take<master_buy_head_portrait>(S_2_C_MASTER_IMG_BUY),
    keep<&G::loadRankInfo>(S_2_C_LOAD_RANK_INFO),
    keep<&G::selfRankInfo>(S_2_C_RANK_SELF_INFO),
    keep<&G::giftPay>(S_2_C_EXTERNAL_ACCOUNT_GIFT_PAY),
};
// The gift payment must not outlast a login; the other values aren't reset here.
static const Until NAMELESS(EachLogin, G::giftPay);
