#include "features/patrol/PatrolInfoPanel.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "features/patrol/CCPatrolDialog.h"
#include "net/messages/character.h"
#include "state/patrol.h"
#include "state/rewards.h"
#include "ui/NumberTexts.h"
#include "web/CCReourceManager.h"

PatrolInfoPanel::PatrolInfoPanel(CCPatrolDialog* dialog) : m_dialog(dialog) {
    constexpr ccColor3B emerald{0, 227, 85};
    constexpr const char* titles[] = {"dialog.patrol.title2", "dialog.patrol.title3", "dialog.patrol.title4"};
    addSprite(this, "UI/a/a300.png", {}, BottomLeft);
    auto* menu = make<MyMenuNotPass>();
    for (int i = 0; i < Patrol::Positions; ++i) {
        const float x = 110 + 180 * float(i);
        CCSprite* back = addSprite(this, "UI/a/a301.png", {x, 235});
        const float centre = middle(back).x;
        addLabel(back, game_str(titles[i]), {centre, back->getContentSize().height - 22}, Straw, 21);
        CCSprite* picture = add(back, make<CCSprite>(), {centre, 91});
        picture->setVisible(false);
        m_columns[size_t(i)] = {picture, addLabel(back, "", {centre, 22}, White, 20)};
        addTextBtn(menu, {i, "c48", "dialog.patrol.title5", {x, 110}, Cream});
    }
    const CCLabel* free = addLabel(this, game_str("dialog.patrol.text1"), {60, 30}, emerald, 20);
    m_freeLabel = addNumber(this, {90 + middle(free).x, 30}, Middle, emerald);
    m_freeLabel->setString("4/4");
    m_freeLabel->setScale(1.1f);
    const CCLabel* reward = addLabel(this, game_str("dialog.patrol.text2"), {260, 30}, White, 20);
    m_rewardLabel =
        addLabel(this, "123784", {260 + reward->getContentSize().width, 30}, {255, 204, 102}, AlignLeft, 20);
    add(this, menu);
}

void PatrolInfoPanel::showDraw() {
    for (int position = 0; position < Patrol::Positions; ++position) roll(position);
    m_freeLabel->setString(outOf(G::patrolInfo.freeLeft, 16));
    updateReward();
}

void PatrolInfoPanel::roll(int position) {
    constexpr float places[] = {108, 290, 470};
    const Column column = m_columns[size_t(position)];
    column.picture->setVisible(false);
    if (const CCXMLData entry = Patrol::drawn(position))
        CCReourceManager::spriteChangeFile(column.picture, "Image/" + entry.text("icon"), "d756.png");

    auto* frames = make<CCAnimation>();
    frames->restoresFirst = false;
    const std::string prefix = "XC0" + to_str(position + 1) + "_";
    for (int i = 1; i <= 12; ++i) frames->add(CCReourceManager::spriteFrameByName(prefix + twoDigits(i) + ".png"));
    const auto reveal = [column, position] {
        const CCXMLData entry = Patrol::drawn(position);
        column.picture->setVisible(bool(entry));
        column.name->setString(entry.text("name"));
    };
    CCSprite* reel = add(this, make<CCSprite>(), {places[position], 232});
    reel->setScale(1.28f);
    reel->runAction(Do::sequence({Do::animate(frames, 1), Do::call(reveal), Do::remove()}));
}

void PatrolInfoPanel::updateReward() {
    const auto& info = G::patrolInfo;
    for (const CCXMLData& bonus : Patrol::drawn(Patrol::Person).children("Bonus")) {
        const int area = bonus.number("areaId"), location = bonus.number("locationId");
        if (!area || !location || area != int(info.areaId) || location != int(info.locationId)) continue;
        const int type = bonus.child("Reward").number("costType"), value = bonus.child("Reward").number("value");
        if (type == Reward::Item) m_rewardLabel->setString(CCDataTools::getItemInfo(value).text("name"));
        if (type != Reward::Silver && type != Reward::Gold) return;
        const int64_t amount = int64_t(value) * (type == Reward::Silver ? G::mainLevel() : 1);
        return m_rewardLabel->setString(CCDataTools::counted(amount, CCDataTools::getRewardInfoName(type)));
    }
    m_rewardLabel->setString(game_str("dialog.patrol.text3"));
}

void PatrolInfoPanel::OnClick(int position) {
    constexpr uint32_t price = 5000;
    if (G::charInfo.silver < price) {
        tell(game_str("dialog.patrol.error1"));
        return m_dialog->StopAutoPatrol();
    }
    if (isAsking(S_2_C_PATROL_REFRESH)) return tell(game_str("dialog.patrol.error2"));
    request(Protocol::Packet_C2S_PatrolRefresh{uint32_t(position)}, {S_2_C_PATROL_REFRESH}, &PatrolInfoPanel::redrawn,
            Quietly);
}
void PatrolInfoPanel::redrawn() {
    m_sound.play();
    const int position = G::refreshPos;
    const bool isKnown = position >= 0 && position < Patrol::Positions;
    if (isKnown) roll(position);
    updateReward();
    drawNextAfter(isKnown ? position : Patrol::Person);
}

void PatrolInfoPanel::AutoUpdateSetting(const std::vector<std::string>& targets) {
    // Stop if a target is not in the table. Otherwise the panel would pay for draws until the silver is spent.
    for (size_t i = 0; i < Patrol::Positions; ++i)
        if (i >= targets.size() || !std::ranges::count(Patrol::choices(int(i)), targets[i]))
            return m_dialog->StopAutoPatrol();
    m_targets = targets;
    drawNextAfter(Patrol::Area);
}
// Asks the server for another random entry in the next column that doesn't show its target. If all columns show their
// targets, calls `AutoPatrol`.
void PatrolInfoPanel::drawNextAfter(int position) {
    // If the server hasn't answered the previous draw yet, do nothing: its answer calls this function again.
    if (m_targets.empty() || isAsking(S_2_C_PATROL_REFRESH)) return;
    for (int step = 1; step <= Patrol::Positions; ++step) {
        const int next = (position + step) % Patrol::Positions;
        const std::string& target = m_targets[size_t(next)];
        if (target != Patrol::choices(next).front() && target != Patrol::drawn(next).text("name")) return OnClick(next);
    }
    m_targets.clear();
    m_dialog->AutoPatrol();
}
