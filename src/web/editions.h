// Requests that belong to a single edition of the game, like the Japanese or the Taiwanese one.
#pragma once
#include "web/requests.h"

// Builds a request to the service that rewards players for payments. `query` begins with "?".
WebRequest httpGetJp(const std::string& query);

// Logins through a social network. Unlike `httpGet`, they keep blanks in the path.
WebRequest httpGetFB(const std::string& path, const std::string& user = "", const std::string& password = "",
                     const std::string& signParam = "");
WebRequest httpGetFBNeedEmail(const std::string& path, const std::string& signParam = "");

// Requests of the Taiwanese edition for the list of servers, a new password and a guest's account.
WebRequest httpGet_forTaiWanYHListServer(const std::string& path, const std::string& user = "",
                                         const std::string& password = "");
WebRequest httpPost_forTaiWanYHChangePwd(const std::string& path, std::string body, const std::string& signParam = "");
WebRequest httpPostTaiwanTemp(const std::string& path, const std::string& user = "", const std::string& password = "");
// `method` is "guessLogin" or "guessBind". It decides which of the following arguments the query contains.
WebRequest httpGetTaiwanTemp(const std::string& path, const std::string& method, const std::string& gameCode,
                             const std::string& machineId, const std::string& regFrom, const std::string& username,
                             const std::string& password);
