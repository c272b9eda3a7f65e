// The player sets up an automatic awakening: how many studies it takes, and which kinds of studies it accepts.
#pragma once
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

struct AwakenPlan {
    enum Mode { First = 108, Best, GoodOrBest };
    int32_t count = 0;
    int mode = 0;
    bool takesSkill = false, takesRebuilding = false;
};

class OneKeyTrainAwakeLayer : public Dialog {
public:
    explicit OneKeyTrainAwakeLayer(Callback<AwakenPlan> start);

private:
    enum Option { Skill = 200, Rebuilding };
    void OnClick(int tag) override;
    void sureCallback();

    const Callback<AwakenPlan> m_start;
    AwakenPlan m_plan;
    CCMenu* m_menu;
    TextFieldTTFDefaultTest* m_count;
};
