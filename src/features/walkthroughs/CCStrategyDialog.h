// How others have beaten the army in `GlobelValue::army`.
#pragma once
#include "ui/Dialog.h"

class CCStrategyDialog : public Dialog {
public:
    // The mode is 100 for armies of an elite map, where the campaign is its layer.
    CCStrategyDialog(int campaignId, int page, int mode);
};
