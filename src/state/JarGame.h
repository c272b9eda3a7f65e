// Prices and results of the two jar games. The player's hits in both games are counted together.
#pragma once
#include <list>
#include <vector>

#include "config/CCXMLData.h"
#include "net/messages/mini_games.h"

namespace JarGame {

enum Type : uint32_t { Usual, High };
inline constexpr size_t Jars = 16, MostRecords = 5;

std::vector<CCXMLData> prizes(uint32_t type);

int64_t hitPrice();
int64_t bombPrice(int unbroken);

void countHit();
void recordWin(uint32_t type, size_t prize);  // does nothing if `prize` doesn't exist
void append(std::list<Protocol::PlayJarRecord>& records, const Protocol::PlayJarRecord& record);

}  // namespace JarGame
