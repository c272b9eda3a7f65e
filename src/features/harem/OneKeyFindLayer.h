// Whom the automatic search is to talk to, and how often.
#pragma once
#include "features/harem/Harem.h"
#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;

class OneKeyFindLayer : public Dialog {
public:
    explicit OneKeyFindLayer(CCLayer* ownerDialog);

private:
    void addChoices();
    void restoreChoice();
    void chooseBeauty(CCMenuItem* box);
    void chooseAllBeauties();
    void sureCallback();

    const Weak<CCLayer> m_ownerDialog;
    CCMenuItem *m_allOrdinary = nullptr, *m_allBeauties = nullptr;
    std::vector<CCMenuItem*> m_classes, m_beauties;  // their tags are idents; a class has the next one too
    TextFieldTTFDefaultTest* m_countField = nullptr;
};
