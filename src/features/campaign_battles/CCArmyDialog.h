// Shows one army of a campaign, and the ways to attack it. Store the army in `G::army` before you open this dialog.
#pragma once
#include <map>
#include <memory>

#include "config/CCXMLData.h"
#include "ui/CCDialogBase2.h"

class MyMenu;
struct PersonalBattleData;

class CCArmyDialog : public CCDialogBase2 {
public:
    enum Mode { Normal = 0, Harbour = 1, Hard = 4, Elite = 100 };

    // `troops` is a table row with the effects of the army's soul beasts. If it is empty, the dialog doesn't show them.
    CCArmyDialog(int campaignId, int mode, const CCXMLData& troops);
    void onEnter() override;
    void OnClick(int button) override;

private:
    enum Attack { Ordinary, Paid, Sweep };
    enum Status { Passed = 2, Open, Next };
    enum Action { AttackNow = 1, Strategy, AttackPaid, Reset, SweepNow, Reports };

    void buildArmy();
    void buildInfo(const CCXMLData& troops);
    void buildButtons();
    void buildBuffs(MyMenu* menu);
    void selectCallback();
    void menuBuffCallback(CCObject* buff);

    // Before a battle: checks, payments and preparations
    void startAttack(Attack attack);
    void checkOrders();
    void checkSoldiers();
    void checkEquipment();
    void checkPrice();
    void fight();
    void openEquipment();
    int priceOfAttack() const;
    void resetAttacks();
    void sendReset();
    void openStrategy();

    // Automatic battles
    void startSweep();
    void autoBattle(float);
    void stopAutoBattle();
    void enableAll(bool on);
    void restAll(uint32_t reply);

    // The number of attacks left, and the results of battles
    void showStage();
    void askForNumbers();
    void loadStep();
    void refused();
    void fought();
    void reported(std::shared_ptr<PersonalBattleData> record);
    void replay();
    void dropped();

    const int m_campaignId, m_mode;
    Attack m_attack = Ordinary;
    bool m_isSweeping = false;
    bool m_isFirstBattle = false;  // true if the army's status was `Open` when the player attacked it
    std::map<int, std::string> m_buffTips;
    CCLabel *m_attacksLabel = nullptr, *m_seeReportLabel = nullptr;
    CCMenuItemSprite *m_attackButton, *m_strategyButton = nullptr, *m_paidButton, *m_resetButton, *m_sweepButton;
    CCMenuItem* m_seeReportToggle;
};
