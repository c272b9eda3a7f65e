// Functions for the screens between the start of the game and the city:
//
//     CCGameEnter               checks for a newer version, and begins the login
//     CCExchangeServiverDialog  lets the player choose a server and a role
//     CCNewLoginScene           lets him change his account. He comes here if he closes the dialog, or can't log in.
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
// Finds out whether the chosen server runs the classic edition, and what it permits, like payments.
void learnServer();

// Connects to the chosen server, and calls `answer` with the result. But if files must be checked first,
// `CCResourceCheck` does this and then connects. In this case, `answer` is never called.
void enterServer(Callback<bool, int32_t> answer);
// Opens the entry scene, where the login begins. It leads to the list of servers.
void showEntry();
// Opens the login scene, where the player can also choose another account.
void logInByHand();
// Opens the loading bar. Call it when the game has connected.
void showLoadingScene();
void showCity();
void showRoleChoice();  // on top of the running scene
// Logs in again with the server and the login name in `MyThread`, where the older account dialogs store them.
void showRelogin(bool withIndicator = false);
// Asks whether to quit the game. Does nothing while the player renames a role.
void askToLeave();
// Begins the login again, after the player has switched to another account of the channel.
void changeChannelAccount();
// The server on which the player has played last, or null if it isn't known.
const GameServerInfo* lastServer(const std::vector<GameServerInfo>& servers);
// Call it when the player has entered the game. Stores the server, the account and the login name on the device for the
// next start. Also binds the account's roles that aren't bound yet, for example the new one.
void keepAccount();
// Makes this the current server in `MyThread`, and stores it on the device for the next start.
void useServer(const ServerData& server);
// Copies the server and the login name from `MyThread` to `GameUserData`. Otherwise the game could not log in again
// after a lost connection.
void chooseCurrentServer();

// True if the player can't enter this server. Also tells him why.
bool refuses(const GameServerInfo& server, OnComfirm* target = nullptr);
// Call it with the result of a connect. Opens the loading scene, or a box that explains the failure.
void connected(bool succeeded, int32_t code, int z, const char* otherwise = "newlogin.linkerror");
// Explains in a box why a step of the login has failed. If `code` has no text of its own, shows the text with the key
// `otherwise`.
void showConnectionError(int32_t code, int z, const char* otherwise = "newlogin.linkerror");
// Returns the key of the text that explains why the account service has refused a login. The text for `NotConnected`
// differs from the one in `showConnectionError`.
const char* loginErrorKey(int32_t code);

// Chooses the player's last role or, if the list lacks it, his first one. If he has none, he will create one. Returns
// false if the roles could not be loaded. In this case, don't connect. Otherwise a player with a role might have to
// create a new one.
bool chooseRole(std::vector<GameBindPlayerInfo> roles, int32_t code);
// The picture of a role's country, and the role's level as a text.
const char* emblemOf(const std::string& country);
std::string levelOf(const GameBindPlayerInfo& role);
// Adds a large panel and a close button. Returns the panel.
CCSprite* addFrame(Dialog* dialog);

// True if the channel's players log in with an account of an app store.
bool hasStoreLogin();
// Reports the current account to a tracking service as a new one.
void reportAccount();
// Reports the player's role to the channel. `event` is "2" after he has entered the game, and "4" when he presses the
// back key.
void reportRole(const char* event);

// Returns the path of a picture for the login screens. The small package, which is installed without most pictures, has
// these outside their folders: "a418.png" instead of "UI/a/a418.png".
std::string picture(const std::string& file);
std::string background();

// The cover is a picture that hides the login scene. While it is there, `openProgress` and `closeProgress` do nothing.
constexpr int CoverTag = 325;
void cover(CCScene* scene);
bool isCovered();
void uncover();
void openProgress();
void closeProgress();
}  // namespace LoginRoad
