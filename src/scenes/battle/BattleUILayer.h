// The bar of a replayed battle: who fights, and the buttons that go on to the result, switch the effects and the speed
// and explain the buffs.
#pragma once
#include <string>

#include "ui/Widgets.h"

class CCPersonerBattleLayer;
struct PersonalBattleData;

class BattleUILayer : public CCLayer, Widgets {
public:
    explicit BattleUILayer(CCPersonerBattleLayer* battle);

    // While the result is shown the buttons wait below it.
    void showResult(bool isShown);

    // Some campaigns name their armies in a special way.
    static std::string nameOfDefender(const PersonalBattleData& battle);

private:
    enum Tag { Result, Effects, Speed, Buffs };
    void OnClick(int tag) override;
    CCNode* addSide(const std::string& name, int level, float x);
    void updateCaptions();

    CCPersonerBattleLayer* const m_battle;
    CCMenu* m_menu;
    CCMenuItem *m_resultItem, *m_txItem, *m_speedItem;
    Weak<CCNode> m_buffs;  // gone again where its pictures cannot be fetched
};
