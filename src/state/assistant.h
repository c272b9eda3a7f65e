#pragma once
#include <map>

#include "net/messages/assistant.h"

namespace GlobelValue {

inline std::vector<std::string> vec4;
inline std::string assistantSetting_sendData;  // the settings of the assistant, in the server's format
inline std::string assistantSetting_sendData_Temp;
inline Protocol::Packet_S2C_AssistantSetting assistantInfo;
inline bool isAssistantDialogOpened = false;
inline std::map<int32_t, bool> s_tempSwitchFlag;
inline std::vector<std::string> s_tempVec2;
inline std::vector<std::string> s_tempVec3;
inline std::map<int32_t, bool> switchMap;
inline std::vector<std::string> vec2;
inline std::vector<std::string> vec3;

}  // namespace GlobelValue
