// Lets an officer declare a plunder war on a country, and choose one of two times for its beginning.
#pragma once
#include "ui/Dialog.h"

class CCChoiceStartTime : public Dialog {
public:
    explicit CCChoiceStartTime(int target);

private:
    void OnClick(int choice) override;
    void confirm();

    const int m_target;
    CCMenuItem* m_boxes[2];
};
