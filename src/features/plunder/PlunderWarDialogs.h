// The dialogs that open above the battlefield of a plunder war.
#pragma once
#include <set>

#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

// Each battle contains the winner, the loser and the id of the report.
using PlunderBattles = std::set<std::vector<std::string>>;

class CCPlunderFightDialog : public Dialog {
public:
    explicit CCPlunderFightDialog(const PlunderBattles& battles);
};

// Shows the result of a plunder war. Place it in the middle of the screen: its contents are arranged around its
// position.
class PlunderResultLayer : public Dialog {
public:
    PlunderResultLayer(bool isDefender, bool isLost);
    void addContent(int countryResource, int singleGain, int killedTotal, int soul, int police);

private:
    void OnClick(int) override;

    const bool m_isDefender;
    const SheetInUse m_sheet{"Image/PlunderWar/LD_LAYER.plist"}, m_bannerSheet;
    std::vector<CCLabel*> m_values;
};
