// The player chooses one or more generals, and how long and how hard they train.
#pragma once
#include <vector>

#include "net/messages/generals.h"
#include "ui/Dialog.h"

class TrainingChoice;

class CCAKeyTrainDialog : public Dialog {
public:
    // A callback that gets the ids of the generals, then the type of training time and the type of intensity
    // (TrainingChoice.h).
    using Train = Callback<const std::vector<uint32_t>&, int, int>;
    CCAKeyTrainDialog(Protocol::TrainKind kind, Train train);

private:
    void loadRes();
    void OnClick(int tag) override;
    void selectHeroCallBack(CCObject* sender);

    const Protocol::TrainKind m_kind;
    const Train m_train;
    TrainingChoice *m_time = nullptr, *m_intensity = nullptr;
    std::vector<CCMenuItem*> m_heroItems;
};
