#include "Sources/Common/Network/NetworkExtensions.h"

#include <cstring>

#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/net/HttpRequest.h"

namespace json = engine::json;

static constexpr const char* masked = "***";

static bool IsSecret(std::string_view name) {
  std::string lower = engine::Lower(name);
  for (const char* word : {"token", "password", "secret", "credential", "cookie", "authorization"}) {
    if (lower.find(word) != lower.npos) return true;
  }
  return false;
}

static bool MaskSecrets(json::Value& value) {
  bool changed = false;
  if (value.IsArray()) {
    for (size_t i = 0; i < value.Size(); ++i) changed |= MaskSecrets(value[i]);
  } else if (value.IsObject()) {
    std::vector<json::Member> members = value.Members();
    for (json::Member& member : members) {
      if (IsSecret(member.name)) {
        member.value = masked;
        changed = true;
      } else {
        changed |= MaskSecrets(member.value);
      }
    }
    if (changed) value = json::Value::Object(std::move(members));
  }
  return changed;
}

/// "https://name:password@host/path?token=abc&level=3" as "https://***@host/path?token=***&level=3".
static std::string ShownAddress(std::string address) {
  const size_t scheme = address.find("://"), host = scheme == address.npos ? 0 : scheme + 3;
  const size_t path = std::min(address.find_first_of("/?#", host), address.size());
  const size_t at = address.substr(0, path).rfind('@');
  if (at != address.npos && at > host) address.replace(host, at - host, masked);

  for (size_t from = address.find_first_of("?#"); from < address.size();) {
    const size_t to = std::min(address.find_first_of("&;#", from + 1), address.size());
    const size_t value = address.find('=', from) + 1;  // 0: none
    from = to;
    if (value == 0 || value > to) continue;
    const size_t name = address.find_last_of("?&;#", value) + 1;
    if (!IsSecret(std::string_view(address).substr(name, value - name))) continue;
    address.replace(value, to - value, masked);
    from = value + std::string_view(masked).size();
  }
  return address;
}

static std::string ShownHeader(const std::string& name, const std::string& value) {
  size_t scheme = value.find(' ');
  if (engine::SameIgnoringCase(name, "Authorization") && scheme != value.npos) return value.substr(0, scheme);
  return IsSecret(name) ? masked : value;
}

std::string NetworkExtensions::WithoutSecrets(const std::string& body) {
  try {
    json::Value value = json::Parse(body);
    return MaskSecrets(value) ? value.ToText() : body;
  } catch (const json::Error&) {
    return IsSecret(body) ? masked : body;  // a form, perhaps
  }
}

std::string NetworkExtensions::ToStringDetailed(const engine::HttpRequest& request) {
  std::string text = request.Method() + " " + ShownAddress(request.Address()) + " HTTP/1.1\n";
  for (const auto& [name, value] : request.Headers()) text += name + ": " + ShownHeader(name, value) + "\n";
  text += "\n";
  if (!request.Body().empty()) text += WithoutSecrets(request.Body()) + "\n";
  return text;
}

std::string NetworkExtensions::EscapeParameter(std::string_view value) {
  std::string escaped;
  for (const unsigned char c : value) {
    const bool isPlain = c < 0x80 && (std::isalnum(c) || std::strchr("-._~", c));
    char code[4] = {char(c)};
    if (!isPlain) std::snprintf(code, sizeof(code), "%%%02X", c);
    escaped += code;
  }
  return escaped;
}
