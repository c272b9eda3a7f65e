#include "features/general_training/GeneralRestructionPanel.h"

#include "net/messages/generals.h"
#include "state/ownGeneral.h"
#include "ui/keepText.h"

using Protocol::SGeneralInfo;

GeneralRestructionPanel::GeneralRestructionPanel() {
    const CCSize size = addSprite(this, "UI/a/a225.png", {}, BottomLeft)->getContentSize();
    addLabel(this, game_str("dialog.general.restructionpanel.title"), {size.width / 2, size.height - 13}, Straw, 14);
    addLabel(this, game_str("dialog.general.restructionpanel.desc"), {size.width / 2, 130}, White, 15);
    const auto addRow = [this](const char* key, float y, ccColor3B color) {
        CCSprite* row = addSprite(this, "UI/a/a130.png", {100, y});
        addLabel(row, game_str(key), {42, middle(row).y}, Cream, 15);
        return addNumber(row, {120, middle(row).y}, Middle, color);
    };
    const auto follow = [this](CCLabelBMFont* label, auto member) {
        keepText(label, [this, member] {
            const auto* general = ownGeneral(m_generalId);
            return general ? to_str(general->*member) : "";
        });
    };
    follow(addRow("dialog.general.restructionpanel.num", 90, White), &SGeneralInfo::reincarnationCount);
    follow(addRow("dialog.general.restructionpanel.lvl", 50, Leaf), &SGeneralInfo::reincarnationLevel);
}
