// The player selects the persons for the automatic search, and the number of talks.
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
    // The tag of each check box is a person's id. A check box in `m_classes` stands for two persons: the one with this
    // id, and the one with the next id.
    std::vector<CCMenuItem*> m_classes, m_beauties;
    TextFieldTTFDefaultTest* m_countField = nullptr;
};
