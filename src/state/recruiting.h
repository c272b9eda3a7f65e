#pragma once
#include <cstdint>
#include <vector>

namespace GlobelValue {

inline int32_t recruitGeneralIndex = 0;
inline std::vector<uint32_t> recruitGeneralList;  // ids of generals already recruited
inline int32_t curRecruitPage = 1;

}  // namespace GlobelValue
