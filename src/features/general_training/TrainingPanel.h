// The training of one general on land or at sea: how long and how hard he trains, the time that is left, and a button
// that starts or ends the training.
#pragma once
#include <vector>

#include "net/messages/generals.h"
#include "ui/DoubleTap.h"
#include "ui/Numbers.h"
#include "ui/ScreenMedia.h"

class TrainingChoice;

class TrainingPanel : public CCLayer, public Widgets {
public:
    struct Places {
        CCPoint time, timeCost, intensity, intensityCost, timeLeft, start, oneKey;
        float captionGap = 64;  // distance from the caption of a number to the middle of its plate
    };
    TrainingPanel(Protocol::TrainKind kind, const Places& places);

    virtual void updateInfo(uint32_t generalId);
    void updateTrainTime();
    // Trains these generals, except those that can't be trained now.
    void initTrainHeroInfo(const std::vector<uint32_t>& generalIds, int timeType, int intensity);

protected:
    void OnClick(int tag) override;
    virtual void noFreeSlot() = 0;
    virtual void showError(const char* key) { refuse(key); }
    // Adds a row and returns the label for its value.
    CCLabelBMFont* addNumber(const char* key, CCPoint at, ccColor3B color, float captionGap = 65);

    enum { StartOrEnd = 1, OneKey, AutoReincarnation };
    uint32_t m_generalId = 0;

private:
    void startOrEnd();
    void start(uint32_t generalId);
    void started(int64_t stocksBefore);
    void end(uint32_t generalId);
    void autoTrain150();
    const char* missing(const char* silverKey, const char* goldKey) const;

    const Protocol::TrainKind m_kind;
    TrainingChoice *m_time, *m_intensity;
    CCLabelBMFont* m_timeLeftLabel;
    CCMenuItem* m_startButton;
    bool m_showsEnd = false;  // true if `m_startButton` offers to end the training
    double m_changedAt = 0;   // when `m_showsEnd` last changed, in seconds of `Clock::steady`
    struct {
        std::vector<uint32_t> generalIds;  // generals whose training hasn't started
        int timeType = 0, intensity = 0;
    } m_queue;
    DoubleTap m_taps;
    const SoundInUse m_sound{"Sound/12-Conscription.mp3"};
};
