/*
 * Connects the game with the Java side of the Android app. Most functions pass their arguments to
 * a Java method through Java::call(), which returns nothing if it can't find the method. There are
 * two ways: askByName(), tellByName() and tellValue() take the method's name from the caller,
 * while ask(), tell() and askText() serve functions with one fixed method. A missing method is no
 * error for the caller, who gets a substitute such as an empty text, 0 or false. The calls leave
 * traces in the debug log.
 */
#include "app/CCGameSysTools.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "app/device.h"
#include "app/Java.h"
#include "engine/Keyboard.h"

// Class names in the form that JNI wants, with slashes. `packages` must come first, because the
// other two are built from it.
static const std::string packages = "com/vorn/pasko/rarozizaBV/", information = packages + "Kep_Vorn",
                         tools = packages + "GameTools";

// True for Java methods whose values must never be logged, because they are passwords and access tokens.
static bool isSecret(const std::string& name) {
    // Only exact names match. If Java gets another method for a password or token, add it here, or
    // askByName() and tellValue() will log its value.
    static const char* const names[] = {"getVornPw",
                                        "setVornPw",
                                        "setQuoltaPwd",
                                        "getAccpwd",
                                        "setAccpwd",
                                        "setTempAccToken",
                                        "getSinaWeiboAccessToken",
                                        "getYoxWeiboAccessToken"};
    return std::ranges::find(names, name) != std::end(names);
}

static std::string askByName(const std::string& type, const std::string& name,
                             std::vector<Java::Value> arguments = {}) {
    // Must be read before `arguments` is moved into the call. The first argument has to be a text,
    // otherwise std::get throws. For a secret method it isn't logged.
    const std::string key = arguments.empty() || isSecret(name) ? "" : std::get<std::string>(arguments[0]);
    const auto answer = Java::call({type, name, std::move(arguments), std::string()});
    // A missing method gives "", so the caller can't tell it from a method that answers with an
    // empty text.
    const std::string text = answer ? std::get<std::string>(*answer) : "";
    debugLog(answer ? "jni:此函数%s存在%s" : "jni:此函数%s不存在%s", name.c_str(), key.c_str());
    if (answer && !isSecret(name)) debugLog("获取信息%s，%s", name.c_str(), text.c_str());
    debugLog("jni-java函数%s执行完毕", name.c_str());
    return text;
}

static bool tellByName(const std::string& type, const std::string& name, std::vector<Java::Value> arguments) {
    return Java::call({type, name, std::move(arguments), {}}).has_value();
}
static void tellValue(const std::string& type, const std::string& name, const std::string& value, const char* success) {
    // For a secret method, the log shows that it was called, but not with what.
    const std::string shown = isSecret(name) ? "" : " value=" + value;
    if (tellByName(type, name, {value})) {
        debugLog("jni:此函数存在 %s%s", name.c_str(), shown.c_str());
        debugLog("%s", success);
    } else {
        debugLog("jni:此函数不存在");
    }
    debugLog("jni-java函数执行完毕 %s", name.c_str());
}

// `name` is the name of the Java method itself, not a key that is passed to it.
std::string CCGameSysTools::getInfo(const std::string& name) { return askByName(information, name); }
std::string CCGameSysTools::useJavaMethod(const std::string& name) { return askByName(tools, name); }
std::string CCGameSysTools::userJavaMethodEx(const std::string& name, const std::string& value) {
    return askByName(tools, name, {value});
}
std::string CCGameSysTools::jniGetValueByClassNameKey(const std::string& method, const std::string& key) {
    return askByName(information, method, {key});
}

void CCGameSysTools::setInfo(const std::string& name, const std::string& value) {
    // `value` becomes the only argument of the Java method `name`.
    tellValue(information, name, value, "setInfo success");
}
void CCGameSysTools::useJavaMethod(const std::string& name, const std::string& value) {
    tellValue(tools, name, value, "useJavaMethod success");
}
void CCGameSysTools::jniSetValueByClassNameKeyValue(const std::string& method, const std::string& key,
                                                    const std::string& value) {
    const bool found = tellByName(information, method, {key, value});
    debugLog(found ? "jni:此函数%s存在%s  %s" : "jni:此函数%s不存在%s  %s", method.c_str(), key.c_str(), value.c_str());
    debugLog("jni-java函数%s执行完毕", method.c_str());
}
void CCGameSysTools::callFunctionReturnVoid(const std::string& className, const std::string& name) {
    // `className` is the bare name of a class, like GameTools, since the package is put before it
    // here.
    const bool found = tellByName(packages + className, name, {});
    debugLog(found ? "jni: %s 此函数存在 %s" : "jni:此函数不存在 %s %s", className.c_str(), name.c_str());
    debugLog("jni-java函数执行完毕 %s", name.c_str());
}

