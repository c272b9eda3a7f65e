#include "state/etchings.h"

#include "app/AnotherRole.h"
#include "net/Handlers.h"

using namespace Protocol;
namespace G = GlobelValue;

std::vector<EtchedInfo> G::etchedsStorageAll;
Packet_S2C_EtchedHouseMix G::etchedHouseMix;
Packet_S2C_EtchedHouseBrand G::etchedHouseBrand;
Packet_S2C_EtchedHouseUnBrand G::etchedHouseUnBrand;
Packet_S2C_EtchedHouseStampDegrade G::s_etchedHouseStampDegrade;
Packet_S2C_EtchedHouseAutoUpgrade G::s_etchedHouseAutoUpgrade;
Packet_S2C_EtchedHouseStampCombine G::s_etchedHouseStampCombine;

static void etched_House_Mix(const Packet_S2C_EtchedHouseMix& message) {
    G::etchedHouseMix = message;
    G::etchedsStorageAll = message.stacks;
}

static const Handlers NAMELESS{
    take<etched_House_Mix>(S_2_C_ETCHED_HOUSE_MIX),
    keep<&G::etchedHouseBrand>(S_2_C_ETCHED_HOUSE_BRAND),
    keep<&G::etchedHouseUnBrand>(S_2_C_ETCHED_HOUSE_UNBRAND),
    keep<&G::s_etchedHouseStampDegrade>(S_2_C_ETCHED_HOUSE_STAMP_DEGRADE),
    keep<&G::s_etchedHouseAutoUpgrade>(S_2_C_ETCHED_HOUSE_AUTO_UPGRADE),
    keep<&G::s_etchedHouseStampCombine>(S_2_C_ETCHED_HOUSE_STAMP_COMBINE),
};
static const AnotherRole forgetEtchings{[] { forget(G::etchedHouseMix, G::etchedsStorageAll); }};
