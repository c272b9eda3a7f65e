/*
 * Shows three countries and a fourth button that leaves the choice open, and lights them up until
 * the player presses one. A timer calls `ShowAnimBeforeChoose`, which switches the highlights with
 * `Anim_Begin` and `Anim_End`. A press stops the timer, leaves the pressed button lit and puts
 * `CCChooseCountryLayer` on top. The row numbers of `countries` serve as button numbers, highlight
 * numbers and the index for that layer.
 */
#include "login/creation/CCCreateCharacterNewLayer184.h"

#include "app/AnimationMaker.h"
#include "engine/CCAction.h"
#include "engine/Files.h"
#include "login/creation/CCChooseCountryLayer.h"

static constexpr int AnyCountry = 3;
static constexpr struct {
    Frames frames;
    CCPoint at;
    const char* highlight;
    int highlightFrames;
    CCPoint highlightAt, ringAt;
} countries[] = {
    {"g6_6", {283, 182}, "QT181_03_", 12, {283, 192}, {278, 189}},
    {"g6_7", {518, 145}, "QT181_05_", 12, {518, 155}, {518, 165}},
    {"g6_8", {370, 330}, "QT181_04_", 12, {370, 330}, {437, 305}},
    {{"g6_5_1.png", "g6_5_1.png"}, {730, 60}, "QT181_08_", 20, {730, 60}, {}},
};

CCCreateCharacterNewLayer184::CCCreateCharacterNewLayer184() {
    SpriteFrameCache& frames = SpriteFrameCache::shared();
    // The sheets must be loaded before the sprites below ask for their frames. The destructor
    // removes the same ones.
    for (const char* sheet : {"Image/createCharacter_new184.plist", "UI/d_2.plist"}) frames.addSheet(sheet);
    for (const std::string& sheet : Files::expanded(MovingSheets)) frames.addSheet(sheet);

    scaleToScreen(this);
    CCSprite* back = addSpriteFrame(this, "g6_1.png", {}, BottomLeft, 1);
    addSpriteFrame(back, "g6_1_1.png", {}, BottomLeft, 1);
    const CCSize size = back->getContentSize();
    addSpriteFrame(back, "g6_9.png", {size.width / 2, size.height}, TopMiddle);
    auto* menu = add(back, make<MyMenu>(), {}, 2);
    for (int i = 0; i < 4; ++i)
        m_buttons[i] =
            addTextBtn(menu, {i, countries[i].frames, "", countries[i].at}, [this, i] { menuCallbackExt(i); });
    for (const auto& [prefix, x] : {std::pair{"QT181_07_", 400.f}, {"QT181_06_", 200.f}, {"QT181_06_", 600.f}}) {
        CCSprite* figure = addMoving(back, prefix, 12, {x, 0}, 1);
        figure->setAnchorPoint(BottomMiddle);
        // The figures at 200 and 600 use the same pictures, so the right one is mirrored.
        figure->setFlipX(x == 600);
    }
    schedule(&CCCreateCharacterNewLayer184::ShowAnimBeforeChoose, 0.1f);
}
CCCreateCharacterNewLayer184::~CCCreateCharacterNewLayer184() {
    SpriteFrameCache& frames = SpriteFrameCache::shared();
    for (const char* sheet : {"Image/createCharacter_new184.plist", "UI/d_2.plist"}) frames.removeSheet(sheet);
    for (const std::string& sheet : Files::expanded(MovingSheets)) frames.removeSheet(sheet);
}

CCSprite* CCCreateCharacterNewLayer184::addMoving(CCNode* parent, const std::string& prefix, int frames, CCPoint at,
                                                  int z) {
    CCSprite* sprite = addSpriteFrame(parent, prefix + "0000.png", at, Middle, z);
    sprite->runAction(Do::forever(Do::animate(AnimationMaker::getAnimationByFrame4(prefix, "", frames, 0), 1)));
    return sprite;
}

void CCCreateCharacterNewLayer184::Anim_Begin(int index) {
    if (m_highlights[index]) return;
    const auto& country = countries[index];
    m_buttons[index]->selected();
    if (index == AnyCountry) {
        // The open choice has no ring. For the countries, one ring is made when needed and then
        // moved from place to place.
        discard(m_ring);
    } else {
        if (!m_ring) m_ring = addMoving(this, "QT181_01_", 12, {}, 30);
        m_ring->setPosition(country.ringAt);
    }
    m_highlights[index] = addMoving(this, country.highlight, country.highlightFrames, country.highlightAt, 30);
}
void CCCreateCharacterNewLayer184::Anim_End(int index) {
    if (!m_highlights[index]) return;
    m_buttons[index]->unselected();
    discard(m_highlights[index]);
}

// Highlights the countries in turn, each for two seconds.
void CCCreateCharacterNewLayer184::ShowAnimBeforeChoose(float) {
    static int tick = 0;
    // Row 3 has to go first, because it discards the ring that row 2 then needs. It is not ended
    // here and stays lit, while rows 2, 0 and 1 take 20 ticks of 0.1 seconds each. After tick 60
    // the count returns to 0.
    if (tick == 0) Anim_Begin(AnyCountry), Anim_Begin(2);
    if (tick == 20) Anim_End(2), Anim_Begin(0);
    if (tick == 40) Anim_End(0), Anim_Begin(1);
    if (tick == 60) Anim_End(1);
    tick = (tick + 1) % 61;
}

void CCCreateCharacterNewLayer184::menuCallbackExt(int index) {
    unschedule(&CCCreateCharacterNewLayer184::ShowAnimBeforeChoose);
    // Also ends the highlight of the pressed button, since `Anim_Begin` returns early for a lit
    // one and would then leave the ring as it is.
    for (int i = 0; i < 4; ++i) Anim_End(i);
    Anim_Begin(index);
    getParent()->addChild(make<CCChooseCountryLayer>(index), 2, 111);
}
