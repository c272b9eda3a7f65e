/*
 * Supplies the sprites, positions and buttons that make up the lanes. Frame names are put together
 * from colour, side and pose, and looping animations are built on such prefixes. Everything is a
 * free function without state of its own; the nodes belong to the parent they are added to, except
 * the hero, whom the caller must add.
 */
#include "features/plunder/Lanes.h"

#include "engine/CCAction.h"
#include "scenes/battle/ReportLink.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"

// A colour other than red or blue falls back to green.
std::string Lanes::framesOf(int colour, int side, Pose pose) {
    const char* name = colour == RedArmy ? "RED" : colour == BlueArmy ? "BLUE" : "GREEN";
    return "LD_" + to_str(name) + "_" + to_str(side) + "_" + to_str(int(pose)) + "_";
}
// Adds a sprite that repeats an animation. Don't use `AnimationMaker` here: it would keep the sprite sheet in memory
// until the game closes.
CCSprite* Lanes::addLoop(CCNode* parent, const std::string& prefix, int frames, float seconds, CCPoint at, int z) {
    CCSprite* sprite = addSpriteFrame(parent, prefix + "01.png", at, Middle, z);
    sprite->runAction(Do::forever(playFrames(prefix, frames, seconds)));
    return sprite;
}

CCSprite* Lanes::makeHero(int colour, int side, const std::string& name) {
    CCSprite* hero = makeSprite(framesOf(colour, side, Standing) + "01.png");
    // The name is a child of the sprite and moves with it. For side 1 it is measured from the
    // right edge: a width of 200 gives x = 145.
    const CCPoint at = side == 1 ? CCPoint{hero->getContentSize().width - 55, 150} : CCPoint{50, 65};
    add(hero, make<CCLabel>(name, 14), at, 3)->setColor(Amber);
    return hero;
}

// The lane must be from 0 to 4, as it isn't checked. Any side other than 2 gets the gates of side
// 1.
CCPoint Lanes::gateOf(int side, int lane) {
    static constexpr CCPoint gates[2][Count] = {{{140, 255}, {200, 205}, {265, 160}, {330, 120}, {400, 75}},
                                                {{470, 430}, {530, 390}, {590, 350}, {650, 310}, {710, 270}}};
    return gates[side == 2][lane];
}
void Lanes::addArrows(CCNode* field, int side, int z) {
    for (int lane = 0; lane < Count; ++lane) addLoop(field, "LD_JT_", 8, 0.8f, gateOf(side, lane) + CCPoint{0, 40}, z);
}
void Lanes::addCircle(CCMenu* menu, int tag, CCPoint at, int z, Callback<CCObject*> pressed) {
    CCSprite* glow = makeSprite("LD_CSZ_01.png");
    glow->runAction(Do::forever(playFrames("LD_CSZ_", 10, 1)));
    add(menu, make<CCMenuItemSprite>(glow, makeSprite("LD_CSZ_02.png"), std::move(pressed)), at, z)->setTag(tag);
}

void Lanes::replay(const std::string& reportId) { ReportLink(reportId).play(ReportKind::Battle); }
