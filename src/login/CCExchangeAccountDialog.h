// Asks for the name and the password of another account.
#pragma once
#include "engine/CCLayer.h"

class CCExchangeAccountDialog : public CCLayer {
public:
    explicit CCExchangeAccountDialog(bool fromChannel);
};
