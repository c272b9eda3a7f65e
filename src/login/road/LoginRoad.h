// Functions for the screens between the start of the game and the city:
//
//     CCGameEnter               checks for a newer version, and logs the account in
//     CCExchangeServiverDialog  lets the player choose a server and a role
//     CCGameResLoading          shows the loading bar until the login has ended
//     CCMainCtiyScene           is the city
//
// `web/CCGameHttp.h` explains accounts, login names and roles.
#pragma once
#include <cstdint>
#include <string>

#include "ui/CCComfirmDialog.h"

struct GameServerInfo;
struct GameBindPlayerInfo;
struct ServerData;
class Dialog;

// A successful login to a game server ends with one of three marks in `G::s2c_msg`: S_2_C_LOGIN_RESULT if the player
// has no role there yet, S_2_C_ACCOUNT_MULTI_INFO if he has several, S_2_C_CHAR_LOAD_END once his role's data has
// arrived.
namespace LoginRoad {
// Call it before the player logs in again. It clears the result of the previous login and the stored lists of roles.
void forgetLogin();
bool hasLoginEnded();
// Once the login has ended, opens the city, the role choice or the creation of a role. Returns false until then.
bool followLogin();
// Finds out whether the server runs the classic edition, and whether the player may pay there.
void learnServer();

// Connects to the chosen server and calls `answer` with the result. The small package, which is installed without most
// pictures, first downloads the files of a new version. In this case, `CCResourceCheck` connects and shows the result,
// and `answer` is never called.
void enterServer(Callback<bool, int32_t> answer);
// Opens the server chooser in a new scene.
void showServers();
// Replaces the running scene with the loading bar. Call it once the game has connected.
void showLoadingScene();
void showCity();
void showRoleChoice();  // on top of the running scene
// Logs in again with the server and the login name in `MyThread`, where the older account dialogs store them.
void showRelogin(bool withIndicator = false);
// The action of the back key on these screens: asks whether to quit the game.
void askToLeave();
// If the channel has logged the player in, the game uses an account with the name that he has at the channel. It
// derives the password from this name. `hasChannelAccount` is true if the current account is of this kind.
// `takeChannelAccount` makes the channel's account the current one.
bool hasChannelAccount();
void takeChannelAccount();
// The server on which the current account has played last, or null. The device knows it for the account that it
// remembers. For other accounts, the account service sends it after the login.
const GameServerInfo* lastServer(const std::vector<GameServerInfo>& servers);
// Stores the server, the account and the login name on the device for the next start. If `makesRole` was called for
// this role, also binds the role to the account, even if the connection was lost between the two calls.
void keepAccount();
// Call it before the server creates a role.
void makesRole();
// True if the role that the device remembers was created on this device for the current account. If the account service
// doesn't list this role, bind it to the account.
bool ownsLastRole();
// True if the current account has played the role that the device remembers. The account service may still not list
// this role, for example after its server was merged into another.
bool hasPlayedLastRole();
// Makes this the current server in `MyThread`, and stores it on the device for the next start.
void useServer(const ServerData& server);
// Copies the server and the login name from `MyThread` to `GameUserData`. Call it if they are only in `MyThread`.
// Otherwise the game could not log in again after a lost connection.
void chooseCurrentServer();

// True if the server is stopped, under maintenance, or doesn't accept this version of the game. Also tells the player
// why he can't enter.
bool refuses(const GameServerInfo& server, OnComfirm* target = nullptr);
// Call it with the result of a connect. Opens the loading scene, or a box that explains the failure.
void connected(bool succeeded, int32_t code, int z, const char* otherwise = "newlogin.linkerror");
// Explains in a box why the connect failed, or why the account's roles could not be loaded. `code` is the result code
// of that step. If this code has no text of its own, the box shows the text with the key `otherwise`.
void showConnectionError(int32_t code, int z, const char* otherwise = "newlogin.linkerror");

bool hasRole(const std::vector<GameBindPlayerInfo>& roles, const std::string& loginName);
// Chooses the role that the player used last or, if the account doesn't have it on this server, its first role. Returns
// false if `code` says that the roles could not be loaded. Then don't connect. Otherwise the player might have to
// create a new role.
bool chooseRole(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
// The picture of a role's country, and its level as a text.
const char* emblemOf(const std::string& country);
std::string levelOf(const GameBindPlayerInfo& role);
// Adds the large panel of the account dialogs and their close button. Returns the panel.
CCSprite* addFrame(Dialog* dialog);

// True in the two channels whose players log in with an account of an app store.
bool hasStoreLogin();
// Reports the current account to the web service as a new one.
void reportAccount();
// Reports the player's role to the channel. `event` is "2" after he has entered the game, and "4" when he presses the
// back key.
void reportRole(const char* event);

// Returns the path of a picture for the login screens. The small package, which is installed without most pictures, has
// these outside their folders: "a418.png" instead of "UI/a/a418.png".
std::string picture(const std::string& file);
std::string background();

// The cover is a picture that hides the login scene while the account logs in automatically. Meanwhile, `openProgress`
// and `closeProgress` do nothing.
constexpr int CoverTag = 325;
void cover(CCScene* scene);
bool isCovered();
void uncover();
void openProgress();
void closeProgress();
}  // namespace LoginRoad
