/*
 * Keeps each world's resource fields page by page, copies the open page to `G::areaResInfo`, and
 * stores the results of plundering.
 */
#include "state/fields.h"

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"

using namespace Protocol;

static void area_res_info(const Packet_S2C_AreaResInfo& message) {
    const uint32_t world = message.worldId, page = message.page;
    auto& known = G::resourceInfos[world][page];
    auto& marks = G::resourceFlag[world];  // false while a page is requested, true after it has arrived
    const auto mark = marks.find(page);
    const bool isAwaited = mark != marks.end() && !mark->second;
    // A requested page is replaced however few fields arrive. Without a request, only a message of
    // at least `WholePage` fields replaces the page, and a shorter one just changes the fields
    // with the same ids below.
    if (isAwaited || message.fields.size() >= message.WholePage) {
        known = message;
        marks[page] = true;
    }
    if (!marks.contains(page)) return;
    for (const AreaResInfo& changed : message.fields)
        for (AreaResInfo& field : known.fields)
            if (field.fieldId == changed.fieldId) field = changed;
    // Don't show the page if the player has turned to another one meanwhile.
    if (int(world) != G::currWorldId || int(page) != G::resourcePage) return;
    G::areaResInfo = known;
    // The handler is registered as `unmarked`, so it sets the mark itself, and news of other pages
    // stays silent.
    G::s2c_msg[S_2_C_AREA_RES_INFO] = true;
}

static void plunder_res(const Packet_S2C_PlunderRes& plunder) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Plunder].start(plunder.coolDown);
    if (plunder.result == 0) G::charInfo.plundersUsed = plunder.used;
}

static const Handlers NAMELESS{unmarked(take<area_res_info>(S_2_C_AREA_RES_INFO)),
                               keep<&G::plunderRes, plunder_res>(S_2_C_PLUNDER_RES)};
static const Until NAMELESS(EachLogin, G::resourceFlag, G::resourceInfos, G::resYields, G::resTypes);
