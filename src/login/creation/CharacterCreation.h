// The base class of screens on which the player creates his character.
#pragma once
#include "ui/Dialog.h"
#include "ui/TextFieldTTFDefaultTest.h"

class CharacterCreation : public Dialog {
protected:
    void menuRandomCallBack();
    void enterGameCallBack();
    void create(const std::string& name);
    void setWaiting(bool isWaiting);

    virtual void named(const std::string& name) { create(name); }  // called when the server has accepted the name
    virtual void enterCity();

    TextFieldTTFDefaultTest* m_name = nullptr;
    CCMenuItem* m_next = nullptr;  // disabled while the wait indicator is open; may be null
    uint32_t m_choice = 0;         // the chosen country, sex or hero, as the server expects it
    // True if the character exists, or may exist because the server has been asked to create it.
    bool m_isMade = false;

private:
    void waitInfo(const std::string& name);
    void waitCreateCharacter(bool wasMade);
    void waitCharInfoRes();
    void waitCharInfoResExt(float);
};
