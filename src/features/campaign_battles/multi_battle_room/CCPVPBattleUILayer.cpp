/*
 * Builds the display of the room and keeps it current with two timers. teamNumListener refreshes
 * the counts each half second, and timeListener refreshes the countdowns each second and locks the
 * inspiration buttons during the cool-down. A tap on one of these buttons goes from OnClick to the
 * server, and inspired handles the answer. The lamps have no timer: they change only when the
 * layer is built and after a successful inspiration.
 */
#include "features/campaign_battles/multi_battle_room/CCPVPBattleUILayer.h"

#include "config/numberedKey.h"
#include "features/campaign_battles/multi_battle_room/CCPVPBattleSence.h"
#include "features/campaign_battles/multi_battle_room/CCPVPBattleTeamLayer.h"
#include "features/chat/CCChatDialog.h"
#include "net/messages/character.h"
#include "state/multi_battle_room.h"
#include "state/PlayerQueries.h"
#include "ui/CCDialogBase1.h"
#include "ui/Numbers.h"
#include "ui/withIcon.h"

CCPVPBattleUILayer::CCPVPBattleUILayer(const std::array<std::string, 2>& titles,
                                       std::array<CCPVPBattleTeamLayer*, 2> sides)
    : m_sides(sides) {
    scaleToScreen(this);
    addSpriteFrame(this, "a125.png", {400, 440});
    const auto addNumberAfter = [this](const CCLabel* label, float gap) {
        // The label must already have its text, because its width decides the place. A label at
        // 190 that is 100 wide, with a gap of 20, puts the number at 310.
        return addNumber(this, label->getPosition() + CCPoint{label->getContentSize().width + gap, 0});
    };
    for (const int i : {0, 1})
        m_teamCounts[i] = addNumberAfter(addLabel(this, titles[i], {i ? 490.f : 190.f, 455}, Straw, AlignLeft, 15), 20);
    for (int i = 0; i < int(m_lamps.size()); ++i) {
        // The lamps stand 32 apart, at 17, 49, 81 and 113. Their texts have the numbers 6 to 9.
        m_lamps[i] = addSpriteFrame(this, "d665.png", {float(17 + 32 * i), 448});
        addMultiLineLabel(m_lamps[i], game_str(numberedKey("dialog.pvp.text%d", 6 + i)), {20, 0}, {6, 48}, White,
                          AlignLeft, 18, TopLeft);
    }
    CCSprite* panel = addSprite(this, "UI/a/a355.png", {107, 337});
    for (const int i : {0, 1}) {
        // Each counter takes a part 90 wide, so the icons stand at 15 and 105 and the numbers at
        // 80 and 170.
        const CCPoint from{float(90 * i), middle(panel).y};
        addSpriteFrame(panel, i ? "d392.png" : "d391.png", from + CCPoint{15, 0});
        addLabel(panel, game_str(i ? "dialog.pvp.text12" : "dialog.pvp.text11") + ":", from + CCPoint{50, 0});
        m_ownCounters[i] = addNumber(panel, from + CCPoint{80, 0});
    }

    CCMenu* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {Draft, "c65", "dialog.pvp.text10", {50, 390}, Straw, 20});
    const auto addIconBtn = [&](Tag tag, Frames frames, const char* icon, CCPoint at, const char* key = nullptr) {
        CCMenuItem* button = withIcon(addTextBtn(menu, {tag, frames, "", at}), icon);
        // The chat and leave buttons pass no key and show only their icons.
        if (key)
            addMultiLineLabel(button, game_str(key), {32, 0}, {12, button->getContentSize().height - 8}, Straw,
                              AlignLeft, 16, TopLeft);
        return button;
    };
    m_inspireButtons = {addIconBtn(FirstInspiration, {"c65", 3}, "d389.png", {50, 290}, "dialog.pvp.text13"),
                        addIconBtn(SecondInspiration, {"c62_1.png", "c62_2.png", "c65_3.png"}, "d390.png", {150, 290},
                                   "dialog.pvp.text14")};
    addIconBtn(Chat, "c210", "d668.png", {680, 45});
    addIconBtn(Leave, "c210", "d667.png", {755, 45});
    m_soldiers = addNumber(this, {100, 390}, LeftMiddle);
    m_timeLeft = addNumberAfter(addLabel(this, game_str("dialog.pvp.text17"), {330, 400}, White, AlignLeft), 10);
    // With its left edge as the anchor, the countdown keeps its start beside the label when the
    // length of its text changes.
    m_timeLeft->setAnchorPoint(LeftMiddle);
    m_coolDown = addNumber(this, {100, 250});

    // The first values are set directly, because the timers wait for a full interval before their
    // first call.
    showLamps();
    teamNumListener(0);
    timeListener(0);
    schedule(&CCPVPBattleUILayer::teamNumListener, 0.5f);
    schedule(&CCPVPBattleUILayer::timeListener, 1);
}

