// The city and the harbour add this layer, but it does nothing. It needn't check the login, because the server ends
// invalid ones.
#pragma once
#include "ui/CCComfirmDialog.h"

class CCLoginCheckLayer : public CCLayer, public OnComfirm {};
