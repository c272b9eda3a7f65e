#include "net/messages/items.h"

#include "app/GlobelValue.h"
#include "app/Relogin.h"

static const Relogin items{[] {
    using G = GlobelValue;
    forget(G::isLoadItems, G::itemMap);
    forgetOwned(G::itemList, G::itemEquipmentInfoMap, G::itemEquipmentBindInfoMap);
}};
