// Makes attribute stones out of lesser ones: a row for each attribute, whose stone the player chooses.
#pragma once
#include "ui/Dialog.h"

class CCAttStoneSynthesisDialog : public Dialog {
public:
    CCAttStoneSynthesisDialog();
    static int getAttStoneNumById(int stoneId);  // how many the player has
    void initShowInfo();                         // the least stone in every row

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
    CCNode* m_list = nullptr;  // of the stones for one row, while it is open
    size_t m_listed = 0;
};
