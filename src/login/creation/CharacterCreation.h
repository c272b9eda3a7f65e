// The way from a name to a character that stands in the city. The screens on which the player chooses a name and who he
// wants to be go it.
#pragma once
#include "ui/Dialog.h"
#include "ui/TextFieldTTFDefaultTest.h"

class CharacterCreation : public Dialog {
protected:
    void menuRandomCallBack();
    void enterGameCallBack();
    void create(const std::string& name);
    void setWaiting(bool isWaiting);

    virtual void named(const std::string& name) { create(name); }  // the server has taken it
    virtual void enterCity();

    TextFieldTTFDefaultTest* m_name = nullptr;
    CCMenuItem* m_next = nullptr;  // a button that rests while the server is asked
    uint32_t m_choice = 0;         // what the server gets with the name
    bool m_isMade = false;         // or will be, unless the server refuses: there is no other choice any more

private:
    void waitInfo(const std::string& name);
    void waitCreateCharacter(bool wasMade);
    void waitCharInfoRes();
    void waitCharInfoResExt(float);
};
