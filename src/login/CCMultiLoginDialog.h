// The choice between several roles of the account on one server. It puts itself on its parent.
#pragma once
#include <string>

#include "engine/CCLayer.h"

class CCMultiLoginDialog : public CCLayer {
public:
    CCMultiLoginDialog(const std::string& background, CCNode* parent, int z, CCPoint anchor, CCSize size);
};
