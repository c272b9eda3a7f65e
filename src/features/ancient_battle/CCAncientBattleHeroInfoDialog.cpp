/*
 * Shows an enemy's name, two of his values and his formation on a grid. `OnInit` makes the slots
 * first, since `addGeneralIcon` draws into them. It then adds the generals and marks the places of
 * the formation that stay free.
 */
#include "features/ancient_battle/CCAncientBattleHeroInfoDialog.h"

#include "config/lookups/entries.h"

void CCAncientBattleHeroInfoDialog::OnInit() {
    CCSprite* back = addSprite(this, "UI/a/a652.png", {400, 240});
    // The grid runs from right to left and from top to bottom. Position 5 has index 4 and lies at
    // (330, 142).
    for (size_t i = 0; i < m_slots.size(); ++i)
        m_slots[i] = addSprite(back, "UI/a/a659.png", {415 - 85 * float(i % 3), 227 - 85 * float(i / 3)});
    const auto addLine = [&](const char* key, const std::string& value, CCPoint at) {
        addLabel(back, game_str(key), {370, at.y}, {0, 255, 255}, AlignLeft, 18);
        addLabel(back, value, at, {0, 255, 255}, AlignLeft, 18);
    };
    addLine("dialog.ancientBattle.text16", m_enemy.playerName.str(), {420, 250});
    addLine("dialog.ancientBattle.text17", to_str(m_enemy.detailValue2), {420, 200});
    addLine("dialog.ancientBattle.text18", to_str(m_enemy.detailValue1), {440, 150});

    for (const auto& general : m_enemy.generals) addGeneralIcon(general.position, general.generalId);
    for (const CCXMLData& location : CCDataTools::getGameFormation(m_enemy.formationId).children("Location")) {
        const int position = location.number("index");
        // Places with a general are skipped. Otherwise the empty frame would be drawn over his
        // picture.
        if (!std::ranges::count(m_enemy.generals, position, &Protocol::CrossInsEnemy::General::position))
            addGeneralIcon(position, 0);
    }
    const auto [width, height] = back->getContentSize();
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 50), {1, "c272", "", {width + 165, height + 100}});
}

void CCAncientBattleHeroInfoDialog::addGeneralIcon(int position, uint32_t generalId) {
    // Positions count from 1, and those outside the grid are ignored.
    if (position < 1 || position > 9) return;
    CCSprite* slot = m_slots[size_t(position - 1)];
    if (generalId == 0)
        addSpriteFrame(slot, "c202_1.png", middle(slot));
    else if (const CCXMLData general = CCDataTools::getGeneralInfo(int(generalId)))
        addPicture(slot, "Image/" + general.text("icon"));
}
