// The real name and the identity number that the publisher wants of some accounts. Neither is kept or logged.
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
