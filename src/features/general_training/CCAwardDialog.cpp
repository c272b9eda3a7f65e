#include "features/general_training/CCAwardDialog.h"

#include "features/general_training/CCGeneralsPanel.h"
#include "features/general_training/GeneralAwardPanel.h"

static const DialogTab<CCAwardDialog> NAMELESS{Tab::GeneralRewards};

CCAwardDialog::CCAwardDialog() {
    auto* generals = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
    auto* rewards = add(this, make<GeneralAwardPanel>([this] { removeFromParent(); }));
    generals->follow({rewards, &GeneralAwardPanel::updateGeneralInfo});
    generals->loadGenerals();
}
