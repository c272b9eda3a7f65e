// Boxes in which the player enters the name, the declaration or the notice of his legion.
#pragma once
#include "ui/Dialog.h"

class CreateCropsDialog : public Dialog {
public:
    static constexpr int Cost = 2000;  // silver
    // `createOk` gets the name and the declaration.
    explicit CreateCropsDialog(Callback<std::string, std::string> createOk);
};

class ModifyMsgDialog : public Dialog {
public:
    ModifyMsgDialog(const char* titleKey, const std::string& text, Callback<std::string> createOk);
};
