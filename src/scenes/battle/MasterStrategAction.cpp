/*
 * Shows the card and the name of a lord's strategy in front of running streaks, mirrored for the
 * two sides. begin() asks for the pictures, and resource() builds the scene once they are there.
 * The flight of the card sets the length of the show: its last action calls end(), which tells the
 * owner and removes the layer. Missing pictures lead straight to end(), so the battle isn't held
 * up.
 */
#include "scenes/battle/MasterStrategAction.h"

#include "config/lookups/skills.h"
#include "engine/CCAction.h"
#include "ui/Widgets.h"
#include "web/CCResourceDownload.h"
#include "web/GetFile.h"

static constexpr const char *Streaks = "Image/BattleUI/QT184.plist", *Card = "UI/a/a891.png", *Banner = "UI/a/a892.png";

namespace {

// Two copies of a picture, side by side. If `width` is 800, they run across the screen in an endless loop. If it is
// 1600, they stand still.
class MasterStrategActionNode : public CCNode {
public:
    MasterStrategActionNode(const std::string& frame, float width, float step) : m_width(width), m_step(step) {
        for (CCSprite*& half : m_halves) {
            half = addSpriteFrame(this, frame, {0, 240}, LeftMiddle);
            half->setScale(4);
        }
        // The second half waits on the side from which the picture moves in. It overlaps the first
        // by one unit, which hides the seam if a half is as wide as `width`.
        m_halves[1]->setPosition(step > 0 ? 1 - width : width - 1, 240);
        if (width == 800) scheduleUpdate();
    }

private:
    void update(float) override {
        for (CCSprite* half : m_halves) {
            float x = half->getPosition().x + m_step;
            // At a step of 20, the half that starts at 0 reaches 800 after 40 updates and jumps to
            // -799. The other half has then moved from -799 to 1, so the overlap of one unit
            // remains.
            if (x >= m_width) x = 1 - m_width;
            if (x <= -m_width) x = m_width - 1;
            half->setPosition(x, 240);
        }
    }

    CCSprite* m_halves[2];
    const float m_width, m_step;
};

}  // namespace

void MasterStrategAction::fetch() {
    // The sheet of the streaks needs its texture as well as its .plist, so both are requested.
    // Files that exist are skipped.
    for (const std::string& file : std::vector<std::string>{Card, Banner, Streaks, GetFile::textureOf(Streaks)})
        if (!GetFile::FileExist(file)) GetFile::DownloadFile(file);
}

MasterStrategAction::MasterStrategAction(int skillId, bool isAttacker, Callback<> ended)
    : m_strategy(CCDataTools::getIdentBySkillIdForMajestySkillCfg(skillId, 5)),
      m_isAttacker(isAttacker),
      m_ended(std::move(ended)) {
    // Begins later and not in the constructor, because end() removes this layer from its parent,
    // and the caller has yet to add it.
    scheduleOnce(&MasterStrategAction::begin);
}

void MasterStrategAction::begin(float) {
    CCResourceDownload::need({Card, Banner, Streaks}, {this, &MasterStrategAction::resource});
}

void MasterStrategAction::resource(bool areThere) {
    // If the pictures are missing, skip the strategy and go on with the battle.
    if (!areThere) return end();
    // The sheet must be in use before the nodes below ask for its frames.
    m_streaks.emplace(Streaks);
    const std::string color = m_isAttacker ? "QT184_Red" : "QT184_Blue";
    const float forward = m_isAttacker ? 1 : -1;
    // A node of width 1600 doesn't move, so only the sign of its step counts: it decides on which
    // side the second half lies.
    add(this, make<MasterStrategActionNode>(color + "_4.png", 1600.f, 2 * forward));
    add(this, make<MasterStrategActionNode>(color + "_1.png", 800.f, 20 * forward));
    add(this, make<MasterStrategActionNode>(color + "_2.png", 800.f, 25 * forward));
    add(this, make<MasterStrategActionNode>(color + "_3.png", 800.f, 20 * forward));
    runNameAction();
    runCardAction();
}

// The card flies in, drifts on slowly and flies out.
void MasterStrategAction::runCardAction() {
    CCSprite* card = addSprite(this, Card, {m_isAttacker ? 50.f : 780.f, 250});
    const CCPoint in{m_isAttacker ? 550.f : 250.f, 250}, on{m_isAttacker ? 600.f : 200.f, 250},
        out{m_isAttacker ? 1350.f : -550.f, 250};
    // An attacker's card covers 500 units in 0.2 seconds, then 50 in 1.2 seconds and 750 in the
    // last 0.2. end() must be the last action, because it removes the card together with this
    // layer.
    card->runAction(Do::sequence({Do::moveTo(0.2f, in), Do::moveTo(1.2f, on), Do::moveTo(0.2f, out),
                                  Do::call(this, &MasterStrategAction::end)}));
}

void MasterStrategAction::runNameAction() {
    static constexpr const char* names[] = {"", "d1076.png", "d1077.png", "d1078.png", "d1079.png"};
    // Other strategies show the card without a banner. The check also keeps the index inside
    // `names`, whose empty first entry lets the strategy's number serve as the index.
    if (m_strategy < 1 || m_strategy > 4) return;
    CCSprite* banner = addSprite(this, Banner, {m_isAttacker ? 270.f : 530.f, 150});
    CCSprite* name = addSpriteFrame(banner, names[m_strategy], middle(banner));
    name->setScale(2);
    // These times add up to 1.6 seconds, the same as the card's flight. If you change one, adapt
    // the other, or the name is cut off or stands still at the end.
    name->runAction(Do::sequence({Do::fadeIn(0.2f), Do::scaleTo(0.1f, 1), Do::wait(1.2f), Do::scaleTo(0.1f, 3)}));
}

void MasterStrategAction::end() {
    // Call back before the removal, which may destroy this layer and `m_ended` with it.
    m_ended();
    removeFromParent();
}
