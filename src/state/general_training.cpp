#include "state/general_training.h"

#include "config/CCDataTools.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"

// Changes the type's cost in the table itself: to 0 from this VIP level on, otherwise back to the original cost.
static CCXMLData makeFreeFrom(int vipLevel, const CCXMLData& type) {
    if (G::charInfo.vipLevel < vipLevel)
        type.restore("cost");  // the cost may still be 0 from an earlier character with a higher VIP level
    else if (type.text("cost") != "0")
        type.overwrite("cost", "0");
    return type;
}
CCXMLData CCDataTools::getTrainTypeInfo(int intensity) {
    const CCXMLData type = getType("TrainingIntensity", intensity);
    return intensity == 5 ? makeFreeFrom(11, type) : type;
}
CCXMLData CCDataTools::getTrainTimeTypeInfo(int timeType) {
    const CCXMLData type = getType("TrainingTime", timeType);
    return timeType == 5 ? makeFreeFrom(7, type) : timeType == 6 ? makeFreeFrom(10, type) : type;
}
