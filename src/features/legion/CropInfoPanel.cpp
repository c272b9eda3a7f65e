/*
 * Shows the details of one legion member in a column of strips. The constructor builds the strips
 * once, and later calls change only the text of the values.
 */
#include "features/legion/CropInfoPanel.h"

#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"

CropInfoPanel::CropInfoPanel() {
    Legion::addTitled(this, this, "UI/a/a144.png", "dialog.ci.meminfo");
    for (size_t i = 0; i < m_values.size(); ++i) {
        // The index chooses both the caption and the height, so row 2 uses dialog.ci.mem2 at y
        // 156. Keep this order in step with updateMemberInfo.
        m_values[i] = Legion::addStrip(this, this, numberedKey("dialog.ci.mem%d", int(i)), {115, 220 - 32 * float(i)});
        if (i >= 1 && i <= 4) m_values[i]->setColor(Leaf);
    }
}
void CropInfoPanel::clear() {
    for (CCLabel* value : m_values) value->setString("");
}
void CropInfoPanel::updateMemberInfo(const Protocol::CropsMemberInfo& member) {
    m_values[0]->setString(member.name.str());
    m_values[1]->setString(to_str(member.level));
    m_values[2]->setString(to_str(member.contribution));
    m_values[3]->setString(to_str(member.rank));
    m_values[4]->setString(Legion::postName(member.post));
    m_values[5]->setString(CCDataTools::getWorldName(int(member.worldId)) + to_str(member.area) +
                           game_str("dialog.cg.text3"));
}
