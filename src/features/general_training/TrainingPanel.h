// The training of one general on land or at sea: for how long and how hard, how much of it is left, and the button that
// starts and ends it. Another one trains many generals, one after the other.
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
        float captionGap = 64;  // how far the captions of the costs and the time lie left of their plates' middle
    };
    TrainingPanel(Protocol::TrainKind kind, const Places& places);

    virtual void updateInfo(uint32_t generalId);
    void updateTrainTime();
    // Trains those of them who can be trained.
    void initTrainHeroInfo(const std::vector<uint32_t>& generalIds, int timeType, int intensity);

protected:
    void OnClick(int tag) override;
    virtual void noFreeSlot() = 0;
    virtual void showError(const char* key) { refuse(key); }
    // The caption of a row and its value.
    CCLabelBMFont* addNumber(const char* key, CCPoint at, ccColor3B color, float captionGap = 65);

    enum { StartOrEnd = 1, OneKey, AutoReincarnation };
    uint32_t m_generalId = 0;

private:
    void startOrEnd();
    void start(uint32_t generalId);
    void started(int64_t stocksBefore);
    void end();
    void autoTrain150();
    const char* missing(const char* silverKey, const char* goldKey) const;

    const Protocol::TrainKind m_kind;
    TrainingChoice *m_time, *m_intensity;
    CCLabelBMFont* m_timeLeftLabel;
    CCMenuItem* m_startButton;
    bool m_showsEnd = false;  // on that button
    struct {
        std::vector<uint32_t> generalIds;  // who are still to begin
        int timeType = 0, intensity = 0;
    } m_queue;
    DoubleTap m_taps;
    const SoundInUse m_sound{"Sound/12-Conscription.mp3"};
};
