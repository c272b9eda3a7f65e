// The army in `GlobelValue::army`, which several players fight together.
#pragma once
#include "ui/Dialog.h"

class CCArmyGroupFightDialog : public Dialog {
public:
    explicit CCArmyGroupFightDialog(int campaignId);  // 0 for the one that the player is in
};
