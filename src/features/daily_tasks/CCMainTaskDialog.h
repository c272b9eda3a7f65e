// The main tasks, which lead the player through the game.
#pragma once
#include <array>

#include "ui/CCDialogBase1.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/DoubleTap.h"

class TaskListPanel : public CCDialogViewUiExt {
public:
    TaskListPanel(int selected, Callback<int> choose) : CCDialogViewUiExt(0), m_selected(selected), m_choose(choose) {}
    CCSize OnInit() override;

private:
    void OnClick(int row) override { m_choose(row); }

    const int m_selected;
    const Callback<int> m_choose;
};

class CCMainTaskDialog : public CCDialogBase1 {
public:
    CCMainTaskDialog();
    ~CCMainTaskDialog() override;

private:
    void buildInfo();
    void loaded();
    void updateList();
    void followShownTask();
    void choose(int row);
    void updateTaskInfo(int taskId);
    void OnClick(int tag) override;
    void claim();
    void claimed(int taskId);
    void setState(uint8_t state);

    TaskListPanel* m_listPanel = nullptr;
    CCNode* m_infoPanel;
    CCLabel *m_titleLabel, *m_descLabel, *m_rewardLabel;
    std::array<CCSprite*, 10> m_stars;
    CCMenuItem *m_rewardButton, *m_acceptButton, *m_cancelButton;
    int m_selectedRow = 0, m_shownTaskId = 0;
    DoubleTap m_taps{0.3};
};
