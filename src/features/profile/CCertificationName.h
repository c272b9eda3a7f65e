// Asks for the player's real name and identity number. Never store or log them.
#pragma once
#include "ui/CCDialogUiExt.h"

class TextFieldTTFDefaultTest;

class CCertificationName : public CCDialogUiExt<CCertificationName> {
    enum { Leave = 520, Submit };

    void OnInit() override;
    void OnClick(int tag) override;
    void enterCertification();
    void poll(float);

    TextFieldTTFDefaultTest *m_name = nullptr, *m_number = nullptr;
    CCMenuItem* m_submit = nullptr;
    bool m_isAsking = false;
};
