// Asks whether an item is to be locked, and for equipment by which of the two locks: G::s_selectEquipBindType
// has the answer, and keeps it for the next time.
#pragma once
#include "ui/BoxLayer.h"

class CCEquipBindTypeDialog : public BoxLayer {
public:
    CCEquipBindTypeDialog(bool choosesLock, Callback<> agreed);

private:
    void OnClick(int bindType) override;
    void confirm();
    void lock();

    const Callback<> m_agreed;
    CCMenuItem* m_boxes[2]{};
};
