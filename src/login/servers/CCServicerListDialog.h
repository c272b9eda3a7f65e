// The older list of servers. A tap on a server shows the account's roles there.
#pragma once
#include "state/GameUserData.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Dialog.h"

class CCServicerListDialog : public Dialog {
public:
    CCServicerListDialog();
    void menuCloseCallback(CCObject* sender = nullptr) override;
};

class CCServicerListScroll : public CCDialogViewUiExt {
public:
    CCServicerListScroll();
    CCSize OnInit() override;
    void OnClick(int item) override;

private:
    enum Item { Role = 1000, NewRole = 2000 };  // smaller numbers are the indexes of servers
    void redraw();
    float addRoles(float top);
    CCMenuItemSprite* addCard(int item, int index, float top, const char* picture);

    void waitLastServicer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitAllServicer(int32_t code, const std::vector<GameServerInfo>& servers);
    void waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
    void waitConnectRes(bool succeeded, int32_t code);

    std::vector<GameServerInfo> m_servers;
    std::vector<GameBindPlayerInfo> m_roles;
    int m_open = -1;
    CCMenu* m_menu = nullptr;
};