// Helpers for functions like getGameVerson(), each of which calls one fixed Java method.
template <class Answer>
static Answer ask(const char* method, std::vector<Java::Value> arguments, Answer ifMissing) {
    // The type of `ifMissing` decides what is expected from Java, as Answer() tells the call the
    // type of the result and std::get reads that same type. So the literals in the callers matter:
    // 0 asks for an int, 0.f for a float and false for a bool. `ifMissing` itself is returned only
    // if there is no answer.
    const auto answer = Java::call({information, method, std::move(arguments), Answer()});
    if (!answer) debugLog("jni:此函数不存在 %s", method);
    debugLog("jni-java函数执行完毕");
    return answer ? std::get<Answer>(*answer) : ifMissing;
}
static void tell(const char* method, std::vector<Java::Value> arguments = {}) {
    // std::monostate stands for a method without a result.
    ask(method, std::move(arguments), std::monostate());
}
static std::string askText(const char* method, std::vector<Java::Value> arguments = {}) {
    return ask(method, std::move(arguments), std::string());
}

void CCGameSysTools::jniInitValue(const std::string& userName, const std::string& serverId) {
    debugLog("-------------------------------------trosbelinka : username : %s , serverid : %s", userName.c_str(),
             serverId.c_str());
    tell("initPreferences", {userName, serverId});
}
void CCGameSysTools::jniSetValue(const std::string& key, int value) { tell("setValuePreferences", {key, value}); }
// 0 can also mean that the Java method is missing.
int CCGameSysTools::jniGetValue(const std::string& key) { return ask("getValuePreferences", {key}, 0); }
void CCGameSysTools::jniRemoveValue(const std::string& key) { tell("removePreferences", {key}); }

std::string CCGameSysTools::getGameVerson() { return askText("getGameVersionName"); }
std::string CCGameSysTools::getGameVersionCode() { return askText("getGameVersionCode"); }
void CCGameSysTools::installGameAPK() { tell("installGameAPK"); }
// The time passes through a signed 32-bit number before it is widened to 64 bits, so 4294967295
// reaches Java as -1.
void CCGameSysTools::checkAddTime(uint32_t unixTime) { tell("checkAddTime", {int64_t(int32_t(unixTime))}); }
bool CCGameSysTools::isConnectWIFI() { return ask("isConnectWifi", {}, false); }
bool CCGameSysTools::isInWifiStaus() { return ask("isInWifiStaus", {}, false); }
void CCGameSysTools::gotoWIFISetting() { tell("goToWifi"); }

std::string CCGameSysTools::getUTF8(const std::string& escaped) { return askText("decodeUnicode", {escaped}); }
std::string CCGameSysTools::subStr(const std::string& text, int start, int count) {
    // The substitute is computed even if Java answers, so its limits must hold for any input:
    // substr() throws if it starts behind the end. A start of -3 becomes 0, and a start of 9 in
    // "abc" becomes 3, which gives "". For "abcdef", 2 and 3 the substitute is "cde". It counts
    // bytes.
    const size_t from = std::min(text.size(), size_t(std::max(start, 0)));
    return ask("getSubStr", {text, start, count}, text.substr(from, size_t(std::max(count, 0))));
}
float CCGameSysTools::measureText(const std::string& text, const std::string& font, int size) {
    return ask("measureText", {text, font, size}, 0.f);
}
// For this check and the next three, the substitute is true: without the Java method, any text
// counts as right, and the player isn't stopped.
bool CCGameSysTools::isPassWordRight(const std::string& text) { return ask("isPassWordRight", {text}, true); }
bool CCGameSysTools::isUserNameRight(const std::string& text) { return ask("isUserNameRight", {text}, true); }
bool CCGameSysTools::isArmyGroupNameRight(const std::string& text) { return ask("isArmyGroupNameRight", {text}, true); }
bool CCGameSysTools::isAreaFlagNameRight(const std::string& text) { return ask("isAreaFlagNameRight", {text}, true); }
void CCGameSysTools::setEditNum(int most) {
    // The engine's keyboard and the Java side each get the limit, so change both together.
    // setIsNumOnly() does the same.
    Keyboard::shared().setMaxLength(most);
    tell("setEditNum", {most});
}
void CCGameSysTools::setIsNumOnly(bool digitsOnly) {
    Keyboard::shared().setDigitsOnly(digitsOnly);
    tell("setIsNumOnly", {digitsOnly});
}
void CCGameSysTools::jnigetAccessToken(const std::string& text) { tell("getAccessToken", {text}); }
std::string CCGameSysTools::jnigetEncodeString(const std::string& first, const std::string& second) {
    return askText("getEncodeString", {first, second});
}
std::string CCGameSysTools::jnigetNoEncodeString(const std::string& first, const std::string& second) {
    return askText("getNoEncodeString", {first, second});
}

