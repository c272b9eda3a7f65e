// The player's generals, of whom one becomes a child's teacher.
#pragma once
#include "ui/Dialog.h"

class ChooseTeacher : public Dialog {
public:
    // When `chosen` is called, the teacher's projects have arrived.
    ChooseTeacher(uint32_t index, Callback<> chosen);

private:
    void addTeacherList();
    void chooseTeacher();

    const uint32_t m_index;
    const Callback<> m_chosen;
    uint32_t m_generalId = 0;
};
