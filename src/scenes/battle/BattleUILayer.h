// The names of both sides and the buttons that lie on top of a replay.
#pragma once
#include <string>

#include "ui/Widgets.h"

class CCPersonerBattleLayer;
struct PersonalBattleData;

class BattleUILayer : public CCLayer, Widgets {
public:
    explicit BattleUILayer(CCPersonerBattleLayer* battle);

    // Disables the buttons while the result is open. Also shows the result button if it was hidden.
    void showResult(bool isShown);

    // The defender's name. Armies of hard campaigns get a prefix.
    static std::string nameOfDefender(const PersonalBattleData& battle);

private:
    enum Tag { Result, Effects, Speed, Buffs };
    void OnClick(int tag) override;
    CCNode* addSide(const std::string& name, int level, float x);
    void updateCaptions();

    CCPersonerBattleLayer* const m_battle;
    CCMenu* m_menu;
    CCMenuItem *m_resultItem, *m_txItem, *m_speedItem;
    Weak<CCNode> m_buffs;  // the dialog that explains the buffs; it closes if its pictures can't be downloaded
};
