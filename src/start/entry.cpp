// Functions for the Java application. It must call them on the drawing thread.
#include <jni.h>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/JavaTexts.h"
#include "engine/CCDirector.h"
#include "login/accounts/CCExchangeAccountDialog.h"
#include "login/road/LoginRoad.h"
#include "state/Identity.h"
#include "ui/CCProgress.h"

#define TOOL(name) JNICALL Java_com_vorn_jni_tool_KepVornJniTool_##name

extern "C" {

JNIEXPORT void TOOL(MelkoSdkTest)(JNIEnv*, jclass, jint number) { debugLog("melko test native:%d", number); }

JNIEXPORT void TOOL(MelkoTestStr)(JNIEnv* env, jclass, jstring text) {
    debugLog("melko test native str:%s", JavaTexts{env}.toNative(text).c_str());
}

// Called after the player has switched to another account of the distribution channel.
JNIEXPORT void TOOL(ExchangeAcc)(JNIEnv*, jclass) {
    if (LoginRoad::hasStoreLogin()) return void(addToScene(make<CCExchangeAccountDialog>(true)));
    debugLog("current_chanel_flag==%s", G::current_chanel_flag.c_str());
    LoginRoad::changeChannelAccount();
    debugLog("melko exchange name:%s", GameUserData::s_loginname.c_str());
}

JNIEXPORT jboolean TOOL(GetConnectServer)(JNIEnv*, jclass) {
    const std::string& address = GameUserData::s_serverInfo[GameServerInfo::Address];
    debugLog("melko server:%s", address.c_str());
    return !address.empty();
}

// Called after the platform of the Vietnamese edition has logged the player in.
JNIEXPORT void JNICALL Java_vn_hulb_fennimormb_KepVornJniTool_CppVnLoginGame(JNIEnv*, jclass) {
    CCProgress::closeProgress();
    GameUserData::s_isVNSdkLogined = true;
    Identity::recognise();
    GameUserData::s_loginname = CCGameSysTools::getInfo("getAccountInfo");
    debugLog("zp.wando vn java call cpp loginname:%s", GameUserData::s_loginname.c_str());
}

JNIEXPORT void TOOL(DirectorEnd)(JNIEnv*, jclass) {
    debugLog("kib native game DirectorEnd");
    CCDirector::shared().end();
}
}
