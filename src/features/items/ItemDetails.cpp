#include "features/items/ItemDetails.h"

#include "app/ItemStore.h"

void withDetails(Widgets* screen, uint32_t uniqueId, Callback<> then) {
    if (ItemStore::findDetails(uniqueId)) return then();
    screen->when([uniqueId] { return ItemStore::findDetails(uniqueId) != nullptr; }, std::move(then), Quietly);
    Protocol::send(Protocol::Packet_C2S_LoadSingleEquipmentInfo{uniqueId});
}
