// What the screens between the entry and the city have in common.
#pragma once
#include <cstdint>
#include <string>

#include "ui/CCComfirmDialog.h"

struct GameServerInfo;
struct GameBindPlayerInfo;
struct ServerData;
class Dialog;

// A login ends with one of three marks: S_2_C_LOGIN_RESULT where the account has no character yet,
// S_2_C_ACCOUNT_MULTI_INFO where it has several, S_2_C_CHAR_LOAD_END when the character is there.
namespace LoginRoad {
// Before another login: what the server said to the last one is over, and the account's roles are no longer as listed.
void forgetLogin();
bool hasLoginEnded();
// Once it has, the running scene gives way to the one that the login leads to. False until then.
bool followLogin();
// Whether paying is allowed here, and which edition the server runs. The city is built by it.
void learnServer();

// Connects to the chosen server. The small package first looks whether it has all files of a new version; the check
// then goes on by itself.
void enterServer(Callback<bool, int32_t> answer);
// The running scene gives way.
void showServers();
// After the connect. The running scene gives way.
void showLoadingScene();
void showCity();
void showRoleChoice();  // over the running scene
// Leaves the game, and enters it again with the chosen server and login.
void showRelogin(bool withIndicator = false);
// The back key on this road.
void askToLeave();
// The channel's account is one of the maker's service as well, with a password of the game's own. Whether it is the
// current one, and what makes it so.
bool hasChannelAccount();
void takeChannelAccount();
// Where the current account has played last: the device knows it of the account that it remembers, the account service
// of others. Null for a newcomer.
const GameServerInfo* lastServer(const std::vector<GameServerInfo>& servers);
// What the device keeps for the next start: the server, the account and its role. A registered account is given the
// role that was made last, also where the line broke before the player saw his city.
void keepAccount();
void makesRole();
// Whether the last role was made on this device for the current account, which lacks it where the binding was lost.
bool ownsLastRole();
// True if the current account has played the last role on this device. Its server may have been merged into another
// since, or the role deleted.
bool hasPlayedLastRole();
// The game is played here from the next connect on, and after the next start.
void useServer(const ServerData& server);
// Where only the connection knows its server and account: they are the chosen ones, to which a lost player comes back.
void chooseCurrentServer();

// Tells why the player cannot enter a server that is stopped or does not take this client. False where he can.
bool refuses(const GameServerInfo& server, OnComfirm* target = nullptr);
// After a connect: the loading scene, or why it failed.
void connected(bool succeeded, int32_t code, int z, const char* otherwise = "newlogin.linkerror");
// Tells why a connect failed, or the account's roles could not be asked for, by the code of the answer.
void showConnectionError(int32_t code, int z, const char* otherwise = "newlogin.linkerror");

bool hasRole(const std::vector<GameBindPlayerInfo>& roles, const std::string& loginName);
// The role that the player used last where the account has it here, otherwise its first. A newcomer has none. False
// where the account service, whose code it is, could not be asked: he would have to make another role.
bool chooseRole(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
// How a role is shown: the picture of its country, and its level in words.
const char* emblemOf(const std::string& country);
std::string levelOf(const GameBindPlayerInfo& role);
// The large panel of the account dialogs, which it answers, and their close button.
CCSprite* addFrame(Dialog* dialog);

// The app-store firm's channels, which log in with its accounts.
bool hasStoreLogin();
// To the channel's advertising: the current account is new.
void reportAccount();
// To the channel: "2" when the player enters the game, "4" when he leaves it.
void reportRole(const char* event);

// The small package has the pictures of the login beside its folders.
std::string picture(const std::string& file);
std::string background();

// A cover lies over the login scene while the account logs in by itself. No wait indicator shows below it.
constexpr int CoverTag = 325;
void cover(CCScene* scene);
bool isCovered();
void uncover();
void openProgress();
void closeProgress();
}  // namespace LoginRoad
