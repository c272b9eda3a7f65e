// A log on a battlefield. It shows the last six lines: the newest at the panel's position, and the older ones above.
#pragma once
#include "ui/Widgets.h"

class FightPanel : public CCNode, Widgets {
public:
    void addContent(const std::string& first, const std::string& second, const std::string& third, ccColor3B color) {
        addLine({{first, color}, {second, Cream}, {third, color}});
    }
    void addContent2(const std::string& first, const std::string& second, const std::string& third,
                     const std::string& fourth) {
        addLine({{first, {0, 204, 51}}, {second, Cream}, {third, Amber}, {fourth, Cream}});
    }

private:
    void addLine(const Pieces& pieces) {
        if (getChildren().size() == 6) removeChild(getChildren().front());
        for (CCNode* line : getChildren()) line->setPosition(line->getPosition() + CCPoint{0, 18});
        addRow(add(this, make<CCNode>()), pieces, {}, 18, 0);
    }
};
