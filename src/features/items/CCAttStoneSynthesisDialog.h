// Combines attribute stones into stronger ones. Each attribute has a row, in which the player chooses the stone.
#pragma once
#include "ui/Dialog.h"

class CCAttStoneSynthesisDialog : public Dialog {
public:
    CCAttStoneSynthesisDialog();
    static int getAttStoneNumById(int stoneId);  // the number of these stones that the player has
    void initShowInfo();                         // resets each row to its weakest stone

private:
    enum Tag { Select = 1, Synthesis = Select + 3, Stone = 100 };
    void OnClick(int tag) override;
    void setStone(size_t row, int stoneId);
    void openList(size_t row);
    void synthesize(int stoneId);

    struct Row {
        CCNode* select;
        int stoneId = 0;
    };
    CCSprite* m_panel;
    std::array<Row, 3> m_rows;
    CCNode* m_list = nullptr;  // the open list of stones for the row `m_listed`, or null
    size_t m_listed = 0;
};
