// Asks whether to lock an item. Unless it is a material or a voucher, the player also chooses one of two locks.
// G::s_selectEquipBindType keeps the choice as the default for the next item.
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
