/*
 * Plays the life of one animal, which ends in one of two ways. At the end of its path it escapes,
 * which costs the dialog points. After its last hit it dies, which adds its rewards to the totals
 * in G and refreshes the dialog's display. Movement, running frames and delayed effects are
 * separate actions on the sprite, so they overlap freely until die() stops them together.
 */
#include "features/hunting/CCAnimalSprite.h"

#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Clock.h"
#include "features/hunting/CCHuntingDialog.h"
#include "state/hunting.h"
#include "state/rewards.h"
#include "ui/CDialogButtonWidget.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static constexpr float ShotSeconds = 0.18f;  // time until a shot shows its effect on the animal

CCAnimalSprite::CCAnimalSprite(uint32_t id, CCHuntingDialog* dialog)
    : m_id(id), m_info(CCDataTools::getHuntingAnimal(int(id))), m_maxHitPoints(m_info.number("hp")), m_dialog(dialog) {
    // Must come before buildBar(), which places the bar by the size that the sprite gets from this
    // frame.
    setDisplayFrame(CCReourceManager::spriteFrameByName(m_info.text("iconClass") + "_1.png"));
    setScale(0.8f);
    buildBar();
    runPath();
    if (CCAction* run = play("_2_", 0.1f)) runAction(Do::forever(run));
}
void CCAnimalSprite::buildBar() {
    constexpr int below[] = {10, 30, 20, 40, 0, 35};  // for each animal, the distance from its upper edge to the bar
    m_bar = addSpriteFrame(this, "b06.png", {});
    // Ids start at 1, so animal 4 reads the entry 40. An animal with an id outside the table
    // leaves the bar at the point where it was created.
    if (m_id >= 1 && m_id <= std::size(below))
        m_bar->setPosition(middle(this).x, getContentSize().height - float(below[m_id - 1]));
    m_bar->setScale(1.5f, 1.2f);
    m_bar->setVisible(false);
    m_fill = addSpriteFrame(m_bar, "b07.png", {2, middle(m_bar).y}, LeftMiddle);
    m_fillWidth = m_fill->getContentSize().width;
    m_hitPointLabel = add(m_bar, make<CCLabelBMFont>("", "fonts/arial16.fnt"), middle(m_bar));
    showHitPoints();
}
void CCAnimalSprite::showHitPoints() {
    // With 3 of 4 hit points, the fill shows three quarters of its full width. The lower limit of
    // 1 avoids a division by zero if the table gives no hit points.
    m_fill->setShownWidth(m_fillWidth * float(m_hitPoints) / float(std::max(m_maxHitPoints, 1)));
    m_hitPointLabel->setString(to_str(m_hitPoints) + "/" + to_str(m_maxHitPoints));
}
// `look` is part of the frame names, and its digit also selects the attribute with the number of
// frames: 2 for running, 3 for being hurt, anything else for dying. Eight frames at 0.1 seconds
// play for 0.8 seconds.
CCAction* CCAnimalSprite::play(const char* look, float frameSeconds) const {
    const int frames = m_info.number(look[1] == '2' ? "frame_run" : look[1] == '3' ? "frame_hurt" : "frame_die");
    return Do::animate(CDialogButtonWidget::createAnimal(frames, m_info.text("iconClass") + look),
                       float(frames) * frameSeconds);
}

