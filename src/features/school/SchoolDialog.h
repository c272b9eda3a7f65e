// The school. The left side lists the children. The right side shows the page for the selected child's stage.
#pragma once
#include "features/school/SchoolLayer.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class SchoolDialog : public Dialog {
public:
    static constexpr int Tag = 910;
    static void open();
    SchoolDialog();

    // Opens the page that fits the child's stage. `chooseChildSoon` waits 0.2 seconds first.
    void chooseChild(uint32_t index);
    void chooseChildSoon(uint32_t index);
    void showCard(uint32_t index, SchoolLayer::Mode mode);
    void showGraduate(uint32_t index, bool makesGeneral = false);
    void teachAnew(uint32_t index);
    void choosePortrait(uint32_t index);
    void updateRows();

private:
    void build();
    void addSonsList();
    void fillRow(CCNode* row, uint32_t index);
    void showPage(uint32_t index, CCNode* page, bool canGoOn);
    void makesure();
    void renameCallback(uint32_t index);
    void waitChooseChild(float) { chooseChild(m_pendingChild); }

    const SheetInUse m_success{"Image/ChildTrain/xlcg.plist"}, m_failure{"Image/ChildTrain/xlsb.plist"};
    Harem::List* m_sonsList = nullptr;
    std::vector<std::pair<uint32_t, CCNode*>> m_rows;
    CCMenuItem* m_makesureButton = nullptr;
    Weak<CCNode> m_page;
    uint32_t m_chosenChild = UINT32_MAX, m_pendingChild = 0;
};
