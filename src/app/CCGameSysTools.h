// Calls to the Java application, and functions for encryption, digests and buttons.
//
// If a Java class or method is missing, most functions return an empty text, 0 or false. The checks of names and
// passwords then accept every text. Threads that the game has started can't call Java, so they always get these
// results.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

template <class... Arguments>
class Callback;
class CCMenu;
class CCMenuItemSprite;
class CCNode;
class CCObject;

namespace CCGameSysTools {
// Call a method of the Java class Kep_Vorn by its name.
std::string getInfo(const std::string& name);
inline bool isTrue(const std::string& name) { return getInfo(name) == "true"; }
void setInfo(const std::string& name, const std::string& value);
void jniSetValueByClassNameKeyValue(const std::string& method, const std::string& key, const std::string& value);
std::string jniGetValueByClassNameKey(const std::string& method, const std::string& key);
// Call a method of the Java class GameTools by its name.
std::string useJavaMethod(const std::string& name);
void useJavaMethod(const std::string& name, const std::string& value);
std::string userJavaMethodEx(const std::string& name, const std::string& value);
// Calls a method without arguments, of any class in the game's Java package.
void callFunctionReturnVoid(const std::string& className, const std::string& name);

// Calls a method of the class Kep_Vorn whose arguments are texts.
void tellTexts(const char* method, const std::vector<std::string>& texts);

// Numbers in the preferences. jniInitValue() selects the login name and the server that they belong to.
void jniInitValue(const std::string& userName, const std::string& serverId);
void jniSetValue(const std::string& key, int value);
int jniGetValue(const std::string& key);
void jniRemoveValue(const std::string& key);

std::string getGameVerson();
std::string getGameVersionCode();
void installGameAPK();
void checkAddTime(uint32_t unixTime);
bool isConnectWIFI();
bool isInWifiStaus();
void gotoWIFISetting();

// Functions for texts. subStr() counts characters, or bytes if the Java method is missing.
std::string getUTF8(const std::string& escaped);
std::string subStr(const std::string& text, int start, int count);
float measureText(const std::string& text, const std::string& font, int size);
bool isPassWordRight(const std::string& text);
bool isUserNameRight(const std::string& text);
bool isArmyGroupNameRight(const std::string& text);
bool isAreaFlagNameRight(const std::string& text);
void setEditNum(int most);  // the most characters that the text field accepts
void setIsNumOnly(bool digitsOnly);
void jnigetAccessToken(const std::string& text);
std::string jnigetEncodeString(const std::string& first, const std::string& second);
std::string jnigetNoEncodeString(const std::string& first, const std::string& second);

// Payments and other services of app stores, platforms and social networks. `state/recharge.h` has more functions for
// payments.
void toPay(const std::string& address);  // opens a web page
void useOtherPaySDK(const std::string& accountId, const std::string& serverId, const std::string& userName);
void paySDK();
// Reports the player's role to the platform that delivers the game. `event` is "2" for a login and "4" for the back
// key.
void sendExtInfoToServer(const std::string& serverId, const std::string& serverName, const std::string& roleId,
                         const std::string& roleName, const std::string& level, const std::string& value6,
                         const std::string& value7, const std::string& event);
void logoutFromSdk();
void SdkAccountlogout();
void changeAccSdk();
void openCenterSdk();
void resetFloaticon(int number);
void shareYoxNode(const std::string& text);
void shareSinaNode(const std::string& text);
void shareRenrenNode(const std::string& text);

// AES-256-CBC with the key from the settings and an initialization vector of zeros. If the encrypted bytes are
// damaged, the result can be too short or nonsense, so check it. Any thread may call these functions.
std::string AES_CBC_ENCRYPY(std::string_view bytes);
std::string AES_CBC_DECRYPY(std::string_view bytes);
// Returns 32 lower-case hexadecimal characters. `digest` receives the 16 raw bytes.
std::string getMD5String(std::string_view bytes, std::string* digest = nullptr);
void showMsg(const std::string& label, std::string_view bytes);

// Add a button with pictures from loaded sheets to `menu`. With an empty `disabled`, the disabled button looks like
// the normal one.
CCMenuItemSprite* createItem(const std::string& normal, const std::string& selected, Callback<CCObject*> pressed,
                             CCPoint at, const std::string& title, CCMenu* menu, const std::string& disabled = "",
                             int z = 0);
CCMenuItemSprite* createItemBySprite(const std::string& normal, const std::string& selected,
                                     Callback<CCObject*> pressed, CCPoint at, CCNode* title, CCMenu* menu);
}  // namespace CCGameSysTools