// The animal runs the whole path in `aliveTime` seconds, whatever the length of the path.
void CCAnimalSprite::runPath() {
    const std::vector<int> paths = CCDataTools::splitNumbers(m_info.text("pathIds"), ',');
    // Picks one of the listed paths at random, or path 0 if the animal lists none.
    const int path = paths.empty() ? 0 : paths[size_t(Chance::below(int(paths.size())))];
    std::vector<CCPoint> points;
    for (const std::string& point : CCDataTools::mySplit(CCDataTools::getHuntingPath(path).text("TextValue"), '|')) {
        const auto xy = CCDataTools::mySplit(point, ',');
        if (xy.size() == 2)
            points.push_back({std::strtof(xy[0].c_str(), nullptr), std::strtof(xy[1].c_str(), nullptr)});
    }
    const auto distance = [&](size_t i) {
        return std::hypot(points[i].x - points[i - 1].x, points[i].y - points[i - 1].y);
    };
    float length = 0;
    for (size_t i = 1; i < points.size(); ++i) length += distance(i);
    // Gives each stretch a time in proportion to its length, so the speed stays the same. With an
    // `aliveTime` of 10, stretches of 100 and 300 take 2.5 and 7.5 seconds. A path without length
    // takes no time, and the animal escapes as soon as its actions run.
    const float secondsPerPoint = length > 0 ? float(m_info.decimal("aliveTime")) / length : 0;

    std::vector<CCAction*> way;
    for (size_t i = 1; i < points.size(); ++i) {
        const bool goesRight = points[i].x > points[i - 1].x;
        // Turns the animal at the start of each stretch. The picture is mirrored on the way to the
        // right, and stays plain on the way left or straight up or down.
        way.push_back(Do::call([this, goesRight](CCNode*) { setFlipX(goesRight); }));
        way.push_back(Do::moveTo(distance(i) * secondsPerPoint, points[i]));
    }
    way.push_back(Do::call(this, &CCAnimalSprite::escape));
    if (!points.empty()) setPosition(points[0]);
    runAction(Do::sequence(way));
}
void CCAnimalSprite::escape() {
    send(Packet_C2S_HuntingAnimalGetAway{m_id});
    // The cost is the animal's full hit points, even if it was already hurt.
    m_dialog->reduceJS(m_maxHitPoints);
    removeFromParent();
}

// The hit points drop at once, but the visible effect waits until the shot's picture has played
// for ShotSeconds.
void CCAnimalSprite::hit() {
    // An animal without hit points is already waiting to die or dying. Another hit must not start
    // die() again, which would report the kill and pay the reward twice.
    if (m_hitPoints <= 0) return;
    if (--m_hitPoints == 0) {
        runAction(Do::sequence({Do::wait(ShotSeconds), Do::call(this, &CCAnimalSprite::die)}));
        return;
    }
    showHitPoints();
    m_bar->runAction(Do::sequence({Do::wait(ShotSeconds), Do::show()}));
    if (CCAction* hurt = play("_3_", 0.04f))
        runAction(Do::sequence({Do::wait(ShotSeconds), hurt, Do::call([this](CCNode*) { m_bar->setVisible(false); })}));
}
void CCAnimalSprite::die() {
    // Stops the path too, so a killed animal can't reach its end and escape. It also stops a
    // pending hurt animation, which would hide the bar again.
    stopAllActions();
    showHitPoints();
    m_bar->setVisible(true);
    send(Packet_C2S_HuntingAnimalKill{m_id});
    reward();
    if (CCAction* dying = play("_4_", 0.1f)) runAction(Do::sequence({dying, Do::remove()}));
}
void CCAnimalSprite::reward() {
    const int level = G::mainLevel();
    for (const CCXMLData& reward : m_info.children("Reward")) {
        const int type = reward.number("costType");
        int amount = reward.number("value");
        // Changes `amount` itself, so the toast below names what was really added: a value of 5 at
        // level 20 adds and shows 100. Merit also depends on the level, but orders are added as
        // they stand in the table.
        if (type == Reward::Silver) G::huntingMoney += amount *= level;
        if (type == Reward::Merit) G::huntingZG += amount = CCDataTools::getBuildRewardValue(type, amount * level);
        if (type == Reward::Orders) G::huntingJL += amount;
        toast(game_str("dialog.official.text1") + CCDataTools::counted(amount, CCDataTools::getRewardInfoName(type)),
              Leaf, {400, 380});
    }
    m_dialog->updateBenefit();
}
