// Sets up the automatic patrol: the wanted area, place and person, and the number of patrols.
#pragma once
#include <array>

#include "features/patrol/Patrol.h"
#include "ui/Dialog.h"

class AmountInput;

class PatrolAutoPanel : public Dialog {
public:
    using Confirmed = std::function<void(const std::vector<std::string>& targets, int count)>;
    explicit PatrolAutoPanel(Confirmed confirmed);
    void OnClick(int tag) override;

private:
    enum Tag { FirstTarget, Confirm = FirstTarget + int(Patrol::Positions), Cancel };

    void setTarget(int position, int choice);
    void confirm();
    void responseAuto();

    struct Target {
        CCLabel* label;
        int choice;
    };
    const Confirmed m_confirmed;
    std::array<Target, Patrol::Positions> m_targets;
    AmountInput* m_count;
};
