// Ships, what they are built of, and the goods that they trade.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::string getShipsPath(int shipId);  // the picture of its soldiers
int getShipTypeId(int shipId);
int getShipSkill(int shipId);  // -1 where there is no such ship, as with the next two
int getShipSoldierId(int shipId);
int getShipNavyLevel(int shipId);
int getSeaShipIdent(int shipId);  // its soldiers again, or 0
int getShipCostGold(int shipId);
int getShipCost(int shipId);
std::vector<CCXMLData> getShipMaterial(int shipId);
std::vector<int> getNavyLevel(int navyLevel);  // the soldiers of the ships that are open at a level

std::string getMaterialName(int materialId);
std::string getMaterialContent(int materialId);
std::string getShipImagePath(int materialId);  // of the material; "error" where it is unknown

int getSeaShipIdentByIdent(const std::string& soldierName);  // -1 where there is none
std::string getSeaShipName(int soldierId);
std::string getSeaTradeGoodName(int goodsId);
std::vector<CCXMLData> getSeaTradeInfo(int level);  // the goods that are open at a level
}  // namespace CCDataTools
