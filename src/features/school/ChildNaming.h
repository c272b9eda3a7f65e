// The player gives a child its first name, or pays gold to change the name.
#pragma once
#include "ui/RenameDialog.h"
#include "ui/ScreenMedia.h"
#include "ui/TextFieldTTFDefaultTest.h"

class NameGetDialog : public Dialog {
public:
    NameGetDialog(uint32_t index, Callback<uint32_t> named);

private:
    void makeSure();

    const SheetInUse m_sheet{"Image/createCharacter.plist"};
    const uint32_t m_index;
    const Callback<uint32_t> m_named;
    TextFieldTTFDefaultTest* m_name;
};

class CChangeChildNameDialog : public RenameDialog {
public:
    CChangeChildNameDialog(uint32_t index, Callback<uint32_t> renamed);

private:
    void menuRandomCallBack() override;
    void menuOKCallBack() override;
    void rename(const std::string& name);

    const uint32_t m_index;
    const Callback<uint32_t> m_renamed;
};
