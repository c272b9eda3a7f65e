/*
 * Draws one army and animates it. The private constructor sets up the labels and, at sea, the
 * ship; the two public ones build on it and add soldiers on land. An army made from a battle
 * player also keeps its record and reacts to touch, while a waiting one does neither. Movement and
 * attacks run on the soldier sprites, and the walk itself runs on the whole army, so the two can
 * be stopped separately.
 */
#include "features/war_fight/WarFightBattleFieldArmy.h"

#include "config/lookups/entries.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"

WarFightBattleFieldArmy::WarFightBattleFieldArmy(const std::string& name, const Look& look)
    : m_look(look), m_group(add(this, make<CCNode>())) {
    setContentSize({});
    // The labels go to layer 1 so that they are drawn over the soldiers, whose group stays at 0.
    reorderChild(addLabel(this, name, {-5, 10}, White, 15), 1);
    reorderChild(addLabel(this, look.prefix, {-5, 30}, White, 14), 1);
    if (look.isNavy)
        m_soldiers.push_back(addSpriteFrame(m_group, look.side ? "TZ07_2_2_01.png" : "TZ08_2_1_01.png", {}));
}
WarFightBattleFieldArmy::WarFightBattleFieldArmy(const Protocol::WorldCityPlayer& waiting, const Look& look)
    : WarFightBattleFieldArmy(waiting.name.str(), look) {
    if (look.isNavy) return;
    // Sixteen soldiers stand in four slanted rows of four. Soldier 6 is in row 1, column 2, which
    // gives x = -3.5 + 22 = 18.5 and y = 10.
    for (int k = 0; k < 16; ++k) addSoldier({-3.5f * float(k / 4) + 11 * float(k % 4), 10 * float(k / 4)}, 35);
}
WarFightBattleFieldArmy::WarFightBattleFieldArmy(const Protocol::WorldCityBattlePlayer& player, const Look& look)
    : WarFightBattleFieldArmy(player.name.str(), look) {
    record = player;
    setTouchEnabled(true);
    const auto addBadge = [this](const char* frame, float x, int bonus) {
        if (bonus == 0) return;
        CCSprite* badge = addSpriteFrame(this, frame, {x, -5});
        addLabel(badge, to_str(bonus), middle(badge) + CCPoint{10, 0}, White, 13);
    };
    addBadge("d391.png", -20, player.atkAdd);
    addBadge("d392.png", 15, player.defAdd);
    if (look.isNavy) return;

    // Each formation has three rows of three cells. A "1" is a cell with soldiers.
    constexpr const char* formations[] = {"010111010", "100110011", "100110110", "111101000", "111010010",
                                          "101000111", "101010101", "101101010", "010101101", "010010111"};
    // Formation ids count from 1, so id 3 takes the third string. An id of 0 becomes a huge number
    // when compared with the unsigned size and, like 11 or more, falls back to the first
    // formation.
    const char* cells = formations[player.formationId - 1 < std::size(formations) ? player.formationId - 1 : 0];
    for (int cell = 0; cell < 9; ++cell) {
        if (cells[cell] == '0') continue;
        const float row = float(cell / 3), column = float(cell % 3);
        // The sides face each other, so one layout is the other turned by half a circle. Cell 0
        // lies at {-10, 0} for side 1 and at {10, 30} for side 0.
        const CCPoint at = look.side ? CCPoint{10 * row - 10, 15 * column} : CCPoint{10 - 10 * row, 30 - 15 * column};
        addSoldier(at + CCPoint{0, 5}, 60);
        addSoldier(at, 60);
    }
}
// Adds a soldier to the group. The group is rotated, and the soldier is rotated back so that he stands upright.
void WarFightBattleFieldArmy::addSoldier(CCPoint at, float rotation) {
    CCSprite* soldier = addSpriteFrame(m_group, m_look.side ? "TZ02_1_2_01.png" : "TZ01_1_1_01.png", at);
    soldier->setRotation(rotation);
    soldier->setScale(0.8f);
    m_soldiers.push_back(soldier);
    // The group has a single angle, so all soldiers of one army must be given the same rotation,
    // or the earlier ones would tilt.
    m_group->setRotation(-rotation);
}

