/*
 * Draws the traveller as a sprite on the map, moves it from square to square, and counts down the
 * steps of its buff. `stand` must come first, since it sets the map and creates the sprite that
 * `step` and `meetBuff` use. The buff's picture is a child of the figure's sprite, so whenever the
 * figure is replaced, the buff has to be drawn again.
 */
#include "features/travel_board/Traveller.h"

#include "net/messages/character.h"

static constexpr int BuffSteps = 20;

// The low 4 bits hold the kind, the rest the steps already used. For example, 82 is 5 * 16 + 2:
// kind 2 with 20 - 5 = 15 steps left.
Traveller::Traveller(int32_t buffState)
    : m_buffType(buffState & 15), m_buffStepsLeft(hasBuff() ? BuffSteps - (buffState >> 4) : 0) {}

std::string Traveller::framePrefix() const {
    const int country = G::charInfo.country;
    const bool goesUp = m_direction == Board::UpRight || m_direction == Board::UpLeft;
    // The sheet misspells "BLUE" as "BULE", except for the figure that stands facing down.
    const char* blue = m_isWalking || goesUp ? "LD_BULE_3_" : "LD_BLUE_3_";
    return std::string(country == 3 ? blue : country == 2 ? "LD_RED_2_" : "LD_GREEN_1_") + (goesUp ? "1_" : "2_");
}
void Traveller::replaceSprite(const std::string& frame, CCPoint position) {
    discard(m_sprite);
    // The buff's sprite went away with its parent. Without this reset, `showBuffStage` would
    // discard it a second time.
    m_buffSprite = nullptr;
    m_sprite = addSpriteFrame(m_map, frame, Board::getRealPoint(m_direction, position), Middle, 300);
    m_sprite->setFlipX(m_direction == Board::DownRight || m_direction == Board::UpLeft);
    if (hasBuff()) runForeverBuff();
}
void Traveller::stand(CCNode* map, CCPoint position, Board::Direction direction) {
    m_map = map;
    m_direction = direction;
    m_isWalking = false;
    replaceSprite(framePrefix() + "04.png", position);
}
void Traveller::step(CCPoint from, CCPoint to, Callback<CCNode*> arrived) {
    const Board::Direction direction = Board::getDirectByPoint(from, to);
    // On a straight path the sprite and its walking loop are kept, so that the animation doesn't
    // start anew on each square.
    if (!m_isWalking || direction != m_direction) {
        m_direction = direction;
        m_isWalking = true;
        replaceSprite(framePrefix() + "01.png", from);
        m_sprite->runAction(Do::forever(Board::playFrames(framePrefix(), 4, 0.9f)));
    }
    m_sprite->runAction(Do::sequence({Do::moveTo(0.5f, Board::getRealPoint(direction, to)), Do::call(arrived)}));
    // The label is drawn before the count goes down, so the last step still shows 1.
    addBuffKeepTimes();
    ++m_stepsDone;
    if (hasBuff() && --m_buffStepsLeft <= 0) m_buffType = 0;
}

// Begins a stage of the buff's animation: replaces the sprite, and returns the action that plays the stage.
// `firstNumber` is the number in the picture names of the first kind of buff, like 34 in "QT034_01.png".
CCAction* Traveller::showBuffStage(int firstNumber, int frames, float height, float seconds) {
    // Kind 2 in the stage that begins at 34 gives 34 + 2 - 1 = 35, so "QT035_".
    const std::string prefix = "QT0" + to_str(firstNumber + m_buffType - 1) + "_";
    discard(m_buffSprite);
    m_buffSprite = addSpriteFrame(m_sprite, prefix + "01.png", middle(m_sprite) + CCPoint{0, height}, Middle, 10);
    return Board::playFrames(prefix, frames, seconds);
}
void Traveller::meetBuff(int kind, int stepsSince) {
    // The reply may arrive when the traveller has already moved on. After 3 steps, 17 are left;
    // after 20, the buff is over before it is shown.
    if (stepsSince >= BuffSteps) return;
    m_buffStepsLeft = BuffSteps - stepsSince;
    if (kind < 1 || kind > 4) return;
    m_buffType = kind;
    const auto secondStage = [this] {
        CCAction* second = showBuffStage(30, 13, 40);
        m_buffSprite->runAction(Do::sequence({second, Do::call([this] { runForeverBuff(); })}));
    };
    CCAction* first = showBuffStage(34, 9, 50);
    // Each stage creates a new `m_buffSprite`, so its action must be run on the sprite that
    // `showBuffStage` has just made.
    m_buffSprite->runAction(Do::sequence({first, Do::call(secondStage)}));
}
void Traveller::runForeverBuff() {
    CCAction* loop = showBuffStage(38, 13, 70, 0.9f);
    m_buffSprite->runAction(Do::forever(loop));
    addBuffKeepTimes();
}
void Traveller::addBuffKeepTimes() {
    if (!m_buffSprite || m_buffStepsLeft == 0) return;
    m_buffSprite->removeAllChildren();
    add(m_buffSprite, make<CCLabel>(to_str(m_buffStepsLeft), 18.f), middle(m_buffSprite) + CCPoint{20, -35}, 100);
}
