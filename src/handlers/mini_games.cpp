#include "state/mini_games.h"

#include <algorithm>

#include "net/Handlers.h"
#include "net/send.h"
#include "state/income_finder.h"
#include "state/JarGame.h"

using namespace Protocol;

static void play_jar_info(const Packet_S2C_PlayJarInfo&) { G::s_findInfoState[G::Findable::Jars] = 1; }
static void play_jar_hit(const Packet_S2C_PlayJarHit& hit) {
    JarGame::countHit();
    JarGame::recordWin(hit.gameType, hit.prizeIndex);
}
// Skips a list that arrives twice because the player has reopened the dialog. A single record isn't skipped: it may be
// another win of the same prize.
static void play_jar_record(const Packet_S2C_PlayJarRecord& message) {
    if (message.records.size() > 1 && std::ranges::equal(message.records, G::jarRecords)) return;
    for (const PlayJarRecord& record : message.records) JarGame::append(G::jarRecords, record);
}

static const Handlers NAMELESS{
    keep<&G::jarInfo, play_jar_info>(S_2_C_PLAY_JAR_INFO), keep<&G::jarHit, play_jar_hit>(S_2_C_PLAY_JAR_HIT),
    keep<&G::s_playJarBomb>(S_2_C_PLAY_JAR_BOMB),          take<play_jar_record>(S_2_C_PLAY_JAR_RECORD),
    keep<&G::s_playJarReset>(S_2_C_PLAY_JAR_RESET),
};
static const Until NAMELESS(EachLogin, G::jarRecords, G::myJarRecords);
static const Until NAMELESS(NewDay, [] { send(Packet_C2S_PlayJarInfo()); });
