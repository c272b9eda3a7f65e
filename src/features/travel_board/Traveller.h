// The player's figure on the board, and its current buff.
#pragma once
#include "features/travel_board/Board.h"

// The map's node tree holds the sprites, and the animation callbacks capture `this`. So a
// Traveller must stay at its address while they can still run.
class Traveller {
public:
    explicit Traveller(int32_t buffState = 0);

    void stand(CCNode* map, CCPoint position, Board::Direction direction);
    void step(CCPoint from, CCPoint to, Callback<CCNode*> arrived);
    void halt(CCPoint position) { stand(m_map, position, m_direction); }
    void meetBuff(int kind, int stepsSince);

    CCNode* sprite() const { return m_sprite; }
    int buffType() const { return m_buffType; }
    // Counts a step when it begins, not on arrival. The difference of two readings tells
    // `meetBuff` how many steps a late reply has missed.
    int stepsDone() const { return m_stepsDone; }

private:
    bool hasBuff() const { return m_buffType >= 1 && m_buffType <= 4; }
    std::string framePrefix() const;
    void replaceSprite(const std::string& frame, CCPoint position);
    CCAction* showBuffStage(int firstNumber, int frames, float height, float seconds = -1);
    void runForeverBuff();
    void addBuffKeepTimes();

    CCNode* m_map = nullptr;
    CCSprite *m_sprite = nullptr, *m_buffSprite = nullptr;
    Board::Direction m_direction = Board::UpRight;
    bool m_isWalking = false;
    // `m_buffType` must be declared before `m_buffStepsLeft`, whose initializer calls `hasBuff`.
    int m_buffType, m_buffStepsLeft, m_stepsDone = 0;
};
