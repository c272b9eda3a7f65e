// The player's generals, of whom one becomes a child's teacher.
#pragma once
#include "ui/Dialog.h"

class ChooseTeacher : public Dialog {
public:
    // Whoever opens it closes it once the server has agreed.
    explicit ChooseTeacher(Callback<uint32_t> chosen);

private:
    void addTeacherList();

    uint32_t m_generalId = 0;
};
