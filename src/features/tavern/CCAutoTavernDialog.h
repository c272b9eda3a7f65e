// Settings for automatic talks in the tavern: how many, with whom, how to find new guests, and which generals learn.
#pragma once
#include <map>

#include "ui/CCDialogViewUiExt.h"
#include "ui/Dialog.h"

class CCAutoTavernContentDialog;
class CCTarvernDialog;
class TextFieldTTFDefaultTest;

class CCAutoTavernDialog : public Dialog {
public:
    explicit CCAutoTavernDialog(CCTarvernDialog* tavern);
    void menuCloseCallback(CCObject* sender = nullptr) override;  // saves the settings, but starts no talks
    void start(int32_t talks);

private:
    void closeWith(int32_t talks);

    CCAutoTavernContentDialog* m_content;
    const Weak<CCTarvernDialog> m_tavern;
};

class CCAutoTavernContentDialog : public CCDialogViewUiExt {
public:
    // `origin` is the position of the rows in the dialog while the list is scrolled to its end.
    CCAutoTavernContentDialog(CCAutoTavernDialog* dialog, CCPoint origin)
        : CCDialogViewUiExt(0, 0), m_dialog(dialog), m_origin(origin) {}
    void resetConfigInfo() const;  // copies the check boxes into the settings

private:
    // The tag of a teacher's check box is his id. So all other tags are negative or very large.
    enum Tag { Start = -10, Stop, ChooseGenerals, Generals = 10000, AllTeachers, Cities = 20000, Drinks };

    CCSize OnInit() override;
    void addOption(int tag, const std::string& caption);
    void setSelectTag();
    void OnClick(int tag) override;
    void askToStart();
    void createGeneralNameList();

    CCAutoTavernDialog* const m_dialog;
    const CCPoint m_origin;
    CCNode* m_frame = nullptr;
    CCMenu* m_menu = nullptr;
    TextFieldTTFDefaultTest* m_talksField = nullptr;
    std::map<int, CCMenuItem*> m_options;
    std::vector<int> m_teachers;
    CCNode* m_names = nullptr;
};
