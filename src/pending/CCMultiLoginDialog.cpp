/*
 * Attaches itself to its parent, which must not be null, and ignores position and size.
 */
#include "login/CCMultiLoginDialog.h"

CCMultiLoginDialog::CCMultiLoginDialog(const std::string&, CCNode* parent, int z, CCPoint, CCSize) {
    parent->addChild(this, z);
}
