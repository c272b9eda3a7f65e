// Logs why requests to the web services fail. A fault that lasts is logged only once, because a phone without a network
// must not fill the log.
#pragma once
#include <string>

struct WebReply;
struct WebRequest;

// `why` is the reason that no usable answer has arrived.
void logSilence(const std::string& url, const std::string& why);
// Logs the status or the `ErrorCode` of a refusal. Call it for successes, too: they end the fault.
void logRefusal(const WebRequest& request, const WebReply& reply);
