// Reads the answers of the web services. Some services send a result code in a header line, others in the JSON of the
// body.
#pragma once
#include <string>
#include <vector>

#include "engine/Json.h"
#include "state/GameUserData.h"
#include "web/Transfer.h"

// True if the service reports a success: the code 1000 in the header line `ErrorCode`.
bool isDone(const WebReply& reply);
bool isWrongLogin(const WebReply& reply);  // true if the account's name or its password is wrong
// The JSON of the answer. Null if the request has failed, or if the JSON can't be read.
Json::Value content(const WebReply& reply);
// Reads the answer to `accountQuery`. Null if the game server has no role with that login name, or didn't answer.
Json::Value accountOf(const WebReply& reply);

enum class Keep { TextsAndNumbers, Texts };
// Returns the texts in a JSON list and, with `Keep::TextsAndNumbers`, its whole numbers. Leaves out everything else.
std::vector<std::string> fields(const Json::Value& row, Keep keep = Keep::TextsAndNumbers);
// Reads these members of a JSON object as texts. Missing members are empty.
std::map<std::string, std::string> texts(const Json::Value& object, const std::vector<const char*>& names);
// Reads a list of servers. Each server is a list, too. Other entries are left out.
std::vector<GameServerInfo> servers(const Json::Value& rows, Keep keep = Keep::TextsAndNumbers);
