// Lists what the player gets back when he resets a general to level 1.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct decomposeReturnInfo {
    std::string icon, text;
};

class DecomposeReturns {
public:
    // `returnRate` is a percentage. 0 returns everything.
    DecomposeReturns(uint32_t generalId, int returnRate) : m_generalId(generalId), m_returnRate(returnRate) {}
    // Call `all` only after the replies that CCDecomposeGeneralDialog requests have arrived.
    std::vector<decomposeReturnInfo> all();

private:
    void addExploits();
    void addAttributes();
    void addSkillCards();
    void addEpiphanyFood();
    void addRewardExp();
    void addSoldierMaterials();
    void add(const char* icon, const std::string& key, int64_t amount);
    int64_t cut(int64_t amount) const { return m_returnRate > 0 ? amount * m_returnRate / 100 : amount; }

    const uint32_t m_generalId;
    const int m_returnRate;
    std::vector<decomposeReturnInfo> m_rows;
};
