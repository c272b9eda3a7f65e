// Calls to the Java application, and functions for encryption, digests and buttons.
//
// If a Java class or method is missing, most functions return an empty text, 0 or false. The checks of names and
// passwords then accept every text. Threads that the game has started can't call Java, so they always get these
// results.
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
    // Call a method of the Java class Kep_Vorn by its name.
    static std::string getInfo(const std::string& name);
    static bool isTrue(const std::string& name) { return getInfo(name) == "true"; }
    static void setInfo(const std::string& name, const std::string& value);
    static void jniSetValueByClassNameKeyValue(const std::string& method, const std::string& key,
                                               const std::string& value);
    static std::string jniGetValueByClassNameKey(const std::string& method, const std::string& key);
    // Call a method of the Java class GameTools by its name.
    static std::string useJavaMethod(const std::string& name);
    static void useJavaMethod(const std::string& name, const std::string& value);
    static std::string userJavaMethodEx(const std::string& name, const std::string& value);
    // Calls a method without arguments, of any class in the game's Java package.
    static void callFunctionReturnVoid(const std::string& className, const std::string& name);

    // Numbers in the preferences. jniInitValue() selects the login name and the server that they belong to.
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

    // Functions for texts. subStr() counts characters, or bytes if the Java method is missing.
    static std::string getUTF8(const std::string& escaped);
    static std::string subStr(const std::string& text, int start, int count);
    static float measureText(const std::string& text, const std::string& font, int size);
    static bool isPassWordRight(const std::string& text);
    static bool isUserNameRight(const std::string& text);
    static bool isArmyGroupNameRight(const std::string& text);
    static bool isAreaFlagNameRight(const std::string& text);
    static void setEditNum(int most);  // the most characters that the text field accepts
    static void setIsNumOnly(bool digitsOnly);
    static void jnigetAccessToken(const std::string& text);
    static std::string jnigetEncodeString(const std::string& first, const std::string& second);
    static std::string jnigetNoEncodeString(const std::string& first, const std::string& second);

    // Payments and other services of app stores, platforms and social networks.
    static void toPay(const std::string& address);  // opens a web page
    static void toPayYuenan();
    static void useOtherPaySDK(const std::string& accountId, const std::string& serverId, const std::string& userName);
    static void payFromSdk(const std::string& payType, const std::string& amount);
    static void payTamselSdk();
    static void paySDK();
    static void paySDKPassInfo(const std::string& info);
    // Reports the player's role to the platform that delivers the game. `event` is "2" for a login and "4" for the back
    // key.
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

    // AES-256-CBC with the key from the settings and an initialization vector of zeros. If the encrypted bytes are
    // damaged, the result can be too short or nonsense, so check it. Any thread may call these functions.
    static std::string AES_CBC_ENCRYPY(std::string_view bytes);
    static std::string AES_CBC_DECRYPY(std::string_view bytes);
    // Returns 32 lower-case hexadecimal characters. `digest` receives the 16 raw bytes.
    static std::string getMD5String(std::string_view bytes, std::string* digest = nullptr);
    static void showMsg(const std::string& label, std::string_view bytes);

    // Add a button with pictures from loaded sheets to `menu`. With an empty `disabled`, the disabled button looks like
    // the normal one.
    static CCMenuItemSprite* createItem(const std::string& normal, const std::string& selected,
                                        Callback<CCObject*> pressed, CCPoint at, const std::string& title, CCMenu* menu,
                                        const std::string& disabled = "", int z = 0);
    static CCMenuItemSprite* createItemBySprite(const std::string& normal, const std::string& selected,
                                                Callback<CCObject*> pressed, CCPoint at, CCNode* title, CCMenu* menu);
};