void WarFightBattleFieldArmy::join() {
    setVisible(false);
    const auto announce = [this] {
        CCSprite* bubble = addSprite(m_group, "UI/a/a23.png", {40, 20});
        addMultiLineLabel(bubble, m_look.prefix + record.name.str() + game_str("worldfight.battle.label.text1"),
                          {200, 0}, {10, 50}, Straw, AlignLeft, 15, TopLeft);
        // The bubble hangs in the rotated group, so it is turned back to keep its text level.
        bubble->setRotation(-m_group->getRotation());
        bubble->setScale(0.8f);
        bubble->runAction(Do::sequence({Do::wait(1), Do::remove()}));
    };
    runAction(Do::sequence({Do::wait(2), Do::show(), Do::call(announce)}));
}
void WarFightBattleFieldArmy::play(const char* action, int frames, float seconds, bool loops) {
    const char* troops = m_look.isNavy ? (m_look.side ? "TZ07" : "TZ08") : (m_look.side ? "TZ02" : "TZ01");
    // Builds the start of the frame names from troops, action and side. A walk on land by side 1
    // uses "TZ02_4_2_", and by side 0 "TZ01_4_1_".
    CCAnimation* animation =
        numberedFrames(troops + ("_" + to_str(action)) + "_" + to_str(m_look.side + 1) + "_", frames);
    for (CCSprite* soldier : m_soldiers)
        soldier->runAction(loops ? Do::forever(Do::animate(animation, seconds)) : Do::animate(animation, seconds));
}
void WarFightBattleFieldArmy::moveTo(CCPoint to) {
    // The exchange arms the army on the first call and returns at once. Later calls do nothing if
    // the army is already at the target.
    if (!std::exchange(m_moveArmed, true) || getPosition() == to) return;
    const auto halt = [this] {
        for (CCSprite* soldier : m_soldiers) soldier->stopAllActions();
    };
    constexpr int walkTag = 1;
    // Only the earlier walk is stopped, by its tag. Stopping all actions of the army would also
    // cancel a pending join and leave the army hidden.
    stopActionByTag(walkTag);
    // The walking animation loops forever, so it has to be ended before a new one starts, and
    // again on arrival.
    halt();
    m_look.isNavy ? play("2", 4, 0.5f, true) : play("4", 12, 1.3f, true);
    runAction(Do::sequence({Do::moveTo(4, to), Do::call(halt)}))->setTag(walkTag);
}
void WarFightBattleFieldArmy::playAttackAction() {
    m_look.isNavy ? play("4", 8, 0.2f, false) : play("3", 10, 0.2f, false);
}

bool WarFightBattleFieldArmy::ccTouchBegan(CCTouch* touch) {
    if (!isVisible() || !CCRect{-30, -20, 50, 60}.contains(convertToNodeSpace(touch->getLocation()))) return false;
    // Closes the details of the army touched before, so two popups are never open together.
    if (s_touched) s_touched->ccTouchEnded(touch);
    s_touched = this;
    addPopup();
    // Raises the army above its neighbours on layer 10, so they don't cover the popup.
    // ccTouchEnded puts it back.
    getParent()->reorderChild(this, 11);
    return true;
}
void WarFightBattleFieldArmy::ccTouchEnded(CCTouch*) {
    if (!m_popup) return;
    discard(m_popup);
    // The army may have been taken off the map during the touch, and then it has no parent.
    if (getParent()) getParent()->reorderChild(this, 10);
}
void WarFightBattleFieldArmy::addPopup() {
    // The node is created before the general is looked up. For an unknown general it stays empty,
    // and ccTouchEnded still removes it. The values are read once, so an open popup doesn't follow
    // later duels.
    m_popup = add(this, make<CCNode>(), {30, 30}, 10);
    const CCXMLData general = CCDataTools::getGeneralInfo(int(record.generalId));
    if (!general) return;
    addSprite(m_popup, "UI/a/a163.png", {}, BottomLeft)->setScale(0.4f, 0.5f);
    CCSprite* portrait = addPicture(m_popup, "Image/" + general.text("icon"), {.scale = 0.7f, .at = CCPoint{45, 35}});
    const auto addBar = [&](float y, const char* key, float size, const std::string& value) {
        CCSprite* bar = addSprite(portrait, "UI/a/a130.png", {125, middle(portrait).y + y}, LeftMiddle);
        addLabel(bar, game_str(key), {42, middle(bar).y}, White, size);
        addLabel(bar, value, {122, middle(bar).y}, White, 24);
    };
    addBar(30, "worldfight.battle.label.text7", 24, record.displayName.str());
    addBar(0, "worldfight.battle.label.text8", 20, to_str(record.battleNum));
    addBar(-30, "worldfight.battle.label.text9", 24, to_str(record.power));
}
