// An empty layer, which the city and the harbour add to their scenes.
#pragma once
#include "ui/CCComfirmDialog.h"

class CCLoginCheckLayer : public CCLayer, public OnComfirm {};
