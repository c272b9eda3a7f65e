// The list in the server chooser: the account's roles on the chosen server, the servers that it played on last, and all
// servers.
#pragma once
#include "app/GameUserData.h"
#include "engine/CCScrollView.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"

class CCExchangeServiverDialog;

class CCServicerScrollLayer : public CCScrollView, public OnComfirm, public OnCancel, Widgets {
public:
    CCServicerScrollLayer(CCPoint position, float height, CCExchangeServiverDialog* owner, bool accountManager);

    void waitLastServicer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitRecommandServicer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitAllServicer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
    void waitConnectRes(bool succeeded, int32_t code);
    void showGameNotice(float);
    void onComfirm() override;

    // Enters with the first role without a touch, or makes one.
    void autoEnterGame(float);

    // The deletion of a role: `CCDeleteRoleConfirm` asks, and answers with `onCancel`.
    void setRoleToDelete(const GameBindPlayerInfo& role) { m_roleToDelete = role; }
    void onCancel() override;

private:
    void takeServer(const std::vector<GameServerInfo>& servers);
    void giveUp(const char* error, int z);  // `onComfirm` follows when the player has read it
    void addServers(CCMenu* menu, const std::vector<GameServerInfo>& servers, float top, bool showsOpen);
    void addTitle(const char* key, float x, float top);
    void addRule(CCPoint at, float scale);
    void addRole(int index, const GameBindPlayerInfo& role);
    void addCreateCard(int index);
    CCMenuItemSprite* addCard(int index, const char* emblem, Callback<CCObject*> pressed);
    void chooseServer(const GameServerInfo& server);
    void showRolesOf(const GameServerInfo& server);
    void menuRolesCallback(CCObject* card);
    void menuCreateCallback();
    void enter();
    void waitDeleteRole(float);

    CCExchangeServiverDialog* m_owner;
    CCMenu* m_roleMenu = nullptr;
    CCLabel* m_serverLabel = nullptr;
    float m_top = 0;          // of the content, as its items count it
    GameServerInfo m_server;  // whose roles are shown
    int m_unanswered = 0;     // questions about roles
    std::vector<GameBindPlayerInfo> m_roles;
    GameBindPlayerInfo m_roleToDelete;
};
