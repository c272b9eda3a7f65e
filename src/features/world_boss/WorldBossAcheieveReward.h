// The player claims rewards for the damage that he has done to the world boss.
#pragma once
#include "ui/CCDialogUiExt.h"

class WorldBossAcheieveReward : public CCDialogUiExt<WorldBossAcheieveReward> {
public:
    static inline bool sel_double = false;

private:
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int tag) override;
    bool OnCmdIdObserverImmediately(int id) override;
    void claimed();

    CCMenuItem* m_double = nullptr;
};
