// The city and the sea carry one. There is nothing to check: the server ends a login that is no longer good.
#pragma once
#include "ui/CCComfirmDialog.h"

class CCLoginCheckLayer : public CCLayer, public OnComfirm {};
