// Tells what is new in the next version, and offers to fetch it.
#pragma once
#include "engine/CCLayer.h"

class onSkipUpdate {
public:
    virtual ~onSkipUpdate() = default;
    virtual void onSkip() {}
};

class CCGameUpdateInfoDialog : public CCLayer {
public:
    explicit CCGameUpdateInfoDialog(onSkipUpdate* opener);
};