void CCPVPBattleUILayer::teamNumListener(float) {
    for (const int i : {0, 1}) {
        m_teamCounts[i]->setString(
            outOf(int((i ? G::defenseTeams : G::attackTeams).size()), CCPVPBattleTeamLayer::Slots));
        // The index here is the kind of inspiration counter, not the side as in the line above.
        m_ownCounters[i]->setString(to_str(G::mutiBattleInfo.ownCounters[i]));
    }
    m_soldiers->setString(outOf(G::charInfo.soldiers, soldierLimit()));
}
void CCPVPBattleUILayer::timeListener(float) {
    const auto runs = [](CCLabelBMFont* label, const CoolDown& time) {
        // The time is compared as a signed number, so a value of 0 or less counts as over and
        // leaves the label empty.
        const auto left = int32_t(time.left());
        label->setString(left > 0 ? CCDataUitls::getTimeMiniteStr(left) : "");
        return left > 0;
    };
    // Only the second call's result matters: the countdown to the start doesn't lock anything.
    runs(m_timeLeft, G::mutiBattleInfo.start);
    const bool isCooling = runs(m_coolDown, G::mutiBattleInfo.inspiration);
    for (CCMenuItem* button : m_inspireButtons) button->setEnabled(!isCooling);
}
void CCPVPBattleUILayer::showLamps() {
    // A lamp is lit only for the value 1. Any other value shows the unlit picture.
    for (size_t i = 0; i < m_lamps.size(); ++i)
        m_lamps[i]->setDisplayFrame(
            SpriteFrameCache::shared().find(G::mutiBattleInfo.lamps[i] == 1 ? "d393.png" : "d665.png"));
}

void CCPVPBattleUILayer::OnClick(int tag) {
    if (tag == Draft) return CCDialogBase1::openTab(Tab::Draft, {Tab::Draft});
    if (tag == Chat) return void(addToScene(make<CCChatDialog>(false), 55));
    if (tag == Leave) return CCPVPBattleSence::leave();
    // Only the two inspiration buttons get this far. A tap is ignored while an earlier request
    // still waits for its answer, because the cool-down may not lock the buttons until then.
    if (isAsking(S_2_C_MUTIL_BATTLE_INSPIRE_REP)) return;
    // The second field is false for the first kind of inspiration and true for the second.
    request(Protocol::Packet_C2S_RequestMutiBattleInspire{G::mutiBattleInfo.battleId, tag == SecondInspiration},
            {S_2_C_MUTIL_BATTLE_INSPIRE_REP}, &CCPVPBattleUILayer::inspired, Quietly);
}
void CCPVPBattleUILayer::inspired() {
    // Runs before the result is checked, so that the buttons match the cool-down at once after a
    // refusal too, not only at the next tick.
    timeListener(0);
    if (G::inspireRes != 0) return refuse("dialog.pvp.text16");
    toast(game_str("dialog.pvp.text15"), Leaf);
    showLamps();
    // Both sides are asked, and only a side that has found the player's team flashes it.
    for (CCPVPBattleTeamLayer* side : m_sides) side->runTXAction();
}
