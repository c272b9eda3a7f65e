// The way to the Java side (device, preferences, channel, sharing, checks of names), and the cipher and digests that
// the connection, the tables and the web services share.
//
// A missing class or method never fails the caller: texts are empty then, numbers 0, and names count as allowed. The
// Java side answers only on the thread that runs the frames.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/geometry.h"

template <class... Arguments>
class Callback;
class CCMenu;
class CCMenuItemSprite;
class CCNode;
class CCObject;

class CCGameSysTools {
public:
    // Methods of the class Kep_Vorn by name.
    static std::string getInfo(const std::string& name);
    static bool isTrue(const std::string& name) { return getInfo(name) == "true"; }
    static void setInfo(const std::string& name, const std::string& value);
    static void jniSetValueByClassNameKeyValue(const std::string& method, const std::string& key,
                                               const std::string& value);
    static std::string jniGetValueByClassNameKey(const std::string& method, const std::string& key);
    // Methods of the class GameTools by name.
    static std::string useJavaMethod(const std::string& name);
    static void useJavaMethod(const std::string& name, const std::string& value);
    static std::string userJavaMethodEx(const std::string& name, const std::string& value);
    static void callFunctionReturnVoid(const std::string& className, const std::string& name);

    // Preferences: numbers of the account that `jniInitValue` chose.
    static void jniInitValue(const std::string& userName, const std::string& serverId);
    static void jniSetValue(const std::string& key, int value);
    static int jniGetValue(const std::string& key);
    static void jniRemoveValue(const std::string& key);

    static std::string getGameVerson();
    static std::string getGameVersionCode();
    static void installGameAPK();
    static void checkAddTime(uint32_t unixTime);
    static bool isConnectWIFI();
    static bool isInWifiStaus();
    static void gotoWIFISetting();

    // Texts. `start` and `count` are characters.
    static std::string getUTF8(const std::string& escaped);
    static std::string subStr(const std::string& text, int start, int count);
    static float measureText(const std::string& text, const std::string& font, int size);
    static bool isPassWordRight(const std::string& text);
    static bool isUserNameRight(const std::string& text);
    static bool isArmyGroupNameRight(const std::string& text);
    static bool isAreaFlagNameRight(const std::string& text);
    static void setEditNum(int most);  // characters that the editor takes; 10000 is no limit
    static void setIsNumOnly(bool digitsOnly);
    static void jnigetAccessToken(const std::string& text);
    static std::string jnigetEncodeString(const std::string& first, const std::string& second);
    static std::string jnigetNoEncodeString(const std::string& first, const std::string& second);

    // The channel's services.
    static void toPay(const std::string& address);  // opens a page
    static void toPayYuenan();
    static void useOtherPaySDK(const std::string& accountId, const std::string& serverId, const std::string& userName);
    static void payFromSdk(const std::string& payType, const std::string& amount);
    static void payTamselSdk();
    static void paySDK();
    static void paySDKPassInfo(const std::string& info);
    // Reports the role. The event is "2" on entering the game and "4" on leaving it.
    static void sendExtInfoToServer(const std::string& serverId, const std::string& serverName,
                                    const std::string& roleId, const std::string& roleName, const std::string& level,
                                    const std::string& value6, const std::string& value7, const std::string& event);
    static void logoutFromSdk();
    static void SdkAccountlogout();
    static void changeAccSdk();
    static void openCenterSdk();
    static void resetFloaticon(int number);
    static void shareYoxNode(const std::string& text);
    static void shareSinaNode(const std::string& text);
    static void shareRenrenNode(const std::string& text);

    // AES-256-CBC with the key of the settings and a zero vector. Damaged bytes give what could be deciphered before
    // the damage was noticed: a result that makes no sense is corrupt data. Any thread may call these.
    static std::string AES_CBC_ENCRYPY(std::string_view bytes);
    static std::string AES_CBC_DECRYPY(std::string_view bytes);
    // 32 lower-case hexadecimal characters; the digest itself has 16 bytes.
    static std::string getMD5String(std::string_view bytes, std::string* digest = nullptr);
    static void showMsg(const std::string& label, std::string_view bytes);

    // Buttons made of sprite frames, at design points. An empty name leaves out the disabled look.
    static CCMenuItemSprite* createItem(const std::string& normal, const std::string& selected,
                                        Callback<CCObject*> pressed, CCPoint at, const std::string& title, CCMenu* menu,
                                        const std::string& disabled = "", int z = 0);
    static CCMenuItemSprite* createItemBySprite(const std::string& normal, const std::string& selected,
                                                Callback<CCObject*> pressed, CCPoint at, CCNode* title, CCMenu* menu);
};
