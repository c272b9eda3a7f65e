// The animated horse in the stable, with effects for its training.
#pragma once
#include <memory>

#include "ui/ScreenMedia.h"

class HorseSprite : public CCSprite {
public:
    void updateHorse(int horseId);
    // Passing false starts the effect again even if it is already running.
    void playTrain(bool stop) { loop(m_trainEffect, "QT168_", 20, stop); }
    void playInspire(bool stop) { loop(m_inspireEffect, "QT176_", 23, stop); }
    void palyTrainPush();

private:
    void resourceCheck(bool isThere);
    void playTrainPushTwo();
    void loop(Weak<CCSprite>& effect, const char* prefix, int frames, bool stop);

    std::string m_plistFile, m_framePrefix;
    std::unique_ptr<SheetInUse> m_sheet;
    // The sprite's children own these nodes. The pointers are weak because a burst removes itself
    // when it ends, and an empty m_pushEffect lets the next push start.
    Weak<CCSprite> m_trainEffect, m_inspireEffect, m_pushEffect;
    int m_bloodId = 0;
};
