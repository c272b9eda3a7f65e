#include "state/etchings.h"

#include <algorithm>
#include <utility>

#include "net/Handlers.h"

using namespace Protocol;

static void etched_House_Mix(const Packet_S2C_EtchedHouseMix& message) { G::etchedsStorageAll = message.stacks; }

static void etched_house_brand(const Packet_S2C_EtchedHouseBrand& message) {
    G::changeNotch(message.kind, message.etchId);
}
static void etched_house_unbrand(const Packet_S2C_EtchedHouseUnBrand& message) { G::changeNotch(message.kind, 0); }

static const Handlers NAMELESS{
    keep<&G::etchedHouseMix, etched_House_Mix>(S_2_C_ETCHED_HOUSE_MIX),
    keep<&G::etchedHouseBrand, etched_house_brand>(S_2_C_ETCHED_HOUSE_BRAND),
    keep<&G::etchedHouseUnBrand, etched_house_unbrand>(S_2_C_ETCHED_HOUSE_UNBRAND),
    keep<&G::s_etchedHouseStampDegrade>(S_2_C_ETCHED_HOUSE_STAMP_DEGRADE),
    keep<&G::s_etchedHouseAutoUpgrade>(S_2_C_ETCHED_HOUSE_AUTO_UPGRADE),
    keep<&G::s_etchedHouseStampCombine>(S_2_C_ETCHED_HOUSE_STAMP_COMBINE),
};
static const Until NAMELESS(AnotherRole, G::etchedsStorageAll);
