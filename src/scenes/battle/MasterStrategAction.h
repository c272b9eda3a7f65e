// Shows a lord's strategy before a battle begins.
#pragma once
#include <optional>

#include "engine/Callback.h"
#include "engine/CCLayer.h"
#include "ui/ScreenMedia.h"

class MasterStrategAction : public CCLayer {
public:
    MasterStrategAction(int skillId, bool isAttacker, Callback<> ended);
    static void fetch();  // downloads missing pictures before they are needed

private:
    void begin(float);
    void resource(bool areThere);
    void runCardAction();
    void runNameAction();
    void end();

    const int m_strategy;  // only the strategies 1 to 4 have a name to show
    const bool m_isAttacker;
    const Callback<> m_ended;
    std::optional<SheetInUse> m_streaks;
};
