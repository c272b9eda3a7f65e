// What opens over the field of a plunder war.
#pragma once
#include <set>

#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

// Each is its winner, its loser and its report.
using PlunderBattles = std::set<std::vector<std::string>>;

class CCPlunderFightDialog : public Dialog {
public:
    explicit CCPlunderFightDialog(const PlunderBattles& battles);
};

// It is laid out around its own place.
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
