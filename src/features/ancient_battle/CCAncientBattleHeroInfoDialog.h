// Shows an enemy of the ancient battle and his formation.
#pragma once
#include "net/messages/ancient_battle.h"
#include "ui/CCDialogUiExt.h"

class CCAncientBattleHeroInfoDialog : public CCDialogUiExt<CCAncientBattleHeroInfoDialog> {
public:
    explicit CCAncientBattleHeroInfoDialog(Protocol::CrossInsEnemy enemy) : m_enemy(std::move(enemy)) {}

private:
    void OnInit() override;
    void OnClick(int) override { Close(); }
    void addGeneralIcon(int position, uint32_t generalId);

    const Protocol::CrossInsEnemy m_enemy;
    std::array<CCSprite*, 9> m_slots{};  // by position; positions are numbered from the right, row by row
};
