#include "state/profile.h"

#include "net/Handlers.h"

using namespace Protocol;

static void master_buy_head_portrait(const Packet_S2C_MasterImgBuy& bought) {
    G::s_masterbuyheadportrait = bought.answer;
}

static void send_master_img(const Packet_S2C_SendMasterImg&) { G::s_changeMasterHead = true; }

static const Handlers NAMELESS{
    keep<&G::s_masterTitleInfo>(S_2_C_MASTER_TITLE_INFO),
    keep<&G::s_loadMasterHeadPortrait>(S_2_C_MASTER_LOAD_HEAD_PORTRAIT),
    keep<&G::s_maseterheadportraitbought>(S_2_C_MASTER_IMG_BUY_LIST),
    take<master_buy_head_portrait>(S_2_C_MASTER_IMG_BUY),
    keep<&G::loadRankInfo>(S_2_C_LOAD_RANK_INFO),
    keep<&G::selfRankInfo>(S_2_C_RANK_SELF_INFO),
    keep<&G::giftPay>(S_2_C_EXTERNAL_ACCOUNT_GIFT_PAY),
    keep<&G::s_sendMasterImg, send_master_img>(S_2_C_MASTER_SEND_IMG),
};
static const Until NAMELESS(AnotherRole, G::s_changeMasterHead);
static const Until NAMELESS(EachLogin, G::giftPay);
