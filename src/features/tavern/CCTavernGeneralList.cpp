/*
 * Makes a row for each general in G::generalList whose bonus is below the tavern limit, and keeps
 * the row's value labels under the general's id. The id is also the row's tag, so clicks, outside
 * selections and refreshes find the same general. The rows must exist before select or RefreshInfo
 * can use them.
 */
#include "features/tavern/CCTavernGeneralList.h"

#include <algorithm>

#include "net/messages/generals.h"
#include "net/messages/tavern.h"
#include "state/ownGeneral.h"

using Protocol::SGeneralInfo;

static void showValues(const std::array<CCLabel*, 4>& labels, const SGeneralInfo& general) {
    // The order matches the labels from Tavern::addGeneral. Leader 80 with addLeader 3 shows
    // "83(+3)", but maxSoldiers is shown without adding addSoldiers.
    const std::pair<int32_t, int32_t> values[] = {{general.leader + general.addLeader, general.addLeader},
                                                  {general.strength + general.addStrength, general.addStrength},
                                                  {general.intellect + general.addIntellect, general.addIntellect},
                                                  {general.maxSoldiers, general.addSoldiers}};
    for (size_t i = 0; i < labels.size(); ++i)
        labels[i]->setString(to_str(values[i].first) + "(+" + to_str(values[i].second) + ")");
}
// With a limit of 6, a bonus of 5 passes and 6 doesn't. An attribute without a tavern bonus is
// refused.
static bool canLearn(const SGeneralInfo& general, int attribute) {
    const auto bonus = tavernBonus(attribute);
    return bonus && general.*bonus < Tavern::mostOf(general, attribute);
}

static constexpr float RowHeight = 50;

CCSize CCTavernGeneralList::OnInit() {
    auto* menu = add(m_content, make<MyMenu>(), {-20, 85});
    float y = 0;
    const auto& generals = G::generalList;
    for (size_t i = 0; i < generals.size(); ++i) {
        const SGeneralInfo* const general = generals[i];
        if (!canLearn(*general, m_attribute)) continue;
        const char* picture = i % 2 ? "UI/a/a588_1.png" : "UI/a/a588_2.png";
        CCMenuItem* row = addTextBtn(menu, {int(general->generalId), {picture, picture}, "", {400, -y - 30}});
        m_values[general->generalId] = Tavern::addGeneral(*this, row, *general, {50, 200, 320, 440, 560, 705});
        showValues(m_values[general->generalId], *general);
        y += RowHeight;
        if (!m_selected) OnClick(row->getTag());
    }
    return {0, RowHeight * float(generals.size())};
}
void CCTavernGeneralList::OnClick(int generalId) {
    m_selected = uint32_t(generalId);
    discard(m_mark);
    // The menu must stay the first child of m_content, because the row is looked up in it.
    CCNode* row = m_content->getChildren().front()->getChildByTag(generalId);
    m_mark = addSprite(row, "UI/a/a588_3.png", middle(row));
}
void CCTavernGeneralList::select(uint32_t generalId) {
    if (!m_values.contains(generalId)) return;
    OnClick(int(generalId));
    // Scrolls down if the general would be out of view.
    const float bottom = RowHeight / 2 - m_mark->getParent()->getPosition().y;
    setContentOffset({0, minOffset().y + std::max(0.f, bottom - getViewSize().height / G::scaleY)});
}
bool CCTavernGeneralList::RefreshInfo() {
    bool canAll = !m_values.empty();
    for (const auto& [id, labels] : m_values) {
        auto* general = ownGeneral(id);
        if (general) showValues(labels, *general);
        // Goes on after a failure, so that later rows are updated too.
        canAll &= general && canLearn(*general, m_attribute);
    }
    return canAll;
}
