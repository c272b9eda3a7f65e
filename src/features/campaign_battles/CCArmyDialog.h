// One army on the map of a campaign: who it is, what beating it brings, and the ways to attack it. Whoever opens the
// dialog has left the army in `G::army`.
//
// An attack runs through questions, from `startAttack` to `fight`. Each of them leads on to the next one when it has
// been answered, or when the player has declined to be asked again.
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

    // `troops` brings the souls of the army, where it has some.
    CCArmyDialog(int campaignId, int mode, const CCXMLData& troops);
    void onEnter() override;
    void OnClick(int button) override;

private:
    enum Attack { Ordinary, Paid, Sweep };
    enum Status { Passed = 2, Open, Next };
    static constexpr int Gate = 4;
    enum Action { AttackNow = 1, Strategy, AttackPaid, Reset, SweepNow, Reports };

    void buildArmy();
    void buildInfo(const CCXMLData& troops);
    void buildButtons();
    void buildBuffs(MyMenu* menu);
    void selectCallback();
    void menuBuffCallback(CCObject* buff);

    // The way to a battle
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

    // Battles one after the other, until something stops them
    void startSweep();
    void autoBattle(float);
    void stopAutoBattle();
    void enableAll(bool on);
    void restAll(uint32_t reply);

    // What comes of it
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
    bool m_isFirstBattle = false;  // nobody has beaten the army before; by the time of the answer he may have
    std::map<int, std::string> m_buffTips;
    CCLabel *m_attacksLabel = nullptr, *m_seeReportLabel = nullptr;
    CCMenuItemSprite *m_attackButton, *m_strategyButton = nullptr, *m_paidButton, *m_resetButton, *m_sweepButton;
    CCMenuItem* m_seeReportToggle;
};
