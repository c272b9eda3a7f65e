#pragma once
#include <map>

#include "net/messages/assistant.h"

namespace GlobelValue {

inline std::vector<std::string> vec4;  // never read
// The assistant does chores for the player. These are its settings, as the text that the server stores.
inline std::string assistantSetting_sendData;
// Settings of the assistant, with changes that the player hasn't saved yet.
inline std::string assistantSetting_sendData_Temp;
// The assistant's settings, and how often each chore was done today.
inline Protocol::Packet_S2C_AssistantSetting assistantInfo;
inline bool isAssistantDialogOpened = false;      // unused
inline std::map<int32_t, bool> s_tempSwitchFlag;  // never read
// Options for the assistant's chores, with changes that the player hasn't saved yet.
inline std::vector<std::string> s_tempVec2;
inline std::vector<std::string> s_tempVec3;  // never read
inline std::map<int32_t, bool> switchMap;    // true for each chore that is on; only read to fill `s_tempSwitchFlag`
inline std::vector<std::string> vec2;        // options for the assistant's chores, as the player has last saved them
inline std::vector<std::string> vec3;        // only read to fill `s_tempVec3`

}  // namespace GlobelValue
