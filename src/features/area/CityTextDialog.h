// Base class for the dialogs in which the player changes his city's flag or its message for visitors.
#pragma once
#include "net/messages/area.h"
#include "ui/CCDialogBase2.h"

class TextFieldTTFDefaultTest;

class CityTextDialog : public CCDialogBase2 {
protected:
    CityTextDialog(const Protocol::PlaceAddress& city, const char* promptKey, CCSize field, int mostCharacters,
                   const std::string& text);
    // True if the text was accepted. This dialog and `CAreaDialog` then close.
    virtual bool save(const std::string& text) = 0;

    const Protocol::PlaceAddress m_city;

private:
    void menuOkCallBack();
    void menuCancelCallBack() { removeFromParent(); }

    TextFieldTTFDefaultTest* m_input;
};
