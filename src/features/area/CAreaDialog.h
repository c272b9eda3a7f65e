// Shows a city of the area map: its owner, its state, and buttons for what the player can do with it. Before you open
// the dialog, set `G::areaIndex` to the city's index in `G::areaPartInfo.cities`.
#pragma once
#include <vector>

#include "net/messages/area.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/Dialog.h"

class CCLabelBMFont;
class CCNoticeLayer;

class CAreaDialog : public Dialog {
public:
    static constexpr int Tag = 50;  // `CityTextDialog` finds and closes this dialog by its tag

    CAreaDialog();

private:
    enum Action { Mail, Trade, Conquer, Enter, Vassals, ChangeMessage, ChangeFlag, Attack, Kick, ChangeShape };
    enum Row { Owner, Level, Status, Protection, Lord, Rows };

    void buildRows();
    void buildButtons();
    void OnClick(int action) override;

    void loadInfo();
    void showPortrait();
    void showProtection(float = 0);
    void showButtons();
    void showNames();
    void addName(const PlayerName& name, CCPoint at, int cardZ);

    void menuMailCallBack();
    void menuKickPlayerCallBack();
    void kicked();

    void menuAttackCallBack();
    void menuConquerCallBack();
    void prepare(Action battle);
    void fight(Action battle);
    void fought();
    void refused();
    void conquered();

    const Protocol::AreaInfo_S2C m_city;  // the city's data from the moment when the player touched it
    const Protocol::PlaceAddress m_place;
    CDialogProPertyWidget m_rows[Rows];
    std::vector<CCMenuItemSprite*> m_buttons;  // indexed by `Action`
    CCMenu* m_menu;
    CCNode *m_portraitFrame, *m_vassalPanel;
    CCLabelBMFont* m_countdownLabel;
    CCLabel* m_canAttackLabel;
    CCNoticeLayer* m_notices;
    std::vector<CCNode*> m_shown;  // nodes to remove when the next reply arrives
};
