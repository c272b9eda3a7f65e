// The boxes that take a legion's texts from the player. They check nothing.
#pragma once
#include "ui/Dialog.h"

class CreateCropsDialog : public Dialog {
public:
    static constexpr int Cost = 2000;                                         // silver
    explicit CreateCropsDialog(Callback<std::string, std::string> createOk);  // gets name and declaration
};

class ModifyMsgDialog : public Dialog {
public:
    ModifyMsgDialog(const char* titleKey, const std::string& text, Callback<std::string> createOk);
};