void CCGameSysTools::tellTexts(const char* method, const std::vector<std::string>& texts) {
    // The range turns each text into a Java::Value, in the same order. An empty `texts` calls the
    // method without arguments.
    tell(method, {texts.begin(), texts.end()});
}
void CCGameSysTools::toPay(const std::string& address) { tell("toPay", {address}); }
void CCGameSysTools::useOtherPaySDK(const std::string& accountId, const std::string& serverId,
                                    const std::string& userName) {
    tell("useOtherPaySDK", {accountId, serverId, userName});
}
void CCGameSysTools::paySDK() { tell("paySDK"); }
void CCGameSysTools::sendExtInfoToServer(const std::string& serverId, const std::string& serverName,
                                         const std::string& roleId, const std::string& roleName,
                                         const std::string& level, const std::string& value6, const std::string& value7,
                                         const std::string& event) {
    const std::string& channel = G::current_chanel_flag;
    debugLog("flag=%s", channel.c_str());
    std::vector<Java::Value> texts{serverId, serverName, roleId, roleName, level, value6};
    // The Java method takes a different number of texts depending on the channel, and the call has
    // to fit it. The two channels here get all 8. The two in the condition below get 7, with
    // `event` but without `value7`, and the others get the first 6. `event` is the last one
    // wherever it is sent, so `value7` must be added before it.
    const bool takesAll = channel == "keptobrun" || channel == "keppesk";
    if (takesAll) texts.push_back(value7);
    if (takesAll || channel == "zarvotg" || channel == "KEPdumalzarvo") texts.push_back(event);
    tell("sendExtInfoToServer", std::move(texts));
}
void CCGameSysTools::logoutFromSdk() { tell("logoutFromSdk"); }
void CCGameSysTools::SdkAccountlogout() { tell("SdkAccountLogout"); }
void CCGameSysTools::changeAccSdk() { tell("changeAccSdk"); }
void CCGameSysTools::openCenterSdk() { tell("openCenterSdk"); }
void CCGameSysTools::resetFloaticon(int number) { tell("resetFloaticon", {number}); }

static void share(const char* method, const char* name, const std::string& text) {
    // `name` is only a label for the log. Java gets nothing but the text.
    debugLog("%s=%s", name, text.c_str());
    tell(method, {text});
}
void CCGameSysTools::shareYoxNode(const std::string& text) { share("yoxSharedNode", "jstrShareYox", text); }
void CCGameSysTools::shareSinaNode(const std::string& text) { share("sinaSharedNode", "jstrShareSina", text); }
void CCGameSysTools::shareRenrenNode(const std::string& text) { share("renrenSharedNode", "jstrShareRenren", text); }

void CCGameSysTools::showMsg(const std::string& label, std::string_view bytes) {
    // Leaves early, so that no text is built for a log that is off.
    if (!isDebugOn()) return;
    std::string text;
    for (const char byte : bytes) {
        // Two digits and the closing zero.
        char digits[3];
        // Without the cast, a char from 0x80 on could be negative and give eight digits, of which
        // the buffer would keep the first two, "ff". With it, the bytes 0x0a and 0xe5 become
        // "0ae5".
        std::snprintf(digits, sizeof digits, "%02x", uint8_t(byte));
        text += digits;
    }
    debugLog("%s = %s", label.c_str(), text.c_str());
}
