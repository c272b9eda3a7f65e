// Ships, their materials, and the goods that they trade.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::string getShipsPath(int shipId);  // the ship's picture, without ".png"
int getShipTypeId(int shipId);
// The next three functions return -1 if there is no such ship.
int getShipSkill(int shipId);
int getShipSoldierId(int shipId);
int getShipNavyLevel(int shipId);
int getSeaShipIdent(int shipId);  // returns the same as `getShipSoldierId`, but 0 if there is no such ship
int getShipCostGold(int shipId);
int getShipCost(int shipId);
std::vector<CCXMLData> getShipMaterial(int shipId);
std::vector<int> getNavyLevel(int navyLevel);  // the soldiers of all ships that this navy level has unlocked

std::string getMaterialName(int materialId);
std::string getMaterialContent(int materialId);
std::string getShipImagePath(int materialId);  // the picture of a material; "error" if there is no such material

int getSeaShipIdentByIdent(const std::string& soldierName);  // -1 if there is no such soldier
std::string getSeaShipName(int soldierId);
std::string getSeaTradeGoodName(int goodsId);
std::vector<CCXMLData> getSeaTradeInfo(int level);  // the goods that this level has unlocked
}  // namespace CCDataTools
