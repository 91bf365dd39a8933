/*
 * Writes the request by which a client asks for a WebSocket and judges the server's answer to it.
 * The constructor draws a random key and works out at once, through Consent, which text must come
 * back; Refusal looks for it. WebServer uses the same Consent for its own answers.
 */
#include "engine/net/Upgrade.h"

#include <curl/curl.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <memory>

#include "engine/net/Network.h"
#include "engine/storage/Base64.h"

namespace engine {

// The mark in front comes only with a part that is there: the query of "/a?x=1" gives "?x=1", that
// of "/a" nothing, not a lone "?".
static std::string Part(CURLU* url, CURLUPart which, const char* before = "") {
  char* text = nullptr;
  curl_url_get(url, which, &text, 0);
  std::string part = text ? std::string(before) + text : "";
  curl_free(text);
  return part;
}

Upgrade::Upgrade(const std::string& address) {
  std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), curl_url_cleanup);
  curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0);
  unsigned char random[16];
  RAND_bytes(random, sizeof(random));
  std::string key = Base64::Encode({reinterpret_cast<char*>(random), sizeof(random)});
  request_ = "GET " + Part(url.get(), CURLUPART_PATH) + Part(url.get(), CURLUPART_QUERY, "?") +
             " HTTP/1.1\r\nHost: " + Part(url.get(), CURLUPART_HOST) + Part(url.get(), CURLUPART_PORT, ":") +
             "\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13"
             "\r\nSec-WebSocket-Key: " +
             key + "\r\n\r\n";
  consent_ = Consent(key);
}

std::string Upgrade::Consent(std::string key) {
  key += "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";  // the protocol's own
  unsigned char digest[SHA_DIGEST_LENGTH];
  SHA1(reinterpret_cast<const unsigned char*>(key.data()), key.size(), digest);
  return Base64::Encode({reinterpret_cast<char*>(digest), sizeof(digest)});
}

std::string Upgrade::Refusal(std::string_view answer) const {
  if (!answer.starts_with("HTTP/1.1 ")) return Network::Explain(CURLE_WEIRD_SERVER_REPLY);
  // The nine characters checked above are skipped, and the three after them are the status:
  // "HTTP/1.1 404 Not Found" gives 404.
  int status = std::atoi(std::string(answer.substr(9, 3)).c_str());
  if (status != 101) return "HTTP error " + std::to_string(status);
  // Whoever can work it out means it, so the header's name doesn't matter.
  return answer.find(consent_) != answer.npos ? "" : "the server doesn't speak WebSocket";
}

}  // namespace engine
