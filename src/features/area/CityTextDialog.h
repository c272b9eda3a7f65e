// Where the player writes something that others read on his city.
#pragma once
#include "ui/CCDialogBase2.h"

class TextFieldTTFDefaultTest;

class CityTextDialog : public CCDialogBase2 {
protected:
    CityTextDialog(const char* promptKey, CCSize field, int mostCharacters, const std::string& text);
    // Answers whether the text is kept. The dialog then closes, and the city's own with it, which shows the old text.
    virtual bool save(const std::string& text) = 0;

private:
    void menuOkCallBack();
    void menuCancelCallBack() { removeFromParent(); }

    TextFieldTTFDefaultTest* m_input;
};
