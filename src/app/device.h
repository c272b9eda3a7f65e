// What the game knows about the device, its own edition and the settings.
#pragma once
#include <string>

namespace GlobelValue {

inline float scaleX = 1;  // screen width / 800
inline float scaleY = 1;  // screen height / 480
// Zoom of the map that is on the screen. The guides for new players use it to find places on the map.
inline float g_GuideScale = 1.5f;
inline float backSoundVoice = 0.5f;          // music volume, 0 to 1
inline float effecSoundVoice = 0.5f;         // effect volume, 0 to 1
inline std::string s_isOpenDebug;            // "true" turns on the diagnostic log
inline std::string sdcardPath;               // folder in which the game stores its files
inline std::string game_resource_root_path;  // prefix for the names of sound files
// Path of the file into which the game downloads a newer version of itself.
inline std::string gameApkDownLoadPath = "/sdcard/kep_download/apk/kep_vorn.apk";
inline std::string gameVersionName = "1.7.4.0";  // the game's version
// In the distribution channel "KEPdumal", web services get this version of the game instead of `gameVersionName`.
inline std::string true_version = "1.8.5.0";
inline std::string gameVersionCode;  // never read
// The distribution channel from which the player got the game, like an app store.
inline std::string current_chanel_flag;
inline std::string current_server_flag;  // name of this edition of the game; sent to web services
// Web page on which the player changes his password; empty if the game has its own dialog for it.
inline std::string current_chanel_modify_pwd;
inline std::string current_android_deviceName;  // name of the device; sent to web services
inline std::string current_android_version;     // version of the device's system; sent to web services
inline std::string currend_android_deviceId;    // id of the device; sent to web services
// Serial number of the device; sent to web services. Can be empty.
inline std::string s_imei;
// Id that the system has given to the device. Web services get it if `s_imei` is empty.
inline std::string s_androidId;
inline std::string s_quolta_aid;  // id of the publisher's agent who has brought the player to the game
// The channel "keptobrun" has several subchannels. This is the one from which the player got the game.
inline std::string tobrun_channel;
inline std::string s_gameIsSamll;  // "true" for a small package, which downloads its pictures when it needs them
// The version of the game whose files were checked last. After an update, the game checks them again.
inline std::string s_isNeedCheck;

}  // namespace GlobelValue
namespace G = GlobelValue;
