// The player selects one of his generals as a child's teacher.
#pragma once
#include "ui/Dialog.h"

class ChooseTeacher : public Dialog {
public:
    // The code that opens this dialog must close it when the server has accepted the teacher.
    explicit ChooseTeacher(Callback<uint32_t> chosen);

private:
    void addTeacherList();

    uint32_t m_generalId = 0;
};
