/*
 * Starts payments by handing the player's account and server, and in one case his gold, to the
 * Java application. The values are read from global state at the moment of the call, so they must
 * be filled in before a payment starts.
 */
#include "state/recharge.h"

#include "app/CCGameSysTools.h"
#include "app/Java.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "state/GlobelValue.h"
#include "state/Identity.h"

void CCGameSysTools::toPayYuenan() {
    // The last call passes none of these four values itself, so they are set before it.
    setInfo("setKepLoginName", GameUserData::s_loginname);
    setInfo("setKepRoleName", G::accinfo.roleName.str());
    setInfo("setKepServerId", MyThread::SERVER_ID);
    setInfo("setKepGoldenCoins", std::to_string(G::charInfo.gold));
    tellTexts("toPayYuenan", {""});
}
void CCGameSysTools::payFromSdk(const std::string& payType, const std::string& amount) {
    tellTexts("payFromSdk", {Identity::payer(), MyThread::SERVER_ID, GameUserData::s_loginname,
                             G::accinfo.roleName.str(), payType, amount});
}
void CCGameSysTools::payTamselSdk() {
    Java::call({"com/vorn/pasko/raroziza/Kep_Vorn",
                "pay_tamselSdk",
                {MyThread::username, MyThread::SERVER_ID, GameUserData::s_loginname},
                {}});
}
void CCGameSysTools::paySDKPassInfo(const std::string& info) {
    std::vector<std::string> texts{MyThread::username, MyThread::SERVER_ID};
    // The list has two texts if `info` is empty, otherwise three.
    if (!info.empty()) texts.push_back(info);
    tellTexts("pay3sdk", texts);
}
