/*
 * Clears the mark for a new child, then shows the notice.
 */
#include "features/school/NewChildBornLayer.h"

#include "app/GlobelValue.h"
#include "pending/StillToCome.h"

NewChildBornLayer::NewChildBornLayer(CCLayer*) {
    GlobelValue::isHasNewChild = 0;
    sayStillToCome();
}
