// The strategy of a lord, shown before his battle begins: streaks in his side's colour, a card that crosses the field
// and the name of the strategy.
#pragma once
#include <optional>

#include "engine/Callback.h"
#include "engine/CCLayer.h"
#include "ui/ScreenMedia.h"

class MasterStrategAction : public CCLayer {
public:
    MasterStrategAction(int skillId, bool isAttacker, Callback<> ended);
    static void fetch();  // what it needs and the device lacks, so that nobody waits for it later

private:
    void begin(float);
    void resource(bool areThere);
    void runCardAction();
    void runNameAction();
    void end();

    const int m_strategy;  // 1 to 4, 0 for one that has no name
    const bool m_isAttacker;
    const Callback<> m_ended;
    std::optional<SheetInUse> m_streaks;
};
